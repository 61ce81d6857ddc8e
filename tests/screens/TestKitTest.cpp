// The tools of tests/support/ notice what they are there for.

#include <gmock/gmock.h>
#include <gtest/gtest-spi.h>

#include "app/StoreDataController.h"
#include "app/TouchController.h"
#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/account/AccountReplies.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "engine/animation/Animator.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/storage/MPlayerPrefs.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/cards/CharactorView.h"
#include "screens/cards/detail/TutorCardView.h"
#include "server/API.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"
#include "support/ScreenDrive.h"
#include "support/ShownTexts.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/layout/PsdUIInfoGroup.h"
#include "ui/layout/WIDAFactory.h"

namespace {

using engine::Label;
using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;

// These tests need no server and no player, only a folder, a drive and an empty view to put things
// on.
class TestKit : public testing::Test {
 protected:
  // The folder and the drive are members, so they are ready before this body runs. The view is
  // switched before any test writes on it, and the run lets the switch finish.
  TestKit() {
    Common::Locale::Setup("JA");
    CV::ViewController::GetInstance()->SwitchView("EmptyView");
    drive.Run(1);
  }
  // Asks for the top view at each call, so what is created lands on the view that is on top at
  // that moment.
  static Ref<engine::SceneObject> Screen() { return CV::ViewController::GetInstance()->topView()->Object(); }
  // Clamp cuts off what doesn't fit the box. The picture test relies on this for its overlong
  // text.
  static Ref<Label> Write(const std::string& text) {
    return WIDAFactory::CreateText(text, 20, 0, 200, 20, Label::Align::Left, Label::Overflow::Clamp,
                                   Screen());
  }
  // Here, home simply means that no dialog is open.
  static bool IsHome() { return !DialogOrder::Top(); }

  // Has to stay above the drive: members are built in this order and destroyed in reverse, so the
  // folder outlasts the drive.
  TemporaryFolder folder;
  ScreenDrive drive{{.draws = false}};
};

TEST_F(TestKit, EachKindOfErrorFailsTheTest) {
  auto resources = CV::ResourceManager::GetInstance();
  // Each entry pairs a part of the expected message with the deed that causes it. std::function is
  // needed because some of the deeds capture the resource manager.
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"thrown",
       [] {
         // The list must catch the exception and report it. If it escaped, the frames after the
         // deed would never run.
         engine::ActionList<> actions;
         actions.Add([] { throw std::runtime_error("thrown"); });
         actions();
       }},
      {"of the engine", [] { engine::Log::Error("of the engine"); }},
      {"of the service", [] { Watchdog::LogError("of the service"); }},
      {"of the developers", [] { Debug::LogError("of the developers"); }},
      {"NoTemplate", [&] { resources->Load("NoTemplate"); }},
      {"NotLater",
       [&] { resources->AsyncLoad("NotLater", engine::Action<std::shared_ptr<engine::Template>>()); }},
      {"NO_SPRITE",
       [] {
         WIDAFactory::CreateSprite(UIAtlasCache::GetAtlas("UIDialog"), "NO_SPRITE", 9, 9, 0, 0, Screen());
       }},
      {"NO_LAYER", [] { PsdUIInfoLoader::LoadUIInfoGroup("UI_B01")->GetUIInfo("NO_LAYER"); }},
      {"NoState", [] { Screen()->AddComponent<engine::Animator>()->Play("NoState"); }},
      {"NO_KEY", [] { Common::Locale::Get("NO_KEY"); }},
      {"🦉", [] { Write("🦉"); }},
  };
  // The macro wants exactly one failure with the given text, so a deed that reports twice fails as
  // well. The frames belong to the checked statement, so that errors which come up only later, as
  // with an asynchronous load, are still caught. The inner parentheses keep the comma from
  // splitting the macro's arguments.
  for (const auto& one : cases) EXPECT_NONFATAL_FAILURE((one.second(), drive.Frame(12)), one.first);
}

// The counterpart to the test above: asking whether something exists is no error, even for the
// same missing names.
TEST_F(TestKit, QuestionsFallbacksAndExpectedErrorsDoNot) {
  EXPECT_FALSE(CV::ResourceManager::GetInstance()->TryLoad("NoTemplate"));
  EXPECT_FALSE(UIAtlasCache::GetAtlas("UIDialog")->Find("NO_SPRITE"));
  // Text that isn't a key comes back unchanged and without complaint, whereas NO_KEY above is
  // reported.
  EXPECT_EQ(Common::Locale::Get("ねこ"), "ねこ");
  // A part of the message is enough, and it has to be announced before the error is logged.
  ExpectError("on purpose");
  Debug::LogError("This is on purpose.");
}

