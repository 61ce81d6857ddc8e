#include "server/UserGameEventLogic.h"

#include "foundation/MParser.h"

void UserGameEventLogic::UpdateFirstLoginStatus(const Server::Json::LoginJson& json) {
  _autoShowAnnouncement = MParser::ToBool(json.data.dailyFirstLogin);
}
