#pragma once

#include "frontend2/KOVA_DialogBase.h"

// The menu that the header opens.
class MenuContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static void Open();  // in a dialog of its own
  void OnStarted() override;

  void OnItemView();
  void OnFriendView();
  void OpenSuportMenu();
  // No entry offers these.
  void Showlogbo();  // the daily calendar
  void _ShowSocialLink();

  // What another device needs to take over this player's account: a code, and a password that is chosen here.
  void OpenTrancferDialog();
  // Whether they will do; the player hears where they won't.
  static bool _OnPasswordChanged(const std::string& newPass, const std::string& oldPass);

  // The link to the other network, by which a player finds the account too.
  void OnTwitterDialog();
  void OnTwitterConnectDialog();
  void OnTwitterCancelDialog();

  engine::Ref<engine::CanvasButton> ProfileButton, ItemButton, FriendButton, ConfigButton, SupportButton,
      TakeButton, CooperationButton, RuleButton, CreditButton, TItleButton;
  engine::Ref<KOVA_DialogBase> m_Dialog;  // the one around it

 private:
  void _ShowPlayerProfile();
  void _ShowSetting();
  void _ShowTwitter();
  void _ShowTermsOfUse();
  void _ShowDevelopmentTeam();
  void _ShowLoginBonus();  // asks whether to go back to the title
  void _BindTwitter(const std::string& pin);
};
