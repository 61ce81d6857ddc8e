/*
 * Turns server replies into the state of the logged-in player and works out values from it, such
 * as the stamina that has come back by now. A login builds the profile in order: basic fields,
 * missions, scores, inventory, teams. Later replies pass through UpdateBasicProfile again, which
 * reads the numbers and times first, then assigns them, and only then tells listeners and
 * notifications. The login calendars lie in one global outside the profile, so they outlast a
 * profile that is replaced.
 */
#include "data/player/UserProfile.h"

#include <algorithm>
#include <cmath>

#include "app/NotificationController.h"
#include "data/account/AccountReplies.h"
#include "data/account/UserAccountManager.h"
#include "data/game/SettingLinks.h"
#include "data/missions/UserMission.h"
#include "data/records/RecordList.h"
#include "data/rewards/UserLoginReward.h"
#include "data/rewards/UserMail.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/Points.h"
#include "data/stages/StageController.h"
#include "server/logic/UserStageLogic.h"

using Common::ServerTime;
using Game::Element;
using Game::GameEventType;
using Game::ItemType;
using Game::PvpClass;
using Game::RankingStatus;
using Server::Json::UserJson;

// Each row ties a text name to a member. The login calendars have no row, as they belong to
// loginState and not to a profile.
DESCRIBE(Recharge, engine::NoBase, {"cap", &Recharge::cap}, {"stored", &Recharge::stored},
         {"fullTime", &Recharge::fullTime})
DESCRIBE(ChosenCard, engine::NoBase, {"uid", &ChosenCard::uid}, {"type", &ChosenCard::type})
DESCRIBE(UserProfile, BaseProfile, {"coins", &UserProfile::_coins}, {"diamonds", &UserProfile::_diamonds},
         {"freeDiamond", &UserProfile::_freeDiamond}, {"purchasedDiamond", &UserProfile::_purchasedDiamond},
         {"soulRoll", &UserProfile::_soulRoll}, {"fragments", &UserProfile::_fragments},
         {"newMessageCount", &UserProfile::_newMessageCount},
         {"newRewardCount", &UserProfile::_newRewardCount},
         {"newFbRequestCount", &UserProfile::_newFbRequestCount},
         {"newClaimableMissionCount", &UserProfile::_newClaimableMissionCount},
         {"stamina", &UserProfile::_stamina}, {"ticket", &UserProfile::_ticket},
         {"teams", &UserProfile::_teams}, {"tutorTeams", &UserProfile::_tutorTeams},
         {"currentTeamIndex", &UserProfile::_currentTeamIndex},
         {"currentTutorTeamIndex", &UserProfile::_currentTutorTeamIndex},
         {"favorite", &UserProfile::_favorite}, {"helper", &UserProfile::_helper},
         {"mails", &UserProfile::_mails}, {"inventory", &UserProfile::inventory},
         {"gameProgress", &UserProfile::gameProgress}, {"missionProgress", &UserProfile::missionProgress},
         {"maxPvpDifficulty", &UserProfile::maxPvpDifficulty}, {"pvpClass", &UserProfile::pvpClass},
         {"pvpPreviousClass", &UserProfile::pvpPreviousClass},
         {"pvpClassStatus", &UserProfile::pvpClassStatus}, {"pvpRank", &UserProfile::pvpRank},
         {"pvpCurrentScore", &UserProfile::pvpCurrentScore}, {"pvpTargetScore", &UserProfile::pvpTargetScore},
         {"pvpDropScore", &UserProfile::pvpDropScore}, {"eventPvpRank", &UserProfile::eventPvpRank},
         {"eventPvpScore", &UserProfile::eventPvpScore},
         {"nextCheckRankingTime", &UserProfile::nextCheckRankingTime},
         {"lastCheckRankingTime", &UserProfile::lastCheckRankingTime},
         {"isRankUpdated", &UserProfile::isRankUpdated}, {"keyCode", &UserProfile::keyCode},
         {"hasKeyCodePassword", &UserProfile::hasKeyCodePassword}, {"fbUid", &UserProfile::fbUid},
         {"fbEmail", &UserProfile::fbEmail}, {"IsTwitterConnect", &UserProfile::IsTwitterConnect},
         {"announcementUrl", &UserProfile::announcementUrl}, {"ProfileMessage", &UserProfile::ProfileMessage},
         {"loginCount", &UserProfile::loginCount}, {"isTutorialCompleted", &UserProfile::isTutorialCompleted},
         {"tutorialStep", &UserProfile::tutorialStep}, {"growthRemainCount", &UserProfile::growthRemainCount},
         {"pvpRemainCount", &UserProfile::pvpRemainCount}, {"HeroExp", &UserProfile::HeroExp},
         {"FriendCapacity", &UserProfile::FriendCapacity}, {"FriendPoint", &UserProfile::FriendPoint},
         {"freeDrawCooldownTimestamp", &UserProfile::freeDrawCooldownTimestamp},
         {"vipExpiredTime", &UserProfile::vipExpiredTime})

