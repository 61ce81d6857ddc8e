/*
 * Follows players through the notices and login calendars that meet them on the way home, across
 * new days, a week's absence, a restart and the tutorial. Time passes with Sleeps, and the next
 * login then brings the calendars. The event and the comeback share one view name, so they are
 * told apart by their number of days and by the order in which they come. The last tests cover the
 * guide figure and the page that turns the notices off.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "app/view/ViewController.h"
#include "battle/presentation/Stage.h"
#include "data/player/UserProfile.h"
#include "engine/platform/Device.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/menu/frame/HelperView.h"
#include "screens/menu/home/HeaderWebView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserGameEventLogic.h"
#include "tutorial/NewPlayer.h"

using engine::Ref;
using engine::Scene;
using LocalPlayer::Profile;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int64_t Day = 86400;
// Event names the comeback calendar's view too: ten days are the event, seven the comeback.
constexpr const char *Daily = "LoginDailyBonusView", *Event = "LoginEventBonusView";

// Looks the view up anew at each call; the result is false when there is none.
Ref<BaseView> View(const char* name) {
  return CV::ViewController::GetInstance()->GetView(name);
}

// The days, from 1, that show this part.
std::vector<int> DaysWith(const char* calendar, const std::string& part) {
  std::vector<int> days;
  // The day is the parent's name without its first three letters, so a name of three letters and
  // 10 gives 10. Any other form makes stoi throw. Sorting numbers puts 10 after 9, whatever the
  // order of the widgets.
  for (const auto& widget : View(calendar)->Object()->GetComponentsBelow<engine::Widget>())
    if (widget->Object()->Name() == part)
      days.push_back(std::stoi(widget->Object()->Parent()->Name().substr(3)));
  std::ranges::sort(days);
  return days;
}

// False if the calendar isn't ready in time, and then calm isn't waited for. The view is checked
// before IsReady because it may not exist yet.
bool Comes(Player& player, const char* calendar) {
  return player.GetDrive().WaitFor([&] { return View(calendar) && View(calendar)->IsReady(); }, 20) &&
         player.WaitsForCalm();
}

// Through the reward, until the calendar has left.
void TakesReward(Player& player, const char* calendar) {
  // Looked up once: the reference turns false when this view has gone. A new look-up by name could
  // find the comeback right after the event and tap that away too. After 20 taps it gives up
  // without a failure, which is left to the checks that follow.
  Ref<BaseView> view = View(calendar);
  for (int tap = 0; tap < 20 && view; ++tap) player.TapsAnywhere();
}

TEST(Calendars, ANewPlayerGetsEachOnce) {
  TestServer server({"--set", "loginBonus.event=1"});
  Player player(server, {.meetsLoginActions = true});
  player.Waits(1);
  EXPECT_PICTURE("home/notices", player.Picture());
  EXPECT_THAT(engine::Device::OpenedLinks(), IsEmpty()) << "no browser starts unasked";
  player.Taps("おしらせを読む");
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(Profile().announcementUrl));
  player.Taps("とじる");

  ASSERT_TRUE(Comes(player, Daily));
  EXPECT_THAT(DaysWith(Daily, "IMG_CLAIMED"), ElementsAre(1));
  // The header stays away while a calendar is shown.
  EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  player.TapsAnywhere();
  ASSERT_TRUE(player.Sees("コイン", 5));
  TakesReward(player, Daily);
  ASSERT_TRUE(Comes(player, Event));
  EXPECT_EQ(DaysWith(Event, "TXT_DAYCOUNT").size(), 10u);
  TakesReward(player, Event);
  // The sums after both rewards. The loop below expects the same ones, so a calendar that paid
  // again would show.
  EXPECT_TRUE(player.Sees("5,500\n55\n"));

  // Once closed, the notices stay away for the day like the calendars, also after a restart.
  for (bool restarts : {false, true}) {
    if (restarts) player.StartGame();
    restarts ? player.TapsThroughTitle() : player.Taps("ホーム");
    EXPECT_TRUE(player.Sees("5,500\n55\n"));
  }
}

TEST(Calendars, ShowTheDaysBeforeAndAComeback) {
  TestServer server({"--set", "loginBonus.event=1", "--set", "bingo.counts=0"});
  Player player(server, {});
  // Creating the player was the first login; this makes the second a day later and the third a
  // week after that. The daily and event calendars count logins, not days, and so stand at 3,
  // while the week away starts a comeback at 1.
  player.Sleeps(Day);
  player.StartLoggedIn(IGameState::State::Any);
  player.Sleeps(7 * Day);
  player.StartLoggedIn(IGameState::State::Any);
  player.Opens("MyPageMainState");
  player.Taps("とじる");
  for (const auto& [calendar, picture, today] :
       {std::tuple(Daily, "daily", 3), {Event, "event", 3}, {Event, "comeback", 1}}) {
    ASSERT_TRUE(Comes(player, calendar)) << picture;
    player.Waits(1);
    EXPECT_PICTURE(std::string("home/") + picture, player.Picture());
    EXPECT_THAT(DaysWith(calendar, "IMG_TODAY"), ElementsAre(today)) << picture;
    // Today's reward is marked as claimed as well, so day 3 has three marks.
    EXPECT_EQ(std::ssize(DaysWith(calendar, "IMG_CLAIMED")), today) << picture;
    TakesReward(player, calendar);
  }
  ASSERT_TRUE(player.Sees("ねこ"));

  // For a look, one leads to the next, without a reward.
  player.Opens(Daily);
  for (const auto& [calendar, days] : {std::pair(Daily, 7), {Event, 10}, {Event, 7}}) {
    ASSERT_TRUE(Comes(player, calendar));
    EXPECT_EQ(std::ssize(DaysWith(calendar, "TXT_DAYCOUNT")), days);
    player.TapsAnywhere();
    EXPECT_FALSE(View("ReceiveRewardView"));
    player.Waits(1);
  }
  // The calendars that followed one another have left nothing on the stack.
  EXPECT_EQ(CV::ViewController::GetInstance()->currentScene()->viewStack().size(), 1u);
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());

  player.Opens("HeroCardView");  // parts of which stand before its figure
  player.Waits(1);
  player.Opens(Daily);
  ASSERT_TRUE(Comes(player, Daily));
  player.Waits(2);
  EXPECT_PICTURE("home/daily_over_a_card", player.Picture());
}

TEST(Calendars, ThoseOfAnEventAndAComebackComeWithoutADailyOne) {
  // Declared before the server that reads from it, so it is destroyed after it.
  const TemporaryFolder folder;
  for (const char* room : {"master", "server"})
    std::filesystem::copy(std::filesystem::path("content") / room, std::filesystem::path(folder.path) / room,
                          std::filesystem::copy_options::recursive);
  // Opening the file empties it, so only the heading is left and there is no daily reward. The
  // stream closes at the end of the statement, before the server starts.
  std::ofstream(folder.path + "/master/dailyLoginReward.csv")
      << "title,description,titleImage,characterImage,day1\n";
  TestServer server({"--set", "loginBonus.event=1", "--set", "bingo.counts=0", "--content", folder.path});
  Player player(server, {.phone = {.draws = false}});
  player.Sleeps(7 * Day);
  player.StartLoggedIn(IGameState::State::Any);
  player.Opens("MyPageMainState");
  player.Taps("とじる");
  for (const int days : {10, 7}) {
    ASSERT_TRUE(Comes(player, Event)) << days;
    EXPECT_EQ(std::ssize(DaysWith(Event, "TXT_DAYCOUNT")), days);
    TakesReward(player, Event);
  }
  EXPECT_TRUE(player.Sees("ねこ"));
}

TEST(Calendars, WhoClosesTheGameDuringTheTutorialMeetsThemAfterItOnce) {
  TestServer server({"--set", "loginBonus.event=1"});
  NewPlayer player(server);
  // The login actions are still due after this break and must come once the tutorial is done.
  player.IsKilledAndComesBack();
  ASSERT_TRUE(Pupil(player, {.skips = true}).Follows());
  player.Taps("とじる");
  for (const char* calendar : {Daily, Event}) {
    ASSERT_TRUE(Comes(player, calendar)) << calendar;
    EXPECT_THAT(DaysWith(calendar, "IMG_CLAIMED"), ElementsAre(1));
    TakesReward(player, calendar);
  }
  EXPECT_TRUE(player.Sees("5,500\n55\n")) << "each present was paid once";

  player.StartGame();
  player.TapsThroughTitle();
  EXPECT_TRUE(player.Sees("5,500\n55\n"));
}

TEST(Calendars, APictureThatComesLateBringsNoGuide) {
  TestServer server({"--set", "loginBonus.event=1"});
  Player player(server, {.phone = {.draws = false}});
  // Both pictures take this long, one after the other: while it leaves, and when it has left.
  for (double delay : {1.4, 4.0}) {
    // With 1.4 the second picture comes after about 2.8 seconds, shortly after the tap at 2. With
    // 4.0 they come at about 4 and 8, and the wait until 12 covers both.
    player.GetDrive().SlowServer(delay, "festival-");
    CV::ViewController::GetInstance()->PushView(Event, {{"isFromSetting", true}});
    player.Waits(2);
    player.TapsAnywhere();
    player.Waits(10);
    EXPECT_FALSE(View(Event));
    EXPECT_FALSE(View("HelperBlueView")) << delay;
  }
}

TEST(Guide, ComesInEachOutfitAndTellsWhenSheHasArrived) {
  TestServer server;
  Player player(server, {.state = IGameState::State::KOVAState});
  auto guide = CV::ViewController::GetInstance()->CreateView("HelperView", {}, true).As<HelperView>();
  View("KOVAView")->AddView(guide);
  std::vector<engine::Image> outfits;
  for (int outfit = 0; outfit < 5; ++outfit) {
    // The last argument alternates between 1 and 2 over the five outfits.
    guide->SetUp(HelperView::HelperType(outfit), "いらっしゃい！\nきょうは、なにをする？", 1 + outfit % 2);
    guide->TransitionIn(0.3f);
    EXPECT_TRUE(guide->IsTransitionRunning());
    player.Waits(0.7);
    EXPECT_FALSE(guide->IsTransitionRunning());
    outfits.push_back(player.Picture());
    guide->TransitionOut(0.3f);
    player.Waits(0.4);
    // Being away still counts as running: only her arrival ends it, so this can't be used to wait
    // until she has left.
    EXPECT_TRUE(guide->IsTransitionRunning());
  }
  EXPECT_PICTURE("home/guide", Strip(outfits));
}

TEST(Notices, TheWhitePageTurnsThemOffAndOnAgain) {
  TestServer server;
  Player player(server, {});
  int closings = 0;
  HeaderWebView::PushView("https://example.com/news", true, [&] { ++closings; });
  // Here the link opens with the page itself, without a tap.
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre("https://example.com/news"));
  // This leaves the white page standing: its buttons are tapped next, and closings is still only 1
  // after the Back key.
  player.Taps("とじる");
  player.Waits(0.5);
  EXPECT_PICTURE("home/white_page", player.Picture());
  // Despite its name, mayShow is true where the notices are to stay away. The first button turns
  // them off, the second on again, and the last round leaves them off for the check after the
  // restart.
  for (const auto& [button, mayShow] :
       {std::pair("BTN_Check", true), {"BTN_Check2", false}, {"BTN_Check", true}}) {
    player.GetDrive().Tap(std::string("HeaderWebView/") + button);
    EXPECT_EQ(UserGameEventLogic::GetInstance()->IsNotShowAgainToday(), mayShow);
  }
  player.GetDrive().PressKey(engine::Key::Back);
  player.Waits(1);
  EXPECT_EQ(closings, 1);
  EXPECT_FALSE(View("HeaderWebView"));

  player.KillGame();
  player.StartGame();
  player.Waits(1);
  EXPECT_TRUE(UserGameEventLogic::GetInstance()->IsNotShowAgainToday()) << "they were off when he began";
}

}  // namespace
