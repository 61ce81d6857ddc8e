#pragma once

#include "data/events/GameEvent.h"
#include "data/stages/UserRankingInfo.h"

class BattlePointEventInfo;
struct ZoneRanking;
namespace CV {
class MCSVFile;
}

// A reward for reaching a number of points.
class BattlePointEventPointRewardInfo {
 public:
  BattlePointEventPointRewardInfo(int32_t id_, std::string title_, std::shared_ptr<Content> reward_,
                                  int64_t maxValue)
      : id(id_), title(std::move(title_)), reward(std::move(reward_)), _maxValue(maxValue) {}
  static std::shared_ptr<BattlePointEventPointRewardInfo> FromJson(std::string_view json);

  void SetEventInfo(BattlePointEventInfo* info);
  void UpdateStatus(const ZoneRanking* ranking);  // takes the player's row, where there is one
  int64_t achievePoint() const { return _maxValue; }
  float progress() const;  // above 1 beyond the target
  bool isCompleted() const { return _userRankingCache && _userRankingCache->userPoint >= _maxValue; }

  int32_t id;
  std::string title;
  std::shared_ptr<Content> reward;
  engine::Ref<BattlePointEventInfo> eventInfo;

 private:
  int64_t _maxValue;
  UserRankingInfo::Pointer _userRankingCache;
};

// The rewards of a band of ranks.
struct BattlePointEventRankingRewardInfo {
  using Rewards = std::vector<std::shared_ptr<Content>>;
  BattlePointEventRankingRewardInfo(int32_t id, std::string title, int32_t fromRank, int32_t toRank,
                                    Rewards rewards);
  static std::shared_ptr<BattlePointEventRankingRewardInfo> FromJson(std::string_view json);

  int32_t id;
  std::string title;
  int32_t fromRank, toRank;  // to -1: and all below
  Rewards rewards;
};

// All that can be won in one zone.
class BattlePointEventInfo : public engine::Owner {
 public:
  using PointRewards = std::vector<std::shared_ptr<BattlePointEventPointRewardInfo>>;
  using RankRewards = std::vector<std::shared_ptr<BattlePointEventRankingRewardInfo>>;
  explicit BattlePointEventInfo(int32_t zoneId_) : zoneId(zoneId_) {}

  const PointRewards& pointInfos() const { return _pointInfos; }
  const RankRewards& rankingRewardInfos() const { return _rankingRewardInfos; }
  std::shared_ptr<ZoneRanking> ranking() const;  // null while it isn't known
  void AddPointRewardInfo(PointRewards::value_type info);
  void AddRankRewardInfo(RankRewards::value_type info) { _rankingRewardInfos.push_back(std::move(info)); }
  void UpdateStatus();

  const int32_t zoneId;

 private:
  PointRewards _pointInfos;
  RankRewards _rankingRewardInfos;
};

// The rewards of the ranked zone that was asked for last.
class BattlePointEvent : public GameEvent {
 public:
  static constexpr auto Type = Game::GameEventType::BattlePointEvent;
  BattlePointEvent() : GameEvent(Type) {}

  void UpdateFromJson(int32_t ofZone, const Server::Json::PvpListRewardJson& reply);
  // From tables that stand in for the server.
  void UpdateFromCSV(int32_t ofZone, const std::optional<CV::MCSVFile>& pointRewards,
                     const std::optional<CV::MCSVFile>& rankRewards);

  int32_t zoneId = 0;
  std::shared_ptr<BattlePointEventInfo> eventInfo;
};