namespace {

// A score stops at the greatest that can be kept; a ranking may know more.
int32_t ScoreOf(int64_t points) {
  // The clamp is done in 64 bits before the cast: 3000000000 points become 2147483647 instead of
  // wrapping to a negative score.
  return static_cast<int32_t>(std::clamp<int64_t>(points, INT32_MIN, INT32_MAX));
}
int32_t ReadScore(const std::string& text) {
  return ScoreOf(ReadPoints(text));
}

// What the last full login brought, and the uid it was for. The uid is what tells a repeated login
// from a change of player.
struct LoginState {
  UserProfile::LoginRewards daily, event, reverse;
  std::shared_ptr<UserLoginData> data;
  std::string uid;
};
engine::Global<LoginState> loginState;

// Today's present is given once, and the player may log in again before home has shown it.
void TakeCalendar(UserProfile::LoginRewards& shown, UserProfile::LoginRewards now, bool isSamePlayer) {
  // If the first login showed a day as current and unclaimed, a second reply may already call it
  // claimed. The day is then set back to unclaimed, provided that the player, the current day and
  // its rewardId are the same. This must happen before `shown` is replaced, since the old list is
  // the only trace of what was still open.
  for (const auto& day : now)
    if (isSamePlayer && day->isCurrent && std::ranges::any_of(shown, [&](const auto& before) {
          return before->isCurrent && !before->isClaimed && before->rewardId() == day->rewardId();
        }))
      day->isClaimed = false;
  shown = std::move(now);
}

CV::Timestamp ReadTime(const std::string& text) {
  return ServerTime::UnixTimestamp(MParser::ToInt(text));
}

ChosenCard ReadChosen(const std::string& text) {
  // Only a pair is accepted: "12,2" gives uid 12 as a HERO, while "12" alone gives uid 0 and NONE,
  // which matches no card.
  if (std::ranges::count(text, ',') != 1) return {};
  ChosenCard card{0, ChosenCard::TUTOR};
  Record(text, ',')(card.uid, card.type);
  return card;
}

// One that can't be read takes its default.
bool ReadFlag(const std::string& text, bool otherwise = false) {
  // When ToBool throws, the assignment never happens, so `otherwise` still holds the default on
  // return.
  Attempt("flag", [&] { otherwise = MParser::ToBool(text, otherwise); });
  return otherwise;
}

Recharge ReadRecharge(const std::string& current, const std::string& max, Recharge before) {
  // `before` is a copy, so fullTime carries over from the earlier state until the caller works out
  // a new one.
  before.stored = MParser::ToInt(current);
  before.cap = MParser::ToInt(max);
  return before;
}
// When it will be full, from the time of the last point.
CV::Timestamp FullTime(const Recharge& recharge, const std::string& last, int32_t span) {
  // With cap 100, 90 stored and a span of 300 seconds, 10 points are missing and the time is 3000
  // seconds after `last`. Above the cap nothing is missing, so the time is `last` itself. The
  // product is formed in 64 bits and cut to INT32_MAX so that a large cap can't overflow.
  int64_t missing = std::max(int64_t{recharge.cap} - recharge.stored, int64_t{0}) * span;
  return ReadTime(last) + int32_t(std::min<int64_t>(missing, INT32_MAX));
}

}  // namespace

