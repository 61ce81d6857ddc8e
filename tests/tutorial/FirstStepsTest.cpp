// Basic 1 to 9: what every new player goes through.
#include <set>

#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "support/LongPlay.h"
#include "support/TopDialog.h"
#include "tutorial/NewPlayer.h"
#include "tutorial/overlays/BattleOverlays.h"

using engine::Scene;
using engine::Vector2;
using testing::HasSubstr;

namespace {

// Boy is the hero of a pupil who is given no choice, Girl the one that goes with
// "FIRST_HERO_WOMEN".
constexpr int32_t Boy = 4001, Girl = 4003;

// Each page and each pointer, in their order.
void KeepPictures(NewPlayer& player, const char* name, int fromStep) {
  std::vector<engine::Image> pictures;
  Pupil pupil(player);
  pupil.beforeDeed = [&](const std::string& deed) {
    // Later shots of the battle find no DragArrow and are left out, so the sheet doesn't depend on
    // how many shots the battle takes.
    const bool isFirstShot = deed == "shot" && Scene::Find("DragArrow");
    if (NewPlayer::Step() >= fromStep && (deed != "shot" || isFirstShot))
      pictures.push_back(player.Picture());
  };
  // This is an EXPECT so that the pictures taken so far are still compared when the flow gets
  // stuck.
  EXPECT_TRUE(pupil.Follows());
  EXPECT_PICTURE(name, ContactSheet(pictures, 8));
}

TEST(FirstSteps, FromAFreshInstallToHomeByTouch) {
  TestServer server({"--set", "user.tutorialFinished=0"});
  // A plain Adventurer is needed here, since a NewPlayer is already registered and at home when
  // its constructor ends.
  Adventurer player(server);
  player.Registers("ねこ");
  ASSERT_TRUE(player.Sees("どちらのヒーローと"));
  // The time is taken from the drive's clock, and only after registering: from the choice of the
  // hero to the end of the flow there may be 360 seconds.
  const double start = player.GetDrive().clock.seconds;
  ASSERT_TRUE(Pupil(player, {.hero = "FIRST_HERO_WOMEN"}).Follows());
  EXPECT_LT(player.GetDrive().clock.seconds - start, 6 * 60);
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_EQ(LocalPlayer::Profile().GetMyPageHero()->monsterId(), Girl);
  EXPECT_TRUE(LocalPlayer::Profile().isTutorialCompleted);
  // A touch lock or an overlay that outlived the flow would leave home looking finished but not
  // usable.
  EXPECT_FALSE(TouchController::GetInstance()->IsLock());
  for (const char* leftover : {"TutorialGuard", "TutorialMask", "Tutorial_Mei", "Arrow"})
    EXPECT_FALSE(Scene::Find(leftover)) << leftover;
}

TEST(FirstSteps, EveryPageAndPointer) {
  TestServer server;
  // The empty options replace the default, which turns drawing off; pictures need it.
  NewPlayer player(server, {});
  KeepPictures(player, "tutorial/basic", 1);
  player.HasFinished(Boy, 1);
}

TEST(FirstStepsLongPlay, InATallAndAWideWindow) {
  const std::pair<const char*, Drive::Options> windows[] = {{"tutorial/tall", {.width = 405, .height = 900}},
                                                            {"tutorial/wide", {.width = 576, .height = 768}}};
  // Only the first PlaySize(1, 2) windows are played, so with a size of 1 the wide one is left
  // out.
  for (const auto& [name, phone] : std::span(windows).first(size_t(PlaySize(1, 2)))) {
    TestServer server;
    NewPlayer player(server, phone);
    KeepPictures(player, name, 4);
  }
}

TEST(FirstSteps, ARefusedChoiceAndARefusedSkipAreOfferedAgain) {
  TestServer server;
  NewPlayer player(server);
  // The 1 at the end limits the fault to one request, so the same choice gets through when the
  // pupil makes it again.
  server.Set("fault", "respond:0,170 tutorial/next_step 1");
  Pupil pupil(player, {.hero = "FIRST_HERO_WOMEN", .skips = true});
  ASSERT_TRUE(pupil.Follows([] { return TopDialog::Text().find("足りません") != std::string::npos; }));
  // The refusal must not have moved the step, or the choice of the hero would be passed over.
  EXPECT_EQ(NewPlayer::Step(), 1);
  ASSERT_TRUE(pupil.Follows([] { return NewPlayer::Step() == 2; }));
  player.Waits(1);
  server.Set("fault", "respond:0,170 tutorial/skip 1");
  ASSERT_TRUE(pupil.Follows());
  // A skipped tutorial leaves no roll; one that is played to its end leaves one.
  player.HasFinished(Girl, 0);
}

TEST(FirstSteps, HomeShowsTheChosenHeroAtOnce) {
  TestServer server;
  NewPlayer player(server, {});
  server.Set("fault", "respond:8 tutorial/next_step 1");  // a notice, and no reply
  Pupil pupil(player, {.hero = "FIRST_HERO_WOMEN"});
  // Step 4 has to be reached although the first report got no reply, so the flow can't be waiting
  // for it. The picture then shows whether home took the hero from the choice itself.
  ASSERT_TRUE(pupil.Follows([] { return NewPlayer::Step() == 4; }));
  player.Waits(2);
  EXPECT_PICTURE("tutorial/girl", player.Picture());
}

TEST(FirstSteps, TheWayToTheBattleBeginsAgainAfterARefusalANoticeOrANewLogin) {
  TestServer server;
  NewPlayer player(server);
  Pupil pupil(player);
  // Follows the tutorial until the named view is there. The faults below are each set between two
  // such stretches, so each strikes the next request on the way.
  auto reaches = [&](const char* view) { return pupil.Follows([=] { return NewPlayer::Shows(view); }); };
  server.Set("fault", "respond:0,170 mainline/helper_list 1");
  // Starting at step 7 goes straight to the way into the battle, without the choice of a hero or
  // the pages before it.
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
  ASSERT_TRUE(pupil.Follows([&] { return bool(player.Sees("最終ログイン", 0)); }));
  EXPECT_FALSE(player.Sees("フレンドポイント", 0)) << "this battle pays none";
  ASSERT_TRUE(reaches("AdventureTeamView"));

  server.Set("fault", "respond:8 pvp/tutorial_enter 1");
  ASSERT_TRUE(reaches("AdventureExploreView"));

  server.Set("fault", "respond:3 mainline/helper_list 1");
  ASSERT_TRUE(pupil.Follows());  // until the login stops the flow
  // The new login has to bring the flow back by itself; nothing here calls RunTutorial again.
  ASSERT_TRUE(player.GetDrive().WaitFor(&NewPlayer::IsRunning, 30));
  EXPECT_TRUE(reaches("TutorialBattleView"));
  EXPECT_TRUE(NewPlayer::IsRunning());
}

// From the list of helpers to the first shot, the player is never left alone.
TEST(FirstSteps, AnyAnswerOfTheServerLeadsToTheBattle) {
  const struct {
    const char *fault, *reply;
  } cases[] = {{"written mainline/helper_list 1", R"({"data":{"helperList":[]}})"},
               {"respond:-1 mainline/helper_list 1", "{}"},
               {"respond:-1 pvp/tutorial_enter 1", "{}"},
               {"written pvp/tutorial_enter 1", R"({"data":{"floor":"1"}})"}};
  TestServer server;
  NewPlayer player(server);
  Pupil pupil(player);
  ExpectError("bad battle: ");  // the last one
  for (const auto& [fault, reply] : cases) {
    SCOPED_TRACE(fault);
    // The reply is set before the fault that hands it out, so no request can meet the fault
    // without its text.
    server.Set("writtenReply", reply);
    server.Set("fault", fault);
    // The case before ended in the battle at step 8. Starting again at 7 makes each case ask for
    // the helpers and the entry anew.
    TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
    // The arrow is the sign that the battle is there and waits for its first shot; the step alone
    // would already say 8 while the entry is still on its way.
    ASSERT_TRUE(pupil.Follows([] { return Scene::Find("DragArrow") != nullptr; }));
    EXPECT_EQ(NewPlayer::Step(), 8);
    EXPECT_EQ(server.Ask("fault", ""), "ok");
  }
}

TEST(FirstSteps, AnEntryThatTimesOutIsSentTwiceAndFoughtOnce) {
  TestServer server;
  NewPlayer player(server);
  Pupil pupil(player);
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
  ExpectError("isn't waited for");
  // The answer takes longer than the client is willing to wait, which gives the error expected
  // above.
  player.GetDrive().SlowServer(100, "pvp/tutorial_enter");
  ASSERT_TRUE(pupil.Follows([] { return NewPlayer::Step() == 8; }));
  // The dialog about the lost answer must be up before the server gets fast again. Otherwise the
  // first entry might still be answered in time and no second one would be sent.
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return !TopDialog::Text().empty(); }, 100));
  player.GetDrive().SlowServer(0);
  ASSERT_TRUE(pupil.Follows([] { return Scene::Find("DragArrow") != nullptr; }));
  // Still 8: the repeated entry must not push the flow past the battle.
  EXPECT_EQ(NewPlayer::Step(), 8);
}

