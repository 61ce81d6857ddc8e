#pragma once

#include <array>

#include "app/view/BaseView.h"
#include "engine/math/Math.h"

class PsdUIRectInfo;
namespace engine {
class Label;
class Texture;
class Tween;
}  // namespace engine

// The guide of the hubs and the tutorial, with her speech bubble. A host makes her as a sub-view, adds her to
// itself, and lets her come and go with its own transitions. She takes no touches.
class HelperView : public BaseView {
 public:
  enum class HelperType : int32_t { BASIC, TUTOR, HERO, SHOP, GROWTH };  // her outfit
  using enum HelperType;
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;

  void SetUp(HelperType helper, const std::string& msg, int dialogType = 1);
  void SetGirl(HelperType type);
  void SetType(int type);  // 1 is the upper bubble, 2 the lower one
  void SetDialog(const std::string& msg);
  void AddTapMark();           // in the upper bubble: a tap turns the page
  void SetYPosition(float y);  // of her middle

  void TransitionIn(float duration);  // the bubble takes as long again
  void TransitionOut(float duration);
  bool IsTransitionRunning() const;  // she isn't at her place

 private:
  using Part = engine::Ref<engine::SceneObject>;
  struct Bubble {
    Part object;
    engine::Ref<engine::Label> label;
    engine::Vector3 place, comesFrom;
  };

  void _StopMoving();

  std::array<Part, 5> _girlIcon;
  std::array<Bubble, 2> _bubbles;
  Part _helperTf;
  engine::Vector3 _place, _panelPos;  // in her layout, and now
  std::vector<engine::Ref<engine::Tween>> _tweens;
};

// The guide of the calendars: a view of its own above them, with a present, or as a picture from the server.
class HelperBlueView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& viewOptions) override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;

  void SetDownloadGirl(bool x) { _useDownloadGirl = x; }
  void setGirlPic(const std::shared_ptr<engine::Texture>& texture, const PsdUIRectInfo& place);
  void SetDialog(const std::string& msg);
  void SetGirlPosition(engine::Vector3 position) { _girlPos = position; }
  void SetDialogPosition(engine::Vector3 position) { _dialogPos = position; }

  void TransitionIn() { StartRoutine(_TransitionIn()); }
  void TransitionOut() { StartRoutine(_TransitionOut()); }

 private:
  engine::Routine _TransitionIn();
  engine::Routine _TransitionOut();

  engine::Ref<engine::SceneObject> _girl, _girlLocal, _girlDownload, _dialog;
  engine::Ref<engine::Label> _dialogLbl;
  engine::Vector3 _girlPos, _dialogPos;
  bool _useDownloadGirl = false;
};