int32_t Recharge::Now(int32_t span) const {
  // An amount at or above the cap doesn't depend on time: 120 of 100 stays 120. Below it, the
  // missing points are counted back from fullTime. With cap 100, a span of 300 and 650 seconds
  // left, ceil(2.17) makes 3 missing, so 97; a point still under way counts as missing.
  if (stored >= cap) return stored;
  int32_t left = fullTime.GetRemainTime();
  return left < 0 ? cap : cap - int32_t(std::ceil(float(left) / float(span)));
}
int32_t Recharge::CountDown(int32_t span) const {
  // fullTime lies a whole number of spans after the last point, so the remainder is the wait for
  // the next one: 650 seconds left with a span of 300 gives 50. `span` must not be 0.
  int32_t left = fullTime.GetRemainTime();
  return left < 0 ? 0 : left % span;
}

// The uid alone isn't enough, because heroes and tutors are looked up separately; the kind has to
// agree too. A null card and a choice of type NONE match nothing.
bool ChosenCard::Is(const Card* card) const {
  return card && card->id() == uid &&
         ((type == HERO && card->IsHero()) || (type == TUTOR && card->IsTutor()));
}

UserProfile::UserProfile() : missionProgress(std::make_shared<UserMissionProgress>()) {
  // The inventory points back to this very object, which is why a profile can't be copied. The
  // login constructor delegates here first, so the link exists before any reply is applied.
  inventory.SetReference(this);
}

UserProfile::UserProfile(const Server::Json::LoginJson& reply, bool all_login_data_flg) : UserProfile() {
  const auto& data = reply.data;
  if (reply.user) UpdateBasicProfile(*reply.user, all_login_data_flg);  // throws: no profile without it
  Attempt("missions", [&] { missionProgress->UpdateBasic(reply); });
  // Has to follow UpdateBasicProfile: _SetPvpScore compares with pvpClass, which would still be
  // LOWEST, and a falling score could then never be marked as Decrease.
  Attempt("score", [&] {
    if (data.pvpScore)
      _SetPvpScore(data.pvpScore->userRank, data.pvpScore->userScore, data.pvpScore->raiseScore,
                   data.pvpScore->dropScore);
    if (data.eventPvpScore) {
      eventPvpRank = MParser::ToInt(data.eventPvpScore->userRank);
      eventPvpScore = ReadScore(data.eventPvpScore->userScore);
    }
  });
  // Comes before UpdateTeams, whose teams are set up from bare card ids and this profile.
  Attempt("inventory", [&] { inventory.Setup(reply); });
  if (reply.userData) {
    Attempt("locks", [&] { inventory.UpdateProtectedItemList(*reply.userData); });
    Attempt("progress", [&] { gameProgress.Update(*reply.userData); });
  }
  if (reply.user) {
    announcementUrl = reply.user->announcementLink;
    UpdateTeams(*reply.user);
  }
  if (!all_login_data_flg) return;
  Attempt("login bonuses", [&] {
    // The exchange stores the new uid and compares the old one in a single step. It is done once,
    // ahead of the three calendars, so that all of them are judged against the previous login.
    const bool isSamePlayer = std::exchange(loginState->uid, uid) == uid;
    auto take = [&](UserProfile::LoginRewards& shown, GameEventType type, const auto& claimed,
                    const std::string& current) {
      TakeCalendar(shown, MakeLoginCalendar(type, claimed, current), isSamePlayer);
    };
    take(loginState->daily, GameEventType::DailyLogin, data.claimedDailyLoginRewards,
         data.currentDailyLoginReward);
    take(loginState->event, GameEventType::EventDailyLogin, data.claimedEventLoginRewards,
         data.currentEventLoginReward);
    take(loginState->reverse, GameEventType::ReverseDailyLogin, data.claimedReverseLoginRewards,
         data.currentReverseLoginReward);
    loginState->data = std::make_shared<UserLoginData>(reply);
  });
}