TEST(FirstSteps, ABattleThatCannotBeMadeIsEnteredAgain) {
  TestServer server;
  NewPlayer player(server);
  Pupil pupil(player);
  ExpectError("no battle has been entered");
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
  auto* entry = GameEnterLogic::GetInstance();
  auto isEntered = [entry] { return entry->GetCurrentFloorData() != nullptr; };
  // Both conditions are needed: step 8 can come before the answer, and the data taken away in the
  // next line must have arrived first.
  ASSERT_TRUE(pupil.Follows([&] { return NewPlayer::Step() == 8 && isEntered(); }));
  // Without its floor the battle can't be made. The flow has to notice this and enter again, which
  // fills the data anew.
  entry->GetCurrentGameEnterData()->currentFloorData = nullptr;
  ASSERT_TRUE(pupil.Follows([] { return Scene::Find("DragArrow") != nullptr; }));
  EXPECT_EQ(NewPlayer::Step(), 8);
}

TEST(FirstSteps, ASkipWithoutAnAnswerIsOfferedAgain) {
  TestServer server;
  NewPlayer player(server);
  server.Set("fault", "respond:-1 tutorial/skip 1");
  ASSERT_TRUE(Pupil(player, {.skips = true}).Follows());
  // The pupil chose no hero before skipping, so the skip that is offered again ends with Boy.
  player.HasFinished(Boy, 0);
}

