// A run from its entry to its hero. Its stories and battles are only reported to it, so no time passes.
#include <gmock/gmock.h>

#include <set>

#include "app/state/GameStateController.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/text/Message.h"
#include "growth/Events.h"
#include "growth/run/GrowthAutoController.h"
#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "server/logic/LocalPlayer.h"
#include "story/Reader.h"

using Game::Growth::Command;
using Game::Growth::Phase;
using Game::Growth::State;
using testing::ElementsAre;
using enum Game::Growth::EventOrderType;
using Ids = std::vector<int32_t>;

namespace Growth {
namespace {

// Some tests set this sequence to a chosen number, and resuming a run must not depend on where it
// stands in memory.
constexpr auto Sequence = RandLib::Sequence::GrowthSystem;

struct GrowthRun : testing::Test {
  // The script has one line and ends with 1, so stories differ by the results of their events. The
  // two campaigns give 1000 HP at the start and 1000 ATK at the end: an effect applied twice after
  // a restart would stand out in the hero's values.
  GrowthRun() {
    AllowError("GROWTH_EVENT_");  // the events here have no names
    Reader::Writes("L,MSG,はい\n,END,1\n");
    GrowthInfoController::GetInstance()->UpdateEventBonus(
        {{"1|0|1||1|AB,1,1000|0|0|0", "2|0|1||2|AB,2,1000|0|0|0"}});
  }

  static GrowthController& Controller() { return *GrowthController::GetInstance(); }
  static UserGrowthProgress& Run() { return *Controller().GetProgress(); }
  static DramaController& Drama() { return *DramaController::GetInstance(); }
  static std::string StateName() { return Controller().stateControl()->currentState()->name; }
  // The raw bytes are enough to tell whether anything was saved, without reading the run.
  static std::optional<std::string> Stored() {
    return CV::MPlayerPrefs::GetByteArray("USER_GROWTH_PROGRESS");
  }

  // Makes the run but doesn't start it, so a test can still prepare something or restart before
  // the opening story.
  static void Build(bool withServer = false) {
    Controller().StartGrowthHero(1, *LocalPlayer::Profile().currentTutorTeam(), "こむぎ", 4003, {},
                                 withServer, {});
  }
  // Up to its first round.
  static void Begin() {
    Build();
    Controller().StartGame();
    Step();
  }
  // Only what is stored is left.
  static void Restart() {
    // The run in memory and the story's variables are dropped, and the seed is a different one.
    // Whatever the run needs afterwards has to come from its stored progress, or the tests will
    // see a difference.
    Controller().CleanUpGrowthHero();
    Drama().ClearAllVariable();
    RandLib::InitSeed(77);
    Controller().StartGame();
  }
  // Nobody joins an event by chance.
  static void KeepTutorsAway() {
    // The change is made to the info of the cards, not to the run. -1000 is low enough to outweigh
    // bonuses that add to the chance.
    for (const auto& tutor : LocalPlayer::Profile().inventory.GetAllTutors())
      tutor->info()->growthInfo.appearAtTraining = -1000;
  }

  // The next thing that the run waits for. A story has a choice, its results, and its end.
  static void Step(int32_t ending = 1) {
    // A story in progress comes before the state's name, since it has to be finished first,
    // whichever state started it. An end that is already noted just needs to be completed; playing
    // the script again would repeat it.
    if (Run().currentEventId != 0) {
      if (const int32_t end = Drama().GetNumber(DramaController::DramaRestoreEnd))
        return Drama().OnScriptCompleted(end);
      // Read before the script starts again, as it decides whether the choice is still open. The
      // script is always started first, because after a restart none is running.
      const bool hasChosen = Drama().GetNumber(DramaController::DramaRestoreLine) > 0;
      Drama().PlayEventStartScript();
      hasChosen ? void(Drama().OnGetResult(ending)) : Drama().ChooseOption(0);
    } else if (StateName() == "GrowthBeginStory") {
      Controller().stateControl()->ToNextState();
    } else if (StateName() == "GrowthCommand") {
      // With less than 70 energy the run rests, except for an event fixed to its round. Slot 0
      // must hold an offer whenever the energy is low, as it is read without a check.
      const bool trains = Run().littleHero->currentEnergy >= 70 ||
                          Controller().GetGrowthEvent(0)->info()->IsFixedRoundEvent();
      trains ? Controller().DoEvent(0) : Controller().DoFreeCommand();
    } else if (StateName() == "GrowthEndChapter") {
      Controller().SelectChapter(Controller().GetCurrentAvailableChapters().back()->chapterId);
    } else {
      // What is left are the battles. They are won except in round 10, so both outcomes occur in a
      // run.
      Controller().DoBattleCompleted(Run().GetCurrentRound() != 10);
    }
  }
  static void FinishStory(int32_t ending = 1) {
    // Three steps make a whole story: the choice, its result and its end.
    for (int step = 0; step < 3; ++step) Step(ending);
  }

