#pragma once

#include "data/account/UserAccountManager.h"
#include "engine/canvas/CanvasField.h"
#include "frontend2/KOVA_DialogBase.h"

// What a player types on a new device to take over an account.
class TakeOverLoginContents : public engine::Component, public IUserAccountListener {
 public:
  static const engine::ClassInfo& Class();

  // A dialog that logs in with what was typed. It stays until the server knows the account, so that a wrong
  // password can be mended.
  static engine::Ref<KOVA_DialogBase> Open();

  engine::Ref<engine::CanvasField> GetTakeOverCode() const { return TakeOverCode; }
  engine::Ref<engine::CanvasField> GetPassword() const { return Password; }

  void OnUserBindKeyCompleted(bool accountExist, const Server::Json::BindJson& reply) override;

 private:
  void _Login();

  engine::Ref<engine::CanvasField> TakeOverCode, Password;
};