TEST(FirstSteps, ADeclinedSkillIsOfferedAgainAndABattleLeftForTheTitleIsResumed) {
  TestServer server;
  NewPlayer player(server);
  Pupil pupil(player);
  auto isAsked = [] { return TopDialog::Text().find("スキルを使いますか") != std::string::npos; };
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
  ASSERT_TRUE(pupil.Follows(isAsked));
  player.Taps("とじる");
  player.Waits(1);
  // The question has to be gone first, or the next Follows would stop at the same dialog and prove
  // no second offer.
  ASSERT_FALSE(isAsked());
  ASSERT_TRUE(pupil.Follows(isAsked));
  // This makes sure that it was the question that stopped the pupil.
  ASSERT_TRUE(isAsked());

  server.Set("fault", "respond:6 pvp/tutorial_complete 1");
  ASSERT_TRUE(pupil.Follows());  // until its dialog has led to the title
  player.TapsThroughTitle();
  ASSERT_TRUE(player.GetDrive().WaitFor(&NewPlayer::IsRunning, 30));
  // The battle itself belongs to step 8, but a fight that was left can't be continued, so the flow
  // resumes at 7 and enters a new one.
  EXPECT_EQ(NewPlayer::Step(), 7);
  ASSERT_TRUE(pupil.Follows([] { return Scene::Find("DragArrow") != nullptr; }));
  EXPECT_TRUE(BattlePlayer::MayMove());
}

TEST(FirstSteps, AKillBeforeTheServerHasTheHeroLosesNoChoice) {
  TestServer server;
  NewPlayer player(server);
  server.Set("fault", "respond:2 tutorial/next_step 1");
  // The flow moves on to step 2 before the server has taken the hero. After the kill the player
  // must therefore be back at 1 and choose again, not go on with a hero that the server doesn't
  // know.
  ASSERT_TRUE(Pupil(player).Follows([] { return NewPlayer::Step() == 2; }));
  player.Waits(1);
  player.IsKilledAndComesBack();
  EXPECT_EQ(NewPlayer::Step(), 1);
}

TEST(FirstSteps, ALostClosingReportIsSentAgainFromHome) {
  TestServer server;
  NewPlayer player(server);
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 9);
  // The report that closes the flow is refused, yet the pupil comes to the end. HasFinished then
  // passes only if home has made up for it, as it compares the player with the server.
  server.Set("fault", "respond:0,170 tutorial/next_step 1");
  ASSERT_TRUE(Pupil(player).Follows());
  player.HasFinished(Boy, 0);
}

