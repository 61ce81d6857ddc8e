// Whether a shot matters: the same cards in the hands of one who aims, and of one who doesn't. `./check
// --long Aim` plays each floor thirty times and prints the table; who changes enemies, turns or fields looks
// there. GTEST_RANDOM_SEED=1 throws other dice.
#include <algorithm>
#include <cmath>
#include <iostream>
#include <sstream>

#include "data/cards/Tutor.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/StageReplies.h"
#include "server/API.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/LongPlay.h"
#include "support/Rehearsal.h"

namespace {

// What the issue of a floor should be, in plays out of ten.
struct Goal {
  int aimed;     // at least so many are won
  int careless;  // at most
  int aimedAtMost = 10;
};
constexpr Goal OfFirstStages{10, 10}, OfOwnLevel{9, 5}, OfHardFloors{5, 1, 5}, OfFirstEvening{9, 10};

// Those who don't aim.
using Hands = std::vector<std::pair<const char*, BattlePlayer::Habits>>;
const Hands Clumsy = {{"who doesn't", {.usesSkills = false, .usesFever = false, .aims = false}}};
const Hands Careless = {{"who doesn't", {.aims = false}}, {"at six angles", {.aims = false, .angles = 6}}};

struct Floor {
  int32_t id;
  std::string cards;  // with their levels, as one who lives the game has them by then; see Life.h
  Goal goal;
  bool hasKing = false;
  int64_t opensIn = 0;  // days: each shelf has a weekday of its own
};
const std::vector<Floor> Floors = {
    {1015, "1008:6 1020:1", OfOwnLevel, true},
    {1011, "1008:6 1020:1", OfFirstStages},
    {1012, "1008:6 1020:1", OfFirstStages},
    {1013, "1008:6 1020:1", OfFirstStages},
    {1016, "1008:9 1020:1", OfOwnLevel},
    {1017, "1008:10 1020:1", OfOwnLevel},
    {1018, "1008:13 1020:1", OfOwnLevel},
    {1019, "1008:13 1020:1", OfOwnLevel},
    {1020, "1003:19 1007:14", OfOwnLevel, true},
    {1113, "1008:34 1003:26", OfOwnLevel},
    {1117, "1008:34 1003:26", OfOwnLevel, true},
    {1123, "1008:34 1003:26", OfOwnLevel},
    {1127, "1008:34 1003:26", OfOwnLevel, true},
    {1213, "1008:34 1003:26", OfOwnLevel},
    {1233, "1008:34 1003:26", OfOwnLevel},
    {1215, "1008:34 1003:26", OfOwnLevel, true},
    {1225, "1008:34 1003:26", OfOwnLevel, true},
    {1235, "1008:34 1003:26", OfOwnLevel, true},
    {2011, "1008:6 1020:1", OfOwnLevel},
    {2012, "1008:6 1020:1", OfOwnLevel},
    {2013, "1008:6 1020:1", OfHardFloors},
    {2041, "1008:6 1020:1", OfOwnLevel},
    {2042, "1008:14 1020:1", OfOwnLevel},
    {2043, "1008:14 1020:1", OfHardFloors},
    {2051, "1008:6 1020:1", OfOwnLevel, false, 1},
    {2061, "1008:6 1020:1", OfOwnLevel, false, 2},
    {2071, "1008:6 1020:1", OfOwnLevel, false, 3},
    {2021, "1008:6 1020:1", OfOwnLevel, false, 5},
    {2031, "1008:6 1020:1", OfOwnLevel, false, 6},
    {2052, "1008:14 1020:1", OfOwnLevel, false, 1},
    {2062, "1008:14 1020:1", OfOwnLevel, false, 2},
    {2072, "1008:14 1020:1", OfOwnLevel, false, 3},
    {2022, "1008:14 1020:1", OfOwnLevel, false, 5},
    {2032, "1008:14 1020:1", OfOwnLevel, false, 6},
    {2053, "1008:14 1020:1", OfHardFloors, false, 1},
    {2063, "1008:14 1020:1", OfHardFloors, false, 2},
    {2073, "1008:14 1020:1", OfHardFloors, false, 3},
    {2023, "1008:14 1020:1", OfHardFloors, false, 5},
    {2033, "1008:14 1020:1", OfHardFloors, false, 6},
};

std::vector<Floor> FloorsToPlay() {
  return {Floors.begin(), std::getenv("ORLUNDE_LONG_PLAYS") ? Floors.end() : Floors.begin() + 1};
}

void BorrowsStrongestCard(Drive& drive) {
  API::MainLineHelper(0, "", [](const Server::Json::MainLineHelperJson& reply) {
    std::shared_ptr<HelperCardItem> best;
    for (const std::string& record : reply.data.helperList.value()) {
      auto offer = std::make_shared<HelperCardItem>(record);
      if (!best || offer->MakeTutor()->atk() > best->MakeTutor()->atk()) best = offer;
    }
    UserTeamLogic::GetInstance()->ApplyHelperCard(best);
  });
  drive.Run(1);
}

void Print(const char* who, const Rehearsals& plays) {
  std::cout << "  " << who << ": " << plays.Wins() << " of " << plays.size() << " won, in "
            << plays.MiddleOfWon(&Rehearsal::shots) << " shots and " << plays.MiddleOfWon(&Rehearsal::turns)
            << " turns, " << plays.MiddleOfWon(&Rehearsal::turnsOfLastWave) << " for the last enemy\n";
}

// So many plays the dice may add to a goal or take from it: twice the standard deviation.
int Luck(int plays, int goalOfTen) {
  const double share = goalOfTen / 10.0;
  return std::max(3, static_cast<int>(std::lround(2 * std::sqrt(plays * share * (1 - share)))));
}

// Gives the plays of who aims.
Rehearsals Compare(const Goal& goal, const Hands& others,
                   const std::function<Rehearsals(const BattlePlayer::Habits&, int plays)>& rehearse) {
  const int plays = PlaySize(3, 30);
  const unsigned dice = 1 + static_cast<unsigned>(GTEST_FLAG_GET(random_seed));
  Rehearsals aimed = rehearse({.aimError = 5, .seed = dice}, plays);
  Print("who aims", aimed);
  const bool isMeasured = PlaySize(0, 1) == 1;
  if (isMeasured) {
    EXPECT_GE(aimed.Wins() + Luck(plays, goal.aimed), plays * goal.aimed / 10);
    EXPECT_LE(aimed.Wins() - Luck(plays, goal.aimedAtMost), plays * goal.aimedAtMost / 10);
  }
  for (auto [who, habits] : others) {
    habits.seed = dice;
    const Rehearsals careless = rehearse(habits, plays);
    Print(who, careless);
    if (!isMeasured) {
      EXPECT_GT(aimed.Wins(), careless.Wins());
      continue;
    }
    EXPECT_LE(careless.Wins() - Luck(plays, goal.careless), plays * goal.careless / 10);
    if (careless.Wins() > plays / 2)
      EXPECT_GT(careless.MiddleOfWon(&Rehearsal::shots), 1.5 * aimed.MiddleOfWon(&Rehearsal::shots));
  }
  return aimed;
}

// His first hero and these.
Player::LoggedIn OwnerOf(const std::string& levels) {
  Player::LoggedIn who{.levels = levels, .cleared = "1235", .phone = {.draws = false}};
  std::string team = "1";
  std::istringstream cards(levels);
  for (std::string card; cards >> card;) {
    const std::string id = card.substr(0, card.find(':'));
    who.gets += "20,1," + id + " ";
    team += "," + id;
  }
  who.user = {{"heroTeamList", team}};
  return who;
}

class AimLongPlay : public testing::TestWithParam<Floor> {};
INSTANTIATE_TEST_SUITE_P(Floors, AimLongPlay, testing::ValuesIn(FloorsToPlay()),
                         [](const auto& floor) { return std::to_string(floor.param.id); });

TEST_P(AimLongPlay, WhoAimsWinsMoreThanWhoDoesnt) {
  const Floor& floor = GetParam();
  TestServer server({"--set", "samplePlayers=120"});
  constexpr int64_t Day = 24 * 60 * 60;
  server.SetDate(server.Date() + floor.opensIn * Day);
  Adventurer hero(server, OwnerOf(floor.cards));
  BorrowsStrongestCard(hero.GetDrive());
  hero.Enters(floor.id);
  std::cout << "floor " << floor.id << "\n";
  const Rehearsals aimed = Compare(floor.goal, Clumsy, [&](const BattlePlayer::Habits& habits, int plays) {
    return Rehearse(hero.GetDrive(), habits, plays);
  });
  if (floor.hasKing && PlaySize(0, 1) == 1) {
    EXPECT_GE(aimed.MiddleOfWon(&Rehearsal::turnsOfLastWave), 10);
    EXPECT_LE(aimed.MiddleOfWon(&Rehearsal::turnsOfLastWave), 20);
  }
}

// ---- With a friend

// The floor to which the guides send them.
TEST(AimTogetherLongPlay, TwoNewPlayersWinOnTheirFirstEvening) {
  if (PlaySize(0, 1) == 0) return;
  constexpr int32_t FirstFloor = 2011;
  std::cout << "floor " << FirstFloor << ", together\n";
  Compare(OfFirstEvening, Careless, [](const BattlePlayer::Habits& habits, int plays) {
    return RehearseTogether({.players = 2, .frameRate = 10}, FirstFloor, habits, plays);
  });
}

}  // namespace
