#include "stages/Rankings.h"

namespace services {
namespace {

// The first of its type that the game shows.
const Fields* ShownZone(const Call& call, ZoneType type) {
  for (const Fields& zone : call.master.Rows("zones")) {
    if (TypeOf(zone) == type && IsOpen(zone, call.now, "displayTime", "end")) return &zone;
  }
  return nullptr;
}

// Also a login that only refreshes: without them, the game would set its own to 0.
void AddToLogin(Call& call, Json& reply) {
  reply["data"]["pvpScore"] = Standing(call, ZoneType::Normal);
  reply["data"]["eventPvpScore"] = Standing(call, ZoneType::Event);
}

using enum Account;
constexpr Handler notYet = PENDING("the lists of rankings, their rewards and the classes");

const AddFeature feature({
    .name = "rankings",
    .endpoints =
        {
            {"pvp/list_rank", First, "zoneId:int", notYet},
            {"pvp/list_reward", First, "zoneId:int", notYet},
            {"pvp/check_ranking", First, "", notYet},
            {"pvp/hell_rank", First, "zoneId:int", notYet},
        },
    .steps = {{501, R"(
      CREATE TABLE scores (zone INTEGER, period INTEGER, uid INTEGER, points INTEGER,
        PRIMARY KEY (zone, period, uid));
      CREATE INDEX scoresByPoints ON scores (zone, period, points))"}},
    .addToLogin = AddToLogin,
});

}  // namespace

void AddPoints(Call& call, int64_t uid, const Fields& zone, int64_t period, int64_t points) {
  if (points <= 0) return;
  call.database.Run(
      "INSERT INTO scores VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET points = points + excluded.points",
      {zone.Number("id"), period, uid, points});
}

Json Standing(Call& call, ZoneType type) {
  int64_t points = 0, rank = 0;
  if (const Fields* zone = ShownZone(call, type)) {
    const int64_t id = zone->Number("id"), period = ZonePeriod(call, *zone);
    points = call.database.Number("SELECT points FROM scores WHERE zone = ? AND period = ? AND uid = ?",
                                  {id, period, call.uid});
    if (points > 0) {
      rank =
          1 + call.database.Number("SELECT count(*) FROM scores WHERE zone = ? AND period = ? AND points > ?",
                                   {id, period, points});
    }
  }
  return {{"userRank", Field(rank)},
          {"userScore", Field(points)},
          {"raiseScore", call.settings.Text("ranking.raiseScore")},
          {"dropScore", call.settings.Text("ranking.dropScore")}};
}

}  // namespace services
