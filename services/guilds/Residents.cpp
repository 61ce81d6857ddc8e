/*
 * Lets the sample players take part in guilds at three moments: when the server starts, when a
 * player asks for guild info, and when a player founds a guild. At the start, missing guilds are
 * founded from a table and filled; later, residents accept the player's applications or come to
 * the new guild. Join throws at an obstacle, which would end the whole start or request, so
 * Obstacle is asked before a resident or player is added.
 */
#include "guilds/Residents.h"

#include <algorithm>

#include "stages/SamplePlayers.h"

namespace services {
namespace {

constexpr std::pair<const char*, Rank> columnsOfRanks[] = {{"leader", Rank::Leader},
                                                           {"viceLeaders", Rank::ViceLeader},
                                                           {"elders", Rank::Elder},
                                                           {"members", Rank::Normal}};

// The server may run with only the first of the sample players.
bool HasAccount(Call& call, int64_t uid) {
  return call.database.Number("SELECT count(*) FROM accounts WHERE uid = ?", {uid});
}

// The charges it sets are nine times the squared rank plus 0 to 22, so ranks don't overlap: 9 to
// 31 for members, 36 to 58 for elders, 81 to 103 for vice leaders and 144 to 166 for the leader.
void Settle(Call& call, const Fields& row) {
  const Guild guild = Guild::Found(call, row.Text("name"),
                                   {row.Number("joinType"), row.Text("description"), row.Number("emblemType"),
                                    row.Number("emblemId"), row.Text("emblemData")},
                                   row.Number("id"));
  // SettleMissing has already checked this account and its obstacles. Others who lack an account
  // or meet an obstacle are just left out.
  guild.Join(row.Number("leader"), Rank::Leader);
  for (const auto& [column, rank] : columnsOfRanks) {
    for (const int64_t uid : ToNumbers(row.Text(column), ' '))
      if (HasAccount(call, uid) && guild.Obstacle(uid) == 0) guild.Join(uid, rank);
  }
  // They have been at it for a while, the officers longest, and that is no news.
  call.database.Run("UPDATE guildMembers SET charges = rank * rank * 9 + uid * 7 % 23 WHERE guild = ?",
                    {guild.id});
  call.database.Run("DELETE FROM guildNews WHERE guild = ?", {guild.id});
}

void SettleMissing(Call& call) {
  for (const Fields& row : call.lists.Rows("residentGuilds")) {
    const Guild guild(call, row.Number("id"));
    const int64_t leader = row.Number("leader");
    // Makes the start repeatable: a guild that exists is left as it is, and a row that fails a
    // test is tried again at the next start. If a player's guild has the name, the player keeps
    // it.
    if (!guild.Exists() && !Guild::IsNameTaken(call, row.Text("name")) && HasAccount(call, leader) &&
        guild.Obstacle(leader) == 0)
      Settle(call, row);
  }
}

// By its name it starts after the sample players.
const AddFeature residentsFeature({.name = "sample players' guilds", .onStart = SettleMissing});

}  // namespace

void LetResidentsApprove(Call& call) {
  for (const Database::Row& row : call.database.Run("SELECT guild FROM guildApplicants WHERE guild IN "
                                                    "(SELECT id FROM guilds WHERE id <= ?) AND uid = ? "
                                                    "ORDER BY place",
                                                    {Guild::lastResidentsGuild, call.uid})) {
    // Each joining can put an obstacle before the next guild, so it is asked anew every time. A
    // blocked application stays for a later call.
    const Guild guild(call, ToNumber(row[0]));
    if (guild.Obstacle(call.uid) == 0) guild.Join(call.uid);
  }
}

void BringResidentsTo(Call& call, const Guild& guild) {
  std::vector<std::pair<size_t, int64_t>> residents;  // each with the number of its guilds
  for (const Fields& row : SamplePlayers(call))
    residents.emplace_back(Guild::Of(call, row.Number("uid")).size(), row.Number("uid"));
  // Pairs sort by the number of guilds, then by uid, so the choice is the same for the same state.
  // The cut comes before the obstacles are asked, so fewer than "guild.newcomers" may come.
  std::ranges::sort(residents);
  residents.resize(std::min<size_t>(residents.size(), call.settings.Number("guild.newcomers")));
  for (const auto& [guilds, uid] : residents)
    if (guild.Obstacle(uid) == 0) guild.Knock(uid);
}

bool AsksForAirDaily(const Call& call, int64_t uid) {
  return IsResident(uid) &&
         std::ranges::count(ToNumbers(call.settings.Text("air.dailyAskers"), ' '), uid) > 0;
}

}  // namespace services
