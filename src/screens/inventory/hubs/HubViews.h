#pragma once

#include "screens/inventory/kit/SlidingMenu.h"
#include "screens/menu/frame/HelperView.h"

// The base of the two hubs: a few large buttons, and a guide who greets.
class HubView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Cleanup() override;

 protected:
  void _Build(const char* layout, const char* folder, const std::string& title);
  void _AddGuide(HelperView::HelperType outfit);  // for `Reset`

  ScreenLayout _layout;
  engine::Ref<HelperView> _helperView;
};

// The hub of the heroes tab. While the character top lies above it, it shows only the button which that
// lacks.
class TeamMainView : public HubView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override { _FollowCharaTop(); }
  void OnLateUpdate() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _FollowCharaTop();

  std::optional<bool> _isCovered;
};

// The tutors' hub.
class TutorMainView : public HubView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  SlidingMenu _menu;
};

// Heroes or tutors; for a sale, tutors alone.
class HeroOrTutorSelectView : public SlidingMenuView {
 public:
  static constexpr const char* SELECT_MODE = "SELECT_MODE";  // 1: a sale
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  int32_t is_sell = 0;
};