TEST(FirstSteps, TheRecordBelongsToOnePlayerAndADamagedOneCountsAsNone) {
  TestServer server;
  NewPlayer player(server);
  // Starting a step is enough to put it on record; nothing is played before the kill.
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 6);
  player.IsKilledAndComesBack();
  EXPECT_EQ(NewPlayer::Step(), 6);

  // With another uid the record is somebody else's: CheckOwner has to stop the running flow and
  // count from step 1 again.
  LocalPlayer::Profile().uid = "77";
  TutorialController::GetInstance()->CheckOwner();
  EXPECT_FALSE(NewPlayer::IsRunning());
  EXPECT_EQ(NewPlayer::Step(), 1);

  const std::string bytes = TutorialProgress{.currentStep = {5, 1, 1, 1}}.Write();
  EXPECT_EQ(TutorialProgress::Read(bytes)->currentStep[0], 5);
  // Every seventh byte stands for the rest. Flipping its lowest bit surely changes it, and cutting
  // the record there also covers the empty one, at place 0. Neither may be read as progress.
  for (size_t place = 0; place < bytes.size(); place += 7) {
    std::string changed = bytes;
    changed[place] ^= 1;
    EXPECT_FALSE(TutorialProgress::Read(changed)) << place;
    EXPECT_FALSE(TutorialProgress::Read(bytes.substr(0, place))) << place;
  }
}

TEST(FirstSteps, TheWayToTheTitleStopsTheFlowAndHomeResumesIt) {
  TestServer server;
  NewPlayer player(server);
  TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 3);
  ASSERT_TRUE(player.Sees("ようこそ"));
  // Leaving for the title must not lose the step: home takes the flow up at 3 again, and the pupil
  // can go on from there.
  CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
  player.TapsThroughTitle();
  ASSERT_TRUE(player.GetDrive().WaitFor(&NewPlayer::IsRunning, 30));
  EXPECT_EQ(NewPlayer::Step(), 3);
  EXPECT_TRUE(Pupil(player).Follows([] { return NewPlayer::Step() == 5; }));
}

// ---- Long plays

struct Trouble {
  const char *fault, *path;
};

TEST(FirstStepsLongPlay, EveryRequestMayGoWrongOnce) {
  // The order matters, as a short run plays only the front of the list. This pair comes first and
  // is played at any size; three faults on four paths follow, which makes 13 in all.
  std::vector<Trouble> troubles = {{"respond:0,802", "pvp/tutorial_enter"}};
  for (const char* fault : {"respond:0,807", "drop", "respond:4"})
    for (const char* path :
         {"pvp/tutorial_complete", "mainline/helper_list", "pvp/tutorial_enter", "tutorial/next_step"})
      troubles.push_back({fault, path});
  for (const auto& [fault, path] : std::span(troubles).first(size_t(PlaySize(1, int(troubles.size()))))) {
    SCOPED_TRACE(std::string(fault) + " " + path);
    // Server and player are new for each trouble, so a tutorial finished under one doesn't end the
    // next before it begins.
    TestServer server;
    NewPlayer player(server);
    server.Set("fault", std::string(fault) + " " + path + " 1");
    ASSERT_TRUE(Pupil(player, {.hero = "FIRST_HERO_WOMEN"}).Follows());
    player.HasFinished(Girl, 1);
  }
}

// Each life is one deed longer than the one before, until the step moves on.
TEST(FirstStepsLongPlay, AKillAfterAnyDeedLeadsToTheEnd) {
  // The sizes stand the other way round than elsewhere: a longer play takes smaller strides, down
  // to a kill after each single deed.
  const int stride = PlaySize(40, 1);
  TestServer server;
  NewPlayer player(server);
  int lifeSpan = 1;
  for (int life = 0; NewPlayer::IsRunning(); ++life) {
    // Without this limit a place that no life gets past would keep the loop going for good.
    ASSERT_LT(life, 200);
    const int32_t resumedAt = NewPlayer::Step();
    int deeds = 0;
    // Each life gets its own seed, so the pupil doesn't repeat the same moves up to the same
    // place.
    Pupil pupil(player, {.hero = "FIRST_HERO_WOMEN", .seed = unsigned(life)});
    pupil.beforeDeed = [&](const std::string&) { ++deeds; };
    // With a life span of 1 the pupil stops when the second deed is counted, with 2 at the third,
    // and so on.
    ASSERT_TRUE(pupil.Follows([&] { return deeds > lifeSpan; }));
    player.IsKilledAndComesBack();
    // With a stride of 1 the span grows by one while the player comes back to the same step, and
    // returns to 1 once the step has moved. With a stride of 40 it is never set back: 1, 41, 81,
    // so a few lives reach the end.
    lifeSpan = NewPlayer::Step() == resumedAt || stride > 1 ? lifeSpan + stride : 1;
  }
  player.HasFinished(Girl, 1);
}