void UserProfile::UpdateBasicProfile(const Server::Json::GenericJson& reply, bool use_notifi) {
  if (reply.user) UpdateBasicProfile(*reply.user, use_notifi);
  // missionProgress is a public pointer that may have been emptied, so it is made anew when null.
  // Missions are updated even if the reply has no user record.
  if (!missionProgress) missionProgress = std::make_shared<UserMissionProgress>();
  missionProgress->UpdateBasic(reply);
}

void UserProfile::UpdateBasicProfile(const UserJson& user, bool use_notifi) {
  // One row of the table below: the text to read, the member to fill, and the fallback handed to
  // ToInt. The references must stay valid until the assigning loop is over.
  struct Number {
    const std::string& text;
    int32_t& value;
    int32_t otherwise = 0;
    bool isShown = false;  // screens are told of its changes
  };
  const auto& news = user.notificationList;
  // The table needs int32_t references, which an enum can't give, so the two classes pass through
  // these locals and are cast after the loop has filled them.
  int32_t grade = 0, previousGrade = 0;
  const Number numbers[] = {{user.level, _level, 1, true},
                            {user.exp, _exp, 0, true},
                            {user.reqExp, _reqexp, 0, true},
                            {user.tier, _tier, 1, true},
                            {user.coin, _coins, 0, true},
                            {user.diamond, _diamonds, 0, true},
                            {user.freeDiamond, _freeDiamond, 0, true},
                            {user.soulRoll, _soulRoll, 0, true},
                            {news.newMessage, _newMessageCount, 0, true},
                            {news.newReward, _newRewardCount, 0, true},
                            {news.newFbRequest, _newFbRequestCount, 0, true},
                            {news.newClaimableMission, _newClaimableMissionCount, 0, true},
                            {user.androidPurchasedDiamond, _purchasedDiamond},
                            {user.fragment, _fragments},
                            {user.loginCount, loginCount},
                            {user.maxPvpDifficulty, maxPvpDifficulty},
                            {user.pvpClass, grade, 1},
                            {user.previousPvpClass, previousGrade, 1},
                            {user.tutorialStep, tutorialStep},
                            {user.pvpRemainCount, pvpRemainCount},
                            {user.growthRemainCount, growthRemainCount},
                            {user.heroExp, HeroExp},
                            {user.friendCapacity, FriendCapacity},
                            {user.friendPoint, FriendPoint}};

  // Everything is read before anything changes.
  std::array<int32_t, std::size(numbers)> read;
  // Results wait in `read`, so that a number that throws leaves the profile's members as they
  // were.
  for (size_t i = 0; i < read.size(); ++i) read[i] = MParser::ToInt(numbers[i].text, numbers[i].otherwise);
  Recharge stamina = ReadRecharge(user.currentStamina, user.maxStamina, _stamina);
  Recharge ticket = ReadRecharge(user.currentTicket, user.maxTicket, _ticket);
  CV::Timestamp freeDraw = freeDrawCooldownTimestamp;
  // The three times are taken together or not at all. If one is empty, the copied full times and
  // the free draw time stay, though the stored amounts and caps are still replaced.
  if (!user.lastStaminaRecharge.empty() && !user.lastTicketRecharge.empty() &&
      !user.freeDrawCooldownTime.empty()) {
    stamina.fullTime = FullTime(stamina, user.lastStaminaRecharge, Player::StaminaRechargeSpan());
    ticket.fullTime = FullTime(ticket, user.lastTicketRecharge, Player::TicketRechargeSpan());
    freeDraw = ReadTime(user.freeDrawCooldownTime);
  }
  CV::Timestamp nextCheck = ReadTime(user.nextRefreshTime), lastCheck = ReadTime(user.lastCheckRankingTime),
                vipEnd = ReadTime(user.vipExpiredTime);
  ChosenCard favorite = ReadChosen(user.favoriteCharacter), helper = ReadChosen(user.helperCharacter);
  bool hasPassword = ReadFlag(user.hasPassword), rankUpdated = ReadFlag(user.isRankUpdated),
       tutorialFinished = ReadFlag(user.tutorialFinished);
  // Stands between reading and assigning: should it throw, none of the profile's own fields below
  // has changed yet.
  inventory.UpdateBasic(user);

  // Counts the name and each differing number marked isShown; OnProfileUpdated later runs once for
  // each. A new name and new coins make two calls, while a change of fragments alone makes none.
  // The calls wait until every field is assigned, so listeners never see half of a record.
  int changes = _username != user.name;
  for (size_t i = 0; i < read.size(); ++i) {
    changes += numbers[i].isShown && numbers[i].value != read[i];
    numbers[i].value = read[i];
  }
  // Must be compared before _stamina, _ticket and the free draw time are overwritten, or no change
  // would ever be seen.
  bool timesChanged = stamina.fullTime.time != _stamina.fullTime.time ||
                      ticket.fullTime.time != _ticket.fullTime.time ||
                      freeDraw.time != freeDrawCooldownTimestamp.time;
  uid = user.uid;
  _username = user.name;
  nickname = user.statusCaption;
  fbUid = user.fbuid;
  fbEmail = user.email;
  keyCode = user.keyCode;
  hasKeyCodePassword = hasPassword;
  IsTwitterConnect = user.twitterConnect;
  _stamina = stamina;
  _ticket = ticket;
  freeDrawCooldownTimestamp = freeDraw;
  nextCheckRankingTime = nextCheck;
  lastCheckRankingTime = lastCheck;
  vipExpiredTime = vipEnd;
  isRankUpdated = rankUpdated;
  pvpPreviousClass = PvpClass(previousGrade);
  pvpClass = rankUpdated ? pvpPreviousClass : PvpClass(grade);  // the new class shows after the check
  _favorite = favorite;
  _helper = helper;
  // A record without this field keeps what was known before.
  if (!user.tutorialFinished.empty()) isTutorialCompleted = tutorialFinished;
  if (auto accounts = UserAccountManager::GetInstance(); accounts && accounts->localAccount())
    if (std::exchange(accounts->localAccount()->isTutorialFinished, tutorialFinished) != tutorialFinished)
      accounts->SaveLocalAccount();

  while (changes-- > 0) OnProfileUpdated();
  // Notifications are rebuilt from `*this`, so this comes after the assignments, and only when one
  // of the three times has moved.
  if (use_notifi && timesChanged)
    if (auto notifications = NotificationController::GetInstance())
      notifications->UpdateUserProfileNotification(*this);
}

