// Whether a shot matters: the same cards in the hands of one who aims, and of one who doesn't. `./check
// --long Aim` plays each floor thirty times and prints the table; who changes enemies, turns or fields looks
// there. GTEST_RANDOM_SEED=1 throws other dice.
#include <algorithm>
#include <cmath>
#include <iostream>
#include <sstream>

#include "battle/entry/GameEnterLogic.h"
#include "data/cards/CardReplies.h"
#include "data/cards/Tutor.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/StageReplies.h"
#include "data/stages/ZoneInfo.h"
#include "screens/growth/Raiser.h"
#include "server/API.h"
#include "server/logic/UserStageLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "support/LongPlay.h"
#include "support/Rehearsal.h"

namespace {

// What the issue of a floor should be, in plays out of ten.
struct Goal {
  int aimed;     // at least so many are won
  int careless;  // at most
  int aimedAtMost = 10;
};
constexpr Goal OfFirstStages{10, 10}, OfOwnLevel{9, 5}, OfHardFloors{4, 1, 6}, OfFirstEvening{9, 10};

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

// So many plays the dice may add to a goal or take from it: 2.5 standard deviations. With two, one throw of
// the dice in eight would fail some floor though nothing is wrong.
int Luck(int plays, int goalOfTen) {
  const double share = goalOfTen / 10.0;
  return std::max(3, static_cast<int>(std::lround(2.5 * std::sqrt(plays * share * (1 - share)))));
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
    if (careless.Wins() - Luck(plays, 5) > plays / 2)  // then they need half as many shots again, less luck
      EXPECT_GT(careless.MiddleOfWon(&Rehearsal::shots), 1.3 * aimed.MiddleOfWon(&Rehearsal::shots));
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

// ---- Where nobody lends a card

const std::string ForDungeon = "1008:15 1020:5";

struct OwnTeamFloor {
  int32_t id;
  int32_t dungeon = 0;  // its difficulty
};
const std::vector<OwnTeamFloor> OwnTeamFloors = {
    {7011, 1}, {7012, 1}, {7021, 1}, {7022, 1}, {7031, 1}, {7032, 1}, {7041, 1}, {7111, 2},
    {7112, 2}, {7121, 2}, {7122, 2}, {7131, 2}, {7132, 2}, {7141, 2}, {7142, 2}, {7151, 2},
    {7152, 2}, {7161, 2}, {7171, 2}, {7211, 3}, {7212, 3}, {7221, 3}, {7222, 3}, {7231, 3},
    {7232, 3}, {7241, 3}, {7251, 3}, {7252, 3}, {7253, 3}, {7261, 3}, {7262, 3}, {7271, 3},
    {7281, 3}, {7282, 3}, {7291, 3}, {7292, 3}, {7301, 3}, {4011},    {4012},    {4013},
    {4014},    {4015},    {4016},    {4017},    {4018},    {4019}};

// Heroes have no level to begin with.
void IsRaised(Adventurer& hero, int32_t exp) {
  bool isAnswered = false;
  API::GrowthHero(LocalPlayer::Profile().currentTeam()->GetCardAtIndex(0)->id(), exp,
                  [&](const Server::Json::GrowthCardJson&) { isAnswered = true; });
  ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return isAnswered; }));
  hero.StartLoggedIn();
}

// To the level of that floor, with luck on his side.
void GoesDown(Adventurer& hero, const OwnTeamFloor& floor) {
  constexpr int32_t Dungeon = 701;
  UserStageLogic* stages = UserStageLogic::GetInstance();
  bool isAnswered = false;
  stages->DungeonSelectDifficulty(Dungeon, static_cast<Game::Difficulty>(floor.dungeon),
                                  [&](bool) { isAnswered = true; });
  ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return isAnswered; }));
  while (!stages->GetZoneWithZoneId(Dungeon)->GetFloor(floor.id)) {
    std::shared_ptr<FloorInfo> next;  // a guard with a key, if there is one
    for (const auto& other : stages->GetZoneWithZoneId(Dungeon)->GetFloors())
      if (other->waveCount > 0 && (!next || (other->extraReward && other->extraReward->rewardType() ==
                                                                       Game::ContentType::DungeonKey)))
        next = other;
    hero.Enters(next->id);
    ASSERT_TRUE(hero.Wins());
    ASSERT_TRUE(hero.ComesBack());
  }
}

// Five of a zone's floors are open at a time.
void IsDealt(Adventurer& hero, int32_t floorId) {
  UserStageLogic* stages = UserStageLogic::GetInstance();
  auto zone = [&] { return stages->GetZoneWithZoneId(floorId / 10); };
  const std::vector<int32_t> difficulties = zone()->difficulties();
  const int32_t easiest = difficulties.empty() ? 1 : difficulties.front();
  while (!zone()->GetFloor(floorId)) {
    bool isAnswered = false;
    stages->RefreshFloorsOfZone(zone(), easiest, [&] { isAnswered = true; });
    ASSERT_TRUE(hero.GetDrive().WaitFor([&] { return isAnswered; }));
  }
}

class AimOfOwnTeamLongPlay : public testing::TestWithParam<OwnTeamFloor> {};
INSTANTIATE_TEST_SUITE_P(Floors, AimOfOwnTeamLongPlay,
                         testing::ValuesIn(OwnTeamFloors.begin(), std::getenv("ORLUNDE_LONG_PLAYS")
                                                                      ? OwnTeamFloors.end()
                                                                      : OwnTeamFloors.begin() + 1),
                         [](const auto& floor) { return std::to_string(floor.param.id); });

