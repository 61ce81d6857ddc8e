/*
 * Builds the point and rank rewards of one ranked zone, from a server reply or from tables, and
 * measures the player's points against them. Each update makes a fresh BattlePointEventInfo, whose
 * point rewards refer back to it. They know no score at first: UpdateStatus has to pass them the
 * player's row from ZoneRankingController, and until then progress() is 0 and isCompleted() is
 * false.
 */
#include "data/events/BattlePointEvent.h"

#include "data/records/RecordList.h"
#include "data/records/TableRows.h"
#include "data/stages/Points.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageReplies.h"

using PointReward = BattlePointEventPointRewardInfo;
using RankReward = BattlePointEventRankingRewardInfo;

std::shared_ptr<PointReward> PointReward::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto info = std::make_shared<PointReward>(0, "", nullptr, 0);
  Record fields(json, 5);
  fields(info->id).Skip(1)(info->title);
  // In this record the points come before the reward; in the table rows of UpdateFromCSV they come
  // after it.
  info->_maxValue = ReadPoints(fields.Next());
  fields(info->reward);
  return info;
}

void PointReward::SetEventInfo(BattlePointEventInfo* info) {
  eventInfo = info;
}

void PointReward::UpdateStatus(const ZoneRanking* ranking) {
  // Without a row in the ranking the last one known is kept, so progress doesn't fall back to 0.
  if (ranking && ranking->userRanking) _userRankingCache = ranking->userRanking;
}

float PointReward::progress() const {
  if (!_userRankingCache) return 0;
  // 150 points towards 100 give 1.5. A target of 0 or less counts as reached, which also avoids a
  // division by zero.
  return _maxValue > 0 ? static_cast<float>(_userRankingCache->userPoint) / static_cast<float>(_maxValue) : 1;
}

RankReward::BattlePointEventRankingRewardInfo(int32_t id_, std::string title_, int32_t fromRank_,
                                              int32_t toRank_, Rewards rewards_)
    : id(id_),
      title(std::move(title_)),
      fromRank(fromRank_),
      toRank(toRank_ ? toRank_ : fromRank_),
      rewards(std::move(rewards_)) {
  // Drops null contents, whichever way the reward was read.
  std::erase(rewards, nullptr);
}

std::shared_ptr<RankReward> RankReward::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  int32_t number = 0, from = 0, to = 0;
  std::string name;
  Rewards contents;
  Record(json, 6)(number).Skip(1)(name, from, to, contents);
  return std::make_shared<RankReward>(number, name, from, to, contents);
}

std::shared_ptr<ZoneRanking> BattlePointEventInfo::ranking() const {
  return ZoneRankingController::GetInstance()->GetRankingInfoByZoneId(zoneId);
}

void BattlePointEventInfo::AddPointRewardInfo(std::shared_ptr<PointReward> info) {
  info->SetEventInfo(this);
  _pointInfos.push_back(std::move(info));
}

void BattlePointEventInfo::UpdateStatus() {
  // Keeps the ranking alive while its raw pointer is handed round. A null one leaves the rewards
  // as they were.
  std::shared_ptr<ZoneRanking> ofZone = ranking();
  for (const auto& info : _pointInfos) info->UpdateStatus(ofZone.get());
}

void BattlePointEvent::UpdateFromJson(int32_t ofZone, const Server::Json::PvpListRewardJson& reply) {
  // Has to come first, as ranking() below looks up the zone of this new object.
  eventInfo = std::make_shared<BattlePointEventInfo>(zoneId = ofZone);
  for (const auto& info : ReadRecords<PointReward>(reply.data.scoreRewards, "scoreRewards"))
    eventInfo->AddPointRewardInfo(info);
  for (const auto& info : ReadRecords<RankReward>(reply.data.rankRewards, "rankRewards"))
    eventInfo->AddRankRewardInfo(info);
  Attempt("userRank", [&] {
    auto entry = UserRankingInfo::FromMyRankJson(reply.data.userRank);
    // Without points there is none, and an earlier reply's is outdated. One that the ranking lists stands.
    if (auto known = eventInfo->ranking();
        !entry && known && std::ranges::count(known->myRankingList, known->userRanking) == 0)
      known->userRanking = nullptr;
    // The entry is passed on even when it is null.
    ZoneRankingController::GetInstance()->SetupUserRankingInfo(zoneId, entry);
  });
}

void BattlePointEvent::UpdateFromCSV(int32_t ofZone, const std::optional<CV::MCSVFile>& pointRewards,
                                     const std::optional<CV::MCSVFile>& rankRewards) {
  constexpr int32_t HeaderRows = 2;
  eventInfo = std::make_shared<BattlePointEventInfo>(zoneId = ofZone);
  auto addPointReward = [this](TableRow& cells) {
    int32_t id = 0;
    std::string title;
    std::shared_ptr<Content> reward;
    cells(id, title, reward);
    eventInfo->AddPointRewardInfo(std::make_shared<PointReward>(id, title, reward, ReadPoints(cells.Next())));
  };
  auto addRankReward = [this](TableRow& cells) {
    int32_t id = 0, from = 0, to = 0;
    RankReward::Rewards rewards;
    cells(id, from, to, rewards);
    eventInfo->AddRankRewardInfo(std::make_shared<RankReward>(id, "", from, to, rewards));
  };
  EachRow(pointRewards, "point rewards", addPointReward, HeaderRows);
  EachRow(rankRewards, "rank rewards", addRankReward, HeaderRows);
  // Clears the times set earlier, which leaves the event open at both ends.
  startTime = endTime = {};
}
