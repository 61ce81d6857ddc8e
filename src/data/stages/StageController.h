#pragma once

#include "data/stages/ZoneInfo.h"
#include "foundation/objects/Singleton.h"
#include "server/TextList.h"

namespace Server::Json {
struct BattleCompleteData;
struct LoginJson;
struct PvpShuffleData;
}  // namespace Server::Json

// All zones of the adventure. The login brings them, and later replies change them.
class StageController : public Singleton<StageController> {
 public:
  void SetupWithJson(const Server::Json::LoginJson& json);

  // In the order in which they became known.
  const std::vector<std::shared_ptr<ZoneInfo>>& GetZoneList() const { return _zones; }
  std::shared_ptr<ZoneInfo> GetZone(int32_t zoneId) const;  // null for an unknown one
  std::shared_ptr<FloorInfo> GetFloor(int32_t floorId, int32_t zoneId, Game::BattleType type) const;

  void UpdateSingleZone(const std::string& zone);
  // A complete list: zones that it doesn't name go, the others keep their floors.
  void UpdateZones(const Server::Json::TextList& zones);
  // Replace the floors of a known zone.
  void UpdateFloorsOfZone(int32_t zoneId, const Server::Json::PvpShuffleData& data);
  void UpdateFloorsOfZone(int32_t zoneId, const Server::Json::BattleCompleteData& data);
  void UpdateFloorsOfZone(int32_t zoneId, const Server::Json::TextList& floors);
  void UpdatePreviousFloorsOfZone(int32_t zoneId, const Server::Json::TextList& previousFloors);

  // A hell zone as it was before its last change, for one look back; null after that.
  std::shared_ptr<ZoneInfo> GetOldHellZoneForAnimation(int32_t zoneId);
  void TestPrintAllFloors() const;

 private:
  void _SetZone(std::shared_ptr<ZoneInfo> zone);

  std::vector<std::shared_ptr<ZoneInfo>> _zones;
  std::map<int32_t, std::shared_ptr<ZoneInfo>> _oldHellZone;
};
