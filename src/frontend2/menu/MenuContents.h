#pragma once

#include "frontend2/KOVA_DialogBase.h"

// The menu of the canvas front end.
class MenuContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // What another device needs to take over this player's account: a code, and a password that is chosen here.
  void OpenTrancferDialog();
  // Whether they will do; the player hears where they won't.
  static bool _OnPasswordChanged(const std::string& newPass, const std::string& oldPass);

  // The link to the other network, by which a player finds the account too.
  void OnTwitterDialog();
  void OnTwitterConnectDialog();
  void OnTwitterCancelDialog();

  engine::Ref<KOVA_DialogBase> m_Dialog;  // the one around it

 private:
  void _BindTwitter(const std::string& pin);
};
