// The teams that a player has put together. They are members of the user record, where those that were never
// saved are empty ones.
#include "cards/Teams.h"

#include <algorithm>

#include "cards/Cards.h"

namespace services {
namespace {

using Team = std::vector<int64_t>;

constexpr size_t teamNameLimit = 20;
constexpr int cannotBeSaved = 521;

struct Kind {
  const char* member;
  size_t teams, slots;
  size_t firstTutor;  // the slot; a hero stands before it
};
// A hero team is a hero and two tutors, in slots 0 to 2; a tutor team is five tutors. These sizes
// fix the stored text as well as what may be saved.
constexpr Kind heroTeams{"heroTeamList", 7, 3, 1}, tutorTeams{"tutorTeamList", 5, 5, 0};

std::vector<Team> ReadTeams(const std::string& text) {
  std::vector<Team> teams;
  for (const std::string& team : Split(text, '|')) teams.push_back(ToNumbers(team));
  return teams;
}

std::string TeamsText(std::vector<Team> teams, const Kind& kind) {
  // Brings the list to its full length, where 0 is an empty slot. A single hero team 5,12,0 is
  // written as itself and six times 0,0,0. Teams beyond the number would be cut off, so SaveTeams
  // refuses them first.
  teams.resize(kind.teams, Team(kind.slots));
  std::vector<std::string> texts;
  for (const Team& team : teams) texts.push_back(Join(team, ','));
  return Join(texts, '|');
}

bool IsFilled(int64_t id) {
  return id != 0;
}

void CheckTeam(const Inventory& inventory, const Team& team, const Kind& kind) {
  if (team.size() != kind.slots) throw Refusal(cannotBeSaved, "a team of another size");
  const auto tutors = team.begin() + static_cast<ptrdiff_t>(kind.firstTutor);
  for (auto tutor = tutors; tutor != team.end(); ++tutor) {
    if (*tutor == 0) continue;
    if (!inventory.tutors.contains(*tutor)) throw Refusal(cannotBeSaved, "a tutor is not owned");
    // Searches only the slots before this one; find returns its end, which is tutor, if the id
    // hasn't occurred. The same tutor may still stand in several teams.
    if (std::find(tutors, tutor, *tutor) != tutor) throw Refusal(cannotBeSaved, "a tutor stands twice");
  }
  // Tutor teams are done here, and a hero team may be wholly empty. Otherwise it needs both an
  // owned hero and at least one tutor.
  if (kind.firstTutor == 0 || std::ranges::none_of(team, IsFilled)) return;
  if (!inventory.heroes.contains(team[0])) throw Refusal(cannotBeSaved, "a team lacks its hero");
  if (std::none_of(tutors, team.end(), IsFilled)) throw Refusal(cannotBeSaved, "a hero is alone");
}

template <const Kind& kind>
void SaveTeams(Call& call) {
  const std::vector<Team> teams = ReadTeams(call.parameters.Text("teamList"));
  if (teams.size() > kind.teams) throw Refusal(cannotBeSaved, "too many teams");
  for (const Team& team : teams) CheckTeam(call.player().Own<Inventory>(), team, kind);
  // Slot 0 can be read because CheckTeam has proved the size of each team. An empty list is
  // refused as well, while tutor teams may all be empty.
  if (kind.firstTutor > 0 && std::ranges::none_of(teams, [](const Team& team) { return IsFilled(team[0]); }))
    throw Refusal(cannotBeSaved, "no team is left");
  call.player().user.Set(kind.member, TeamsText(teams, kind));
  call.ReplyUser();
}

void SaveTeamNames(Call& call) {
  const std::vector<std::string> names = Split(call.parameters.Text("teamName"), '|');
  // The names belong to the hero teams by position. Fewer are allowed, and AddTeams fills in the
  // rest when the user is sent.
  if (names.size() > heroTeams.teams) throw Refusal(cannotBeSaved, "too many teams");
  for (const std::string& name : names) CheckedText(name, teamNameLimit);
  call.player().user.Set("teamName", Join(names, '|'));
  call.ReplyUser();
}

void AddTeams(Call& call, Json& user) {
  const Fields& stored = call.player().user;
  // Stored teams are read and written again, so that the game gets the full number of teams even
  // if none or fewer were saved.
  for (const Kind& kind : {heroTeams, tutorTeams})
    user[kind.member] = TeamsText(ReadTeams(stored.Text(kind.member)), kind);
  std::vector<std::string> names = Split(stored.Text("teamName"), '|');
  names.resize(heroTeams.teams);
  for (size_t i = 0; i < names.size(); ++i) {
    // An empty name is replaced in the reply only, not in the record. The third team gets the text
    // of the setting followed by 3.
    if (names[i].empty()) names[i] = call.settings.Text("teams.name") + std::to_string(i + 1);
  }
  user["teamName"] = Join(names, '|');
  user["teamNumber"] = Field(heroTeams.teams);
}

using enum Account;

const AddFeature teamsFeature({
    .name = "teams",
    .endpoints =
        {
            {"user/save_hero_team", First, "teamList:teams", SaveTeams<heroTeams>},
            {"user/save_tutor_team", First, "teamList:teams", SaveTeams<tutorTeams>},
            {"user/save_team_name", First, "teamName:text", SaveTeamNames},
        },
    .addToUser = AddTeams,
});

}  // namespace

bool IsCaptain(const Player& player, int64_t heroId) {
  return std::ranges::any_of(ReadTeams(player.user.Text(heroTeams.member)),
                             [&](const Team& team) { return team.at(0) == heroId; });
}

bool IsTutorInHeroTeam(const Player& player, int64_t tutorId) {
  return std::ranges::any_of(ReadTeams(player.user.Text(heroTeams.member)), [&](const Team& team) {
    // Skips the hero's slot, as a hero's id there could equal the tutor's.
    return std::count(team.begin() + heroTeams.firstTutor, team.end(), tutorId) > 0;
  });
}

// Puts 0 where the tutor stood, so that the others keep their places. Hero teams aren't touched,
// because CheckGivable refuses their tutors beforehand.
void LeaveTutorTeams(Player& player, int64_t tutorId) {
  std::vector<Team> teams = ReadTeams(player.user.Text(tutorTeams.member));
  for (Team& team : teams) std::ranges::replace(team, tutorId, 0);
  player.user.Set(tutorTeams.member, TeamsText(teams, tutorTeams));
}

}  // namespace services
