/*
 * Plays the home screen and the frame around it, the header and footer, as a player would: by
 * touching what is visible and checking which state, page and texts follow. The helpers at the top
 * find parts by their paths and refuse to touch what is covered. Later tests disturb the way home
 * with new days, server faults, missing downloads and a change of state halfway. The long plays at
 * the end repeat visits to find leftovers and dead ends.
 */
#include <gmock/gmock.h>

#include "app/TouchController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewLogic.h"
#include "battle/presentation/Stage.h"
#include "data/cards/Tutor.h"
#include "data/player/UserProfile.h"
#include "data/rewards/UserLoginReward.h"
#include "engine/canvas/CanvasText.h"
#include "engine/platform/Device.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/SpriteWidget.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/KOVAHeader.h"
#include "frontend2/shop/ShopTop.h"
#include "screens/adventure/Traveller.h"
#include "screens/menu/frame/FooterView.h"
#include "screens/menu/frame/HelperView.h"
#include "screens/menu/home/MyPageMainView.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "screens/shop/missions/MissionRedirect.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/OnScreen.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/layout/ScreenLayout.h"

using engine::Ref;
using engine::Scene;
using LocalPlayer::Profile;
using State = IGameState::State;
using Tap = FooterView::Tap;

namespace {

constexpr int64_t Day = 86400;
// For tests that compare no pictures.
const Player::LoggedIn Unseen{.phone = {.draws = false}};

// Asks where the controller is heading, not which state object is current.
bool IsIn(State state) {
  return CV::GameStateController::GetInstance()->IsHeadingFor(state);
}

// Finds hidden parts too, which the checks for an inactive badge or back button rely on.
Ref<engine::SceneObject> HeaderPart(const std::string& path) {
  return KOVAHeader::instance()->Object()->Find("Band/" + path);
}
std::string HeaderText(const std::string& path) {
  return HeaderPart(path)->GetComponent<engine::CanvasText>()->Text();
}

// Taps a point where the object itself would get the touch, so a part that is covered fails here
// instead of passing the tap to its cover. The ASSERT leaves only this helper; the calling test
// runs on.
void Touches(Player& player, const Ref<engine::SceneObject>& object) {
  auto place = engine::TouchReceiver::PointOn(*object);
  ASSERT_TRUE(place) << object->Path() << " is covered";
  player.GetDrive().Tap(*place);
  EXPECT_TRUE(player.WaitsForCalm());
}
void TouchesTab(Player& player, const std::string& path) {
  Touches(player, FooterView::Get()->Object()->Find("FOOTER/" + path));
}
void GoesHome(Player& player) {
  TouchesTab(player, "MAIN/MYPAGE/BTNR_MYPAGE");
}

// ---- How it looks

TEST(Home, IsAPlaceInEveryWindow) {
  TestServer server;
  // The second window is far narrower for its height than the first (540 to 1200), the third wider
  // than it is high.
  for (const auto& [picture, width, height] :
       {std::tuple("home", 640, 1136), {"tall", 540, 1200}, {"wide", 1200, 900}}) {
    Player player(server, {.phone = {.width = width, .height = height}});
    player.Waits(1);
    EXPECT_PICTURE(std::string("home/") + picture, player.Picture());
  }
}

TEST(Home, TheLargestFiguresFitAndEachGreets) {
  TestServer server;
  server.Set("bingo.counts", "0");
  Player player(server, {.owns = "30,1,4003 20,1,1004 20,1,1008 20,1,1016 20,1,1001"});
  Profile().SetNewClaimableMissionCount(1);
  // Starts with the home screen as it was, so the strip has one picture more than there are
  // tutors.
  std::vector<engine::Image> homes{player.Picture()};
  // Goes through a copy, so the loop holds even if choosing a favourite changes the inventory.
  for (const auto& tutor : std::vector(Profile().inventory.GetAllTutors())) {
    API::UserFavoriteChara(tutor);
    ASSERT_TRUE(player.WaitsForCalm());
    // The page has to be entered again before the picture is taken, so that it shows the new
    // favourite.
    GoesHome(player);
    homes.push_back(player.Picture());
    player.TapsAnywhere();
    EXPECT_TRUE(SoundManager::GetInstance()->isVoicePlaying()) << tutor->monsterId();
  }
  EXPECT_PICTURE("home/favourites", Strip(homes));
}

TEST(Home, GreetsByTheHour) {
  using enum CharaVoiceId;
  // The hours stand in pairs on both sides of each change: 4 and 5, 10 and 11, 19 and 20. Night
  // runs over midnight, and VO_Evening already starts at 11.
  for (auto [hour, greeting] : {std::pair(4, VO_Night),
                                {5, VO_Morning},
                                {10, VO_Morning},
                                {11, VO_Evening},
                                {19, VO_Evening},
                                {20, VO_Night}})
    EXPECT_EQ(MyPageMainView::GreetingAt(hour), greeting) << hour;
}

TEST(Home, TheSheepWakesForAReward) {
  TestServer server;
  Player player(server, Unseen);
  // Collects the names of the sprites shown during 120 frames. A set keeps each name once, so the
  // counts of at least 8 below mean different pictures of the animation, not one that stands
  // still.
  auto shown = [&] {
    std::set<std::string> sprites;
    for (int frame = 0; frame < 120; ++frame, player.GetDrive().Frame())
      for (const auto& part :
           Scene::FindComponent<SheepMissionBtn>()->Object()->GetComponentsBelow<engine::SpriteWidget>())
        sprites.insert(part->SpriteName());
    return sprites;
  };
  using testing::Contains;
  using testing::StartsWith;
  // Without a claimable mission the sheep idles beside the plain symbol; with some it is active
  // and the symbol is red. Contains compares whole names, so the red symbol can't pass for the
  // plain one.
  Profile().SetNewClaimableMissionCount(0);
  EXPECT_THAT(shown(),
              AllOf(Contains("MISSION_SYMBOL"), Contains(StartsWith("sheep_idle_")).Times(testing::Ge(8))));
  Profile().SetNewClaimableMissionCount(2);
  EXPECT_THAT(shown(), AllOf(Contains("MISSION_SYMBOL_RED"),
                             Contains(StartsWith("sheep_active_")).Times(testing::Ge(8))));
}

// ---- The header

TEST(Header, HoldsTheLargestNumbersAndFollowsTheProfile) {
  TestServer server;
  Player player(server,
                {.name = "あいうえおかきくけこ", .user = {{"coin", "3050220"}}, .state = State::KOVAState});
  // 500 more than the 3,050,220 that were set, so these have been added by the time the header is
  // read.
  EXPECT_EQ(HeaderText("Coins"), "3,050,720");
  EXPECT_TRUE(HeaderPart("Presents/Badge")->Active());
  // From here only the profile is changed; the header has to pick everything up by itself within
  // the one frame below.
  Profile().SetNewRewardCount(0);
  Profile().SetCoins(99'999'999);
  Profile().SetDiamonds(999'999);
  Profile().SetLevel(999);
  // With 12000 required and 7000 reached, 5000 are missing, which is the number looked for after
  // the touch on the level.
  Profile().SetReqexp(12000);
  Profile().SetExp(7000);
  KOVAView::Current()->SetBackButton(true, {});
  player.GetDrive().Frame();
  EXPECT_FALSE(HeaderPart("Presents/Badge")->Active());
  EXPECT_PICTURE("home/frame", player.Picture());
  Touches(player, HeaderPart("Level"));
  player.Waits(1.5);
  EXPECT_TRUE(player.Sees("5000", 0));
  EXPECT_PICTURE("home/experience", player.Picture());

  Touches(player, HeaderPart("Notices"));
  EXPECT_THAT(engine::Device::OpenedLinks(), testing::ElementsAre(Profile().announcementUrl));
}

TEST(Header, CountsDownToTheNextStamina) {
  TestServer server;
  Player player(server, {.user = {{"currentStamina", "5"}, {"maxStamina", "60"}}, .phone = {.draws = false}});
  EXPECT_EQ(HeaderText("Stamina"), "5/60");
  // At a point every three minutes, 135 seconds or 02:15 are left after 45. The clock passes 02:09
  // six seconds later, within the 12 allowed.
  player.Sleeps(45);
  EXPECT_TRUE(player.Sees("02:09", 12));
  // At most 129 seconds were left, so 130 bring one point, and the next is still minutes away. The
  // short wait lets the header's text catch up.
  player.Sleeps(130);
  player.Waits(1.1);
  EXPECT_EQ(HeaderText("Stamina"), "6/60");
}

TEST(Header, ItsBackButtonIsTheFrontScreensAndKeepsItsTouch) {
  TestServer server;
  Player player(server, {.state = State::KOVAState, .phone = {.draws = false}});
  EXPECT_FALSE(HeaderPart("Back")->Active());
  Ref<KOVAView> view = KOVAView::Current();
  int backs = 0, beneath = 0;
  // Makes the whole view count the touches that reach it, to notice one that falls through the
  // header's button.
  view->Object()->AddComponent<engine::Button>()->onClick.Add([&](Ref<engine::SceneObject>) { ++beneath; });
  view->SetBackButton(true, {});
  *ViewLogic::BackButtonAction = [&] { ++backs; };
  Touches(player, HeaderPart("Back"));
  EXPECT_EQ(backs, 1);
  EXPECT_EQ(beneath, 0);
  // Shows that the view does count touches, without which the zero above would prove nothing.
  player.TapsAnywhere();
  EXPECT_EQ(beneath, 1);

  for (int again = 0; again < 2; ++again) {  // the second time, it is the same view
    player.Opens("KOVAState");
    EXPECT_FALSE(HeaderPart("Back")->Active());
  }
}

// ---- The footer

TEST(Footer, EachTabRunsItsState) {
  TestServer server;
  Player player(server, Unseen);
  // The folder holds the tab's SELECTED_ICON, the button takes the touch. Home comes last, and
  // every tab is reached from the page of the one before it.
  const struct {
    std::string folder, button;
    State state;
  } tabs[] = {{"MAIN/ADVENTURE", "BTNR_ADVENTURE", State::AdventureMainState},
              {"MAIN/CARACTER", "BTNR_CARACTER", State::TeamMainState},
              {"MAIN/GACHA", "BTNR_GACHA_", State::KOVAState},
              {"SHOP", "BTNR_SHOP", State::ShopMainState},
              {"MAIN/MYPAGE", "BTNR_MYPAGE", State::MyPageMainState}};
  for (const auto& tab : tabs) {
    TouchesTab(player, tab.folder + "/" + tab.button);
    EXPECT_TRUE(IsIn(tab.state)) << tab.folder;
    // The page of the tab before must be gone: one such view may stand at most, and none at home.
    EXPECT_LE(Scene::FindComponents<KOVA_BaseVIew>().size(), tab.state == State::MyPageMainState ? 0u : 1u);
    // Exactly one icon may be lit. Both loops refer to the same array, so comparing addresses
    // finds the tab that was touched.
    for (const auto& other : tabs)
      EXPECT_EQ(FooterView::Get()->Object()->Find("FOOTER/" + other.folder + "/SELECTED_ICON")->Active(),
                &other == &tab);
    if (tab.state != State::ShopMainState) continue;
    // A second touch on the shop's tab must not start its state again, which would give another
    // current state.
    auto running = CV::GameStateController::GetInstance()->currentState();
    TouchesTab(player, "SHOP/BTNR_SHOP");
    EXPECT_EQ(CV::GameStateController::GetInstance()->currentState(), running) << "it is shown already";
  }
  for (const auto& [button, state] : {std::pair("冒険へ", State::AdventureMainState),
                                      {"お買い物", State::ShopMainState},
                                      {"ミッション", State::KOVAState},
                                      {"チーム編成", State::EditMixTeamState}}) {
    // Each of these buttons is on the home screen, so every round has to return there first.
    GoesHome(player);
    player.Taps(button);
    ASSERT_TRUE(player.WaitsForCalm());
    EXPECT_TRUE(IsIn(state)) << button;
  }
}

TEST(Home, FurtherTapsOnTheWayToTheShopBuyNothing) {
  TestServer server;
  Player player(server, Unseen);
  ASSERT_TRUE(player.Sees("お買い物"));
  // The place is kept, so the finger goes on tapping the same spot after the button has gone. It
  // may only be read because the text was seen just before.
  const engine::Vector2 finger = *OnScreen::PlaceOf("お買い物");
  // Taps until the shop exists, ten times at most; the loop below goes on while touches are
  // locked. A tap that got through to the shop would leave a dialog open.
  for (int tap = 0; tap < 10 && !Scene::FindComponent<ShopTop>(); ++tap) player.GetDrive().Tap(finger);
  for (; TouchController::GetInstance()->IsLock(); player.Waits(0.02)) player.GetDrive().Tap(finger);
  EXPECT_TRUE(IsIn(State::ShopMainState));
  EXPECT_FALSE(DialogOrder::Top());
}

TEST(Header, TheExperienceLeavesTheWayBackFreeAndClosesWithItsPage) {
  TestServer server;
  Player player(server, {.opens = "TutorInventoryView"});
  ASSERT_TRUE(player.WaitsForCalm());
  // While the experience is open, Back must still be touchable, or Touches reports it as covered.
  // Both leaving by Back and changing the tab have to close it.
  Touches(player, HeaderPart("Level"));
  player.Waits(1);
  EXPECT_TRUE(HeaderPart("Experience")->Active());
  Touches(player, HeaderPart("Back"));
  EXPECT_FALSE(HeaderPart("Experience")->Active());
  GoesHome(player);
  Touches(player, HeaderPart("Level"));
  EXPECT_TRUE(HeaderPart("Experience")->Active());
  TouchesTab(player, "SHOP/BTNR_SHOP");
  EXPECT_FALSE(HeaderPart("Experience")->Active());
}

TEST(Footer, TeamsThatCantBeSavedKeepThePlayerInTheEditor) {
  TestServer server;
  Player player(server, Unseen);
  player.Taps("チーム編成");
  ASSERT_TRUE(player.WaitsForCalm());
  // Remembered first, since a refused change must not light the shop's tab.
  const Tap highlighted = FooterView::Get()->selectedTap();
  // Leaves the team short of members, so it can't be saved when the tab is touched.
  UserTeamLogic::GetInstance()->ChangeEditHeroTeamMember(0, 0);
  TouchesTab(player, "SHOP/BTNR_SHOP");
  EXPECT_TRUE(player.Sees("メンバーが足りない", 1));
  EXPECT_TRUE(IsIn(State::EditMixTeamState));
  EXPECT_EQ(FooterView::Get()->selectedTap(), highlighted);
}

TEST(Footer, LocksSpringOpenAndAreGone) {
  TestServer server;
  Player player(server, {});
  FooterView::Get()->PlayGrowthUnlockAnimation();
  // Pictures of the animation at four moments, the last after 3.5 seconds, when the lock must no
  // longer exist.
  EXPECT_PICTURE("home/unlock", Strip(player.GetDrive(), {0.1, 0.8, 2.0, 3.5}));
  EXPECT_FALSE(FooterView::Get()->Object()->Find("lock"));
}

// ---- Ways home that go wrong

TEST(WayHome, ANewDayLeavesNothingOfTheOldPage) {
  TestServer server;
  server.Set("bingo.counts", "0");
  Player player(server, Unseen);
  for (const char* control : {"なかま", "ガチャ", "ミッション"}) {
    // The day changes while the page is open, so the next tap leads to the notices and home
    // instead of to its own target.
    player.Sleeps(Day);
    player.Taps(control);
    ASSERT_TRUE(player.Sees("おしらせを読む")) << control;
    ASSERT_TRUE(player.PassesLoginActions());
    EXPECT_TRUE(IsIn(State::MyPageMainState));
    EXPECT_THAT(Scene::FindComponents<KOVA_BaseVIew>(), testing::IsEmpty()) << control;
    EXPECT_EQ(FooterView::Get()->selectedTap(), Tap::MyPage);
  }
  // Checked after all three mornings, so one that paid twice or not at all would show in the sum.
  EXPECT_EQ(HeaderText("Coins"), "6,500");
}

TEST(WayHome, AServerThatIsGoneIsAskedAgain) {
  TestServer server;
  Player player(server, {.state = State::KOVAState, .phone = {.draws = false}});
  // Going home logs in again, and the server drops that request. The fault has to be cleared
  // before the second try, or it would be dropped too.
  server.Set("fault", "drop user/login");
  player.Taps("ホーム");
  ASSERT_TRUE(player.Sees("もう一度"));
  server.Set("fault", "");
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees("冒険へ"));
}

TEST(WayHome, ARefusalIsToldAndLeadsToABareTitle) {
  TestServer server;
  Player player(server, Unseen);
  for (const char* fault : {"respond:8 data/config 1", "respond:0,110 user/login 1"}) {
    // Logs in afresh before the fault is set, so the refusal meets the way home and not the start.
    player.StartLoggedIn();
    server.Set("fault", fault);
    player.Taps("ホーム");
    player.Taps("OK");
    ASSERT_TRUE(player.Sees(Player::Notice));
    EXPECT_FALSE(KOVAHeader::instance()->IsShown());
    // A wait of 0 looks at the screen as it is now, with the frame gone; the same text must be
    // back after the login.
    EXPECT_FALSE(player.Sees("ワールド", 0));
    player.TapsThroughTitle();
    ASSERT_TRUE(player.PassesLoginActions());
    EXPECT_TRUE(player.Sees("ワールド", 0));
  }
}

TEST(WayHome, LeadsFromTheMenuOverTheTitle) {
  TestServer server;
  Player player(server, Unseen);
  // Each button appears through the tap before it, so their order matters.
  for (const char* button : {"メニュー", "タイトルへ", "OK"}) player.Taps(button);
  ASSERT_TRUE(player.Sees(Player::Notice));
  player.TapsThroughTitle();
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_TRUE(player.Sees("ワールド", 0));
}

TEST(WayHome, LeavingAmidTheLoginActionsEndsThem) {
  TestServer server;
  Player player(server, {.meetsLoginActions = true, .phone = {.draws = false}});
  player.Opens("KOVAState");
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());
  // The notices are still open over the new state. Closing them must not bring on the first day's
  // calendar, which would normally be next.
  player.Taps("とじる");
  EXPECT_FALSE(player.Sees("1日目", 3));

