// The player's class, from 1 up to 7, which each week's points in the normal zone move by one.
#include "core/Calendar.h"
#include "rewards/Mail.h"
#include "stages/Rankings.h"

namespace services {
namespace {

struct Classes {
  static constexpr const char* storedAs = "classes";

  int64_t best = 1;
  STORED(best)
};

void MoveClass(Call& call, int64_t points) {
  Fields& user = call.player().user;
  const int64_t before = user.Number("pvpClass");
  const int64_t step = points <= call.settings.Number("ranking.dropScore")    ? -1
                       : points >= call.settings.Number("ranking.raiseScore") ? 1
                                                                              : 0;
  const int64_t now = call.master.Find("pvpRankingRewards", "class", before + step) ? before + step : before;
  user.Set("previousPvpClass", before);
  user.Set("pvpClass", now);

  int64_t& best = call.player().Own<Classes>().best;
  const std::string change = now < before    ? "demotion"
                             : now == before ? "keep"
                             : now > best    ? "firstPromotion"
                                             : "promotion";
  best = std::max({best, before, now});
  const Fields& rewards = call.master.Get("pvpRankingRewards", "class", now);
  for (const char* column : {"1", "2"}) {
    for (const Reward& reward : ReadRewards(rewards.Text(change + column))) {
      SendMail(call, call.uid, reward, call.settings.Text("classReward.title"),
               call.settings.Text("classReward.message"));
    }
  }
}

// Only the first of a week changes anything. It looks at the week of the one before: who has been away longer
// has no points of a later week, since the way to the zone's floors leads past a check.
void CheckRanking(Call& call) {
  constexpr int64_t week = 7 * daySeconds;
  Fields& user = call.player().user;
  const Fields* zone = ShownZone(call, ZoneType::Normal);
  const int64_t passed = zone ? ZonePeriod(call, *zone) - user.Number("lastCheckRankingTime") : 0;
  if (passed > 0) {
    const int64_t weeks = (passed + week - 1) / week;
    const Ranking lastPlayed(call, *zone, ZonePeriod(call, *zone) - weeks * week);
    MoveClass(call, lastPlayed.Own().value_or(Ranking::Row()).points);
  }
  user.Set("lastCheckRankingTime", call.now);
  call.ReplyUser();
}

// Without a time, the game would find a check due for ever; and none until a time to come.
void BeginChecks(Call& call, Player& player) {
  const int64_t last = player.user.Number("lastCheckRankingTime");
  if (last == 0 || last > call.now) player.user.Set("lastCheckRankingTime", call.now);
}

const AddFeature classesFeature({
    .name = "classes",
    .endpoints = {{"pvp/check_ranking", Account::First, "", CheckRanking}},
    .onNewPlayer = BeginChecks,
    .onFullLogin = [](Call& call, Json&) { BeginChecks(call, call.player()); },
});

}  // namespace
}  // namespace services
