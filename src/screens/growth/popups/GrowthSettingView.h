#pragma once

#include "ui/dialog/FolderDialogView.h"

// A raising run's settings menu as a screen of its own, to which no door leads: players have the growth
// header's. It leaves with its last dialog.
class GrowthSettingView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  void OnEnter() override;

 protected:
  void _OnDialogClosed() override;

 private:
  void _ShowGrowthGiveUpPopup();
  void _ShowGrowthSuspendPopup();
  void _Leave(bool isGivingUp);

  bool _isAsking = false;  // a question has followed the menu
};

// What that menu shows after giving up: a word, and the way to the stories.
class GrowthEndStoryView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
};
