/*
 * Records what the player has completed and owned, and answers lookups on it. Update merges a
 * reply into the maps, but replaces the character stories as a whole, while UpdateWithInventory
 * adds what the player's cards show. The story characters and their levels are two parallel
 * vectors, so both must grow and shrink together. Lookups of unknown ids give zero, false or an
 * empty list instead of failing.
 */
#include "data/stages/UserProgress.h"

#include <algorithm>

#include "data/cards/Tutor.h"
#include "data/player/PlayerReplies.h"
#include "data/player/UserInventory.h"
#include "data/records/RecordList.h"
#include "data/stages/StageController.h"
#include "foundation/system/Debug.h"

DESCRIBE(RewardHistory, engine::NoBase, {"zoneID", &RewardHistory::zoneID}, {"type", &RewardHistory::type},
         {"rewardID", &RewardHistory::rewardID}, {"amount", &RewardHistory::amount})
DESCRIBE(UserProgress, engine::NoBase, {"monsterOwned", &UserProgress::_monsterOwned},
         {"growthHeroesCount", &UserProgress::_growthHeroesCount},
         {"completedMainlineFloor", &UserProgress::_completedMainlineFloor},
         {"userRewardHistory", &UserProgress::_userRewardHistory},
         {"userZoneClearHistory", &UserProgress::_userZoneClearHistory},
         {"characterStories", &UserProgress::_characterStories},
         {"characterStoryLevels", &UserProgress::_characterStoryLevels},
         {"lastUpdateTime", &UserProgress::lastUpdateTime})

template <class Container, class T>
static bool Has(const Container& list, const T& value) {
  return std::find(list.begin(), list.end(), value) != list.end();
}
template <class Map>
static typename Map::mapped_type CountOf(const Map& map, int32_t key) {
  // Uses find because [] would insert an entry, which a const map doesn't allow. A missing key
  // gives a zeroed value: 0, an empty history or all difficulties false.
  auto found = map.find(key);
  return found == map.end() ? typename Map::mapped_type{} : found->second;
}

void UserProgress::Update(const Server::Json::UserDataJson& userData) {
  // Set on every call, even if the reply brings none of the lists.
  lastUpdateTime = Common::ServerTime::UnixTimestampNow();
  EachRecord(userData.completedStory, "completedStory", [this](std::string_view json) {
    int32_t story = 0, count = 0;
    Record(json, 2)(story, count);
    // The reply carries the total, so it replaces the old count: 3 followed by 5 gives 5, not 8.
    _growthHeroesCount[story] = count;
  });
  EachRecord(userData.completedMainlineFloor, "completedMainlineFloor", [this](std::string_view json) {
    int32_t zone = 0, floor = 0;
    Record(json, 2)(zone, floor);
    std::vector<int32_t>& floors = _completedMainlineFloor[zone];
    // Replies may repeat a floor that is already known, and it should stay in the list once.
    if (!Has(floors, floor)) floors.push_back(floor);
  });
  EachRecord(userData.userRewardHistory, "userRewardHistory", [this](std::string_view json) {
    RewardHistory history;
    Record(json, 4)(history.zoneID, history.type, history.rewardID, history.amount);
    // One entry is kept for each zone, so the last record for a zone wins.
    _userRewardHistory[history.zoneID] = history;
  });
  EachRecord(userData.completedDungeon, "completedDungeon", [this](std::string_view json) {
    int32_t zone = 0, difficulty = 0;
    Record(json, 2)(zone, difficulty);
    // The number becomes an array index below, so a value outside the range is ignored instead of
    // writing past the array.
    if (difficulty >= 0 && difficulty < int32_t(Game::Difficulty::ARRAY_CAPACITY))
      _userZoneClearHistory[zone][size_t(difficulty)] = true;
  });
  // This leaves the whole method, so reading of any further list has to come before it.
  if (!userData.characterStoryProgress) return;
  // Both are emptied because this list replaces the earlier one. Clearing just one would pair
  // characters with the wrong levels.
  _characterStories.clear();
  _characterStoryLevels.clear();
  EachRecord(userData.characterStoryProgress, "characterStoryProgress", [this](std::string_view json) {
    int32_t tutor = 0, level = 0;
    Record(json, 2)(tutor, level);
    // A character id of 0 is skipped before either push, which keeps the two vectors equally long.
    if (tutor == 0) return;
    _characterStories.push_back(tutor);
    _characterStoryLevels.push_back(level);
  });
}

