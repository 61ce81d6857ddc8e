/*
 * Copies the player's uid, name and key code from a server reply; a reply without a user record
 * leaves the profile as it was.
 */
#include "data/UserProfile.h"

#include "engine/Pending.h"

DESCRIBE(UserProfile, BaseProfile, {"keyCode", &UserProfile::keyCode},
         {"hasKeyCodePassword", &UserProfile::hasKeyCodePassword})

void UserProfile::UpdateBasicProfile(const Server::Json::GenericJson& reply, bool use_notifi) {
  if (reply.user) UpdateBasicProfile(*reply.user, use_notifi);
}
void UserProfile::UpdateBasicProfile(const Server::Json::UserJson& user, bool) {
  PENDING("most of the player's record");
  uid = user.uid;
  SetUsername(user.name);
  keyCode = user.keyCode;
}
