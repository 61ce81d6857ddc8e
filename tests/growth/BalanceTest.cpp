// The sample stories, played: they end, reach all that was written, and reward care and good tutors.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <map>
#include <random>
#include <set>
#include <span>
#include <string>
#include <vector>

#include "app/resource/CSVLoadingController.h"
#include "data/cards/CardInfoController.h"
#include "data/cards/Hero.h"
#include "data/skills/SkillInfoController.h"
#include "engine/math/Random.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/numbers/RandLib.h"
#include "growth/events/GrowthEventSystem.h"
#include "growth/hero/LearningData.h"
#include "growth/run/GrowthAutoController.h"
#include "screens/growth/Raiser.h"
#include "support/BattlePlayer.h"
#include "support/LongPlay.h"

namespace {

using Growth::GrowthAutoController;
using Growth::GrowthAutoResult;
using testing::ElementsAre;
using Ids = std::vector<int32_t>;

// The long plays take these in order; the one with real battles may stop after the first.
constexpr int32_t Stories[] = {1, 7, 10};
// The number of events in a finished run for which TakesARound must be true, and also what Repeats
// takes as the first repeat of a run that has none.
constexpr int Rounds = 45;

// Gives the shared object itself, so a change made through it, as in OfferOnlyOneWay, is one to
// the data that the game plays with.
Growth::GrowthInfoController& Master() {
  return *Growth::GrowthInfoController::GetInstance();
}

// Goes by the ids in the table's first column, so the events come in the order of its rows.
Growth::GrowthEventInfoGroup::Events AllEvents() {
  Growth::GrowthEventInfoGroup::Events events;
  const auto table = CSVLoadingController::GetInstance()->LoadFile("GrowthEvent");
  for (int32_t row = 0; row < table->NumRow(); ++row)
    events.push_back(Master().GetEvent(table->GetInt(row, 0)));
  return events;
}

// Raise calls this once the run is set going or given up, and PlayForReal calls it for a careful
// player before an event that comes alone.
void LearnWhatItCan() {
  const auto learning = Raiser::Controller().GetLearningData();
  learning->AutoSet();
  learning->Confirm();
}

// The hero alone would not do: the long play also reads the run's history and the experience left
// over.
struct Raised {
  std::shared_ptr<Growth::UserGrowthProgress> run;
  std::shared_ptr<Hero> hero;
};

// Plays automatically and through the server, with tutors that the player owns.
Raised Raise(Raiser& player, int32_t story, const Ids& tutors, bool givesUp = false) {
  // Slots are filled in the order of the inventory, not of the ids asked for. A tutor whom the
  // player does not own is passed over without an error, which leaves the team smaller.
  UserTutorTeam team;
  for (int32_t slot = 0; const auto& card : LocalPlayer::Profile().inventory.GetAllTutors())
    if (std::ranges::count(tutors, card->monsterId()) > 0) team.SetCardAtIndex(card, slot++);
  // Both requests below set this flag. Reading it through exchange also clears it, so the answer
  // to the start cannot be taken for the answer to the completion.
  bool isAnswered = false;
  auto waitForAnswer = [&] {
    EXPECT_TRUE(player.GetDrive().WaitFor([&] { return std::exchange(isAnswered, false); }));
  };
  Growth::GrowthController& growth = Raiser::Controller();
  GrowthAutoController::GetInstance()->SetEnable(true);
  growth.StartGrowthHero(story, team, Raiser::Child, Raiser::Girl, {}, true, [&] { isAnswered = true; });
  waitForAnswer();
  // Who gives up completes the game without ever starting it, but still learns and still gets a
  // hero. That hero is the lower mark in the first test.
  givesUp ? growth.CompleteGame() : growth.StartGame();
  LearnWhatItCan();
  EXPECT_TRUE(player.Reaches("GrowthResultView"));
  Raiser::Hero().tempMonsterId = Raiser::Girl;
  // Taken before the run is completed; the shared pointer keeps its history readable for the
  // caller afterwards.
  const auto run = growth.GetProgress();
  growth.CompleteGrowthHero([&] { isAnswered = true; });
  waitForAnswer();
  return {run, growth.GetResultHero()};
}

// One player raises three heroes in the same story. The tiers must rise from the quitter to the
// new tutors and on to those of level 40, and the abilities of the first hero must lie between
// those of the quitter and those of the second run.
TEST(Balance, RaisingBeatsTheFirstHeroAndBetterTutorsReachHigherTiers) {
  TestServer server;
  Raiser player(server, {.gets = "20,1,1003 20,1,1007 20,1,1011 20,1,1015 20,1,1019",
                         .levels = "1003:40 1007:40 1011:40 1015:40 1019:40",
                         .phone = {.draws = false}});
  // Held before Raise adds more heroes to the inventory, so that it is the one the player began
  // with.
  const std::shared_ptr<Hero> first = LocalPlayer::Profile().inventory.GetAllHeroes().front();
  // These are not among the gifts above, so the player must own them from the start; Raise would
  // leave out the ones he lacks.
  const Ids newTeam{1001, 1005, 1009, 1013, 1017};

  const auto quitter = Raise(player, 1, newTeam, true).hero;
  EXPECT_LT(quitter->hp(), first->hp());
  EXPECT_LT(quitter->atk(), first->atk());
  const auto raised = Raise(player, 1, newTeam).hero;
  EXPECT_GT(raised->hp(), first->hp());
  EXPECT_GT(raised->atk(), first->atk());
  EXPECT_GT(raised->spd(), first->spd());
  EXPECT_GT(raised->tier(), quitter->tier());
  EXPECT_GT(Raise(player, 1, {1003, 1007, 1011, 1015, 1019}).hero->tier(), raised->tier());
}

// Checks the tables and plays nothing: the learnable skills, the skills that events give, and the
// number of events that each tutor has.
TEST(Balance, WhatCanBeLearnedDoesSomethingAndIsFoundByItsSkill) {
  TestServer server;
  Raiser player(server);
  for (int32_t id : {1, 15, 20, 30, 35}) EXPECT_TRUE(Master().GetPassiveSkillItemInfo(id)) << id;
  // One item can unlock several skills, and each of them is looked at. A skill with one of the
  // five effects listed here counts as one that does nothing.
  for (const auto& item : Master().passiveSkills())
    for (int32_t skill : item->unlockSkills)
      EXPECT_THAT(int32_t(SkillInfoController::GetInstance()->GetPassiveSkill(skill)->effectId()),
                  testing::Not(testing::AnyOf(2, 13, 39, 61, 62)));
  // An event names a skill by its id, and the item is looked up by that same id. This works only
  // while the id is the first in the item's list, which is what is checked here.
  for (const auto& event : AllEvents())
    for (int32_t id : event->GetSkillIdsInResult(true))
      EXPECT_EQ(Master().GetPassiveSkillItemInfo(id)->unlockSkills.front(), id) << event->eventId;
  // A tutor who can date has one event more than the others, four instead of three.
  for (const auto& card : CardInfoController::GetInstance()->GetCardInfos())
    EXPECT_EQ(Master().GetTutorEventGroup(card->monsterId)->events().size(), card->canDating() ? 4u : 3u);
}

// Plays no rounds: it starts a story, applies the result of the last battle directly and moves to
// the phase in which endings are offered. ElementsAre with one element fails both when no ending
// fits and when two do.
TEST(Balance, EachWayOfPlayingHasOneEnding) {
  // Writing makes a difference in story 1 after a victory: 1191 with it, 1192 without. The third
  // case has written and lost, and must still end with 1193, so the defeat outweighs the writing.
  const struct {
    int32_t story, lastBattle;
    bool isWon, hasWritten;
    int32_t ending;
  } cases[] = {{1, 1115, true, true, 1191},     {1, 1115, true, false, 1192},
               {1, 1115, false, true, 1193},    {7, 7110, true, false, 7191},
               {7, 7110, false, false, 7192},   {10, 10110, true, false, 10191},
               {10, 10110, false, false, 10192}};
  TestServer server;
  Raiser player(server);
  for (const auto& [story, lastBattle, isWon, hasWritten, ending] : cases) {
    // A new run for each case; otherwise the event 1111 of the first would still count in the
    // second. Unlike Raise this does not wait for an answer, so the run must be there as soon as
    // the call returns.
    Raiser::Controller().StartGrowthHero(story, *LocalPlayer::Profile().currentTutorTeam(), Raiser::Child,
                                         Raiser::Girl, {}, false, {});
    if (hasWritten) Raiser::Run().AddTriggeredEvent(1111, 1);
    // Result 0 is the battle won, result 1 the battle lost.
    Master().GetEvent(lastBattle)->ApplyResult(isWon ? 0 : 1, Raiser::Run(), {});
    Raiser::Run().currentPhase = Game::Growth::Phase::PreEndStoryPhase1;
    EXPECT_THAT(Raiser::Controller().eventSystem()->GetAvailiableEventList(),
                ElementsAre(Master().GetEvent(ending)));
  }
}

// Raises one rival's score at a time and compares the gift that is then on offer with the one his
// list entry displays.
TEST(Balance, RivalsGiveWhatTheirListPromises) {
  TestServer server;
  Raiser player(server);
  Raiser::Controller().StartGrowthHero(10, *LocalPlayer::Profile().currentTutorTeam(), Raiser::Child,
                                       Raiser::Girl, {}, false, {});
  Raiser::Run().ToNextRound();  // the first has a scene of its own
  Raiser::Run().currentPhase = Game::Growth::Phase::PostCommand;
  ASSERT_EQ(Raiser::Run().npcs.size(), 6u);
  for (const auto& rival : Raiser::Run().npcs) {
    rival->SetScore(80);
    const auto gifts = Raiser::Controller().eventSystem()->GetAvailiableEventList();
    ASSERT_EQ(gifts.size(), 1u) << rival->monsterId();
    // The first entry of the first result stands for the whole gift. A rival without a displayed
    // result makes value() throw, which fails the test too.
    const Growth::GrowthResultInfo given = gifts[0]->results[0].at(0),
                                   promised = rival->npcInfo()->displayResult.value();
    EXPECT_EQ(given.resultType, promised.resultType) << rival->monsterId();
    EXPECT_EQ(given.resultValues, promised.resultValues) << rival->monsterId();
    // Without this the next rival would find two gifts on offer, and the check for exactly one
    // would fail.
    rival->SetScore(0);
  }
}

// Both parts are needed, since the same view is also on the screen while a story is merely read.
bool IsAsked() {
  return Raiser::Screen() == "DramaView" && !Reader::Answers().empty();
}

// Few runs get this far, and it is the only ending beyond an event's four results.
TEST(Balance, TheLastOfFivePartnersCanBeTakenOut) {
  // The two events that must make up the whole history: the one that asks, then the date with the
  // partner who was chosen.
  constexpr int32_t ChoiceOfFive = 45, LastOnesDate = 20214;
  TestServer server;
  Raiser player(server);
  UserTutorTeam team;
  // The tutors are made here, so the player need not own them. The order of the slots comes back
  // as the order of the five answers, and the last one is tapped.
  for (int32_t slot = 0; int32_t tutor : {1003, 1007, 1009, 1013, 1021})
    team.SetCardAtIndex(std::make_shared<GrowthTutor>(tutor, 1), slot++);
  Raiser::Controller().StartGrowthHero(10, team, Raiser::Child, Raiser::Girl, {}, false, {});
  CV::GameStateController::GetInstance()->RunState(IGameState::State::GrowthState);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  player.JumpsTo(2);
  for (const auto& tutor : Raiser::Run().GetTutors()) tutor->SetIsGirlFriend(true);
  // Low on purpose, so that the effect of the date shows: 10 must become 60.
  Raiser::Hero().currentEnergy = 10;

  Raiser::Controller().DoFreeCommand();
  // The question is looked for first, so that ReadsAStep is not called while it is open.
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return IsAsked() || player.ReadsAStep(); }, 30));
  EXPECT_THAT(Reader::Answers(), ElementsAre("ナギ", "ホムラ", "モコモ", "ピカリ", "シズク"));
  player.Taps("シズク");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_THAT(Raiser::Run().GetEventIdHistory(), ElementsAre(ChoiceOfFive, LastOnesDate));
  EXPECT_EQ(Raiser::Hero().currentEnergy, 60);
}