  // The actions that were broken off start again from the notices. This time they are left for the
  // title, which must not keep their dialog.
  player.Taps("ホーム");
  ASSERT_TRUE(player.Sees("おしらせを読む"));
  player.Opens("LaunchState");
  ASSERT_TRUE(player.Sees(Player::Notice));
  EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  EXPECT_FALSE(DialogOrder::Top());
}

TEST(WayHome, MissingBundlesAreOfferedFirst) {
  TestServer server;
  Player player(server, Unseen);
  player.RemovesDownloads();
  player.StartLoggedIn();
  ASSERT_TRUE(player.Sees("ダウンロードします"));
  EXPECT_FALSE(KOVAHeader::instance()->IsShown());
  // Passing the login actions includes the download, so nothing is left to fetch afterwards.
  ASSERT_TRUE(player.PassesLoginActions());
  EXPECT_EQ(AssetBundleManager::GetInstance()->GetSizeOfBundlesToDownload(), 0);
}

TEST(MainMap, ShowsTheScreenThatItIsAskedForUnderTheWorldsTab) {
  TestServer server;
  Player player(server, Unseen);
  player.Sleeps(Day);
  // The target view decides what is shown, even with a mode of "?".
  CV::GameStateController::GetInstance()->RunState(
      State::MainMapState, {{"TARGET_VIEW", std::string("KOVAView")}, {"MODE", std::string("?")}});
  ASSERT_TRUE(player.WaitsForCalm());
  EXPECT_TRUE(KOVAView::Current());
  EXPECT_EQ(FooterView::Get()->selectedTap(), Tap::World);
  // Index 1 is the second day: the state has passed through the new day's login before showing its
  // target.
  EXPECT_TRUE(UserProfile::dailyLoginRewards().at(1)->isCurrent) << "it has logged in for the new day";
}

