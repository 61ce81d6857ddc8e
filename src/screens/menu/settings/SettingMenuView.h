#pragma once

#include "ui/dialog/FolderDialogView.h"

// The settings menu: a dialog whose entries open further ones above it. With the option "PROFILE" the first
// of them is the player's profile.
class SettingMenuView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void OnEnterDidFinish() override;

  void OpenTrancferDialog();
  void OnTwitterDialog();
  void OnTwitterConnectDialog();
  void OnTwitterCancelDialog();
  void _ShowPlayerProfile();
  void _ShowSocialLink();  // no entry offers it

 private:
  void _ShowSetting();
  void _ShowDevelopmentTeam();
  void _ShowTermsOfUse();
  void _ShowLoginBonus();  // asks whether to go back to the title

  DialogInfo::Ptr _menu;
};