// The counterpart of the test above: with one partner there is nothing to choose, so the date must
// follow without any answers being shown.
TEST(Balance, AnOnlyPartnerIsTakenOutWithoutAQuestion) {
  constexpr int32_t ChoiceOfOne = 41, Date = 20094;
  TestServer server;
  Raiser player(server);
  player.Begins(10);
  player.JumpsTo(2);
  // Tutor 1009 must be on the team that Begins takes along, because the result is used without a
  // check.
  Raiser::Run().GetTutor(1009)->SetIsGirlFriend(true);
  Raiser::Hero().currentEnergy = 10;
  Raiser::Controller().DoFreeCommand();
  // The expectation stands inside the condition so that it is tested at every poll. A check after
  // the wait would miss a question that had come and gone.
  ASSERT_TRUE(player.GetDrive().WaitFor([&] {
    EXPECT_FALSE(IsAsked());
    return player.ReadsAStep();
  }));
  EXPECT_THAT(Raiser::Run().GetEventIdHistory(), ElementsAre(ChoiceOfOne, Date));
  EXPECT_EQ(Raiser::Hero().currentEnergy, 60);
}

// --- Automatic runs ---

// All tutors, at levels that any of them can have, and tickets for many runs.
Player::LoggedIn Collector(std::mt19937& dice) {
  // A player makes at most 45 runs, 15 in each of three stories, so 99 tickets at one a run are
  // enough.
  Player::LoggedIn who{.user = {{"currentTicket", "99"}}, .phone = {.draws = false}};
  for (int32_t tutor = 1001; tutor <= 1026; ++tutor) {
    // Both lists name the same tutors. The levels come from the dice and lie between 1 and 30, so
    // a given seed always makes the same collection.
    who.gets += "20,1," + std::to_string(tutor) + " ";
    who.levels += std::to_string(tutor) + ":" + std::to_string(1 + dice() % 30) + " ";
  }
  return who;
}