void UserProfile::UpdateTeams(const UserJson& user) {
  // Both lists are built anew, so a team pointer held elsewhere no longer belongs to the profile.
  // The chosen indexes aren't touched; currentTeam and currentTutorTeam return null if theirs is
  // now out of range.
  _teams.clear();
  _tutorTeams.clear();
  auto read = [this](const std::string& list, const char* what, auto makeTeam) {
    // Teams are split by '|' and their cards by ',': "1,2,3|4,5" is a team of three cards and one
    // of two. The ids are parsed before makeTeam runs, so a record that throws there adds no empty
    // team.
    EachRecord(MParser::ToStringArray(list, '|'), what, [&](std::string_view ids) {
      std::vector<uint32_t> cards = MParser::ToUIntArray(ids, ',');
      makeTeam()->Setup(this, cards);
    });
  };
  read(user.tutorTeamList, "tutorTeamList",
       [this] { return _tutorTeams.emplace_back(std::make_shared<UserTutorTeam>()); });
  std::vector<std::string> names = MParser::ToStringArray(user.teamName, '|');
  // Used for listed teams, which then go through Setup, and for the blank ones that fill the list
  // up to 7, which only get their reference to this profile. Two listed teams are followed by five
  // blank ones. Tutor teams aren't filled up.
  auto addTeam = [this](std::string name) {
    return _teams.emplace_back(
        std::make_shared<UserTeam>(std::move(name), Game::Const::UserTeam::UserTeamSize));
  };
  read(user.heroTeamList, "heroTeamList", [&] {
    // The number of teams so far picks the name, so it must be taken before the new team is added.
    // A missing or empty name becomes "no name".
    size_t index = _teams.size();
    return addTeam(index < names.size() && !names[index].empty() ? names[index] : "no name");
  });
  while (_teams.size() < 7) addTeam("un set team")->SetReference(this);
}