TEST(FirstStepsLongPlay, NoRestlessFingerBarsTheWay) {
  for (unsigned seed = 1; seed <= unsigned(PlaySize(1, 30)); ++seed) {
    SCOPED_TRACE(seed);
    TestServer server;
    NewPlayer player(server);
    Drive& drive = player.GetDrive();
    // The dice depend on the seed alone, so a run that fails can be repeated with the seed in its
    // trace.
    std::mt19937 dice(seed);
    auto anywhere = [&] { return Vector2{float(dice() % 640), float(dice() % 1136)}; };
    auto fidget = [&] {
      // Of eight kinds, four are plain taps (4 to 7). 0 is the back key, 1 a drag, 3 a finger held
      // for half a second, and 2 the same with a second finger beside it.
      const unsigned kind = dice() % 8;
      if (kind == 0) return drive.PressKey(engine::Key::Back);
      if (kind == 1) return drive.Drag(anywhere(), anywhere(), 0.5);
      if (kind > 3) return drive.Tap(anywhere());
      const Vector2 held = anywhere();
      drive.Press(held);
      if (kind == 2) drive.input->Press(anywhere(), 1);
      drive.Run(0.5);
      // The second finger goes up first, and at a new place, so the game sees it move while the
      // first is still held.
      if (kind == 2) drive.input->Release(anywhere(), 1);
      drive.Release(held);
    };
    Pupil pupil(player, {.seed = seed});
    // The fidgeting begins only after the choice of the hero, which a stray touch could change;
    // the end expects Boy.
    ASSERT_TRUE(pupil.Follows([] { return NewPlayer::Step() == 3; }));
    for (int round = 0; NewPlayer::IsRunning(); ++round) {
      ASSERT_LT(round, 200);
      // A touch may itself finish the flow, so this is asked before each one.
      for (int i = 0; i < 4 && NewPlayer::IsRunning(); ++i) fidget();
      int deeds = 0;
      // The hook refers to this round's counter and is therefore set anew each time. The pupil
      // gets on by a deed or so between two fits of fidgeting, enough to show that the way is
      // still open.
      pupil.beforeDeed = [&](const std::string&) { ++deeds; };
      ASSERT_TRUE(pupil.Follows([&] { return deeds > 1; }));
    }
    player.HasFinished(Boy, 1);
  }
}

TEST(FirstStepsLongPlay, CarelessAimWinsAndNineBattlesInTenShowAllLessons) {
  const int battles = PlaySize(1, 50);
  int whole = 0;
  for (int seed = 1; seed <= battles; ++seed) {
    // Server, engine and pupil all get the same seed, so a battle can be fought again from the
    // number printed below.
    TestServer server({"--set", "seed=" + std::to_string(seed)});
    NewPlayer player(server);
    engine::Random::Seed(uint32_t(seed));
    TutorialController::GetInstance()->RunTutorial(TutorialFlow::Basic, 7);
    std::set<std::string> lessons;
    int shots = 0;
    Pupil pupil(player, {.seed = unsigned(seed)});
    pupil.beforeDeed = [&](const std::string& deed) {
      shots += deed == "shot";
      for (const char* key : {"UI_Y01_5", "UI_Y01_6B_2", "UI_Y01_6", "UI_Y01_8", "UI_Y01_9"})
        if (deed == "page" && player.Sees(TutorialBaseView::PagesOf(key).front(), 0)) lessons.insert(key);
    };
    // Step 9 is the first behind the battle, so coming here means that it was won.
    ASSERT_TRUE(pupil.Follows([] { return NewPlayer::Step() == 9; })) << seed;
    std::cout << "seed " << seed << ": " << lessons.size() << " lessons, " << shots << " shots" << std::endl;
    whole += lessons.size() == 5;
    EXPECT_LE(shots, 2 + 15) << seed;
  }
  // Whole numbers avoid a rounded share: of 50 battles 45 must have shown all five lessons, and a
  // single battle must have shown them itself.
  EXPECT_GE(whole * 10, battles * 9);
}

}  // namespace
