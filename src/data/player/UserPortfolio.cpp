/*
 * Turns a profile reply into a UserPortfolio and keeps the portfolios that have come. FromJson
 * converts the sheet's texts into numbers and lists of counts per card, which the getters then
 * search by card id. Update looks up the cards behind the lists in a profile's inventory and has
 * to be called again when that changes. The controller keeps the local player's portfolio apart
 * from the others, and GetPortfolio finds either by uid.
 */
#include "data/player/UserPortfolio.h"

#include "data/player/PortfolioReplies.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"

using Json = Server::Json::UserPortfolioJson;

// Splits twice: "12,5|40,3" gives card 12 with a count of 5 and card 40 with 3. The order of the
// text is kept, and Update relies on it.
static UserPortfolio::Counts ReadCounts(const std::string& text) {
  UserPortfolio::Counts counts;
  EachRecord(MParser::ToStringArray(text, '|'), "card counts", [&](std::string_view pair) {
    UserPortfolio::CardUsedCount count;
    Record(pair, ',')(count.cardId, count.count);
    counts.push_back(count);
  });
  return counts;
}

static std::string TierText(int32_t score) {
  // Low scores count down and high ones up: 0 gives "Tier9", 8 gives "Tier1", 9 gives "Tier S1"
  // and 10 "Tier S2".
  return score < 9 ? "Tier" + std::to_string(9 - score) : "Tier S" + std::to_string(score - 8);
}

std::shared_ptr<UserPortfolio> UserPortfolio::FromJson(const Json& json) {
  // Pairs each text of the sheet with the number it fills, so that one loop converts them all. A
  // new plain number needs just another pair; texts, the tier and the lists are set one by one
  // after it.
  static constexpr std::pair<std::string Json::*, int32_t UserPortfolio::*> numbers[] = {
      {&Json::loginDays, &UserPortfolio::loginDays},
      {&Json::continuousLogin, &UserPortfolio::continuousLogin},
      {&Json::totalCoin, &UserPortfolio::totalCoin},
      {&Json::totalSoulroll, &UserPortfolio::totalSoulroll},
      {&Json::diamondPurchase, &UserPortfolio::diamondPurchase},
      {&Json::diamondLuckyDraw, &UserPortfolio::diamondLuckyDraw},
      {&Json::totalGrowthGirlFd, &UserPortfolio::totalGrowthGirlFd},
      {&Json::missionComplete, &UserPortfolio::missionComplete},
      {&Json::totalPvpCount, &UserPortfolio::totalPvpCount},
      {&Json::multiplayCount, &UserPortfolio::multiplayCount},
      {&Json::totalActiveSkillCount, &UserPortfolio::totalActiveSkillCount},
      {&Json::maxCombo, &UserPortfolio::maxCombo},
      {&Json::bubbleCollect, &UserPortfolio::bubbleCollect},
      {&Json::tutorAlbumCount, &UserPortfolio::tutorAlbumCount},
      {&Json::totalTutorCount, &UserPortfolio::totalTutorCount},
      {&Json::totalHeroCount, &UserPortfolio::totalHeroCount},
      {&Json::levelMaxTutor, &UserPortfolio::levelMaxTutor},
      {&Json::maxHeroScore, &UserPortfolio::maxHeroScore},
      {&Json::totalTutorSell, &UserPortfolio::totalTutorSell},
      {&Json::totalHeroSell, &UserPortfolio::totalHeroSell},
      {&Json::airRequestCount, &UserPortfolio::airRequestCount},
      {&Json::maxDamage, &UserPortfolio::maxDamage}};
  auto portfolio = std::make_shared<UserPortfolio>();
  for (auto [text, number] : numbers) (*portfolio).*number = MParser::ToInt(json.*text);
  portfolio->uid = json.uid;
  portfolio->milestoneMissionCompleteText = json.milestoneComplete;
  portfolio->selfIntroduction = json.selfIntroduction;
  portfolio->maxHeroTeamScore = TierText(MParser::ToInt(json.maxHeroTeamScore));
  portfolio->_tutorUsed = ReadCounts(json.tutorUsed);
  portfolio->_heroCount = ReadCounts(json.heroCount);
  portfolio->_growthGirlFriend = ReadCounts(json.growthGirlFriend);
  portfolio->_pvpCount = ReadCounts(json.pvpCount);
  portfolio->_activeSkillCount = ReadCounts(json.activeSkillCount);
  portfolio->_heroUsed = ReadCounts(json.heroUsed);
  return portfolio;
}

std::string UserPortfolio::PaddedUid(const std::string& uid) {
  constexpr size_t Length = 8;
  // Fills up with zeros on the left: "123" becomes "00000123". The smaller size is subtracted
  // because a uid of more than 8 characters would otherwise wrap the unsigned difference; such a
  // uid stays as it is.
  return std::string(Length - std::min(uid.size(), Length), '0') + uid;
}

// Rebuilds both lists from scratch, one entry per count and in the same order, so that an index
// fits both. A card the player no longer holds leaves a null entry, which callers have to expect.
void UserPortfolio::Update(const UserProfile& userProfile) {
  _mostUsedTutor.clear();
  for (const CardUsedCount& used : _tutorUsed)
    _mostUsedTutor.push_back(userProfile.inventory.GetTutorWithUid(used.cardId));
  _mostUsedHero.clear();
  for (const CardUsedCount& used : _heroUsed)
    _mostUsedHero.push_back(userProfile.inventory.GetHeroWithUid(used.cardId));
}

static int32_t CountOf(const UserPortfolio::Counts& counts, const Card& card) {
  for (const UserPortfolio::CardUsedCount& count : counts)
    if (count.cardId == card.id()) return count.count;
  // A card that the list doesn't name has a count of 0.
  return 0;
}
int32_t UserPortfolio::GetTutorUsedCount(const Tutor& tutor) const {
  return CountOf(_tutorUsed, tutor);
}
int32_t UserPortfolio::GetTutorHeroCount(const Tutor& tutor) const {
  return CountOf(_heroCount, tutor);
}
int32_t UserPortfolio::GetTutorGrowthGirldFriendCount(const Tutor& tutor) const {
  return CountOf(_growthGirlFriend, tutor);
}
int32_t UserPortfolio::GetHeroUsedCount(const Hero& hero) const {
  return CountOf(_heroUsed, hero);
}
int32_t UserPortfolio::GetHeroActiveSkillCount(const Hero& hero) const {
  return CountOf(_activeSkillCount, hero);
}
int32_t UserPortfolio::GetHeroPvpCount(const Hero& hero) const {
  return CountOf(_pvpCount, hero);
}

void UserPortfolioController::UpdatePortfolio(const Json& record) {
  auto fresh = UserPortfolio::FromJson(record);
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  // Without a local profile the portfolio goes among the others, whoever it belongs to.
  if (profile && profile->uid == fresh->uid) {
    _localPortfolio = std::move(fresh);
    return;
  }
  // The old one goes first, so that a uid occurs at most once in the list; the newest stands at
  // the end.
  std::erase_if(_portfolios, [&](const auto& portfolio) { return portfolio->uid == fresh->uid; });
  _portfolios.push_back(std::move(fresh));
}
std::shared_ptr<UserPortfolio> UserPortfolioController::GetPortfolio(const std::string& uid) const {
  // The local one comes first, as an older portfolio with the same uid may still lie in the list
  // from before the local profile was there.
  if (_localPortfolio && _localPortfolio->uid == uid) return _localPortfolio;
  for (const auto& portfolio : _portfolios)
    if (portfolio->uid == uid) return portfolio;
  return nullptr;
}
