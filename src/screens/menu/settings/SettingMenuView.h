#pragma once

#include "screens/inventory/kit/FolderDialogView.h"

// The settings menu: a dialog whose entries open further ones above it.
class SettingMenuView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void OnEnterDidFinish() override;

  void OpenTrancferDialog();
  void OnTwitterDialog();
  void OnTwitterConnectDialog();
  void OnTwitterCancelDialog();

 private:
  void _ShowSetting();
  void _ShowDevelopmentTeam();
  void _ShowTermsOfUse();
  void _AskForTitle();

  DialogInfo::Ptr _menu;
};
