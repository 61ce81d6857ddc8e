/*
 * Remembers on the device the day on which the player turned the announcement off, so that it
 * shows again as soon as the date differs.
 */
#include "server/UserGameEventLogic.h"

#include "engine/platform/Preferences.h"
#include "foundation/text/MParser.h"
#include "foundation/time/DateTime.h"

namespace {

constexpr const char* AnnounceKey = "Orlunde.Setting.AnnounceAgainTime";

std::string Today() {
  return UnixTime::ConvYYYYMMDD(UnixTime::Now());
}

}  // namespace

void UserGameEventLogic::Init() {
  _today = engine::Preferences::GetText(AnnounceKey);
}

void UserGameEventLogic::UpdateFirstLoginStatus(const Server::Json::LoginJson& json) {
  _autoShowAnnouncement = MParser::ToBool(json.data.dailyFirstLogin);
}

bool UserGameEventLogic::IsNotShowAgainToday() const {
  return _today != Today();
}

void UserGameEventLogic::SetAnnounceOneDayTime(bool reset) {
  // No date equals the empty text, so a reset makes IsNotShowAgainToday() true at once.
  _today = reset ? "" : Today();
  engine::Preferences::SetText(AnnounceKey, _today);
}
