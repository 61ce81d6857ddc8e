#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/PsdUIBuilder.h"

// The bare skeleton of a screen. New ones begin as the guide to the screens shows: with their texts and
// atlas.
class TemplateView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;

 private:
  // Touches stop at this screen while something moves.
  void _AnimationStart() { _SetAnimating(true); }
  void _AnimationEnd() { _SetAnimating(false); }
  void _SetAnimating(bool animating);

  std::string _prefix = "UI_XXX";
  std::shared_ptr<PsdUIInfoGroup> _infoGroup;
  PsdUIBuilder::Widgets _widgets;
  bool _isAnimatingEnd = true;
};
