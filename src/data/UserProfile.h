#pragma once

#include "data/BaseProfile.h"
#include "server/Replies.h"

// The logged-in player: identity, currencies, stamina, teams, cards and items, progress, missions and mails.
class UserProfile : public BaseProfile {
 public:
  static const engine::ClassInfo& Class();

  // Applies a reply's record of the player, and with it the missions. With `use_notifi` the device's
  // notifications follow.
  void UpdateBasicProfile(const Server::Json::GenericJson& reply, bool use_notifi);
  void UpdateBasicProfile(const Server::Json::UserJson& user, bool use_notifi);

  std::string keyCode;  // of an account hand-over
  bool hasKeyCodePassword = false;
};