TEST(MainMap, FollowsALinkToAGroupOfMissions) {
  // The group's type may arrive as the enum or as a plain number, and both must lead to the same
  // mission.
  for (const engine::Value& type :
       {engine::Value(Game::MissionGroupType::OfferHeroEvent), engine::Value(3)}) {
    TestServer server;
    Player player(server, Unseen);
    CV::GameStateController::GetInstance()->RunState(
        State::MainMapState, {{"MODE", std::string("MISSION")}, {"GROUPTYPE", type}, {"GROUPID", 1}});
    EXPECT_TRUE(player.Sees("みなとの見はり番"));
    EXPECT_EQ(FooterView::Get()->selectedTap(), Tap::MyPage);
  }
}

TEST(WorldHub, ItsSheepLeadsToTheMissionsAndBack) {
  TestServer server;
  Traveller player(server, Unseen);
  // Looked up at each call, since the sheep may be another object after a change of page.
  auto sheep = [] { return Scene::FindComponent<SheepMissionBtn>(); };
  player.OpensWorldTab();
  EXPECT_EQ(sheep()->currentAnimationType, SheepMissionBtn::AnimationType::idle);
  player.OpensWorld();
  // Changed while another page is in front, so the hub has to read the count again when it
  // returns.
  Profile().SetNewClaimableMissionCount(1);
  player.GoesBack();
  ASSERT_EQ(player.Page(), player.Hub);
  EXPECT_EQ(sheep()->currentAnimationType, SheepMissionBtn::AnimationType::active);
  player.PressesAndSettles("BTN_MISSION");
  EXPECT_EQ(player.Page(), "MissionMainView MissionNormalView | header back footer");

  // The way back from a look at the calendar leads to the page beneath it.
  MissionRedirect::GetInstance()->Go(MissionRedirect::ViewAction::LoginBonusView, -1);
  player.Settles();
  // The calendar was opened by a redirect and not from the hub, yet going back must uncover the
  // missions first and the hub only after that.
  player.GoesBack();
  EXPECT_EQ(player.Page(), "MissionMainView MissionNormalView | header back footer");
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Hub);
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());
}

