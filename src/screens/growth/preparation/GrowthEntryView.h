#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"

// The first screen of a run's preparation: the story of the option "StoryId" in its own place, and how many
// heroes it has seen grow up.
class GrowthEntryView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnExitDidFinish() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  using Thing = engine::Ref<engine::SceneObject>;

  void _ShowEffect(int32_t storyId);
  engine::Routine TransitionIn();

  ScreenLayout _layout;
  Thing _frontPanel;  // the book, in front of the background's effect
  Thing _confirmButton, _backButton, _backGroundEffect;
};
