// From the world tab over the stage selection, the picker and the team confirmation into a battle, and back.
#include <ranges>

#include "app/GameControl.h"
#include "app/SystemControl.h"
#include "battle/entry/GameEnterLogic.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/widgets/InputField.h"
#include "growth/GrowthStory.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/Traveller.h"
#include "screens/adventure/lists/MainLineStageView.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "story/DramaController.h"
#include "support/BattlePlayer.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"

namespace {

using CV::ViewController;
using engine::Vector2;
using Game::ZoneType;
using LocalPlayer::Profile;
using testing::ElementsAre;
using testing::HasSubstr;
using Flow = AdventureTeamView::Flow;
using State = IGameState::State;

// For tests that compare no pictures; those with EXPECT_PICTURE need a phone that draws.
constexpr Drive::Options Blind{.draws = false};
// In the order of play, stages 1011 to 1015. The long plays count on it: one wins the first four
// before the fifth, the other walks the array backwards and treats both ends specially.
constexpr const char* FirstArea[] = {"丘のふもと", "しずくの小道", "こけむす石だん", "ひだまり広場",
                                     "水べのぬし"};

struct RoadServer : TestServer {
  RoadServer() { Set("bingo.counts", "0"); }
};

// What the way to a battle leaves in UserTeamLogic: the borrowed support card or a team being
// edited. The tests expect neither once the player is back among the stages or worlds.
bool HoldsCardOrEdit() {
  return UserTeamLogic::GetInstance()->GetHelperUser() ||
         UserTeamLogic::GetInstance()->currentEditUserHeroTeam();
}

// Callers use the result unchecked, so call it only while the team confirmation is the current
// view.
engine::Ref<AdventureTeamView> TeamView() {
  return ViewController::GetInstance()->currentView().As<AdventureTeamView>();
}

// The worlds of the carousel, from left to right; 0 for a hidden place.
std::vector<int32_t> Worlds() {
  std::vector<int32_t> ids;
  // A hidden slot still gets an entry, so that an index keeps meaning a place: the tests read the
  // middle world at index 2.
  for (const auto& slot : Traveller::Top()->storyList)
    ids.push_back(slot->Object()->Active() ? slot->world()->world_id : 0);
  return ids;
}

int32_t LastStory() {
  return DramaController::GetInstance()->eventId();
}

// Walks through the three worlds and on into the picker and the team confirmation, comparing a
// picture at each stop.
TEST(Road, ItsScreens) {
  RoadServer server;
  Traveller player(server, {.cleared = "1232", .state = State::AdventureMainState});
  for (const std::string world : {"1", "2", "3"}) {
    player.Settles();
    EXPECT_PICTURE("road/world-" + world, player.Picture());
    player.OpensWorld();
    EXPECT_PICTURE("road/stages-" + world, player.Picture());
    // The last round stays inside the third world, since the story tapped next is in its list of
    // stages.
    if (world == "3") break;
    player.GoesBack();
    // After going back, the second world is one turn to the right and the third one two, so the
    // turns are counted from the first world each time.
    player.PressesAndSettles("Controls/Right");
    if (world == "2") player.PressesAndSettles("Controls/Right");
  }
  player.TapsAndSettles("よみかけの本の山");
  EXPECT_PICTURE("road/picker", player.Picture());
  std::optional<Vector2> row =
      player.GetDrive().PlaceOf("MID/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0/BTN_FRAME");
  ASSERT_TRUE(row);
  // The sum is 343, 841. The row's middle must meet the height within 3, while 30 to the side is
  // near enough to fall into the row.
  const Vector2 arrow = {320 + 23, 568 + 273};
  EXPECT_LT(std::abs(row->x - arrow.x), 30) << "the tutorial points into the row";
  EXPECT_NEAR(row->y, arrow.y, 3) << "the tutorial points at its middle";
  player.PicksSupportCard();
  EXPECT_PICTURE("road/team", player.Picture());
}

TEST(Road, InAWideWindowNoWorldLeavesThePage) {
  RoadServer server;
  Traveller player(
      server,
      {.cleared = "1232", .state = State::AdventureMainState, .phone = {.width = 800, .height = 600}});
  player.Settles();
  EXPECT_PICTURE("road/world-wide", player.Picture());
}

// The small play begins at the area's last stage.
TEST(RoadLongPlay, ANewPlayerClearsAnAreaAndKeepsIt) {
  RoadServer server;
  // The small play gets an empty span here. The server then counts stages up to 1014 as cleared
  // for a new player, which has to be set before the account is made. The large play wins those
  // four stages itself.
  const auto earlier = std::span(FirstArea).first(PlaySize(0, 4));
  if (earlier.empty()) server.Set("newPlayer.cleared", "1014");
  Traveller player(server);
  player.BeginsNewGame("ねこ");
  player.OpensWorldTab();
  EXPECT_EQ(player.Page(), player.Hub);
  // With a single world open, the four places around the middle are hidden.
  EXPECT_THAT(Worlds(), ElementsAre(0, 0, 1, 0, 0));
  player.OpensWorld();
  for (const char* stage : earlier) player.WinsStage(stage);
  // The list shows the newest stage first. The second area must not show before the fifth stage is
  // won.
  EXPECT_THAT(player.Stages(), ElementsAre(1015, 1014, 1013, 1012, 1011));
  EXPECT_FALSE(player.Sees("エリア2", 0));

  player.WinsStage("水べのぬし");
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_TRUE(player.Sees("エリア2", 0));
  EXPECT_THAT(player.Stages(), ElementsAre(1021));
  EXPECT_FALSE(HoldsCardOrEdit());

  // A new login makes the progress come from the server and not from what the running game
  // remembers.
  player.StartLoggedIn(State::AdventureMainState);
  player.Settles();
  player.OpensWorld();
  EXPECT_THAT(player.Stages(), ElementsAre(1021));
  player.TapsAndSettles("エリア1");
  EXPECT_EQ(player.Stages().size(), 5u);
  // Going back from an older area leads to the newest one, not out to the worlds.
  player.GoesBack();
  EXPECT_THAT(player.Stages(), ElementsAre(1021)) << "back from an older area";
}

// Sets out twice for the same stage, first to retreat and then to win, because only a win may
// bring the second scene. At the end the game is killed in the middle of a story stage, which must
// not be offered as a battle to resume.
TEST(Road, ABattleHasASceneBeforeItAndAfterAWinAnother) {
  RoadServer server;
  Traveller player(server, {.cleared = "1014", .state = State::AdventureMainState, .phone = Blind});
  player.skipsStories = false;
  // Checks that the scene has the screen to itself and then leaves it: going back asks whether to
  // skip, and OK agrees.
  const auto meetsScene = [&](const char* line) {
    ASSERT_TRUE(player.Sees(line));
    EXPECT_EQ(player.Page(), "DramaView |");
    EXPECT_TRUE(player.Sees("水べのぬし", 0)) << "the bar above it names the stage";
    player.GoesBack();
    player.Taps("OK");  // skips the rest
  };
  const auto goesToBattle = [&] {
    player.TapsAndSettles("水べのぬし");
    player.PicksSupportCard();
    player.GetDrive().Tap("PARTY/BTN_DECISION");
    meetsScene("泉のみこ、ナギです");
    ASSERT_TRUE(player.WaitsForTurn());
    // The borrowed card has to be known to the battle as well, after the scene in between.
    EXPECT_TRUE(GameEnterLogic::GetInstance()->GetHelperTutor());
  };
  player.Settles();
  player.OpensWorld();
  goesToBattle();
  player.Retreats();
  ASSERT_TRUE(player.ComesBack());
  player.Settles();
  ASSERT_EQ(player.Page(), player.Selection) << "no scene follows a retreat";

  goesToBattle();
  GameControl::GetInstance()->SetDailyUpdateTimer(0);  // the day ends, and only the next screen may log in
  ASSERT_TRUE(player.Wins());
  ASSERT_TRUE(player.ComesBack());
  meetsScene("わし、字が読めんのじゃい");
  player.Settles();
  player.Settles();
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_THAT(player.Stages(), ElementsAre(1021));
  EXPECT_FALSE(HoldsCardOrEdit());

  player.Taps("丘のむこうのけむり");
  ASSERT_TRUE(player.Sees("ページ、一まいめなの"));
  player.KillGame();
  player.StartGame();
  player.TapsThroughTitle();
  player.PassesLoginActions();
  EXPECT_TRUE(player.IsHome()) << "a story is no battle to resume";
}

TEST(Road, TheSceneAfterABattleFollowsAlsoWhenThatWasTakenUpAgain) {
  RoadServer server;
  Traveller player(server, {.cleared = "1014", .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  player.OpensWorld();
  player.TapsAndSettles("水べのぬし");
  player.PicksSupportCard();
  player.SetsOut();
  ASSERT_TRUE(player.WaitsForTurn());
  // Scenes are passed over until the battle runs, so the one before it doesn't get in the way.
  // From here on they are shown, and the one after the win has to survive the killed game and the
  // resumed battle.
  player.skipsStories = false;
  player.KillGame();
  player.ResumesAtTitle();
  ASSERT_TRUE(player.Wins());
  ASSERT_TRUE(player.ComesBack());
  ASSERT_TRUE(player.Sees("わし、字が読めんのじゃい"));
  player.GoesBack();
  player.Taps("OK");
  player.Settles();
  player.Settles();
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_THAT(player.Stages(), ElementsAre(1021));
}

// Starts two stages before the end of the first world. Winning both must bring tutor 1007 and open
// the second world.
TEST(Road, AWorldsLastStageBringsItsCardAndTheNextWorld) {
  RoadServer server;
  Traveller player(server, {.cleared = "1018", .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  player.OpensWorld();
  EXPECT_TRUE(player.Sees("ホムラ", 0));
  player.WinsStage("火の山の入り口");
  EXPECT_EQ(player.Page(), player.Selection) << "after a battle without a story";
  player.WinsStage("かまどの王さま");
  EXPECT_TRUE(Profile().inventory.GetTutor(1007));
  player.GoesBack(false);
  EXPECT_EQ(player.Page(), player.Hub);
  // Two worlds fill the five places by repeating, with the first still in the middle.
  EXPECT_THAT(Worlds(), ElementsAre(1, 2, 1, 2, 1));
}

TEST(Road, AStoryStageIsReadAndItsRefusalsHaveAWayOn) {
  RoadServer server;
  Traveller player(server, {.cleared = "1015", .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  // One attempt at the story stage, from the worlds to whatever follows the story. The fault is
  // set first, so that it meets the requests of this attempt.
  const auto read = [&](const char* fault) {
    server.Set("fault", fault);
    player.OpensWorld();
    player.Taps("丘のむこうのけむり");
    player.SkipsStory();
    player.Settles();
  };
  // One refusal on entering and two on completing. Each must end at the worlds after a single OK,
  // which is also where the next attempt starts.
  for (const char* fault : {"respond:0,804 mainline/enter 1", "respond:0,805 mainline/complete 1",
                            "respond:8 mainline/complete 1"}) {
    read(fault);
    player.TapsAndSettles("OK");
    EXPECT_EQ(player.Page(), player.Hub) << fault;
  }

  // Noted after the three refusals, so the one diamond more comes from the last attempt alone.
  // There the answer to completing still lets the stage count: the next story stage and the second
  // area are open afterwards.
  const auto diamonds = Profile().diamonds();
  read("respond:0,170 mainline/complete 1");
  EXPECT_EQ(LastStory(), 110210);
  player.Taps("OK");
  player.Waits(5);
  player.PressesAndSettles("Btns/BTN_Ok");
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_THAT(player.Stages(), ElementsAre(1016, 1021));
  EXPECT_EQ(Profile().diamonds(), diamonds + 1);
}

// Leaves the way to a battle at each of its points: from the picker, the team confirmation, a team
// edit, the battle itself and a refused start. The first three are tried with the back key and
// with the button on the screen.
TEST(Road, EveryWayBackLeavesOnePageAndNoSupportCard) {
  RoadServer server;
  Traveller player(server, {.cleared = "1011", .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  const auto goToTeam = [&] {
    player.TapsAndSettles("しずくの小道");
    EXPECT_EQ(player.Page(), player.Picker);
    player.PicksSupportCard();
    EXPECT_EQ(player.Page(), player.Team);
  };
  player.OpensWorld();
  for (bool byKey : {true, false}) {
    SCOPED_TRACE(byKey ? "key" : "button");
    player.TapsAndSettles("しずくの小道");
    player.GoesBack(byKey);
    EXPECT_EQ(player.Page(), player.Selection);
    goToTeam();
    player.GoesBack(byKey);
    EXPECT_EQ(player.Page(), player.Selection);
    EXPECT_FALSE(HoldsCardOrEdit());

    goToTeam();
    // The edit lies over the team confirmation. Coming back from it must keep the support card;
    // only the next step back gives it up.
    player.PressesAndSettles("TEAM/MEMBER1/INFO/STATUS_BG00");
    EXPECT_THAT(player.Page(), testing::StartsWith("MixTeamView |"));
    player.GoesBack(byKey);
    EXPECT_EQ(player.Page(), player.Team);
    EXPECT_TRUE(UserTeamLogic::GetInstance()->GetHelperUser()) << "it stays over a team edit";
    player.GoesBack(byKey);
    EXPECT_EQ(player.Page(), player.Selection);
    EXPECT_FALSE(HoldsCardOrEdit());
  }

  goToTeam();
  player.SetsOut();
  player.Retreats();
  ASSERT_TRUE(player.ComesBack());
  player.Settles();
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_FALSE(HoldsCardOrEdit());

  // Unlike a retreat, a refused start leads to the worlds and not to the stages, but it must give
  // up the card and the edit all the same.
  server.Set("fault", "respond:0,803 mainline/enter 1");
  goToTeam();
  player.SetsOut();
  player.TapsAndSettles("OK");
  EXPECT_EQ(player.Page(), player.Hub);
  EXPECT_FALSE(HoldsCardOrEdit());
}

// The two obstacles come at different points: full room for tutors stops him before the picker,
// missing stamina only when he sets out. Either way the dialog closes and leaves him on the page
// he was on.
TEST(Road, APlayerWithoutRoomOrStaminaStaysWhereHeIs) {
  RoadServer server;
  Traveller player(
      server,
      {.cleared = "1011",
       .user = {{"tutorCapacity", "5"}, {"currentStamina", "0"}, {"diamond", "0"}, {"freeDiamond", "0"}},
       .opens = "MainStageSelectView",
       .phone = Blind});
  player.Settles();
  player.TapsAndSettles("しずくの小道");
  EXPECT_THAT(TopDialog::Text(), HasSubstr(Common::Locale::Get("SHOP_EXTEND_INVENTORY_MAX")));
  player.TapsAndSettles("OK");
  EXPECT_EQ(player.Page(), player.Selection);

  // Changed straight in the game's profile, which is enough to get past the first obstacle and
  // reach the second.
  Profile().inventory.tutorInventory.capacity = 300;
  player.TapsAndSettles("しずくの小道");
  player.PicksSupportCard();
  player.PressesAndSettles("PARTY/BTN_DECISION");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("どれで回復しますか")) << "a new player has a juice";
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Team);
}

TEST(Road, TheCarouselTurnsWithoutAJump) {
  RoadServer server;
  Traveller player(server, {.cleared = "1127", .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  Drive& drive = player.GetDrive();
  EXPECT_THAT(Worlds(), ElementsAre(2, 3, 1, 2, 3));

  // No slot that is within the window moves further in a frame than the quickest turn does.
  std::map<WorldStoryImage*, float> places;
  // The copy of the earlier hook is taken before the assignment, so that one goes on running first
  // in each frame.
  drive.beforeFrame = [&places, others = drive.beforeFrame] {
    if (others) others();
    if (!Traveller::Top()) return;
    for (const auto& slot : Traveller::Top()->storyList) {
      float x = slot->Object()->LocalPosition().x + slot->Object()->Parent()->LocalPosition().x;
      // A slot seen for the first time gets its present place as the last one, so its first step
      // is 0.
      float& last = places.try_emplace(slot.Get(), x).first->second;
      // The smaller distance decides, so a step with either end within 600 is checked. From 590 to
      // 700 is 110 and fails, while a slot that changes sides from -750 to 750 is out of sight and
      // may jump.
      if (std::min(std::abs(x), std::abs(last)) < 600) EXPECT_LT(std::abs(x - last), 80);
      last = x;
    }
  };
  constexpr float Spacing = 530 * 0.71f;
  // Each drag starts from the world that the one before left in the middle. Less than half a
  // spacing springs back, more turns by one, and even 1.6 spacings turn no further than one: from
  // world 1 to 2.
  const struct {
    float drag;
    int32_t middle;
  } drags[] = {{0.4f, 1}, {0.6f, 3}, {-0.4f, 3}, {-0.6f, 1}, {-1.6f, 2}};
  for (const auto& [drag, middle] : drags) {
    // A spacing is about 376, so the longest drag goes from 630 to about 28. Starting near the far
    // side leaves it that much room.
    float from = drag > 0 ? 100 : 630;
    drive.Drag({from, 650}, {from + drag * Spacing, 650}, 0.4);
    player.Waits(0.6);
    EXPECT_EQ(Worlds()[2], middle) << drag;
  }
  drive.Tap("Controls/Right");
  drive.Tap("Controls/Right");
  player.Waits(0.6);
  EXPECT_THAT(Worlds(), ElementsAre(1, 2, 3, 1, 2)) << "a second tap during the turn doesn't count";
  drive.Tap(Vector2{620, 620});
  player.Settles();
  EXPECT_EQ(player.Page(), player.Hub) << "only the middle one opens";
  player.OpensWorld();
  EXPECT_THAT(player.Stages(), ElementsAre(1211));
  // The hook refers to places, which is destroyed before the player is, so it must not run any
  // longer.
  drive.beforeFrame = nullptr;
}

TEST(Road, TheWorldTopGivesWayToOtherScreens) {
  RoadServer server;
  Traveller player(server, {.state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  // How visible the world top is. It stays alive under the items screen with an alpha of 0 and
  // must be back at 1 afterwards.
  const auto alpha = [] {
    return Traveller::Top()->Object()->GetComponentBelow<engine::CanvasGroup>()->Alpha();
  };
  player.PressesAndSettles("Controls/Items");
  EXPECT_EQ(alpha(), 0);
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Hub);
  EXPECT_EQ(alpha(), 1);

  player.TapsAndSettles("冒険マップ");
  EXPECT_THAT(player.Page(), testing::StartsWith("AdventureMapView |"));
  // The map is opened without a zone type, so none may be left over in the options of the state.
  EXPECT_FALSE(CV::GameStateController::GetInstance()->currentState()->stateOptions.IsKeyExist("ZONE_TYPE"));
  player.OpensWorldTab();
  EXPECT_EQ(player.Page(), player.Hub);

  player.TapsAndSettles("住人チーム");
  EXPECT_EQ(player.Page(), "TutorMainView | header footer");
  player.OpensWorldTab();
  EXPECT_EQ(player.Page(), player.Hub);
}

TEST(Road, InTheTutorialThePickerOpensTheTeamConfirmationItself) {
  RoadServer server;
  Traveller player(server, {.phone = Blind});
  // The flow is given as MainLine, but the tutorial's picker goes on with Single. A tap on the row
  // is enough, with no further step in the picker.
  ViewController::GetInstance()->SwitchView("HelperListView", {{"TUTORIAL", true}, {"Flow", Flow::MainLine}});
  player.Settles();
  player.PressesAndSettles("listItem - 1/BTN_FRAME");
  EXPECT_EQ(player.Page(), player.Team);
  EXPECT_EQ(AdventureTeamView::currentFlow(), Flow::Single);
  EXPECT_TRUE(UserTeamLogic::GetInstance()->GetHelperTutor());
}

// ---- Daily floors

// On a Wednesday the first row is that of the second zone.
constexpr const char *WaterFloor = "しずくの本だな 初級", *FirstRow = "listItem - 0/BUTTON";

TEST(DailyRoad, AFloorOfTheSecondZoneIsPlayedAndTheNextDayHasOthers) {
  RoadServer server;
  Traveller player(server, {.state = State::AdventureMainState});
  const auto openList = [&] {
    player.Settles();
    player.PressesAndSettles("Controls/Daily");
    EXPECT_EQ(player.Page(), player.Daily);
  };
  // Plays from the team confirmation of a daily floor to a win and back into the daily list.
  const auto win = [&] {
    EXPECT_EQ(AdventureTeamView::currentFlow(), Flow::Daily);
    player.SetsOut();
    ASSERT_TRUE(player.Wins());
    ASSERT_TRUE(player.ComesBack());
    player.Settles();
    EXPECT_EQ(player.Page(), player.Daily);
  };
  // Reads the mark on the first row, so the daily list has to be open.
  const auto isTaken = [] { return engine::Scene::Find("listItem - 0")->Find("KO_PANEL/IMG_KO")->Active(); };

  openList();
  EXPECT_TRUE(player.Sees(WaterFloor, 0));
  player.PressesAndSettles(FirstRow);
  EXPECT_PICTURE("road/alone-or-together", player.Picture());
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Daily) << "the popup goes with its dialog";
  player.PressesAndSettles(FirstRow);
  player.TapsAndSettles("ひとりで遊ぶ");
  win();
  EXPECT_TRUE(isTaken());
  EXPECT_PICTURE("road/daily", player.Picture());

  player.ExitGame();
  player.Sleeps(86400);
  player.StartLoggedIn(State::AdventureMainState);
  // With this symbol there is no choice between playing alone and together: the row leads straight
  // to the picker, as the next lines show.
  SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_MULTIPLAY|1"});
  openList();
  EXPECT_FALSE(player.Sees(WaterFloor, 0));
  EXPECT_FALSE(isTaken());
  player.PressesAndSettles(FirstRow);
  player.GoesBack(false);
  EXPECT_EQ(player.Page(), player.Daily);
  player.PressesAndSettles(FirstRow);
  player.PicksSupportCard();
  win();
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Hub);
}

TEST(DailyRoad, PlayingWithOthersStartsNoSoloBattle) {
  RoadServer server;
  Traveller player(server, {.state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  player.PressesAndSettles("Controls/Daily");
  player.PressesAndSettles(FirstRow);
  player.TapsAndSettles("みんなで遊ぶ");
  EXPECT_EQ(AdventureTeamView::currentFlow(), Flow::DailyMP);
  // Set only when the team confirmation is open, so that it meets the attempt to make a room. That
  // must fail with a message, and the way back must leave no card behind.
  server.Set("relay fault " + LocalPlayer::Profile().uid, "close");
  player.PressesAndSettles("PARTY/BTN_DECISION");
  EXPECT_TRUE(player.Sees("ルームを作れませんでした"));
  player.GoesBack();
  player.Settles();
  EXPECT_EQ(player.Page(), player.Daily);
  EXPECT_FALSE(HoldsCardOrEdit());
}

TEST(DailyRoad, AFloorThatCostsCoinsSaysSoAndRefusesThePoor) {
  RoadServer server;
  Traveller player(server, {.user = {{"coin", "0"}}, .state = State::AdventureMainState, .phone = Blind});
  player.Settles();
  player.PressesAndSettles("Controls/Daily");
  // The floor with the price lies further along the list and has to be scrolled into view.
  player.GetDrive().Drag({320, 250}, {320, 850});
  player.Settles();
  EXPECT_TRUE(player.Sees("x1000", 0));
  player.PressesAndSettles("listItem - 6/BUTTON");
  player.TapsAndSettles("ひとりで遊ぶ");
  // The price is checked only here. Choosing the floor and the team is open to a player with 0
  // coins, and the refusal leaves him at the team confirmation.
  player.PressesAndSettles("PARTY/BTN_DECISION");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("コイン"));
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Team);
}

// ---- The state's other ways

void RunState(Traveller& player, State state, const StateOptions& options) {
  CV::GameStateController::GetInstance()->RunState(state, options);
  player.Settles();
}

// The steps build on one another, as each return depends on the world or zone that the state was
// last given.
TEST(AdventureState, ReturnsToWhatItRemembers) {
  RoadServer server;
  Traveller player(server, {.phone = Blind});
  // Both come back from an interrupted edit. The first leads to the team confirmation of the
  // remembered floor, the second to the view that was saved, here the daily list.
  const StateOptions toTeam{{"INTERRUPT_EDIT", true}},
      toSaved{{"INTERRUPT_EDIT", true}, {"USE_SAVE_VIEW_NAME", true}};
  GameEnterLogic::GetInstance()->SetCurrentWorldId(3);
  RunState(player, State::AdventureState, toTeam);
  player.TapsAndSettles("OK");
  EXPECT_EQ(player.Page(), player.Hub) << "from a world without stages";
  GameEnterLogic::GetInstance()->SetCurrentWorldId(1);
  RunState(player, State::AdventureState, toTeam);
  EXPECT_EQ(player.Page(), player.Selection) << "with nothing remembered";

  RunState(player, State::AdventureState,
           {{"TARGET_VIEW", "DailyStageView"}, {"ZONE_ID", 201}, {"ZONE_TYPE", ZoneType::Daily}});
  AdventureState::Restore();
  RunState(player, State::AdventureState, toTeam);
  EXPECT_EQ(AdventureTeamView::currentFlow(), Flow::Daily);
  EXPECT_FALSE(TeamView()->isEvent());
  RunState(player, State::AdventureState, toSaved);
  EXPECT_EQ(player.Page(), player.Daily);

  StateOptions hell{
      {"TARGET_VIEW", "hell"}, {"ZONE_ID", 601}, {"ZONE_TYPE", ZoneType::Hell}, {"HELL_FLOOR_ID", 1}};
  RunState(player, State::AdventureState, hell);
  EXPECT_TRUE(player.Sees("見つかりませんでした"));
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Daily);
  // Floor 1 wasn't found and left him in the daily list; only the floor changes for the second
  // try. The team edit after it must not lose the flow or the event.
  hell.Set("HELL_FLOOR_ID", 6011);
  RunState(player, State::AdventureState, hell);
  player.TapsAndSettles("ひとりで遊ぶ");
  player.PressesAndSettles("TEAM/MEMBER0/INFO/STATUS_BG00");
  player.GoesBack();
  EXPECT_EQ(AdventureTeamView::currentFlow(), Flow::Hell);
  EXPECT_TRUE(TeamView()->isEvent());
}

TEST(AdventureState, LeftOnItsWayInItHoldsNoLock) {
  RoadServer server;
  Traveller player(server, {.phone = Blind});
  CV::GameStateController* states = CV::GameStateController::GetInstance();
  AdventureState::RunMainLine(1);
  // Once no next state is pending, the adventure state has been taken up but may still be on its
  // way in. Changing to another state right then is the point of the test.
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return !states->nextState(); }));
  RunState(player, State::AdventureMainState, {});
  EXPECT_EQ(player.Page(), player.Hub);
}

TEST(RoomCode, NeedsSixSignsAndAFailureClosesOnlyItself) {
  RoadServer server;
  Traveller player(server, {});
  ViewController::GetInstance()->SwitchView("AdventureTeamView", {{"Flow", Flow::MPJoinRoom}});
  player.Settles();
  player.PressesAndSettles("PARTY/BTN_DECISION");
  const auto type = [&](const char* signs) {
    auto field = DialogOrder::Top()->GetComponentBelow<engine::InputField>();
    player.GetDrive().Tap(*engine::TouchReceiver::PointOn(*field->Object()) + Vector2{120, 0});
    player.Types(signs);
  };
  // The dash isn't counted, so these are five signs. Of the 2 and 3 typed later only the 2 still
  // fits, which makes abcd12; the message shows it in capitals while the field keeps it as typed.
  type("ab-cd1");
  player.GetDrive().Tap(Vector2{440, 458});  // OK
  player.Settles();
  EXPECT_THAT(player.Page(), HasSubstr("AdventureRoomEnterView")) << "five signs are too few";
  type("23");
  player.Waits(1);
  EXPECT_PICTURE("road/room-code", player.Picture());
  player.TapsAndSettles("OK");
  EXPECT_TRUE(player.Sees("「ABCD12」"));
  player.TapsAndSettles("OK");
  EXPECT_TRUE(player.Sees("abcd12")) << "it can be corrected";
  player.TapsAndSettles("OK");
  EXPECT_TRUE(player.Sees("「ABCD12」"));
  player.TapsAndSettles("OK");
  player.TapsAndSettles("キャンセル");
  EXPECT_EQ(player.Page(), player.Team);

  // Here the call comes from another state, so after the failure he ends at the worlds and not at
  // the team confirmation.
  ViewController::GetInstance()->SwitchView(
      "AdventureTeamView",
      {{"Flow", Flow::MPJoinRoomExternal}, {"Password", ""}, {"CALLER_STATE", State::AdventureState}});
  player.Settles();
  player.PressesAndSettles("PARTY/BTN_DECISION");
  player.TapsAndSettles("OK");
  player.Settles();
  EXPECT_EQ(player.Page(), player.Hub);
}

// ---- The older list of the main line

TEST(MainLineList, ShowsOneDifficultyOfOneAreaAndPlaysItsFloors) {
  RoadServer server;
  Traveller player(server, {.cleared = "1015", .opens = "MainStageSelectView"});
  ViewController::GetInstance()->SwitchView("MainLineStageView");
  player.Settles();
  EXPECT_TRUE(player.Sees("水べのぬし", 0)) << "as hard as the story that comes next";
  // Only two difficulties are there: the list starts at the lower one, and a single step to the
  // right reaches the end.
  EXPECT_FALSE(player.Reaches("DIFFICULTY/BTN_LEFT"));
  EXPECT_PICTURE("road/main-line-list", player.Picture());
  player.PressesAndSettles("DIFFICULTY/BTN_RIGHT");
  EXPECT_TRUE(player.Sees("0/1", 0));
  EXPECT_FALSE(player.Reaches("DIFFICULTY/BTN_RIGHT"));

  player.GetDrive().Tap("listItem - 0/BUTTON");
  player.SkipsStory();
  player.Waits(5);
  player.PressesAndSettles("Btns/BTN_Ok");
  EXPECT_EQ(player.Page(), player.Selection);
  EXPECT_THAT(player.Stages(), ElementsAre(1016, 1021));
}

TEST(MainLineList, BeginsAtTheLowestDifficultyThatIsLeft) {
  MainLineStageView::Floors floors;
  // Gives the floors 1 to 4 the difficulties 2, 0, 1 and 1.
  for (int32_t id = 1; const int32_t difficulty : {2, 0, 1, 1}) {
    floors.push_back(std::make_shared<FloorInfo>());
    floors.back()->id = id++;
    floors.back()->difficulty = difficulty;
  }
  EXPECT_EQ(MainLineStageView::GetLargestStarNum(floors, {}), 0);
  // Without floors 2 and 3, difficulty 1 is the lowest left, from floor 4. With all four done it
  // falls back to the highest, 2, and an empty list gives 99.
  EXPECT_EQ(MainLineStageView::GetLargestStarNum(floors, {2, 3}), 1);
  EXPECT_EQ(MainLineStageView::GetLargestStarNum(floors, {1, 2, 3, 4}), 2);
  EXPECT_EQ(MainLineStageView::GetSmallestStarNum({}), 99);
  EXPECT_EQ(MainLineStageView::GetDisplayFloorInSingleLv(floors, {1, 3}).size(), 2u);
}

TEST(MainLineList, OffersMoreRoomForTutors) {
  RoadServer server;
  Traveller player(server,
                   {.user = {{"tutorCapacity", "5"}}, .opens = "MainStageSelectView", .phone = Blind});
  ViewController::GetInstance()->SwitchView("MainLineStageView");
  player.Settles();
  player.PressesAndSettles("listItem - 0/BUTTON");
  // The way to more room takes three dialogs, each agreed to with OK. Afterwards the same row
  // opens the picker.
  for (int dialog = 0; dialog < 3; ++dialog) player.TapsAndSettles("OK");
  player.PressesAndSettles("listItem - 0/BUTTON");
  EXPECT_THAT(player.Page(), HasSubstr("HelperListView"));
}

// ---- Long plays

TEST(RoadLongPlay, ANewPlayersTeamWinsTheFirstArea) {
  RoadServer server;
  Traveller player(server, {.cleared = "1014", .opens = "MainStageSelectView", .phone = Blind});
  // Backwards, because only the fifth stage is still open; the small play takes just that one.
  for (const char* stage : FirstArea | std::views::reverse | std::views::take(PlaySize(1, 5))) {
    player.Settles();
    // Winning the fifth stage opens the second area, so for the older ones he has to go back to
    // the first. Its first stage is at the end of the list and needs a scroll.
    if (stage != FirstArea[4]) player.TapsAndSettles("エリア1");
    if (stage == FirstArea[0]) player.GetDrive().Drag({320, 200}, {320, 600});
    player.TapsAndSettles(stage);
    player.PicksSupportCard();
    player.SetsOut();
    // The battle is really fought here, with the moves of BattlePlayer, to show that the team is
    // strong enough.
    ASSERT_TRUE(BattlePlayer(player.GetDrive()).Plays());
    EXPECT_TRUE(player.GetDrive().WaitFor([] {
      return bool(ViewController::GetInstance()->GetView("BattleVictoryView"));
    })) << stage;
    ASSERT_TRUE(player.ComesBack());
    player.SkipsStory();
  }
}

TEST(RoadLongPlay, RoundsToTheTeamConfirmationLeaveNothingBehind) {
  RoadServer server;
  Traveller player(server, {.phone = Blind});
  // Ends on my page, where the next round can begin. The steps in between go to the team
  // confirmation and back, then to the daily list and back.
  const auto round = [&] {
    player.OpensWorldTab();
    player.OpensWorld();
    player.TapsAndSettles("丘のふもと");
    player.PicksSupportCard();
    player.GoesBack();
    player.GoesBack();
    player.PressesAndSettles("Controls/Daily");
    player.GoesBack();
    player.PressesAndSettles("BTNR_MYPAGE");
  };
  player.Settles();
  // Two rounds come before the count, so that what is loaded once and kept doesn't pass for
  // something left behind.
  round();
  round();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(1, 50); ++i) round();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(RoadLongPlay, ARestlessPlayerNeverGetsStuck) {
  RoadServer server;
  Traveller player(server, {.cleared = "1112", .phone = Blind});
  // He may not press the button that sets out, so he stays among the screens before a battle. The
  // seed is fixed, and each visit begins at the world tab.
  RestlessPlayer restless(
      player.GetDrive(),
      {.seed = 3, .enter = [&] { player.OpensWorldTab(); }, .avoids = {"BTN_DECISION"}, .stepsOfVisit = 25});
  EXPECT_TRUE(restless.Plays(PlaySize(50, 2000)));
}

}  // namespace