// Every fourth has only tutors who date, so that there are runs with five partners.
Ids RandomTeam(std::mt19937& dice) {
  // Decided once for the whole team, not for each tutor.
  const bool allDate = dice() % 4 == 0;
  Ids tutors;
  for (const auto& card : CardInfoController::GetInstance()->GetCardInfos())
    if (!allDate || card->canDating()) tutors.push_back(card->monsterId);
  std::ranges::shuffle(tutors, dice);
  // One team in five gets one to four tutors, the others get five. Cutting after the shuffle
  // leaves a random choice. There must be at least five to choose from, as resize would fill up
  // with zeros.
  tutors.resize(dice() % 5 == 0 ? 1 + dice() % 4 : 5);
  return tutors;
}

// Automatic play takes the first chapter that it is offered.
void OfferOnlyOneWay(std::mt19937& dice) {
  // Each of the two fields gets a single chapter, 2 or 3 in the first and 4 or 5 in the second,
  // for instance "2|5". The long play draws them anew for each player, so that over many players
  // all four chapters are met.
  const std::string chapters = std::to_string(2 + dice() % 2) + "|" + std::to_string(4 + dice() % 2);
  *Master().GetStory(1) = *Growth::GrowthStoryInfo::FromJson("1|本||1|" + chapters + "|0|0|0");
}

