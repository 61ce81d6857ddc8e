// In hell, guilds are ranked by the sum of their members' points. Equal sums share a rank, and a guild
// without points has no row.
#include <algorithm>

#include "core/Json.h"
#include "guilds/Guild.h"
#include "stages/Rankings.h"

namespace services {
namespace {

constexpr int64_t topSize = 100, neighbours = 10;

void ListRanks(Call& call) {
  const Ranking ranking(call, KnownZone(call));
  // One query serves both the top list and the neighbours. Rows with equal sums are ordered by id,
  // so their places don't change between calls. A player's points count in each guild they are in.
  const std::vector<Database::Row> rows = ranking.Ask(
      "SELECT rank() OVER (ORDER BY sum(points) DESC), id, name, sum(points) "
      "FROM board JOIN guildMembers USING (uid) JOIN guilds ON id = guild GROUP BY id ORDER BY 1, id",
      {});
  Json top = Json::array(), around = Json::array(), members = Json::array();
  for (int64_t i = 0; i < std::min(std::ssize(rows), topSize); ++i) top.push_back(Join(rows[i], '|'));

  for (const Guild& guild : Guild::Of(call, call.uid)) {
    // The left join keeps members without points, who are listed with 0.
    for (const Database::Row& member :
         ranking.Ask("SELECT uid, guild, card ->> 'name', coalesce(points, 0) FROM guildMembers "
                     "JOIN publicCards USING (uid) LEFT JOIN board USING (uid) WHERE guild = ? ORDER BY 4 "
                     "DESC, place",
                     {guild.id}))
      members.push_back(Join(member, '|'));

    const auto own = std::ranges::find(rows, guild.id, [](const auto& row) { return ToNumber(row[1]); });
    // A guild without points has no neighbours to show, but its members are already listed above.
    if (own == rows.end()) continue;
    // Up to ten rows on either side, cut at the ends of the list: at place 4 of 100 this takes
    // rows 0 to 14.
    const int64_t place = own - rows.begin(), end = std::min(place + neighbours + 1, std::ssize(rows));
    // Each row carries the id of the player's guild as well, which tells apart the neighbours of
    // several guilds.
    for (int64_t i = std::max<int64_t>(place - neighbours, 0); i < end; ++i)
      around.push_back(Record({rows[i][0], guild.id, rows[i][1], rows[i][2], rows[i][3]}));
  }
  call.reply["data"] = {{"guildMemberRankings", members}, {"topRankings", top}, {"myGuildRankings", around}};
}

const AddFeature hellRankingFeature({
    .name = "hell ranking",
    .endpoints = {{"pvp/hell_rank", Account::First, "zoneId:int", ListRanks}},
});

}  // namespace
}  // namespace services
