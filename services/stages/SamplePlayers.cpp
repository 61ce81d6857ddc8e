/*
 * Fills the server with accounts from a table: on start those that are missing, and by the command
 * "crowd" as many more as it asks for. Both go through Make, which gives a row's account one hero,
 * one tutor and the teams that hold them.
 */
#include "stages/SamplePlayers.h"

#include "stages/Rankings.h"

namespace services {
namespace {

constexpr int64_t hourSeconds = 3600, levelsOfATier = 5;

void Make(Call& call, const Fields& row) {
  call.database.Run("INSERT INTO accounts (uid, player) VALUES (?, '{}')", {row.Number("uid")});
  Player& player = *call.FindPlayer(row.Number("uid"));
  player.user.Set("name", row.Text("name"));
  player.user.Set("level", row.Text("level"));
  // Whole division: level 4 gives tier 1, level 5 tier 2 and level 12 tier 3.
  player.user.Set("tier", 1 + row.Number("level") / levelsOfATier);
  player.user.Set("created", call.now);
  player.user.Set("lastLogin", call.now);
  player.portfolio.Set("selfIntroduction", row.Text("introduction"));

  Hero& hero = AddHero(call, player, row.Number("hero"));
  while (hero.level < row.Number("level") / 2) RaiseHeroLevel(call, hero);
  Tutor& tutor = AddTutor(call, player, row.Number("tutor"), 1);
  tutor.level = row.Number("tutorLevel");
  UpdateTutor(call, tutor);
  // The hero's id comes first, since ShowRivalIn takes the captain from there.
  player.user.Set("heroTeamList", Record({hero.id, tutor.id, 0}, ','));
  player.user.Set("tutorTeamList", Record({tutor.id, 0, 0, 0, 0}, ','));
}

void MakeMissing(Call& call) {
  for (const Fields& row : SamplePlayers(call)) {
    // An account that exists is left as it is, so a row edited later changes nothing in it.
    if (call.database.Number("SELECT count(*) FROM accounts WHERE uid = ?", {row.Number("uid")}) == 0)
      Make(call, row);
  }
}

// For measuring: so many more accounts like those of the table, all with points in the normal zone.
void MakeCrowd(Call& call, int64_t /*uid*/, const std::string& count) {
  constexpr int64_t firstUid = 2'000'000, mostPoints = 5000;
  const std::vector<Fields>& rows = call.lists.Rows("samplePlayers");
  const Fields* zone = ShownZone(call, ZoneType::Normal);
  for (int64_t i = 0; i < ToNumber(count); ++i) {
    Fields row = rows[i % rows.size()];
    row.Set("uid", firstUid + i);
    Make(call, row);
    // The 1 is there because a player without points has no row in the ranking.
    if (zone)
      Ranking(call, *zone).Add(firstUid + i, 1 + static_cast<int64_t>(call.dice.Below(mostPoints)), 0);
  }
}

const AddFeature samplePlayersFeature({.name = "sample players",
                                       .commands = {{"crowd", MakeCrowd}},
                                       .onStart = MakeMissing});

}  // namespace

std::span<const Fields> SamplePlayers(const Call& call) {
  const std::span<const Fields> rows = call.lists.Rows("samplePlayers");
  // The minimum keeps first() within the table, so a larger setting gives all rows.
  return rows.first(std::min<size_t>(rows.size(), call.settings.Number("samplePlayers")));
}

int64_t LastLoginOf(const Call& call, const PublicCard& card) {
  const Fields* row = call.lists.Find("samplePlayers", "uid", card.uid);
  // Looks through the whole table, whatever the setting lets in. With 3 hours away, the login lies
  // 10800 seconds before now at each call.
  return row ? call.now - row->Number("hoursAway") * hourSeconds : card.lastLogin;
}

}  // namespace services
