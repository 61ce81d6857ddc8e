#pragma once

#include "screens/menu/profile/ProfileRows.h"
#include "ui/dialog/FolderDialogView.h"

// No door leads to these two. They take the option "SelectCallBack", an action for the monster id of the
// chosen hero.

// Lets a new player choose the first hero, until a choice is confirmed.
class FirstHeroMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override { cachePriority = CV::ViewCachePriority::DontCache; }
  void OnEnterDidFinish() override { OpenDialog(); }

  void OpenDialog();
  void OpenConfirm(int32_t hero_id);
};

// The two heroes in a dialog, with a button for each.
class FirstHeroSelectView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnEnter() override;
  void OnLeave() override;

 private:
  ScreenLayout _layout;
  ProfileIcons _icons;
};