TEST_F(TestKit, APictureReadsItsTexts) {
  const std::pair<const char*, const char*> cases[] = {
      {"あと UI_B01_5", "a raw key"},
      {"@Nameさん", "an unfilled placeholder"},
      {"{0}個", "an unfilled placeholder"},
      {"とてもとてもとてもながいことば", "a text is cut off"},
  };
  // This text must pass: the @ of a mail address is no placeholder, and the dots are no raw key.
  Ref<Label> label = Write("a@b.jp Lv.3");
  drive.Picture();
  for (const auto& one : cases) {
    label->SetText(one.first);
    EXPECT_NONFATAL_FAILURE(drive.Picture(), one.second);
  }
  // The label still holds the overlong text of the last case, so that case has to stay last. With
  // a limit on its lines, the same cut is no longer a mistake.
  label->SetMaxLines(1);
  EXPECT_THAT(ShownTexts::Mistakes(), ElementsAre()) << "this limit was asked for";
}

TEST_F(TestKit, LeftoversAreNamed) {
  Write("");  // the font stays
  // Counts from here on: the label written just before is part of the starting state.
  Leftovers leftovers;
  engine::Destroy(Write("")->Object());
  // The destroyed label is gone only after a frame, so the check has to wait for it.
  drive.Frame();
  EXPECT_TRUE(leftovers.AreNone());
  TouchController::GetInstance()->DisableTouch(Write(""));
  // One label, not two, as the first was there before counting began. The lock is named separately
  // from the label that holds it.
  EXPECT_THAT(leftovers.AreNone().message(), testing::AllOf(HasSubstr("1 × Label"), HasSubstr("touch lock")));
}

// Nobody releases the lock, so the player has to give up and say why. The seed is in the message
// so that the same run can be repeated.
TEST_F(TestKit, TheRestlessPlayerFindsALockThatStays) {
  TouchController::GetInstance()->DisableTouch(Screen());
  testing::AssertionResult result =
      RestlessPlayer(drive, {.seed = 7, .isHome = IsHome, .patience = 1}).Plays(5);
  EXPECT_THAT(result.message(), testing::AllOf(HasSubstr("touch stays locked"), HasSubstr("seed 7")));
}

TEST_F(TestKit, TheRestlessPlayerFindsTheWayOutOrSaysThatThereIsNone) {
  // The first action closes the dialog, so there is a way home to be found.
  KOVA_Manager::Instance()->DialogPush("", "")->SetUpDialog([] { KOVA_Manager::Instance()->DialogDelete(); },
                                                            {}, {});
  EXPECT_TRUE(RestlessPlayer(drive, {.isHome = IsHome}).Plays(1));

  auto trap = DialogInfo::Make();
  trap->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  // Home is never reached, whatever the player does, so he gives up after his steps are used up.
  // The message has to tell what he tried, such as pressing back.
  RestlessPlayer restless(drive, {.isHome = [] { return false; }, .stepsHome = 10});
  DialogController::Show(trap);
  EXPECT_THAT(restless.Plays(1).message(),
              testing::AllOf(HasSubstr("no way home"), HasSubstr("presses back")));
}

// --- With a server ---

std::shared_ptr<UserProfile> Profile() {
  return UserProfileController::GetInstance()->localProfile();
}

TEST(LoggedInPlayer, HasWhatTheTestNames) {
  TestServer server;
  Player player(server,
                {.name = "たま", .gets = "1,500,", .user = {{"coin", "7"}}, .phone = {.draws = false}});
  EXPECT_TRUE(player.Sees("たま", 0));
  // The 7 coins set for the user and the 500 he gets make 507. The range leaves room for coins
  // that come on top, but not for a wholly different purse.
  EXPECT_GE(Profile()->coins(), 507);
  EXPECT_LT(Profile()->coins(), 5000);
}

TEST(LoggedInPlayer, FindsInHisBooksWhatWentWithoutHisHand) {
  TestServer server;
  Player player(server, {.gets = "30,2,4003", .phone = {.draws = false}});
  Bookkeeper books(server);
  // What he owns now becomes the starting point, so that his first gifts aren't taken for
  // unexplained changes.
  books.TakeAsGiven();
  // Waits until the deed has fully arrived before comparing. A difference is reported once and
  // then counts as known, which is why the later checks can expect an empty answer again.
  const auto amissAfter = [&](const engine::Action<>& deed) {
    deed();
    EXPECT_TRUE(player.WaitsForCalm());
    return books.FindsAmiss(true);
  };
  EXPECT_EQ(amissAfter([] { API::MissionList(); }), "");
  // Sold by a direct call without a touch, so the books object: the count of hero 2 falls from one
  // to none.
  EXPECT_THAT(amissAfter([] { API::HeroSell({2}); }), HasSubstr("takes what he hasn't offered: hero 2 1>0"));
  EXPECT_THAT(amissAfter([] {
                auto* teams = UserTeamLogic::GetInstance();
                teams->EnterEditTeam();
                teams->ChangeEditHeroTeamMember(1009, 1);
                teams->ExitEditTeam();
              }),
              HasSubstr("changes teams that he hasn't edited"));

  CardCanvasView::Open<CharactorView>()->TutorSeting(Profile()->inventory.GetTutor(1005), false);
  player.Waits(1.5);
  const auto lock = player.GetDrive().PlaceOf("CharactorView/Card/Lock");
  // The place is dereferenced below, so the test must stop here if the lock isn't on screen.
  ASSERT_TRUE(lock);
  // The books must hear of the tap before it happens; otherwise the change would look like one
  // made without him.
  books.WillDo("taps", lock);
  player.GetDrive().Tap(*lock);
  EXPECT_THAT(books.FindsAmiss(true), HasSubstr("should be on")) << "it isn't sent yet";
  player.GetDrive().PressKey(engine::Key::Back);
  player.Waits(1);
  // Nothing more is done here: leaving the page with Back has sent the lock, and the books now
  // agree.
  EXPECT_EQ(amissAfter({}), "");
  // Tutor 1005 is locked already by his own tap, so only 1001 changes without his hand.
  EXPECT_THAT(amissAfter([] { API::TutorFavourite({1001, 1005}); }), HasSubstr("the lock of tutor 1001"));
}

