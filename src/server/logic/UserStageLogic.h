#pragma once

#include <memory>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/text/Message.h"

class BattlePointEventPointRewardInfo;
class Content;
class FloorInfo;
class ZoneInfo;
struct BattlePointEventRankingRewardInfo;
struct HellRanking;
struct ZoneRanking;
struct ZoneRankingReward;

// What the player does with zones and floors, dungeons and rankings. Whatever isn't found is null or empty.
class UserStageLogic : public Singleton<UserStageLogic> {
 public:
  using Zone = std::shared_ptr<ZoneInfo>;
  using Message = std::shared_ptr<Common::Message>;
  using Contents = std::vector<std::shared_ptr<Content>>;

  // ---- Zones
  Zone GetZoneWithZoneId(int32_t zoneId) const;
  Game::ZoneType GetZoneTypeWithZoneId(int32_t zoneId) const;  // a normal one where it is unknown
  Zone GetFirstDisplayableZoneWithType(Game::ZoneType zoneType) const;
  Zone GetFirstZoneWithType(Game::ZoneType zoneType) const {
    return GetFirstDisplayableZoneWithType(zoneType);
  }
  Zone GetNextZoneWithType(Game::ZoneType zoneType) const;  // of those that aren't shown yet
  // The earliest first.
  std::vector<Zone> GetAllDisplayableZonesWithType(Game::ZoneType zoneType) const;
  std::vector<Zone> GetAllZonesWithType(Game::ZoneType zoneType) const;
  bool CanEnterZone(Game::ZoneType zoneType, int32_t* reason) const;

  // ---- Floors
  // Whether the player can pay it; else the message says what lacks.
  bool CanEnterFloor(const std::shared_ptr<FloorInfo>& floorInfo, Message* failMessage) const;
  bool CanRefreshFloorsOfZone(const Zone& zoneInfo, Game::FloorRefreshReasonType* reason) const;
  void RefreshFloorsOfZone(const Zone& zoneInfo, int32_t difficulty, engine::Action<> onCompleted);

  // ---- Dungeons. For another zone nothing happens.
  void DungeonSelectDifficulty(int32_t zoneId, Game::Difficulty difficulty, engine::Action<bool> onCompleted);
  // `onFailed` gets no message where the server refused: that one has been shown.
  void DungeonSkipLevel(int32_t zoneId, int32_t floorId, engine::Action<> onCompleted,
                        engine::Action<Message> onFailed);
  void DungeonEnd(int32_t zoneId, engine::Action<const Contents&> onCompleted, engine::Action<> onFailed);
  void DungeonGiveUp(int32_t zoneId, engine::Action<bool> onCompleted);

  // ---- Rankings. The requests fill what the others give.
  // Whether a check is due, and was sent. The action hears whether no further one is set.
  bool CheckRanking(engine::Action<bool> onComplete);
  void RequestZoneRanking(int32_t zoneId, engine::Action<> onComplete);
  void RequestHellRanking(int32_t zoneId, engine::Action<> onComplete);
  void RequestBattlePointEventInfoByZoneId(int32_t zoneId, engine::Action<> onComplete);
  std::shared_ptr<ZoneRanking> GetZoneRankingByZoneId(int32_t zoneId) const;
  std::shared_ptr<HellRanking> GetHellRankingByZoneId(int32_t zoneId) const;
  std::vector<std::shared_ptr<ZoneRankingReward>> GetRankingRewardInfoByZoneId(int32_t zoneId) const;
  std::vector<std::shared_ptr<BattlePointEventPointRewardInfo>> GetBattlePointEventPointRewardInfo() const;
  std::vector<std::shared_ptr<BattlePointEventRankingRewardInfo>> GetBattlePointEventRankingRewardInfo()
      const;

 private:
  bool _IsDungeon(int32_t zoneId, const char* operation) const;
  bool _IsRankingCheckDue() const;
  void _DungeonEnd(int32_t zoneId, bool isGiveUp, engine::Action<const Contents&> onCompleted,
                   engine::Action<> onFailed);
};
