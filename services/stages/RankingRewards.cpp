/*
 * Mails rewards for points and ranks. AddPoints stores the points, mails the goals they reach and
 * notes the period as unpaid in the player's data. RewardRanks goes through those periods at a
 * full login and strikes out the ones that have ended, once their rank rewards are mailed.
 */
#include "stages/RankingRewards.h"

#include <set>

#include "rewards/Mail.h"
#include "stages/Rankings.h"

namespace services {
namespace {

struct RankingRewards {
  static constexpr const char* storedAs = "rankingRewards";

  std::map<int64_t, std::set<int64_t>> unpaid;  // by zone, the periods whose ranks are still to be rewarded
  STORED(unpaid)
};

// `kind` names the mail's settings.
void Mail(Call& call, const Fields& zone, const std::string& kind, int64_t number,
          const std::string& rewards) {
  const std::string message = Replace(call.settings.Text(kind + ".message"), "@NUM", std::to_string(number));
  for (const Reward& reward : ReadRewards(rewards)) {
    SendMail(call, call.uid, reward, call.settings.Text(kind + ".title"),
             Replace(message, "@ZONE", zone.Text("name")));
  }
}

// False while the period runs.
bool RewardRank(Call& call, const Fields& zone, int64_t period) {
  const Ranking ranking(call, zone, period);
  // An end of 0 means that the ranking has none, so such a period stays unpaid.
  if (ranking.End() == 0 || call.now < ranking.End()) return false;
  const int64_t rank = ranking.Own().value_or(Ranking::Row()).rank;
  for (const Fields& band : call.lists.Where("rankRewards", "zone", zone.Text("id"))) {
    // A "to" of -1 leaves the band open: from 101 to -1 takes in every rank after 100.
    if (rank >= band.Number("from") && (rank <= band.Number("to") || band.Number("to") == -1))
      Mail(call, zone, "rankReward", rank, band.Text("rewards"));
  }
  // Also when no band fits the rank: the period is settled and won't be looked at again.
  return true;
}

void RewardRanks(Call& call, Json& /*data*/) {
  for (auto& [zoneId, periods] : call.player().Own<RankingRewards>().unpaid) {
    // The predicate sends the mail as it decides, and runs once for each period. Periods of a zone
    // missing from the tables are kept.
    if (const Fields* zone = call.master.Find("zones", "id", zoneId))
      std::erase_if(periods, [&](int64_t period) { return RewardRank(call, *zone, period); });
  }
}

void ListRewards(Call& call) {
  const Fields& zone = KnownZone(call);
  const Ranking ranking(call, zone);
  const std::optional<Ranking::Row> own = ranking.Own();
  std::vector<Fields> bands = call.lists.Where("rankRewards", "zone", zone.Text("id"));
  // The commas have to go first, or those made from spaces would be replaced too: "a,b c,d"
  // becomes "a#b,c#d".
  for (Fields& band : bands) band.Set("rewards", Replace(Replace(band.Text("rewards"), ",", "#"), " ", ","));
  call.reply["data"] = {
      {"userRank", own ? ranking.RecordOf(*own) : ""},
      {"scoreRewards", RowRecords(call.lists.Where("pointRewards", "zone", zone.Text("id")), call.now)},
      {"rankRewards", RowRecords(bands, call.now)}};
}

const AddFeature rankingRewardsFeature({
    .name = "ranking rewards",
    .endpoints = {{"pvp/list_reward", Account::First, "zoneId:int", ListRewards}},
    .onFullLogin = RewardRanks,
});

}  // namespace

void AddPoints(Call& call, const Fields& zone, int64_t period, int64_t points, int64_t bonus) {
  if (points <= 0) return;
  const int64_t before = Ranking(call, zone, period).Add(call.uid, points, bonus);
  for (const Fields& goal : call.lists.Where("pointRewards", "zone", zone.Text("id"))) {
    // A goal counts when this gain crosses it, so it is mailed once. From 90 points, 20 more reach
    // the goals at 100 and 110, but not again the one at 90.
    if (before < goal.Number("points") && goal.Number("points") <= before + points)
      Mail(call, zone, "pointReward", goal.Number("points"), goal.Text("reward"));
  }
  // Points are above 0 here, so a total of 0 before means the player's first gain in this period.
  if (before == 0 && call.lists.Find("rankRewards", "zone", zone.Text("id")))
    call.player().Own<RankingRewards>().unpaid[zone.Number("id")].insert(period);
}

}  // namespace services