// A card's own page has a star for a lock. On the details, he may have typed a name that is refused.
TEST(LoggedInPlayer, FindsInHisBooksALockThatChangesBesideTheOneHeTouches) {
  TestServer server;
  Player player(server, {.gets = "30,1,4003", .phone = {.draws = false}});
  Bookkeeper books(server);
  books.TakeAsGiven();
  // Only announces the tap and never carries it out; the calls below stand in for what the page
  // would send. A failed ASSERT leaves just this lambda, not the test.
  const auto touches = [&](const char* lock) {
    player.Waits(1.5);
    const auto place = player.GetDrive().PlaceOf(lock);
    ASSERT_TRUE(place) << lock;
    books.WillDo("taps", place);
  };
  const auto amiss = [&] {
    EXPECT_TRUE(player.WaitsForCalm());
    return books.FindsAmiss(false);
  };
  TutorCardView::OpenCardView(Profile()->inventory.GetTutor(1005), {}, {}, true);
  touches("BTN_BOOKMARK");
  API::TutorFavourite({1005});
  EXPECT_EQ(amiss(), "");
  // The list names the tutor he touched and one beside him. The first is accepted above, so the
  // complaint must be about 1001.
  API::TutorFavourite({1001, 1005});
  EXPECT_THAT(amiss(), HasSubstr("the lock of tutor 1001"));

  const auto details = CardCanvasView::Open<CharactorView>();
  details->HeroSeting(Profile()->inventory.GetHero(2), false);
  // The name is typed but never sent, and it must not hide what happens to the locks.
  details->Object()->Find("Card/Name")->GetComponent<engine::CanvasField>()->SetValue("だれか");
  touches("CharactorView/Card/Lock");
  API::HeroFavouriteIcon({{2, Game::FavouriteIcon::star}});
  EXPECT_EQ(amiss(), "");
  // Hero 2 keeps the star that was just accepted; hero 1 gets one that nobody touched.
  API::HeroFavouriteIcon({{1, Game::FavouriteIcon::star}, {2, Game::FavouriteIcon::star}});
  EXPECT_THAT(amiss(), HasSubstr("the lock of hero 1"));
}

TEST(LoggedInPlayer, LosesByAKillWhatAnExitSaves) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // The kill has to come first. After an exit the value would already be saved as true, and a kill
  // could no longer show that it gets lost.
  for (bool killed : {true, false}) {
    StoreDataController::GetInstance();
    CV::MPlayerPrefs::SetBool("unsaved", true);
    killed ? player.KillGame() : player.ExitGame();
    player.StartLoggedIn();
    EXPECT_EQ(CV::MPlayerPrefs::GetBool("unsaved"), !killed);
  }
}

TEST(LoggedInPlayer, HasHisOwnTimeOnTheServerToo) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // Lives outside the lambda below, so that a reply which comes late still has a place to write
  // to. Zero means that none has come yet.
  int64_t told = 0;
  // Returns how many seconds passed on the player's clock, not in reality, until the reply was
  // there.
  auto ask = [&] {
    told = 0;
    API::DataConfig([&](const Server::Json::ConfigJson& reply) { told = std::stoll(reply.serverTime); });
    const double start = player.GetDrive().clock.seconds;
    player.GetDrive().WaitFor([&] { return told != 0; });
    return player.GetDrive().clock.seconds - start;
  };
  server.Set("fault", "wait:200");
  // The server's real delay must not count as time in the game.
  EXPECT_LT(ask(), 0.05) << "the clock stands meanwhile";
  EXPECT_NEAR(told, 1'700'000'000, 10);

  player.Sleeps(3600);
  player.Waits(0.1);
  // This delay, unlike the one above, does pass on the player's clock, so the next question takes
  // about two seconds.
  player.GetDrive().SlowServer(2);
  EXPECT_NEAR(ask(), 2, 0.05);
  // The hour slept has reached the server: 1'700'000'000 + 3600 = 1'700'003'600. The margin covers
  // the seconds spent on starting and waiting.
  EXPECT_NEAR(told, 1'700'003'600, 10);
}

}  // namespace