// The full price without a discount. An item is paid once for each skill that it unlocks: one that
// costs 30 and unlocks three adds 90.
int32_t PriceOfEverySkill() {
  int32_t price = 0;
  for (const auto& item : Master().passiveSkills())
    price += item->expsRequired[0] * static_cast<int32_t>(item->unlockSkills.size());
  return price;
}

// An offer or a command, of which every round has one.
bool TakesARound(int32_t eventId) {
  // The id must be that of a known event, since the result is used without a check.
  const auto event = Master().GetEvent(eventId);
  return event->orderType == Game::Growth::EventOrderType::PreDrama || event->commandId != 0;
}

// How often a run tells what it has told before, and in which round it first does.
struct Repeats {
  // Sums over all runs that were added. The caller divides them by the number of runs, hence
  // double.
  double count = 0, first = 0;

  void Add(const Ids& history) {
    std::set<int32_t> told;
    // A run without repeats counts as if its first came in the last round, which raises the
    // average instead of lowering it.
    int round = 0, firstOfRun = Rounds;
    for (int32_t id : history) {
      // Counted before the test for repeats, so that the first round is 1.
      round += TakesARound(id);
      // Two events with the same drama count as the same tale, and events that take no round are
      // passed over. If rounds 1, 2 and 3 tell the dramas 5, 8 and 5, there is one repeat and it
      // comes in round 3.
      if (!TakesARound(id) || told.insert(Master().GetEvent(id)->dramaId).second) continue;
      ++count;
      firstOfRun = std::min(firstOfRun, round);
    }
    first += firstOfRun;
  }
};