TEST(Frame, TabsThatAScreenHidesTakeNoTapsAfterABattle) {
  TestServer server;
  Player player(server, Unseen);
  // The second round hides a footer that was hidden when the components were created again; its
  // tabs must be gone from touch once more.
  for (int battle = 0; battle < 2; ++battle) {
    FooterView::Get()->Hide({}, true);
    EXPECT_FALSE(OnScreen::Find("BTNR_MYPAGE"));
    CV::ViewController::GetInstance()->CreateAllViewComponents();  // as at its end
  }
}

TEST(Frame, HasWhatTheTutorialLooksFor) {
  TestServer server;
  Player player(server, Unseen);
  Ref<BaseView> titleBar = CV::ViewController::GetInstance()->GetView("TitleBarView");
  for (const auto& control :
       {titleBar->Object()->Find("TITLE_BAR/BTNR_BACK"), titleBar->Object()->Find("TITLE_BAR/BTNR_INFO"),
        FooterView::Get()->Object()->Find("FOOTER/MAIN/MYPAGE"),
        FooterView::Get()->Object()->Find("FOOTER/MAIN/ADVENTURE"),
        FooterView::Get()->Object()->Find("FOOTER/MAIN/CARACTER"),
        FooterView::Get()->Object()->Find("FOOTER/MAIN/GACHA")}) {
    ASSERT_TRUE(control);
    // Takes the first button below the control; at(0) throws if there is none. Its target has to
    // be a sprite, not just any widget.
    EXPECT_TRUE(control->GetComponentsBelow<engine::Button>(true).at(0)->Target().As<engine::SpriteWidget>())
        << control->Path();
  }

  auto guide = CV::ViewController::GetInstance()->CreateView("HelperView", {}, true).As<HelperView>();
  titleBar->AddView(guide);
  const float y = ScreenLayout("UI_Y01").Place("REF_TUTORIAL").y;
  guide->SetYPosition(y);
  guide->TransitionIn(0.5f);
  player.Waits(1.1);
  EXPECT_FALSE(guide->IsTransitionRunning());
  // The position is divided by the world's scale to compare it in the layout's units, with 20 of
  // them to spare either way.
  EXPECT_NEAR(guide->Object()->GetComponentBelow<engine::SpriteWidget>()->Object()->Position().y /
                  guide->Object()->WorldScale().y,
              y, 20);
}

// ---- Long plays

TEST(HomeLongPlay, VisitsLeaveNothingBehind) {
  TestServer server;
  Player player(server, Unseen);
  auto visit = [&] {
    GoesHome(player);
    player.Opens("LoginDailyBonusView");
    player.TapsAnywhere();
    player.Waits(2);
  };
  // Both home screens have to be built once before counting, or the second would look like
  // something left behind.
  for (int round = 0; round < 2; ++round) visit();  // two home screens take turns
  Leftovers leftovers;
  for (int round = 0; round < PlaySize(2, 100); ++round) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(HomeLongPlay, ARestlessPlayerGetsThroughEachMorning) {
  TestServer server({"--set", "loginBonus.event=1"});
  Player player(server, Unseen);
  // Four days pass before each visit, so the restless player meets the notices and calendars anew
  // and not just the home screen.
  auto nextMorning = [&] {
    player.Sleeps(4 * Day);
    player.Waits(0.1);
    FooterView::Get()->GotoMyPage();
  };
  EXPECT_TRUE(RestlessPlayer(player.GetDrive(), {.enter = nextMorning, .stepsOfVisit = 30})
                  .Plays(PlaySize(60, 1500)));
}

}  // namespace