  TestServer server;
  Reader player{server};
};

// Every road through the machine, with nothing left to chance.
void SetEventsOfEveryKind() {
  // Event 1 is the one offer without a fixed round. Event 10 empties the energy so that the costly
  // 11 must hurt, which plays 4; 12 brings the partners for the dates, and 13 leaps to the last
  // rounds. A third value in BATTLE names the event after the battle. That is event 20, whose own
  // BATTLE isn't fought.
  SetEvents(
      {{.id = 1, .cost = 20, .exp = 3, .hp = 10},
       {.id = 2, .command = Command::SLEEP, .order = PostDrama, .endings = {"EN,60"}},
       {.id = 3, .command = Command::CURE, .order = PostDrama, .endings = {"REC;EN,100"}},
       {.id = 4, .command = Command::HURT, .order = PostDrama, .endings = {"STATUS,6;AB,3,-9"}},
       {.id = 5, .command = Command::DATING, .order = PostDrama},
       {.id = 6, .subCommand = Command::DATING, .tutors = {1001}, .order = PostDrama, .endings = {"EN,60"}},
       {.id = 7, .subCommand = Command::DATING, .tutors = {1005}, .order = PostDrama, .endings = {"EN,60"}},
       {.id = 10, .order = PostDrama, .round = 3, .endings = {"EN,-100"}},
       {.id = 11, .round = 4, .cost = 500},
       {.id = 12, .tutors = {1001, 1005}, .order = PostDrama, .round = 6, .endings = {"GIRL,1"}},
       {.id = 13, .round = 17, .endings = {"ENDSTORY"}},
       {.id = 20, .order = PostDrama, .rate = 0, .hp = 7, .endings = {"BATTLE,9101,1"}},
       {.id = 21, .tutors = {1001}, .round = 10, .endings = {"BATTLE,9101,20"}},
       {.id = 22, .order = PostDrama, .round = 15, .endings = {"BATTLE,9111"}},
       {.id = 23, .order = PostDrama, .round = 15, .atk = 1},
       {.id = 24, .order = PostDrama, .round = 16, .atk = 1},
       {.id = 25, .order = PostDrama, .round = 45, .endings = {"BATTLE,9112,20"}},
       {.id = 26, .order = EndStory1, .endings = {"BATTLE,9113,20"}},
       {.id = 27, .order = EndStory1, .atk = 1},
       {.id = 28, .order = EndStory2, .endings = {"BATTLE,9114"}},
       {.id = 29, .order = EndStory3, .endings = {"BATTLE,9101,20"}}});
}

TEST_F(GrowthRun, AKillAtAnyStepChangesNothing) {
  SetEventsOfEveryKind();
  KeepTutorsAway();
  auto step = [] { Step(Run().currentEventId == 5 ? 2 : 1); };  // the second partner is chosen
  // What must agree is what the server would receive, the chapter and the background. The
  // variables of the story are included because they are restored separately from the run.
  auto outcome = [] {
    return std::vector{Run().GetGrowthResultForServer(), Run().GetGrowthChallengeResultForServer(),
                       std::to_string(Run().currentChapterId), Drama().GetText(DramaController::BGOutDoor)};
  };
  Build();
  Controller().StartGame();
  // The bound turns a run that gets stuck into a failure instead of an endless test.
  for (int steps = 0; steps < 1000 && Run().currentPhase != Phase::EndStory; ++steps) step();
  const std::vector<std::string> undisturbed = outcome();
  Ids history = Run().GetEventIdHistory();
  // By energy: 100, 80 and 60 after two trainings, then sleep, and event 10 takes it to 0. Round 4
  // hurts, so 4 is played and 11 never appears, and 3 cures. Training twice more leaves 60, and
  // the date with the second partner follows as 5 and 7. Round 10 has the battle of 21 and then
  // 20.
  EXPECT_THAT(Ids(history.begin(), history.begin() + 14),
              ElementsAre(1, 1, 2, 10, 4, 3, 1, 12, 1, 5, 7, 1, 21, 20));
  std::erase_if(history, [](int32_t id) { return id < 20; });
  EXPECT_THAT(history, ElementsAre(21, 20, 22, 23, 24, 25, 20, 26, 20, 27, 28, 29, 20));
  // Before the bar are the battles met, after it those won. The first 9101 was lost in round 10,
  // so it is there just once after the bar. The four plays of event 20 add none.
  EXPECT_EQ(undisturbed[1], "9101,9111,9112,9113,9114,9101|9111,9112,9113,9114,9101");
  EXPECT_EQ(Run().littleHero->atk / 1000, 1) << "the bonus of the end";

  // The same run once more, now interrupted. It starts from a restart, so even the untouched run
  // has to be readable.
  Build();
  std::set<std::string> killedAt;
  Restart();
  for (int steps = 0; steps < 2000 && Run().currentPhase != Phase::EndStory; ++steps) {
    // These five values tell one moment from another. Each new one is interrupted once; when it is
    // met again after the restart, it is known and the run takes its step, so the loop gets ahead.
    const std::string moment =
        testing::PrintToString(std::tuple(StateName(), Run().GetEventIdHistory().size(), Run().currentEventId,
                                          Drama().GetNumber(DramaController::DramaRestoreLine),
                                          Drama().GetNumber(DramaController::DramaRestoreEnd)));
    if (killedAt.insert(moment).second) {
      Restart();
    } else if (StateName().find("Battle") != std::string::npos && Run().currentEventId == 0) {
      // Between the save of the outcome and the next one.
      Controller().stateControl()->currentState()->nextStateName.clear();
      step();
      Restart();
    } else {
      step();
    }
  }
  Restart();
  EXPECT_EQ(outcome(), undisturbed);
  // Guards the test itself: if the loop met few moments, equal outcomes would prove little.
  EXPECT_GT(killedAt.size(), 80u);
}

TEST_F(GrowthRun, AResumedRoundHasTheSameOffers) {
  // Events and tutors go into one flat list, so a change in who joined is noticed as well as a
  // change of event.
  auto offers = [] {
    Ids all;
    for (const auto& offer : Controller().GetGrowthEventList()) {
      all.push_back(offer->eventId());
      for (const auto& tutor : offer->currentTutors()) all.push_back(tutor->monsterId());
    }
    return all;
  };
  Build();
  // The ticket can be given back until the opening story is over; the first round ends that.
  EXPECT_TRUE(Controller().CanRestoreTicket());
  Restart();
  EXPECT_EQ(StateName(), "GrowthBeginStory");
  EXPECT_EQ(Drama().GetText(DramaController::BGInDoor),
            GrowthInfoController::GetInstance()->GetChapterAsset(Run().currentChapterId)->backgrounds[0]);
  Step();
  EXPECT_FALSE(Controller().CanRestoreTicket());
  const Ids before = offers();
  // StartGame has to set the look back to 4003 and leave the offers as they are, even without a
  // restart.
  Run().littleHero->monsterId = 1001;  // as a completion leaves it that is refused
  Controller().StartGame();
  EXPECT_EQ(offers(), before);
  EXPECT_EQ(Run().littleHero->monsterId, 4003);
}

TEST_F(GrowthRun, ARestGoesOnWithItsOwnStoryOnceARowIsStored) {
  std::vector<TestEvent> rests;
  // Thirty equal rests make it unlikely that a new draw would hit the same one by accident.
  for (int32_t id = 1; id <= 30; ++id)
    rests.push_back({.id = id, .command = Command::SLEEP, .order = PostDrama});
  SetEvents(rests);
  Begin();
  EXPECT_EQ(Controller().GetGrowthEventCount(), 0);
  // The sequence is moved on by five without a save, so drawing again from the stored position
  // would give another rest.
  RandLib::SetSeed(Sequence, RandLib::GetSeed(Sequence) + 5);
  Controller().DoFreeCommand();
  const int32_t rest = Run().currentEventId;
  // A second command while the rest is playing must not replace it. The following step makes the
  // choice, which stores the story's position, and from then on the restart has to return to this
  // very rest.
  Controller().DoFreeCommand();
  Step();
  Restart();
  EXPECT_EQ(Run().currentEventId, rest);
}

TEST_F(GrowthRun, TheHeroIsHurtByANumberBelowTheRate) {
  SetEvents({{.id = 1, .cost = 50}, {.id = 4, .command = Command::HURT, .order = PostDrama}});
  KeepTutorsAway();
  // With 35 energy the rate is 50: the number 49 hurts and plays event 4, while 50 doesn't and
  // plays the training.
  for (const auto& [number, played] : {std::pair(49, 4), {50, 1}}) {
    Begin();
    Run().littleHero->currentEnergy = 35;
    while (RandLib::Range(0, 100, Sequence) != number) continue;
    // The loop has used up the wanted number. One step back makes it the next one, so DoEvent
    // meets exactly that number.
    RandLib::SetSeed(Sequence, RandLib::GetSeed(Sequence) - 1);
    EXPECT_EQ(Controller().DoEvent(0), played == 1);
    EXPECT_EQ(Run().currentEventId, played);
  }
}

TEST_F(GrowthRun, WhatIsMissingIsReportedAndPassedOver) {
  // The errors are announced beforehand, since an error nobody expects fails the test. The first
  // is the sleep without an event, the second the choice of a partner who isn't there.
  ExpectError("lacks an event to play");
  ExpectError("has no partner 3");
  SetEvents({{.id = 1},
             {.id = 2, .order = PostDrama, .round = 2},
             {.id = 5, .command = Command::DATING, .order = PostDrama}});
  Begin();
  Controller().DoSleep();
  EXPECT_EQ(Run().GetCurrentRound(), 2) << "there is no rest";

  Controller().DoThinkDate();
  // With no partner 3 to date, the run goes on to what follows in this round, which is event 2.
  FinishStory(3);
  ASSERT_EQ(Run().currentEventId, 2);
  Step();
  // Event 2 is in progress and stored when its table entry goes. The restart passes over it to
  // round 3, and the stored line has to be cleared, or the next story would begin in the middle.
  SetEvents({{.id = 1}});
  Restart();
  EXPECT_EQ(Run().GetCurrentRound(), 3) << "its story has left the table";
  EXPECT_EQ(StateName(), "GrowthCommand");
  EXPECT_EQ(Drama().GetNumber(DramaController::DramaRestoreLine), 0);
}

TEST_F(GrowthRun, AChapterGoesOnWhereNoNextOneIsKnown) {
  SetEvents({{.id = 1}});
  Begin();
  while (Run().GetCurrentRound() < 16) Run().ToNextRound();
  const int32_t chapter = Run().currentChapterId;
  // Round 16 begins a new chapter, but the tables are now empty. The run keeps its chapter and
  // goes on instead of waiting for a choice that can't be made.
  GrowthInfoController::GetInstance()->UpdateStoryAndChapter({}, {});
  Controller().stateControl()->RunState(State::GrowthEndChapter);
  EXPECT_EQ(StateName(), "GrowthCommand");
  EXPECT_EQ(Run().currentChapterId, chapter);
}

TEST_F(GrowthRun, AStoryThatOutlastsTheGivingUpChangesNothing) {
  SetEvents({{.id = 1, .hp = 10}});
  Begin();
  Controller().DoEvent(0);
  Controller().CompleteGame();
  // Taken after the giving up, which may change the hero itself. From here on neither the late
  // story nor the restart may do so, the 10 HP of the event included.
  const std::string hero = Run().littleHero->ToJson();
  FinishStory();
  EXPECT_EQ(StateName(), "GrowthEndStory");
  Restart();
  EXPECT_EQ(StateName(), "GrowthEndStory");
  EXPECT_EQ(Run().littleHero->ToJson(), hero);
}

TEST_F(GrowthRun, AutomaticPlayTakesTheBestOfferWhileTheEnergyLasts) {
  // In round 1 the 5 ATK outweigh the 9 HP, so 2 is taken. Its endings differ in energy: with the
  // first, 100 - 49 = 51 is left for round 2. The battle of 3 leads to 5.
  SetEvents({{.id = 1, .round = 1, .hp = 9},
             {.id = 2, .round = 1, .atk = 5, .endings = {"EN,-49", "EN,-100"}},
             {.id = 3, .round = 2, .endings = {"EN,-1;BATTLE,9101,5"}},
             {.id = 4, .command = Command::SLEEP, .order = PostDrama},
             {.id = 5, .order = PostDrama, .rate = 0}});
  KeepTutorsAway();
  Build();
  const auto stored = Stored();
  GrowthAutoController::GetInstance()->SetEnable(true);
  GrowthAutoController::GetInstance()->SetResultSelectType(GrowthAutoResult::ATK);
  Controller().StartGame();
  // Three events in two rounds and then one rest in each of the rounds 3 to 45, which is 43, make
  // 46.
  Ids played = {2, 3, 5};
  played.resize(46, 4);
  EXPECT_EQ(Run().GetEventIdHistory(), played);
  // Automatic play notes the battle as won without listing it as met, so the part before the bar
  // stays empty.
  EXPECT_EQ(Run().GetGrowthChallengeResultForServer(), "|9101");
  EXPECT_EQ(StateName(), "GrowthEndStory");
  EXPECT_EQ(Stored(), stored);
  // The store is unchanged so far, as automatic play doesn't save. Switching it off makes the same
  // call save again, and since the controller is shared it also keeps the setting out of later
  // tests.
  GrowthAutoController::GetInstance()->SetEnable(false);
  Controller().SaveGrowthProgress(false);
  EXPECT_NE(Stored(), stored);
}

TEST_F(GrowthRun, TheStartNamesItsFirstObstacle) {
  // Returns 0 if the run could start, else the code of the message. The message is read just after
  // a refusal, when it has been set.
  auto obstacle = [](int32_t story) {
    GrowthController::Message message;
    return Controller().CanStartGrowtHero(&message, story) ? 0 : message->code;
  };
  auto login = [this](const std::string& name, const std::string& value) {
    server.Set(name, value);
    player.StartLoggedIn();
  };
  EXPECT_EQ(obstacle(1), 0);
  // The settings arrive with a login, so each change on the server is followed by one.
  login("settings.growthEnterFloorTicket", "6");
  EXPECT_EQ(obstacle(1), -2);
  login("give " + LocalPlayer::Profile().uid, "30,49,4001");
  // The price in tickets is still too high, yet -50 is reported: it is checked before -2, and -60
  // before both.
  EXPECT_EQ(obstacle(1), -50);
  EXPECT_EQ(obstacle(555), -60);
  EXPECT_EQ(obstacle(Game::Tutorial::GrowthStoryId), -60) << "it is hidden";
  // The extended time shows the hidden story, and the obstacle behind it comes to light.
  LocalPlayer::Profile().vipExpiredTime = Common::ServerTime::UnixTimestampNow() + 100;
  EXPECT_EQ(obstacle(Game::Tutorial::GrowthStoryId), -50);
}

TEST_F(GrowthRun, OnlySomeRefusalsOfItsCompletionEndTheRun) {
  Build(true);
  ASSERT_TRUE(player.WaitsForCalm());
  EXPECT_EQ(LocalPlayer::Profile().currentTicket(), 4);
  // The order matters: the first refusal leaves the run in place for the second, which removes it.
  // A changed hash makes the server not know the run, so there is nothing left to complete; in the
  // other case the player can try again.
  for (const bool isKnown : {true, false}) {
    if (!isKnown) Run().storyHash = "forgotten";
    Controller().CompleteGrowthHero([] { ADD_FAILURE() << "it has no look"; });
    ASSERT_TRUE(player.Sees(isKnown ? "育成を進められません" : "記録は見つかりません"));
    player.Taps("OK");
    player.Waits(2);
    EXPECT_TRUE(CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::MainMapState));
    EXPECT_EQ(Stored().has_value(), isKnown);
    EXPECT_EQ(Controller().IsGrowthProgressExist(), isKnown);
  }
}

TEST_F(GrowthRun, ItsStateTakesAnOutcomeOnlyUnderTheNumberOne) {
  auto* states = CV::GameStateController::GetInstance();
  auto enter = [&](const StateOptions& options) {
    states->RunState(IGameState::State::GrowthState, options);
    // Waits until the change of state is over and the run has started. Looking at the run before
    // that could meet the time between two states.
    return player.GetDrive().WaitFor([&] { return !states->nextState() && Run().isStarted; });
  };
  Build();
  EXPECT_TRUE(enter({{"1", true}, {"ZONE_ID", 0}}));
  player.Waits(1);
  EXPECT_EQ(StateName(), "GrowthBeginStory");

  // The way to this page is open until the view for choosing a look is pushed. Leaving then would
  // cut off the choice that the hero's completion needs.
  EXPECT_TRUE(states->CanChangeState(IGameState::State::MyPageMainState));
  CV::ViewController::GetInstance()->PushView(
      "TutorInventoryView", {{"TutorInventoryLayout", TutorInventoryView::TutorInventoryLayout::ChooseSkin},
                             {"LittleHeroImageId", 4003}});
  player.Waits(1);
  EXPECT_FALSE(states->CanChangeState(IGameState::State::MyPageMainState)) << "while a look is chosen";
}

}  // namespace
}  // namespace Growth
