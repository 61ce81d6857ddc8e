#pragma once

#include "app/view/BaseView.h"
#include "engine/scene/Template.h"

class GachaPerformance;
class UIColorLayer;

// The screen on which the show of one draw plays. Options: "DrawCardResult", a shared pointer, and
// "callback", what follows the show.
class DrawGachaView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  void OnExit() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override { return true; }

  // For the show: the player leaves it, and it has ended.
  void FadeOut();
  void CloaseView();

 private:
  void _FadeFromBlack();

  std::shared_ptr<engine::Template> _gachaPerformancePrefab;
  engine::Ref<GachaPerformance> _gachaPerformanceInst;
  engine::Ref<UIColorLayer> _colorLayer;
  bool _hasEnded = false;
};