// Lets automatic play go through all three stories with random teams, checks each run by itself,
// and at the end checks the averages and which dramas were never met.
TEST(BalanceLongPlay, AutomaticRunsEndAndReachEveryEvent) {
  constexpr int RunsOfAPlayer = 15;  // of each story; then there is no room for more heroes
  const int runs = PlaySize(1, 1000);
  // A fixed seed, so that a failing run can be played again; teams, levels, chapters and the
  // game's own seed are all drawn from it.
  std::mt19937 dice(1);
  std::map<int32_t, std::map<int, int>> tiers;
  std::map<int32_t, Repeats> repeats;
  std::set<int32_t> unreached;
  // The count is moved on by the inner loop alone. Each turn of this one brings a new server and a
  // new player: 1000 runs take 67 of them, the last with 10 runs for each story.
  for (int played = 0; played < runs;) {
    TestServer server;
    Raiser player(server, Collector(dice));
    engine::Random::Seed(dice());
    OfferOnlyOneWay(dice);
    // Filled once, when the first player is there. Filling it again would bring back dramas that
    // earlier players have reached.
    if (played == 0)
      for (const auto& event : AllEvents()) unreached.insert(event->dramaId);
    for (const int last = std::min(played + RunsOfAPlayer, runs); played < last; ++played)
      for (int32_t story : Stories) {
        // Goes through the values 0 to 4, so that a player with 15 runs uses each of them three
        // times in a story.
        GrowthAutoController::GetInstance()->SetResultSelectType(static_cast<GrowthAutoResult>(played % 5));
        const auto [run, hero] = Raise(player, story, RandomTeam(dice));
        // Stops at the first run that goes wrong, including failures inside Raise, so that its
        // number can be read.
        ASSERT_FALSE(HasFailure()) << "in run " << played << " of story " << story;
        EXPECT_EQ(std::ranges::count_if(run->GetEventIdHistory(), TakesARound), Rounds);
        EXPECT_LT(run->littleHero->exps[0], PriceOfEverySkill() / 2);  // the greatest discount
        // Reached is meant by drama: one event is enough for all that share it.
        for (int32_t event : run->GetEventIdHistory()) unreached.erase(Master().GetEvent(event)->dramaId);
        ++tiers[story][static_cast<int>(hero->tier())];
        repeats[story].Add(run->GetEventIdHistory());
      }
  }
  for (const auto& [story, counts] : tiers) {
    const double count = repeats[story].count / runs, first = repeats[story].first / runs;
    std::cout << "Story " << story << ", tiers and their runs: " << testing::PrintToString(counts) << "; "
              << count << " repeats, the first in round " << first << "\n";
    // One run says nothing about averages, so they are printed but not checked.
    if (runs == 1) continue;
    EXPECT_LE(count, 8) << "story " << story;
    EXPECT_GE(first, 18) << "story " << story;
  }
  // The choice among five partners, tested above, and the tutorial's own. Who rests in place of the last
  // battle meets the endings of a lost one.
  if (runs > 1) EXPECT_THAT(unreached, testing::IsSubsetOf({45, 998, 999}));
}

// --- With real battles ---

// The offer that gives the most for its energy, unless it is time to recover.
int32_t CarefulChoice() {
  Growth::GrowthController& growth = Raiser::Controller();
  // Experience and hp count singly, a point of atk five times and one of speed eight times. A gift
  // of 10 hp, 2 atk and one skill for 20 energy, with no tutor present, is worth 10 + 10 + 30 - 20
  // = 30.
  auto worth = [](const Growth::GrowthController::Slot& offer) {
    const auto [hp, atk, speed] = offer->AbilityGains();
    // Level gains are read from the first result alone, so an event is judged by that one even if
    // it can end otherwise.
    const auto& results = offer->info()->results[0];
    const auto levels =
        std::ranges::count(results, Game::Growth::EventResult::RPGLV, &Growth::GrowthResultInfo::resultType);
    return hp + 5 * atk + 8 * speed + offer->ExpGain(Game::Growth::ExpType::A) + 65 * levels +
           30 * std::ssize(offer->GetSkillIdsInResult()) + 5 * std::ssize(offer->currentTutors()) -
           offer->energyCost();
  };
  const auto& offers = growth.GetGrowthEventList();
  // Of equal offers the first is taken. The list must not be empty, as the best one is read below.
  const auto best = std::ranges::max_element(offers, {}, worth);
  // The risk is that of the best offer alone. If it is above 12 he rests, even when a slightly
  // poorer offer would be less risky.
  const bool recovers = growth.CanCure() || (*best)->hurtRate() > 12;
  return recovers ? Growth::GrowthController::FreeCommandIndex : static_cast<int32_t>(best - offers.begin());
}

