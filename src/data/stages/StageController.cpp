/*
 * Holds the zones in one list and applies server replies to it. The login fills the list, and
 * later replies replace single zones, the whole set or the floors of one zone. New zones pass
 * through _SetZone, which keeps ids unique and saves the earlier state of a hell zone. Updates for
 * an unknown zone are ignored.
 */
#include "data/stages/StageController.h"

#include <algorithm>

#include "data/account/AccountReplies.h"
#include "data/records/RecordList.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/StageReplies.h"
#include "foundation/system/Debug.h"

using Server::Json::TextList;

void StageController::SetupWithJson(const Server::Json::LoginJson& json) {
  const auto& data = json.data;
  // Emptied before the check, so a login without zones or floors leaves no zones behind.
  _zones.clear();
  if (!data.zones || !data.floors) return;
  // The zones have to be in place first, because each floor below is attached by its zone id. A
  // floor whose zone is unknown is dropped.
  for (auto& zone : ReadRecords<ZoneInfo>(data.zones, "zones")) _SetZone(std::move(zone));
  for (const TextList* floors : {&data.floors, &data.mainlineFloors, &data.dungeonFloors})
    for (auto& floor : ReadRecords<FloorInfo>(*floors, "floors"))
      if (auto zone = GetZone(floor->zoneId)) zone->AddFloor(std::move(floor));
}

std::shared_ptr<ZoneInfo> StageController::GetZone(int32_t zoneId) const {
  for (const auto& zone : _zones)
    if (zone->id == zoneId) return zone;
  return nullptr;
}
std::shared_ptr<FloorInfo> StageController::GetFloor(int32_t floorId, int32_t zoneId,
                                                     Game::BattleType type) const {
  auto zone = GetZone(zoneId);
  return zone ? zone->GetFloor(floorId, type) : nullptr;
}

void StageController::_SetZone(std::shared_ptr<ZoneInfo> fresh) {
  for (auto& zone : _zones)
    if (zone->id == fresh->id) {
      // Saved before the next line overwrites the pointer. The fresh zone's type decides, and a
      // later update replaces the saved one.
      if (fresh->type == Game::ZoneType::Hell) _oldHellZone[zone->id] = zone;
      // Takes over the old position, so the order of the list holds. Whoever still has the old
      // pointer keeps the old zone, not this one.
      zone = std::move(fresh);
      return;
    }
  _zones.push_back(std::move(fresh));
}

void StageController::UpdateSingleZone(const std::string& zone) {
  // No floors are carried over from the old zone here, unlike in UpdateZones.
  EachRecord({zone}, "zone", [this](std::string_view json) { _SetZone(ZoneInfo::FromJson(json)); });
}

void StageController::UpdateZones(const TextList& zones) {
  if (!zones) return;
  std::vector<int32_t> named;
  bool all = EachRecord(zones, "zones", [&](std::string_view json) {
    auto zone = ZoneInfo::FromJson(json);
    named.push_back(zone->id);
    // The old floors have to be fetched before _SetZone puts the new zone in the old one's place.
    if (auto old = GetZone(zone->id)) zone->AddFloors(old->GetFloors());
    _SetZone(std::move(zone));
  });
  // Unnamed zones go only if EachRecord returned true. Otherwise they stay, and the zones already
  // read are still updated.
  if (all)
    std::erase_if(_zones, [&](const auto& zone) {
      return std::find(named.begin(), named.end(), zone->id) == named.end();
    });
}

void StageController::UpdateFloorsOfZone(int32_t zoneId, const Server::Json::BattleCompleteData& data) {
  UpdateFloorsOfZone(zoneId, data.floors);
}
void StageController::UpdateFloorsOfZone(int32_t zoneId, const Server::Json::PvpShuffleData& data) {
  auto zone = GetZone(zoneId);
  if (!zone) return;
  // The time is set even if the reply brings no floors.
  zone->SetLastRefreshTime(Common::ServerTime::UnixTimestamp(MParser::ToInt(data.lastRefreshTime)));
  UpdateFloorsOfZone(zoneId, data.floors);
}
void StageController::UpdateFloorsOfZone(int32_t zoneId, const TextList& floors) {
  auto zone = GetZone(zoneId);
  if (zone && floors) zone->SetFloors(*floors);
}
void StageController::UpdatePreviousFloorsOfZone(int32_t zoneId, const TextList& previousFloors) {
  // The cast gives null both for an unknown zone and for one that isn't a dungeon.
  auto dungeon = std::dynamic_pointer_cast<DungeonZoneInfo>(GetZone(zoneId));
  if (!dungeon || !previousFloors) return;
  dungeon->RemoveAllPreviousFloors();
  for (auto& floor : ReadRecords<FloorInfo>(previousFloors, "previousDungeonFloors"))
    dungeon->AddPreviousFloor(std::move(floor));
}

std::shared_ptr<ZoneInfo> StageController::GetOldHellZoneForAnimation(int32_t zoneId) {
  // Extracting removes the entry, so a second call gives null until the hell zone is replaced
  // again.
  auto old = _oldHellZone.extract(zoneId);
  return old ? old.mapped() : nullptr;
}

void StageController::TestPrintAllFloors() const {
  for (const auto& zone : _zones) Debug::Log(" Z: " + std::to_string(zone->id) + " " + zone->name);
}
