/*
 * Reads zones from their records and answers what depends on a zone's type, the time and the
 * player's profile. FromJson takes the fields strictly in the order of the record, with
 * ReadDungeon reading the block that belongs to dungeons. Floors arrive separately, through
 * SetFloors or the Add methods, which point each floor back to its zone. A dungeon keeps one
 * DungeonInfo per difficulty, which GetDungeonInfo hands out to be filled or asked.
 */
#include "data/stages/ZoneInfo.h"

#include <algorithm>

#include "data/events/NormalZoneSuspendEvent.h"
#include "data/game/GameSetting.h"
#include "data/player/UserProfileController.h"
#include "data/records/RecordList.h"
#include "foundation/system/Debug.h"

using Common::ServerTime;
using Game::Difficulty;
using Game::GameSetting;
using Game::ZoneType;

namespace {

// What only a dungeon's record has.
void ReadDungeon(Record& fields, DungeonZoneInfo* dungeon) {
  // The block has ten fields: these four, three rewards and three required items. FromJson skips
  // the same number for other zones, so both counts have to change together.
  std::vector<int32_t> levels, collected;
  fields(levels, dungeon->currentLevel, dungeon->currentDifficulty, collected);
  // Checked while reading, because the value later serves as an index in GetLevelCount.
  if (dungeon->currentDifficulty < Difficulty::NONE || dungeon->currentDifficulty > Difficulty::Hard)
    throw std::invalid_argument("no difficulty: " + std::to_string(int32_t(dungeon->currentDifficulty)));
  // Missing entries become 0 and surplus ones are cut, so the indexing below stays in range. The
  // lists are offset: levels starts with the first difficulty, while collected has the keys in
  // front. A collected list of 2, 5, 0, 1 means 2 keys and then 5, 0 and 1 chests.
  levels.resize(3);
  collected.resize(4);
  dungeon->numKeyCollected = collected[0];
  for (size_t i = 1; i <= 3; ++i) {
    DungeonInfo& info = dungeon->GetDungeonInfo(Difficulty(i));
    info.zoneId = dungeon->id;
    info.difficulty = Difficulty(i);
    info.numLevel = levels[i - 1];
    dungeon->numChestCollected[i] = collected[i];
    fields(info.reward);
  }
  // A loop of its own, since the record has all three rewards before the first required item.
  for (size_t i = 1; i <= 3; ++i) fields(dungeon->GetDungeonInfo(Difficulty(i)).requiredItem);
}

}  // namespace

std::shared_ptr<ZoneInfo> ZoneInfo::FromJson(std::string_view json) {
  int32_t id = 0;
  ZoneType type{};
  CV::Timestamp display, eventEnd, eventStart, end;
  std::string bonuses;
  Record fields(json, 14);
  fields(id, type, display, eventEnd, eventStart, end);
  // The type decides the class, so it has to be read before the object can exist; that is why the
  // first fields go into locals.
  auto dungeon = type == ZoneType::Dungeon ? std::make_shared<DungeonZoneInfo>() : nullptr;
  std::shared_ptr<ZoneInfo> zone = dungeon ? dungeon : std::make_shared<ZoneInfo>();
  zone->id = id;
  zone->type = type;
  // The record has the end of the event before its start; here they are put in order of time.
  zone->interval = {display, eventStart, eventEnd, end};
  fields(zone->_lastRefreshTime, zone->imageId, bonuses, zone->name, zone->rewardWhenAllCompleted,
         zone->isRewardClaimed, zone->fragmentId, zone->machineID);
  if (dungeon)
    ReadDungeon(fields, dungeon.get());
  else
    fields.Skip(10);
  fields(zone->_difficulties);
  // A record may end before these. A missing field leaves the default of 1, while one that is
  // there starts from 0.
  for (int32_t* boss : {&zone->bossLevel, &zone->bossMaxHp, &zone->bossRemainingHp})
    if (fields.HasMore()) {
      *boss = 0;
      fields(*boss);
    }
  // The bonuses look like "101#20,205#15": 20 percent for tutor 101 and 15 for tutor 205. An entry
  // without a second part is passed over.
  for (Record list(bonuses, ','); list.HasMore();) {
    Record pair(list.Next(), '#');
    uint32_t tutor = 0;
    float bonus = 0;
    pair(tutor);
    if (!pair.HasMore()) continue;
    pair(bonus);
    zone->AddTutorPvpEventBonus(tutor, bonus);
  }
  return zone;
}

// While a suspend event is found, it alone decides for a normal zone: rewards can be claimed only
// outside its time, and the zone's own interval isn't asked.
bool ZoneInfo::canClaimReward() const {
  if (type == ZoneType::Normal) {
    auto event = GameEventController::GetInstance()->GetFirst<NormalZoneSuspendEvent>();
    if (event) return !ServerTime::WithinInterval(event->startTime, event->endTime);
  }
  return interval.CanClaimReward();
}