// The first offer, until there is no energy left.
int32_t CarelessChoice() {
  return Raiser::Hero().currentEnergy > 0 ? 0 : Growth::GrowthController::FreeCommandIndex;
}

// As well as he can, and until the run goes on. True if he has won.
bool Fights(Raiser& player) {
  EXPECT_TRUE(
      BattlePlayer(player.GetDrive()).PlaysUntil([] { return Raiser::Screen() == "BattleVictoryView"; }));
  // The button is looked for and tapped inside the condition, so this is repeated at each poll
  // until the story goes on. While there is no point to tap, nothing is done.
  EXPECT_TRUE(player.GetDrive().WaitFor(
      [&] {
        if (Raiser::Screen() == "BattleVictoryView")
          if (auto place = engine::TouchReceiver::PointOn(*Raiser::Part("Btns/BTN_Ok", "BattleVictoryView")))
            player.GetDrive().Tap(*place);
        return Raiser::Screen() == "DramaView";
      },
      60));
  // Read once the story is back on the screen. If the variable is not set, the battle counts as
  // lost.
  return DramaController::GetInstance()->GetVariable(DramaController::IsWin).Or(false);
}

// Who is careful also learns skills before a battle.  Gives what was won.
std::vector<bool> PlayForReal(int32_t story, bool isCareful, int seed) {
  TestServer server;
  Raiser player(server);
  // There are two sources of random numbers. Both are seeded, so that the same seed gives the same
  // luck.
  engine::Random::Seed(static_cast<uint32_t>(seed));
  RandLib::InitSeed(seed * 997);
  Growth::GrowthController& growth = Raiser::Controller();
  player.Begins(story);
  player.skipsStories = true;
  std::vector<bool> battles;
  // The number of battles is tested first, so that nothing more is read after the third.
  while (battles.size() < 3 && player.ReadsOn()) {
    if (Raiser::Screen() == "GrowthEndChapterView") {
      const auto chapters = growth.GetCurrentAvailableChapters();
      // Different seeds take different ways: of two chapters, seed 1 takes the second and seed 2
      // the first.
      growth.SelectChapter(chapters[static_cast<size_t>(seed) % chapters.size()]->chapterId);
    } else if (Raiser::Screen() != "GrowthMainView") {
      // Whatever screen ReadsOn stops at, if it is neither the end of a chapter nor the main view,
      // is taken to be a battle.
      battles.push_back(Fights(player));
    } else if (growth.GetGrowthEventCount() == 1) {
      // A single event leaves nothing to choose. This is where the careful player learns, before
      // the event begins.
      if (isCareful) LearnWhatItCan();
      growth.DoEvent(0);
    } else {
      const int32_t choice = isCareful ? CarefulChoice() : CarelessChoice();
      choice == Growth::GrowthController::FreeCommandIndex ? growth.DoFreeCommand() : growth.DoEvent(choice);
    }
  }
  return battles;
}

// Offers and bubbles are a matter of luck, so some runs may go otherwise.
TEST(BalanceLongPlay, CareWinsItsBattlesAndCarelessnessLosesTheLast) {
  // A short play makes no careless runs; the check for them then reads 0 >= 0 and holds.
  const int carefulRuns = PlaySize(1, 10), carelessRuns = PlaySize(0, 10);
  for (int32_t story : std::span(Stories).first(static_cast<size_t>(PlaySize(1, 3)))) {
    int wins = 0, losses = 0;
    for (int seed = 1; seed <= carefulRuns; ++seed)
      wins += PlayForReal(story, true, seed) == std::vector{true, true, true};
    // What counts here is the third battle, whatever became of the first two. A run with fewer
    // battles makes at(2) throw.
    for (int seed = 1; seed <= carelessRuns; ++seed) losses += !PlayForReal(story, false, seed).at(2);
    // Of ten careful runs 10 - 10 / 5 = 8 must win all three battles, and of ten careless ones 10
    // - 10 / 3 = 7 must lose the last. A single careful run has to win, since 1 / 5 is 0.
    EXPECT_GE(wins, carefulRuns - carefulRuns / 5) << "story " << story;
    EXPECT_GE(losses, carelessRuns - carelessRuns / 3) << "story " << story;
  }
}

}  // namespace
