/*
 * Answers which views are due after a login, from the login reply, a date kept in the preferences,
 * and the profile's lists of login rewards. Init() has to run before the announcement is asked
 * about, or a stored choice counts for nothing. Each reward question shares its list with one
 * claim method, which turns that answer to false.
 */
#include "server/logic/UserGameEventLogic.h"

#include "data/account/AccountReplies.h"
#include "data/player/UserProfile.h"
#include "data/rewards/UserLoginReward.h"
#include "engine/platform/Preferences.h"
#include "foundation/text/MParser.h"
#include "foundation/time/DateTime.h"
#include "server/logic/UserStageLogic.h"

namespace {

constexpr const char* AnnounceKey = "Orlunde.Setting.AnnounceAgainTime";

std::string Today() {
  return UnixTime::ConvYYYYMMDD(UnixTime::Now());
}

// Other days don't count, even unclaimed ones. An empty list gives false.
bool IsWaiting(const UserProfile::LoginRewards& days) {
  return std::ranges::any_of(days, [](const auto& day) { return day->isCurrent && !day->isClaimed; });
}

// `|=` keeps the claims of earlier days, which a plain assignment would clear. Nothing is sent
// from here.
void ClaimToday(const UserProfile::LoginRewards& days) {
  for (const auto& day : days) day->isClaimed |= day->isCurrent;
}

}  // namespace

void UserGameEventLogic::Init() {
  _today = engine::Preferences::GetText(AnnounceKey);
}

void UserGameEventLogic::UpdateFirstLoginStatus(const Server::Json::LoginJson& json) {
  _autoShowAnnouncement = MParser::ToBool(json.data.dailyFirstLogin);
}

// The stored date lapses by itself: turned off on the 5th, this is false for the rest of that day
// and true from the 6th.
bool UserGameEventLogic::IsNotShowAgainToday() const {
  return _today != Today();
}

void UserGameEventLogic::SetAnnounceOneDayTime(bool reset) {
  _today = reset ? "" : Today();
  // Stored as well as kept in the member, so that the choice holds after a restart.
  engine::Preferences::SetText(AnnounceKey, _today);
  engine::Preferences::Save();
}

bool UserGameEventLogic::ShouldShowDailyLoginRewardView() const {
  return IsWaiting(UserProfile::dailyLoginRewards());
}

bool UserGameEventLogic::ShouldShowEventLoginRewardView() const {
  return IsWaiting(UserProfile::eventLoginRewards());
}

bool UserGameEventLogic::ShouldShowReverseLoginRewardView() const {
  return IsWaiting(UserProfile::reverseLoginRewards());
}

void UserGameEventLogic::ClaimDailyLoginReward() {
  ClaimToday(UserProfile::dailyLoginRewards());
}

void UserGameEventLogic::ClaimEventLoginReward() {
  ClaimToday(UserProfile::eventLoginRewards());
}

void UserGameEventLogic::ClaimReverseLoginReward() {
  ClaimToday(UserProfile::reverseLoginRewards());
}

bool UserGameEventLogic::IsBattleEventExist() const {
  const UserStageLogic* stages = UserStageLogic::GetInstance();
  return stages->GetFirstDisplayableZoneWithType(Game::ZoneType::Event) ||
         stages->GetFirstDisplayableZoneWithType(Game::ZoneType::Boss);
}
