#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

// The base of the three screens on which a run is put together. Each stands before the background of the
// story "StoryId", pops in and out as a whole, and hands its options on to the next.
class PreparationView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;

  void OnEnter() override;
  void OnFocusIn() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;

 protected:
  // The layout "UI_" + folder, whose layers all lie in that folder.
  void _Build(const std::string& folder);
  engine::Ref<engine::Button> _AddStartButton(Thing parent, const char* label);
  int32_t _StoryId() const { return viewOptions().Get<int32_t>("StoryId"); }

  ScreenLayout _layout;
  Thing _transitionGo;

 private:
  std::string _folder;
};
