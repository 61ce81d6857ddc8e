/*
 * Accepts the login's user data without reading or storing it.
 */
#include "server/UserSettingLogic.h"

#include "engine/Pending.h"

void UserSettingLogic::UpdateBasic(const std::optional<Server::Json::UserDataJson>&) {
  PENDING("the player's settings");
}
