#pragma once

#include "screens/menu/profile/ProfileRows.h"
#include "ui/dialog/FolderDialogView.h"

// The player's own profile in a dialog. Request the portfolio first.
class PlayerInfoView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();
  static DialogInfo::Ptr MakeDialog();  // as all profile dialogs look

  void Init() override;
  void Reset(const CV::ViewOptions& /*options*/) override { SetUpContent(); }
  void OnEnter() override { _ShowInDialog(MakeDialog()); }
  void OnLeave() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void SetUpContent();
  virtual void ChangeMember();
  virtual void ChangeFavorite();

 private:
  ProfileRows _rows;
};