void UserProfile::UpdateItemInventory(const Server::Json::TextList& records) {
  // Without records there is neither a change nor a call to the listeners.
  if (!records) return;
  inventory.UpdateItem(records);
  OnProfileUpdated();
}

void UserProfile::_SetPvpScore(const std::string& rank, const std::string& score, const std::string& raise,
                               const std::string& drop) {
  pvpRank = MParser::ToInt(rank);
  pvpCurrentScore = ReadScore(score);
  pvpTargetScore = ReadScore(raise);
  pvpDropScore = ReadScore(drop);
  // With a drop score of 100 and a raise score of 500, 500 is an Increase, 100 a Decrease and 300
  // NoChange. Where both limits are met, the first test fails and the fall wins. The highest class
  // can't rise and the lowest can't fall. pvpClass is the class being shown, which may still be
  // the previous one.
  if (pvpCurrentScore > pvpDropScore && pvpCurrentScore >= pvpTargetScore && pvpClass != PvpClass::HIGHEST)
    pvpClassStatus = RankingStatus::Increase;
  else if (pvpCurrentScore <= pvpDropScore && pvpClass != PvpClass::LOWEST)
    pvpClassStatus = RankingStatus::Decrease;
  else
    pvpClassStatus = RankingStatus::NoChange;
}
void UserProfile::UpdatePvpScore(const std::optional<Server::Json::BattleCompleteJson::PvpScore>& pvpScore,
                                 bool isEvent) {
  if (!pvpScore) return;
  // An event has only a rank and a score here; the raise and drop scores and pvpClassStatus belong
  // to normal battles.
  if (isEvent) {
    eventPvpRank = MParser::ToInt(pvpScore->userRank);
    eventPvpScore = ReadScore(pvpScore->userScore);
  } else {
    _SetPvpScore(pvpScore->userRank, pvpScore->userScore, pvpScore->raiseScore, pvpScore->dropScore);
  }
}
void UserProfile::UpdatePvpScoreWithZoneId(int32_t zoneId, const UserRankingInfo& entry) {
  // A ranking entry brings just rank and points, so the raise and drop scores and pvpClassStatus
  // stay as they were. Zones of other types have no score here and are ignored.
  switch (UserStageLogic::GetInstance()->GetZoneTypeWithZoneId(zoneId)) {
    case Game::ZoneType::Normal:
      pvpRank = entry.userRanking;
      pvpCurrentScore = ScoreOf(entry.userPoint);
      break;
    case Game::ZoneType::Event:
      eventPvpRank = entry.userRanking;
      eventPvpScore = ScoreOf(entry.userPoint);
      break;
    default:
      break;
  }
}