// Zones that have difficulties but got no list from their record use the four standard limits.
std::vector<int32_t> ZoneInfo::difficulties() const {
  if (type == ZoneType::Normal || type == ZoneType::MainLine) return {};
  return _difficulties.empty() ? std::vector<int32_t>{2, 6, 8, 11} : _difficulties;
}
// Counts the limits that the player has reached. With 2, 6, 8, 11 and a maxPvpDifficulty of 7, two
// are open; with 1 none is reached, yet the result is 1, so the first stays open. It is 0 without
// a profile or for a zone without difficulties.
int32_t ZoneInfo::difficultyCount() const {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  std::vector<int32_t> limits = difficulties();
  if (!profile || limits.empty()) return 0;
  auto open = std::count_if(limits.begin(), limits.end(),
                            [&](int32_t limit) { return limit <= profile->maxPvpDifficulty; });
  return std::max(int32_t(open), 1);
}

float ZoneInfo::GetTutorPvpEventBonus(uint32_t tutorId) const {
  auto bonus = _tutorEventBonus.find(tutorId);
  return bonus == _tutorEventBonus.end() ? 0 : bonus->second;
}

int32_t ZoneInfo::GetStaminaRequiredToRefresh() const {
  return GameSetting::Battle::shuffleConsumeStamina();
}
// The time left until the last refresh plus the shuffle span, and 0 once that has passed.
int32_t ZoneInfo::GetRefreshCountDown() const {
  if (_lastRefreshTime.isAny()) return 0;
  return std::max((_lastRefreshTime + GameSetting::Battle::shuffleSpan()).GetRemainTime(), 0);
}

void ZoneInfo::AddFloor(std::shared_ptr<FloorInfo> floor) {
  // A floor knows a single zone. Adding it to a second one redirects this link, though the first
  // zone's list still holds the floor.
  floor->zone = this;
  _floors.push_back(std::move(floor));
}
void ZoneInfo::AddFloors(const std::vector<std::shared_ptr<FloorInfo>>& floors) {
  for (const auto& floor : floors) AddFloor(floor);
}
void ZoneInfo::SetFloors(const std::vector<std::string>& records) {
  // The new records replace the old floors instead of joining them.
  RemoveAllFloors();
  AddFloors(ReadRecords<FloorInfo>(records, "floors"));
}
// Returns a list of its own that shares the floors. Unless both numbers are 0, both must match: 2
// and 0 gives the floors of world 2 whose area is 0, not the whole world.
std::vector<std::shared_ptr<FloorInfo>> ZoneInfo::GetFloors(int32_t world_id, int32_t area_id) const {
  std::vector<std::shared_ptr<FloorInfo>> floors = _floors;
  if (world_id != 0 || area_id != 0)
    std::erase_if(floors,
                  [=](const auto& floor) { return floor->worldID != world_id || floor->areaID != area_id; });
  return floors;
}
std::shared_ptr<FloorInfo> ZoneInfo::GetFloor(int32_t floorId) const {
  for (const auto& floor : _floors)
    if (floor->id == floorId) return floor;
  return nullptr;
}
// For floors that share an id but differ in their kind of battle; the overload above returns
// whichever was added first.
std::shared_ptr<FloorInfo> ZoneInfo::GetFloor(int32_t floorId, Game::BattleType floorType) const {
  for (const auto& floor : _floors)
    if (floor->id == floorId && floor->floorType == floorType) return floor;
  return nullptr;
}
// Also -1 for a hell zone whose floors haven't been set yet.
int32_t ZoneInfo::HellStamina() const {
  return type == ZoneType::Hell && !_floors.empty() ? _floors[0]->stamina() : -1;
}
int32_t ZoneInfo::HellFloor() const {
  return type == ZoneType::Hell && !_floors.empty() ? _floors[0]->id : -1;
}

int32_t DungeonInfo::numDungeonKeyRequired() const {
  return requiredItem && requiredItem->rewardType() == Game::ContentType::DungeonKey ? requiredItem->amount()
                                                                                     : 999;
}
bool DungeonInfo::isCleared() const {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return profile && profile->gameProgress.IsZoneCompleted(zoneId, difficulty);
}

// The reference leads into the zone's own array, so writing to it changes the zone, and it must
// not outlive the zone. A difficulty beyond the array throws std::out_of_range.
DungeonInfo& DungeonZoneInfo::GetDungeonInfo(Difficulty difficulty) {
  return _dungeonInfos.at(size_t(difficulty));
}
// Asked too early, it logs an error and still returns a usable count of one level.
int32_t DungeonZoneInfo::currentLevelCount() const {
  if (IsStarted()) return GetLevelCount(currentDifficulty);
  Debug::LogError("DungeonZoneInfo::currentLevelCount the zone is not started yet!");
  return 1;
}