int32_t UserProgress::GetHeroCreatedCountWithStoryId(int32_t storyId) const {
  return CountOf(_growthHeroesCount, storyId);
}
const std::vector<int32_t>& UserProgress::GetCompletedMainLineFloorWithZoneId(int32_t zoneId) const {
  // Static because the method returns a reference, which has to outlive the call.
  static const std::vector<int32_t> none;
  auto floors = _completedMainlineFloor.find(zoneId);
  return floors == _completedMainlineFloor.end() ? none : floors->second;
}
bool UserProgress::IsCleardMainLineFloorWithZoneId(const FloorInfo& floorInfo) const {
  return Has(GetCompletedMainLineFloorWithZoneId(floorInfo.zoneId), floorInfo.id);
}
int32_t UserProgress::GetRewardHistoryAmount(int32_t zoneId) const {
  return CountOf(_userRewardHistory, zoneId).amount;
}
bool UserProgress::IsZoneCompleted(int32_t zoneId, Game::Difficulty difficulty) const {
  // A difficulty outside the array makes at() throw std::out_of_range, even for an unknown zone.
  return CountOf(_userZoneClearHistory, zoneId).at(size_t(difficulty));
}

std::vector<std::pair<int32_t, int32_t>> UserProgress::GetCharaStoryData() const {
  std::vector<std::pair<int32_t, int32_t>> levels;
  for (size_t i = 0; i < _characterStories.size(); ++i)
    levels.emplace_back(_characterStories[i], _characterStoryLevels[i]);
  return levels;
}
int32_t UserProgress::GetCharaMaxedLevel(int32_t tutor_master_id) const {
  // The first match counts, and an unknown character gives 0, the same as one whose level is 0.
  for (auto [tutor, level] : GetCharaStoryData())
    if (tutor == tutor_master_id) return level;
  return 0;
}
std::vector<std::shared_ptr<Tutor>> UserProgress::GetCharaStoryTutorList() const {
  std::vector<std::shared_ptr<Tutor>> tutors;
  // The character's id also serves as the card's unique id, since these cards are made here and
  // don't come from the inventory.
  for (auto [tutor, level] : GetCharaStoryData())
    tutors.push_back(std::make_shared<Tutor>(Tutor::Values{
        .monsterId = tutor, .level = level, .extendedMaxLevel = 1, .uniqueId = uint32_t(tutor)}));
  return tutors;
}

bool UserProgress::IsMonsterOwned(int32_t monsterId) const {
  return Has(_monsterOwned, monsterId);
}
void UserProgress::UpdateWithInventory(const UserInventory& inventory) {
  for (const auto& tutor : inventory.GetAllTutors()) {
    const int32_t id = tutor->monsterId();
    // Ids are added and not removed here, so a card that has left the inventory still counts as
    // owned.
    if (!IsMonsterOwned(id)) _monsterOwned.push_back(id);
    // An unknown id gives the size of the list as its place. With two characters known that is 2,
    // and after the pushes below index 2 is the new entry, so the last step works in both cases.
    const auto place = size_t(std::ranges::find(_characterStories, id) - _characterStories.begin());
    if (place == _characterStories.size()) {
      _characterStories.push_back(id);
      _characterStoryLevels.push_back(0);
    }
    // Several cards of one character leave the highest level, and a weaker card doesn't lower it:
    // 5 stays 5 beside a card of level 3.
    _characterStoryLevels[place] = std::max(_characterStoryLevels[place], tutor->level());
  }
}

void UserProgress::TestUpdateCompletedMainLineFloor(const std::vector<std::shared_ptr<ZoneInfo>>& zones) {
  // Drops the real progress first, so what remains is exactly the floors of the zones given.
  _completedMainlineFloor.clear();
  for (const auto& zone : zones) {
    for (const auto& floor : zone->GetFloors()) {
      _completedMainlineFloor[zone->id].push_back(floor->id);
      Debug::Log("Complete floors " + std::to_string(floor->id) + " with Difficulty " +
                 std::to_string(floor->difficulty));
    }
    Debug::Log("Complete All floors in MainLine zone " + std::to_string(zone->id));
  }
}
