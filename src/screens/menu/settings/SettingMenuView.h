#pragma once

#include "ui/dialog/FolderDialogView.h"

// The settings menu: a dialog whose entries open further ones above it.
class SettingMenuView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void OnEnterDidFinish() override;

  void OpenTrancferDialog();
  void OnTwitterDialog();
  void OnTwitterConnectDialog();
  void OnTwitterCancelDialog();
  // No entry offers these.
  void _ShowPlayerProfile();
  void _ShowSocialLink();

 private:
  void _ShowSetting();
  void _ShowDevelopmentTeam();
  void _ShowTermsOfUse();
  void _ShowLoginBonus();  // asks whether to go back to the title

  DialogInfo::Ptr _menu;
};
