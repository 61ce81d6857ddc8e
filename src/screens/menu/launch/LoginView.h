#pragma once

#include "app/view/BaseView.h"
#include "data/account/UserAccountManager.h"
#include "ui/dialog/DialogButton.h"
#include "ui/dialog/DialogInput.h"

// How a player without an account on this device begins: a new game, or an account that is handed over. It
// shows dialogs only; the title stays beneath it and goes on after the login.
class LoginView : public BaseView, public IUserAccountListener {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void OnEnter() override;
  void OnLeave() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;  // of a layout of its own

  void OnUserBindKeyCompleted(bool isExist, const Server::Json::BindJson& json) override;
  void OnUserBindDeviceCompleted(bool isExist, const Server::Json::BindJson& json) override;
  void OnUserBindFacebookCompleted(bool isExist, const Server::Json::BindJson& json) override;

 private:
  void _LoginShowPopup();
  void _AccountTransferPopup();
  void _PromptEnterUsenameAndSelectMonsterPopup();
  void _NameConfirmPopup(const std::string& name);
  void _TakeOverByTwitter();
  void _OnInputChanged(std::string text);

  std::shared_ptr<DialogInput> _playerName;
  std::shared_ptr<DialogButton> _nameOK;
};