TEST_P(AimOfOwnTeamLongPlay, WhoAimsWinsInDungeonsAndForTheRanking) {
  const OwnTeamFloor& floor = GetParam();
  constexpr int32_t ExpOfFourteenLevels = 1730;
  TestServer server;
  // As a life has him on his first evening, and when he first goes down.
  Player::LoggedIn who = OwnerOf(floor.dungeon == 0 ? "1008:6 1020:1" : ForDungeon);
  who.user.insert({{"heroExp", "5000"}, {"currentStamina", "99"}});
  Adventurer hero(server, who);
  if (floor.dungeon > 0) {
    IsRaised(hero, ExpOfFourteenLevels);
    GoesDown(hero, floor);
  } else {
    IsDealt(hero, floor.id);
  }
  hero.Enters(floor.id);
  std::cout << "floor " << floor.id << "\n";
  Compare(OfOwnLevel, Careless, [&](const BattlePlayer::Habits& habits, int plays) {
    return Rehearse(hero.GetDrive(), habits, plays);
  });
}

// ---- In a raising run

struct Run {
  int32_t story;
  size_t chapter;  // of those that he is offered
};
const std::vector<Run> Runs = {{1, 0}, {1, 1}, {7, 0}, {10, 0}};

class AimInRunLongPlay : public testing::TestWithParam<Run> {};
INSTANTIATE_TEST_SUITE_P(Runs, AimInRunLongPlay,
                         testing::ValuesIn(Runs.begin(),
                                           std::getenv("ORLUNDE_LONG_PLAYS") ? Runs.end() : Runs.begin()),
                         [](const auto& run) {
                           return std::to_string(run.param.story) + "_" + std::to_string(run.param.chapter);
                         });
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(AimInRunLongPlay);  // but with `--long`

// He takes the advice of the run, and looks at no skill.
TEST_P(AimInRunLongPlay, WhoAimsWinsFromTheSecondBattleOn) {
  constexpr int Battles = 3;
  TestServer server;
  Raiser player(server);
  player.Begins(GetParam().story);
  player.skipsStories = true;
  Growth::GrowthController& run = Raiser::Controller();
  for (int battle = 0; battle < Battles;) {
    ASSERT_TRUE(player.ReadsOn());
    if (Raiser::Screen() == "GrowthEndChapterView") {
      const auto chapters = run.GetCurrentAvailableChapters();
      run.SelectChapter(chapters[std::min(GetParam().chapter, chapters.size() - 1)]->chapterId);
    } else if (Raiser::Screen() == "GrowthMainView") {
      const int32_t advice = run.GetRecommendedEvent();
      advice == Growth::GrowthController::FreeCommandIndex ? run.DoFreeCommand() : run.DoEvent(advice);
    } else {
      if (++battle > 1) {
        std::cout << "challenge " << GameEnterLogic::GetInstance()->currentFloorId() << "\n";
        Compare(OfOwnLevel, Careless, [&](const BattlePlayer::Habits& habits, int plays) {
          return Rehearse(player.GetDrive(), habits, plays);
        });
      }
      ASSERT_TRUE(player.Wins());
      ASSERT_TRUE(player.GetDrive().WaitFor(
          [&] {
            if (Raiser::Screen() == "BattleVictoryView")
              if (auto place =
                      engine::TouchReceiver::PointOn(*Raiser::Part("Btns/BTN_Ok", "BattleVictoryView")))
                player.GetDrive().Tap(*place);
            return Raiser::Screen() == "DramaView";
          },
          60));
    }
  }
}

// ---- With a friend

struct SharedFloor {
  int32_t id;
  int32_t opensIn = 0;  // days
};
// The first is the one to which the guides send them. The others are as easy, and of events and kings, which
// leave plenty of turns, the hardest that new players meet.
const std::vector<SharedFloor> SharedFloors = {
    {2011}, {2041}, {2051, 1}, {2061, 2}, {2071, 3}, {2021, 5}, {2031, 6}, {4011},   {4012}, {4013},
    {4014}, {4015}, {4016},    {4017},    {4018},    {4019},    {8011},    {8012},   {8013}, {8014},
    {8015}, {8016}, {7011},    {7012},    {3017},    {5015},    {5025, 5}, {5035, 3}};

class AimTogetherLongPlay : public testing::TestWithParam<SharedFloor> {};
INSTANTIATE_TEST_SUITE_P(Floors, AimTogetherLongPlay,
                         testing::ValuesIn(SharedFloors.begin(), std::getenv("ORLUNDE_LONG_PLAYS")
                                                                     ? SharedFloors.end()
                                                                     : SharedFloors.begin()),
                         [](const auto& floor) { return std::to_string(floor.param.id); });
GTEST_ALLOW_UNINSTANTIATED_PARAMETERIZED_TEST(AimTogetherLongPlay);  // but with `--long`

TEST_P(AimTogetherLongPlay, TwoWhoAimWinTheEasiestFloors) {
  const auto& [id, opensIn] = GetParam();
  const bool isFirst = id == SharedFloors.front().id, isInDungeon = id / 1000 == 7;
  Party::Options pair{.players = 2, .frameRate = 10};  // with the cards of the tutorial
  if (isInDungeon) pair.who = OwnerOf(ForDungeon);
  pair.who.user["currentStamina"] = "99";  // a new deal may cost some
  std::cout << "floor " << id << ", together\n";
  Compare(OfFirstEvening, isFirst ? Careless : Hands(), [&](const BattlePlayer::Habits& habits, int plays) {
    return RehearseTogether(pair, id, habits, plays, opensIn, [&](Adventurer& host) {
      isInDungeon ? GoesDown(host, {id, 1}) : IsDealt(host, id);
    });
  });
}

}  // namespace
