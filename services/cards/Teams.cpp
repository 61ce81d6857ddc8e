// The teams that a player has put together. They are members of the user record.
#include "cards/Cards.h"

namespace services {
namespace {

constexpr size_t teamLimit = 16;
constexpr size_t teamNameLimit = 20;

void SaveTeams(Call& call, const char* member, size_t size, bool hasHero) {
  const Inventory& inventory = call.player().Own<Inventory>();
  std::vector<std::string> teams = Split(call.parameters.Text("teamList"), '|');
  if (teams.size() > teamLimit) throw Refusal(Respond::Error, "too many teams");
  for (std::string& team : teams) {
    const std::vector<int64_t> ids = ToNumbers(team);
    if (ids.size() != size)
      throw Refusal(Respond::Error, "a team has " + std::to_string(ids.size()) + " slots");
    for (size_t slot = 0; slot < size; ++slot) {
      if (ids[slot] != 0 && !inventory.FindMember(hasHero ? slot : slot + 1, ids[slot])) {
        throw Refusal(Respond::Error, "card " + std::to_string(ids[slot]) + " is not owned");
      }
    }
    team = Join(ids, ',');
  }
  call.player().user.Set(member, Join(teams, '|'));
  call.ReplyUser();
}

void SaveHeroTeams(Call& call) {
  SaveTeams(call, "heroTeamList", 3, true);
}
void SaveTutorTeams(Call& call) {
  SaveTeams(call, "tutorTeamList", 5, false);
}

void SaveTeamNames(Call& call) {
  const std::vector<std::string> names = Split(call.parameters.Text("teamName"), '|');
  if (names.size() > teamLimit) throw Refusal(Respond::Error, "too many teams");
  for (const std::string& name : names) CheckedText(name, teamNameLimit);
  call.player().user.Set("teamName", Join(names, '|'));
  call.ReplyUser();
}

using enum Account;

const AddFeature feature({
    .name = "teams",
    .endpoints =
        {
            {"user/save_hero_team", First, "teamList:teams", SaveHeroTeams},
            {"user/save_tutor_team", First, "teamList:teams", SaveTutorTeams},
            {"user/save_team_name", First, "teamName:text", SaveTeamNames},
        },
});

}  // namespace
}  // namespace services