int32_t UserProfile::GetExpRoll(Element element) const {
  // The rolls of an element are items in the inventory, with the element's number as their id.
  return element == Element::None ? _soulRoll : inventory.GetItemAmount(ItemType::ExpRoll, int32_t(element));
}
void UserProfile::SetExpRoll(Element element, int32_t count) {
  if (element == Element::None) return SetSoulRoll(count);
  // An equal count returns early, so that listeners aren't called for nothing.
  if (GetExpRoll(element) == count) return;
  inventory.SetItemAmount(ItemType::ExpRoll, int32_t(element), count);
  OnProfileUpdated();
}

int32_t UserProfile::rechargeStaminaCountDown() const {
  // CountDown gives 0 both at the moment a point arrives and after stamina is full. The remaining
  // time tells them apart: with a span of 300 and 600 seconds left the answer is 300, and once
  // fullTime has passed it is 0.
  int32_t span = Player::StaminaRechargeSpan(), left = _stamina.CountDown(span);
  return left == 0 && _stamina.fullTime.GetRemainTime() >= 0 ? span : left;
}

template <class List>
static typename List::value_type At(const List& list, int32_t index) {
  // ChangeTeam and ChangeTutorTeam store an index unchecked, so the range is tested here on each
  // read. The list must hold pointers, as nullptr stands for no entry.
  return index >= 0 && index < int32_t(list.size()) ? list[size_t(index)] : nullptr;
}
std::shared_ptr<UserTeam> UserProfile::currentTeam() const {
  return At(_teams, _currentTeamIndex);
}
std::shared_ptr<UserTutorTeam> UserProfile::currentTutorTeam() const {
  return At(_tutorTeams, _currentTutorTeamIndex);
}

std::shared_ptr<Card> UserProfile::GetMyPageHero() const {
  std::shared_ptr<Card> favorite;
  // A choice of type NONE is looked up among the tutors too; the test for uid 0 below keeps that
  // result from being used.
  if (_favorite.type == CHARA_TYPE::HERO)
    favorite = inventory.GetHeroWithUid(_favorite.uid);
  else
    favorite = inventory.GetTutorWithUid(_favorite.uid);
  if (_favorite.uid != 0 && favorite) return favorite;
  // Blank teams and those without a first card are passed over, so the captain may come from a
  // later team than the first.
  for (const auto& team : _teams)
    if (auto captain = team->GetCardAtIndex(0)) return captain;
  return nullptr;
}

// Refers to the shared list itself. A full login moves a new list in, so iterators into it must
// not be kept across one.
const UserProfile::LoginRewards& UserProfile::dailyLoginRewards() {
  return loginState->daily;
}
const UserProfile::LoginRewards& UserProfile::eventLoginRewards() {
  return loginState->event;
}
const UserProfile::LoginRewards& UserProfile::reverseLoginRewards() {
  return loginState->reverse;
}
const std::shared_ptr<UserLoginData>& UserProfile::loginData() {
  return loginState->data;
}

void UserProfile::PostDeserialized() {
  // Loaded teams haven't gone through UpdateTeams, so they lack their link to this profile. Call
  // this once the fields are filled, since it reaches only the teams that are in the lists by
  // then.
  inventory.SetReference(this);
  for (const auto& team : _teams) team->SetReference(this);
  for (const auto& team : _tutorTeams) team->SetReference(this);
}

void UserProfile::TestSetMainLine(bool isAllClear) {
  std::vector<std::shared_ptr<ZoneInfo>> zones;
  // When not all clear, the list stays empty and the progress is updated with no zones;
  // StageController is needed only in the other case.
  if (isAllClear) zones = StageController::GetInstance()->GetZoneList();
  std::erase_if(zones, [](const auto& zone) { return zone->type != Game::ZoneType::MainLine; });
  gameProgress.TestUpdateCompletedMainLineFloor(zones);
}
