// The adventure's map and all that it leads to: deals, the dungeon, hell, the search, rankings and classes.
#include "app/SystemControl.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/stages/StageController.h"
#include "guild/GuildController.h"
#include "screens/adventure/Traveller.h"
#include "screens/adventure/dungeon/AdventureCorridorView.h"
#include "screens/adventure/map/AdventureItem.h"
#include "screens/adventure/rankings/AdventureRankingView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Present.h"
#include "support/RestlessPlayer.h"
#include "tutorial/TutorialController.h"

namespace {

using CV::ViewController;
using engine::Ref;
using engine::Scene;
using engine::Vector2;
using LocalPlayer::Profile;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::StartsWith;
using Card = AdventureMapView::AdventureItem;

// For the tests that compare no pictures. A test that gains an EXPECT_PICTURE has to give this up.
constexpr Drive::Options Blind{.draws = false};
constexpr int32_t Normal = 401, Event = 301, Boss = 501, ClosedBoss = 502, ComingBoss = 503, Hell = 601,
                  Dungeon = 701, Search = 901;
constexpr Vector2 Middle{320, 730};  // of the centred card
constexpr float CardSpacing = 270;
constexpr const char *Map = "AdventureMapView | header footer",
                     *Floors = "AdventureExploreView | header back",
                     *Corridor = "AdventureCorridorView | header back";

struct ZonesServer : TestServer {
  explicit ZonesServer(const std::vector<std::string>& options = {}) : TestServer(options) {
    Set("bingo.counts", "0");
  }
};

template <class View>
Ref<View> Shown() {
  return ViewController::GetInstance()->currentView().As<View>();
}

std::string TextOf(const std::string& path) {
  return Scene::Find(path)->GetComponent<engine::Label>()->Text();
}

// False for a missing object as well as for an inactive one, so an EXPECT_FALSE on a misspelt path
// passes unnoticed.
bool IsShown(const std::string& path) {
  return Scene::Find(path) && Scene::Find(path)->ActiveInScene();
}

// The card's own offset and that of its parent add up to its distance from the middle, so the
// result holds whichever of the two a drag moves. At rest the centred card gives exactly 0.
float XOf(const Ref<Card>& card) {
  return card->Object()->LocalPosition().x + card->Object()->Parent()->LocalPosition().x;
}

// The card nearest to the middle, also while the carousel is still turning. The check for an empty
// map has to come first, because min needs at least one element; the exception names the page the
// player is on instead.
Ref<Card> CentredCard() {
  const std::vector<Ref<Card>> cards = Scene::FindComponents<Card>();
  if (cards.empty()) throw std::runtime_error("no map is shown, but " + Traveller::Page());
  return std::ranges::min(cards, {}, [](const Ref<Card>& card) { return std::abs(XOf(card)); });
}

std::string CardText(const char* path) {
  return CentredCard()->Object()->Find(path)->GetComponent<engine::Label>()->Text();
}

class Explorer : public Traveller {
 public:
  using Traveller::Traveller;

  // Top() is null unless the world's top page is on screen, so the tab is tapped just when the
  // player comes from elsewhere.
  void OpensMap() {
    if (!Top()) OpensWorldTab();
    TapsAndSettles("冒険マップ");
  }
  // The drag is laid evenly around the middle to keep both ends on the screen: -270 runs from x
  // 455 to 185 and brings in the next card. The wait lets the carousel come to rest, so that
  // CentredCard() is settled for the caller.
  void Swipes(float distance) {
    GetDrive().Drag(Middle - Vector2{distance / 2, 0}, Middle + Vector2{distance / 2, 0}, 0.1);
    Waits(0.6);
  }
  // Swipes in one direction, which is enough because the cards form a ring. The limit of 20 ends
  // the search when the zone isn't on the map, and the ASSERT then reports it.
  void Centres(int32_t zoneId) {
    for (int swipe = 0; swipe < 20 && CentredCard()->info->id != zoneId; ++swipe) Swipes(-CardSpacing);
    ASSERT_EQ(CentredCard()->info->id, zoneId);
  }
  void TapsCard() {
    GetDrive().Tap(Middle);
    Settles();
  }
  void Visits(int32_t zoneId) {
    OpensMap();
    Centres(zoneId);
    TapsCard();
  }
  // Rows are found by their title, since a test knows what a floor is called but not in which row
  // it was dealt. Hidden rows are passed over before their text is read. Without a match the test
  // fails but goes on.
  void TapsRow(const std::string& title) {
    for (const std::string row : {"1", "2", "3", "4", "5"})
      if (IsShown("STAGE" + row) && TextOf("STAGE" + row + "/DUNGEONITEM/TXT_TITLE") == title)
        return PressesAndSettles("STAGE" + row + "/BUTTON" + row);
    ADD_FAILURE() << "no row " << title;
  }
  void Agrees() { TapsAndSettles("OK"); }
  // From the question whether he goes alone.
  void GoesAloneAndWins() {
    // There is no settling after the return, so the caller can still catch what plays right then,
    // such as the dungeon's stamp or the fallen boss of hell.
    TapsAndSettles("ひとりで遊ぶ");
    SetsOut();
    ASSERT_TRUE(Wins());
    ASSERT_TRUE(ComesBack());
  }
};

// Pictures side by side, at half their size.
class Sheet {
 public:
  // bottom and top cut a strip out of the picture before it is halved: 110 to 970 leaves 860 rows,
  // thus 430 in the sheet.
  Sheet(int columns, int rows, int bottom = 0, int top = 1136)
      : _columns(columns),
        _bottom(bottom),
        _height((top - bottom) / 2),
        image(columns * Width, rows * _height) {}
  // Fills the sheet from the top left, row by row, while y counts from the bottom. In a sheet of 5
  // by 2 with a height of 430, the first picture starts at low 430 and the sixth at left 0, low 0.
  // There must be no more than columns * rows pictures, or low turns negative.
  void Add(const engine::Image& picture) {
    const int left = _count % _columns * Width, low = image.height - (_count / _columns + 1) * _height;
    // Takes one pixel out of four without blending, so _bottom + 2 * y stays below top.
    for (int y = 0; y < _height; ++y)
      for (int x = 0; x < Width; ++x) image.At(left + x, low + y) = picture.At(2 * x, _bottom + 2 * y);
    ++_count;
  }

 private:
  static constexpr int Width = 320;
  int _columns, _bottom, _height, _count = 0;

 public:
  // Has to stay below _height: members are initialised in the order of their declaration, and the
  // size of the image is computed from _height.
  engine::Image image;
};

// ---- The map

TEST(AdventureMap, EveryZoneHasItsCardAndItsPanel) {
  ZonesServer server;
  Explorer player(server, {});
  player.OpensMap();
  EXPECT_EQ(player.Page(), Map);
  std::vector<int32_t> order;
  Sheet sheet(5, 2, 110, 970);
  // One full turn of the ring. The map opens at 101, so the zone is recorded before the condition
  // is tested; a plain while would end at once.
  do {
    const std::shared_ptr<ZoneInfo> zone = CentredCard()->info;
    player.Waits(1);  // the finger's sparkles fade
    if (zone->id == Normal) EXPECT_PICTURE("zones/map", player.Picture());
    if (zone->id == Hell) EXPECT_PICTURE("zones/map_hell", player.Picture());
    // Of the daily zones just 201 is recorded. The others are swiped past, so neither the order
    // nor the sheet depends on how many there are.
    const bool isAnotherDaily = zone->type == Game::ZoneType::Daily && zone->id != 201;
    if (!isAnotherDaily) order.push_back(zone->id);
    // Normal has its own picture above. Without it, the eleven zones of the expected order fill
    // the ten places of the sheet exactly.
    if (!isAnotherDaily && zone->id != Normal) sheet.Add(player.Picture());
    player.Swipes(-CardSpacing);
  } while (CentredCard()->info->id != 101);
  EXPECT_THAT(order,
              ElementsAre(101, Normal, Dungeon, Event, Boss, ClosedBoss, ComingBoss, 801, 201, Hell, Search));
  EXPECT_PICTURE("zones/cards", sheet.image);
}

// Two checks run together: a hook watches the cards from frame to frame for jumps and changed
// zones, while the drags below test from which length on the carousel turns.
TEST(AdventureMap, HalfACardTurnsTheCarouselAndNothingJumps) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  player.OpensMap();
  std::map<Card*, std::pair<float, int32_t>> before;
  // Assigning the hook replaces the one the drive already has, so that one is kept in the capture
  // and called first.
  player.GetDrive().beforeFrame = [&, server = player.GetDrive().beforeFrame] {
    server();
    for (const Ref<Card>& card : Scene::FindComponents<Card>()) {
      // Stores the new state and returns that of the frame before. A card seen for the first time
      // gives the map's default, x 0 and zone 0, and the zero marks it as having nothing to
      // compare with.
      const auto [x, zoneId] = std::exchange(before[card.Get()], {XOf(card), card->info->id});
      // A card may leap from one end to the other and take a new zone if it is out of sight both
      // before and after, say from 540 to -540. A leap from 540 to 0 is not excused, because the
      // smaller distance counts.
      if (zoneId == 0 || std::min(std::abs(x), std::abs(XOf(card))) > 440) continue;  // out of sight
      EXPECT_LT(std::abs(XOf(card) - x), 40);
      EXPECT_EQ(card->info->id, zoneId);
    }
  };
  // The drags build on each other. Half a card is 135 units: -0.45 is 121.5 and falls back to 101,
  // -0.55 is 148.5 and goes on to Normal. The last two cross the seam between the end and the
  // beginning of the ring, once in each direction.
  const struct {
    float cards;
    int32_t centred;
  } drags[] = {{-0.45f, 101}, {-0.55f, Normal}, {0.45f, Normal}, {0.55f, 101}, {2, Search}, {-2, 101}};
  for (const auto& drag : drags) {
    // Starts at the edge opposite to the drag's direction, so that even two cards, 540 units, fit
    // on the screen: 600 to 60, or 40 to 580.
    const Vector2 from{drag.cards < 0 ? 600.f : 40.f, Middle.y};
    player.GetDrive().Drag(from, from + Vector2{drag.cards * CardSpacing, 0}, 0.5);
    // Checked before the wait: the panel has to belong to the new zone on release, not when the
    // card has arrived.
    EXPECT_EQ(IsShown("SCORE/TARGET"), drag.centred == Normal) << "at once";
    player.Waits(0.6);
    EXPECT_EQ(CentredCard()->info->id, drag.centred) << drag.cards;
    EXPECT_EQ(XOf(CentredCard()), 0);
  }
  player.GetDrive().Tap(Vector2{20, Middle.y});
  player.Settles();
  EXPECT_EQ(player.Page(), Map) << "a card at the side";
}

TEST(AdventureMap, FewZonesFillItAsFarAsTheyGo) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  player.OpensMap();
  const auto keeps = [&](const std::vector<int32_t>& ids) {
    // The zones stay in the list but get an interval that ended long ago, and the refreshed map
    // leaves them out. No interval is given back, so each call can just narrow what the one before
    // has kept.
    for (const auto& zone : StageController::GetInstance()->GetZoneList())
      if (std::ranges::count(ids, zone->id) == 0) zone->interval = {CV::Timestamp(1), CV::Timestamp(2)};
    Shown<AdventureMapView>()->RefreshView();
    player.Waits(1.2);
    player.Swipes(-CardSpacing);
    return Scene::FindComponents<Card>().size();
  };
  // Two zones are repeated until five cards stand side by side, so there is a neighbour on both
  // sides. A single zone gets a single card, which the swipe doesn't carry away. After the last
  // call CentredCard() would throw.
  EXPECT_EQ(keeps({Dungeon, Search}), 5u);
  EXPECT_EQ(CentredCard()->info->id, Search);
  EXPECT_EQ(keeps({Dungeon}), 1u);
  EXPECT_EQ(XOf(CentredCard()), 0);
  EXPECT_EQ(keeps({}), 0u);
}

TEST(AdventureMap, ClosedComingAndLockedZonesAreNotEntered) {
  ZonesServer server;
  Explorer player(server, {});
  player.Visits(ClosedBoss);
  EXPECT_THAT(TopDialog::Text(), HasSubstr("このエリアは終わりました"));
  player.Agrees();
  player.Centres(ComingBoss);
  // A zone that is still to come keeps its reward button but disabled, whereas its card can be
  // tapped and answers with a dialog.
  EXPECT_FALSE(Scene::Find("UI_D01/BTNR_REWARD")->GetComponent<engine::Button>()->Enabled());
  player.TapsCard();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("準備中"));
  player.Agrees();

  // The lock follows the progress of the tutorial. The step is set back, the controller checks it
  // anew, and then the map is opened again at Hell, so that the card is built in its locked state.
  LocalPlayer::Profile().tutorialStep = 1;
  TutorialController::GetInstance()->CheckFirstLoginSyncProgress();
  ViewController::GetInstance()->SwitchView("AdventureMapView", {{"ZONE_ID", Hell}});
  player.Settles();
  player.TapsCard();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("まだひらいていません"));
  player.Agrees();
  EXPECT_EQ(player.Page(), Map);
  Sheet sheet(3, 1, 490, 970);
  sheet.Add(player.Picture());
  Shown<AdventureMapView>()->DoUnlockAnimation();
  // The waits add up: the three pictures show the lock before the animation, after about 1 second
  // and after about 3.5.
  for (const double seconds : {1.0, 2.5}) {
    player.Waits(seconds);
    sheet.Add(player.Picture());
  }
  EXPECT_PICTURE("zones/unlock", sheet.image);
}

// ---- A zone's floors

TEST(ZoneFloors, AShuffleIsFreeAndThenCostsStaminaOnce) {
  ZonesServer server;
  // 4012 is the second floor of zone 401, hence the progress of 1/5 and the second row that can't
  // be tapped. The difficulty starts at its maximum of 12, so there is no arrow to the right. A
  // stamina of 9 pays for one shuffle at 5, but not for two.
  Explorer player(server, {.cleared = "4012", .user = {{"maxPvpDifficulty", "12"}, {"currentStamina", "9"}}});
  player.Visits(Normal);
  EXPECT_EQ(player.Page(), Floors);
  EXPECT_EQ(TextOf("PROGRESS/NUM"), "1/5");
  EXPECT_FALSE(player.Reaches("STAGE2/BUTTON2")) << "cleared";
  EXPECT_FALSE(IsShown("DIFFICULTY/BTN_RIGHT"));
  EXPECT_PICTURE("zones/floors", player.Picture());

  // Reads the difficulty of the floors as dealt, not the one chosen with the arrows; a choice
  // reaches the floors with the next shuffle.
  const auto dealtDifficulty = [] {
    return StageController::GetInstance()->GetZone(Normal)->GetFloors()[0]->difficulty;
  };
  player.GetDrive().Tap("DIFFICULTY/BTN_LEFT");
  player.TapsAndSettles("無料で入れかえ");
  player.Agrees();
  EXPECT_EQ(dealtDifficulty(), 11);
  EXPECT_EQ(TextOf("PROGRESS/NUM"), "0/5");
  // The countdown starts at an hour and has lost a few seconds while the screen settled, so the
  // last digit is left open.
  EXPECT_THAT(TextOf("REFRESH/TIME"), StartsWith("59:5"));
  EXPECT_EQ(Profile().currentStamina(), 9);
  EXPECT_PICTURE("zones/floors_shuffled", player.Picture());

  player.GoesBack(false);
  EXPECT_EQ(player.Page(), player.Hub);
  player.Visits(Normal);
  player.PressesAndSettles("REFRESH/BTN_REFRESH");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("スタミナを5使います"));
  // The first attempt is lost and the player tries again. The stamina afterwards shows that both
  // together cost one price: 9 - 5 = 4.
  server.Set("fault", "drop pvp/shuffle 1");
  player.Taps("OK");
  player.TapsAndSettles("もう一度");
  EXPECT_EQ(dealtDifficulty(), 11) << "the zone remembers the choice";
  EXPECT_EQ(Profile().currentStamina(), 4);

  player.PressesAndSettles("REFRESH/BTN_REFRESH");
  EXPECT_THAT(TopDialog::Text(), testing::Not(HasSubstr("入れかえ"))) << "too little stamina";
  // Whether a dialog turns up here is left open, as long as it offers no shuffle. It is closed if
  // there is one, so that the next tap reaches the button.
  if (!TopDialog::Text().empty()) TopDialog::Close();
  player.Settles();
  // After 3500 seconds the hour isn't over, so the price still stands, but the stamina for it has
  // come back. The next 100 seconds complete the hour while the question is open, and the question
  // has to vanish by itself.
  player.Sleeps(3500);
  player.PressesAndSettles("REFRESH/BTN_REFRESH");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("スタミナを5使います"));
  player.Sleeps(100);
  player.Waits(2);
  EXPECT_EQ(TopDialog::Text(), "") << "the price is gone";
  EXPECT_FALSE(IsShown("REFRESH/TIME"));
}

// The arrow is tapped twice with no shuffle in between, once before a detour to the friends and
// once before a restart of the game. Just one shuffle follows, and 12 - 2 = 10 comes out only if
// both choices were kept.
TEST(ZoneFloors, KeepTheChosenDifficultyWhicheverDoorThePlayerTakes) {
  ZonesServer server;
  Explorer player(server, {.user = {{"maxPvpDifficulty", "12"}}, .phone = Blind});
  player.Visits(Normal);
  player.GetDrive().Tap("DIFFICULTY/BTN_LEFT");
  player.PressesAndSettles("Header/Band/Menu");
  player.TapsAndSettles("フレンド");
  player.TapsAndSettles("ホーム");
  player.Visits(Normal);
  player.GetDrive().Tap("DIFFICULTY/BTN_LEFT");
  player.ExitGame();
  player.StartLoggedIn();
  player.Visits(Normal);
  player.TapsAndSettles("無料で入れかえ");
  player.Agrees();
  EXPECT_EQ(StageController::GetInstance()->GetZone(Normal)->GetFloors()[0]->difficulty, 10);
}

TEST(ZoneFloors, AFloorLeadsToTheTeamAndAWinCounts) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  player.Visits(Normal);
  player.PressesAndSettles("STAGE1/BUTTON1");
  player.TapsAndSettles("ひとりで遊ぶ");
  player.GoesBack();
  EXPECT_EQ(player.Page(), Floors);

  // With this symbol set, a row leads to the team at once, without the question whether he goes
  // alone. It also makes the button for rooms on the map answer that this isn't released, which is
  // checked after the battle.
  SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_MULTIPLAY|1"});
  player.PressesAndSettles("STAGE2/BUTTON2");
  EXPECT_EQ(player.Page(), player.Team);
  EXPECT_EQ(GameEnterLogic::GetInstance()->currentFloorId(), 4012);
  player.SetsOut();
  ASSERT_TRUE(player.Wins());
  ASSERT_TRUE(player.ComesBack());
  player.Settles();
  player.OpensMap();
  EXPECT_EQ(CentredCard()->info->id, Normal) << "as before the battle";
  EXPECT_NE(TextOf("SCORE/TARGET"), "0");
  player.TapsAndSettles("ルームに入る");
  EXPECT_THAT(TopDialog::Text(), HasSubstr(Common::Locale::Get("LABEL_NOT_RELEASE")));
  player.Agrees();
  player.TapsCard();
  EXPECT_EQ(TextOf("PROGRESS/NUM"), "1/5");
}

TEST(ZoneFloors, FromTheTeamBackLeadsToTheEventsFloorsAlsoAfterATeamEdit) {
  ZonesServer server;
  Explorer player(server, {});
  player.Visits(Event);
  EXPECT_PICTURE("zones/event", player.Picture());
  // The second round takes the detour through the team's editor, which must not change where back
  // leads from the team.
  for (const bool edits : {false, true}) {
    SCOPED_TRACE(edits);
    player.PressesAndSettles("STAGE1/BUTTON1");
    player.TapsAndSettles("ひとりで遊ぶ");
    if (edits) {
      player.PressesAndSettles("TEAM/MEMBER1/INFO/STATUS_BG00");
      player.GoesBack();
    }
    EXPECT_EQ(player.Page(), player.Team);
    player.GoesBack();
    EXPECT_EQ(player.Page(), Floors);
    // Page() reads the same for the floors of different zones, so the name of the event's first
    // floor tells whether it is the right one.
    EXPECT_TRUE(player.Sees(StageController::GetInstance()->GetZone(Event)->GetFloors()[0]->name, 0));
  }
}

TEST(ZoneFloors, OnlyAnEventsTeamAndItsPickerShowWhatFriendsAddThere) {
  ZonesServer server;
  Explorer player(server, {.gets = "20,1,1007"});
  // An ASSERT inside a lambda leaves just the lambda. If the team isn't reached, the failure is
  // recorded and the test carries on.
  const auto opensTeam = [&](int32_t zone) {
    player.Visits(zone);
    player.PressesAndSettles("STAGE1/BUTTON1");
    player.TapsAndSettles("ひとりで遊ぶ");
    ASSERT_EQ(player.Page(), player.Team);
  };
  const auto opensPicker = [&] {
    for (int screen = 0; screen < 2; ++screen)  // the editor is between
      player.PressesAndSettles("TEAM/MEMBER1/INFO/STATUS_BG00");
  };
  opensTeam(Event);
  opensPicker();
  EXPECT_TRUE(player.Sees("%", 5));
  player.Waits(0.7);  // it takes turns with the level
  EXPECT_PICTURE("zones/event_picker", player.Picture());
  player.GetDrive().Tap(Vector2{429, 836});
  player.Settles();
  player.PressesAndSettles("PARTY/BTN_DECISION");
  ASSERT_EQ(player.Page(), player.Team);
  EXPECT_TRUE(player.Sees("%", 5));

  // From the team to the floors and from there to the hub, where the next visit to the map can
  // start.
  for (int screen = 0; screen < 2; ++screen) player.GoesBack();
  opensTeam(Boss);
  EXPECT_FALSE(player.Sees("%", 5)) << "its battles pay none";
  opensPicker();
  EXPECT_FALSE(player.Sees("%", 5));
}

TEST(ZoneFloors, TheTutorialsFloorWaitsAndThenOpensThePicker) {
  ZonesServer server;
  // Enters the floors directly as the tutorial does, without the map, and therefore names the view
  // to be opened itself.
  Explorer player(server, {.state = IGameState::State::AdventureState,
                           .stateOptions = {{"TARGET_VIEW", "AdventureExploreView"}, {"IS_TUTORIAL", true}}});
  player.Settles();
  EXPECT_PICTURE("zones/floors_tutorial", player.Picture());
  EXPECT_EQ(Scene::Find("QUEST_LIST/STAGE1/BUTTON1")->LocalPosition(), engine::Vector3(23, 291, 0));
  player.PressesAndSettles("QUEST_LIST/STAGE1/BUTTON1");
  EXPECT_EQ(player.Page(), Floors);
  // Until this flag is set, a tap on the floor has no effect, as the press before it shows. With
  // it, the same button skips the question whether he goes alone and opens the list of helpers.
  Shown<AdventureExploreView>()->tutorial_touche_enable = true;
  player.PressesAndSettles("QUEST_LIST/STAGE1/BUTTON1");
  EXPECT_THAT(player.Page(), StartsWith("HelperListView"));
}

// ---- The dungeon

TEST(Dungeon, ARunHasFightsSkipsARestartAndTheEscape) {
  ZonesServer server;
  Explorer player(server, {.user = {{"currentStamina", "50"}}});
  const auto level = [] { return TextOf("FLOOR_NUM/VALUE"); };
  // The row first asks for its price. Comparing the start of the question makes sure that the
  // right price is agreed to, and the wait covers the change of floors, so level() can be read
  // right after the call.
  const auto skips = [&](const std::string& floor, const std::string& question) {
    player.TapsRow(floor);
    EXPECT_THAT(TopDialog::Text(), StartsWith(question)) << floor;
    player.Agrees();
    player.Waits(1.5);
  };
  const auto wins = [&](const std::string& floor) {
    player.TapsRow(floor);
    player.GoesAloneAndWins();
  };
  // Those ways out that warn him.
  const auto losesBonusBy = [&] {
    // Each question is cancelled again, so the run isn't ended and the helper can be called at
    // different points of it. The result keeps the order in which the ways are tried.
    std::vector<std::string> ways;
    for (const char* way : {"あきらめる", "脱出する"}) {
      player.TapsAndSettles(way);
      if (TopDialog::Text().find("クリアボーナスは、もらえません") != std::string::npos) ways.push_back(way);
      player.TapsAndSettles("キャンセル");
    }
    return ways;
  };
  player.Visits(Dungeon);
  player.PressesAndSettles("B_EASY/BTN_EASY");
  EXPECT_EQ(player.Page(), Corridor);
  EXPECT_EQ(level(), "1/4");
  EXPECT_PICTURE("zones/corridor", player.Picture());
  const int32_t coins = Profile().coins();
  // The slide leads down two floors, from 1 to 3, for 500 coins; the way back up costs stamina and
  // leads from 3 to 2.
  skips("ひみつのすべり台", "コイン x 500を使って");
  EXPECT_EQ(level(), "3/4");
  EXPECT_EQ(Profile().coins(), coins - 500);
  skips("わすれものを取りに", "1つ前の階にもどります。\nスタミナ x 5を使って");
  EXPECT_EQ(level(), "2/4");
  EXPECT_EQ(TextOf("DUNGEON/THIRD_VALUE"), "x1");

  wins("もうひとりのカギ番");
  EXPECT_EQ(level(), "2/4") << "until the stamp has come down";
  player.Waits(0.8);
  EXPECT_PICTURE("zones/corridor_stamp", player.Picture());
  player.Waits(3);
  EXPECT_EQ(level(), "3/4");

  // A new login in the middle of a run: the floor and what was collected have to be there again.
  player.StartLoggedIn();
  player.Visits(Dungeon);
  EXPECT_EQ(level(), "3/4");
  EXPECT_EQ(TextOf("DUNGEON/FIRST_VALUE"), "x1");
  EXPECT_FALSE(IsShown("BTN_ESCAPE"));
  wins("しずかな閲覧室");
  player.Waits(4);
  EXPECT_PICTURE("zones/corridor_last", player.Picture());
  // On the last floor, before its fight is won, escaping is what forfeits the bonus. After the win
  // the level still reads 4/4, but now the escape brings the bonus and giving up would lose it.
  EXPECT_THAT(losesBonusBy(), ElementsAre("脱出する"));
  wins("書庫のぬし");
  player.Waits(3);
  EXPECT_EQ(level(), "4/4");
  EXPECT_THAT(losesBonusBy(), ElementsAre("あきらめる"));

  const int32_t diamonds = Profile().diamonds();
  player.PressesAndSettles("BTN_ESCAPE");
  // The end of the run is lost once and sent again. At least 10 diamonds show that the bonus was
  // paid, and fewer than 20 that the second attempt didn't pay it twice.
  server.Set("fault", "drop dungeon/end 1");
  player.Taps("OK");
  player.TapsAndSettles("もう一度");
  EXPECT_EQ(player.Page(), "DungeonRewardView | header footer");
  EXPECT_THAT(Profile().diamonds() - diamonds, testing::AllOf(testing::Ge(10), testing::Lt(20)));
  EXPECT_PICTURE("zones/treasure", player.Picture());
  player.PressesAndSettles("BTN_ENTER");
  EXPECT_EQ(player.Page(), player.Hub);
  player.Visits(Dungeon);
  EXPECT_PICTURE("zones/doors", player.Picture());
  player.GoesBack();
  EXPECT_EQ(player.Page(), Map);

  // A second run through the same dungeon, shortened by the slide. The bonus was paid in the
  // first, so neither way out has anything to warn of.
  player.TapsCard();
  player.PressesAndSettles("B_EASY/BTN_EASY");
  skips("ひみつのすべり台", "コイン x 500を使って");
  wins("しずかな閲覧室");
  player.Waits(4);
  EXPECT_THAT(losesBonusBy(), IsEmpty()) << "he has received it";
  EXPECT_TRUE(player.AgreesWithServer());
}

TEST(Dungeon, TheWallScrollsWithoutASeamWhileNoTapCounts) {
  ZonesServer server;
  Explorer player(server, {.gets = "1,2000,"});
  player.Visits(Dungeon);
  player.PressesAndSettles("B_HARD/BTN_HARD");
  const Ref<engine::SceneObject> wall = Scene::Find("AdventureCorridorView/BG");
  // The picture repeats after 100 units.
  const engine::Image atRest = player.Picture();
  // A shift by 200 is two whole periods, so the picture should look the same. The blue channel is
  // compared over a band of 240 rows, 153,600 pixels, and fewer than 200 of them may differ
  // clearly.
  wall->SetLocalPosition({0, 200, 0});
  const engine::Image moved = player.Picture();
  wall->SetLocalPosition({});
  int differing = 0;
  for (int y = 280; y < 520; ++y)
    for (int x = 0; x < 640; ++x) differing += std::abs(atRest.At(x, y).b - moved.At(x, y).b) > 40;
  EXPECT_LT(differing, 200);

  player.TapsRow("大すべり台");
  player.Taps("OK");
  // The frames are counted from the first movement, so that the tap and the pictures below fall
  // into the scrolling.
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return wall->LocalPosition().y != 0; }));
  Sheet sheet(6, 1);
  float scrolled = 0, before = 0;
  for (int frame = 0; frame < 130; ++frame) {
    frame == 60 ? player.GetDrive().Tap(Vector2{540, 42}) : player.GetDrive().Frame();  // on the way out
    // The wall jumps back by whole periods, which the remainder takes out: from 95 to 3 is -92,
    // plus 400 is 308, and 8 is left. The 400 keeps the value positive, as fmod takes the sign of
    // its first argument. A step backwards by 10 would show up as 90 and break the limit of 50.
    const float step =
        std::fmod(wall->LocalPosition().y - std::exchange(before, wall->LocalPosition().y) + 400, 100.f);
    EXPECT_LT(step, 50) << frame;
    scrolled += step;
    // Frames 3, 27, 51, 75, 99 and 123, one for each of the six places.
    if (frame % 24 == 3) sheet.Add(player.Picture());
  }
  // Eight whole periods, so the wall ends where it began and can be put back to 0 without a
  // visible jump.
  EXPECT_NEAR(scrolled, 800, 1);
  EXPECT_EQ(wall->LocalPosition().y, 0);
  // The tap at frame 60 would have opened the question about leaving; no dialog means that it
  // didn't count.
  EXPECT_EQ(TopDialog::Text(), "");
  EXPECT_PICTURE("zones/floor_switch", sheet.image);
  player.Waits(0.5);
  EXPECT_EQ(TextOf("FLOOR_NUM/VALUE"), "4/10");
  EXPECT_FALSE(IsShown("DungeonShadow"));
}

TEST(Dungeon, WhatCantBePaidIsToldAndEveryWayOutWorks) {
  ZonesServer server;
  Explorer player(server, {.user = {{"coin", "100"}}, .phone = Blind});
  player.Visits(Dungeon);
  player.PressesAndSettles("B_NORMAL/BTN_NORMAL");
  player.TapsRow("ぬけ穴");
  player.Agrees();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("足りません"));
  player.Agrees();
  player.TapsAndSettles("あきらめる");
  player.Agrees();
  EXPECT_EQ(player.Page(), player.Hub);

  player.Visits(Dungeon);
  player.PressesAndSettles("B_EASY/BTN_EASY");
  player.TapsRow("ひみつのすべり台");
  player.Taps("OK");
  // Leaves in the middle of the change of floors, while the shadow lies over the screen. The
  // shadow has to go with the view, and the floor that was paid for is there on the next visit.
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return IsShown("DungeonShadow"); }));
  player.Waits(0.6);
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Hub);
  EXPECT_FALSE(IsShown("DungeonShadow"));
  player.Visits(Dungeon);
  EXPECT_EQ(TextOf("FLOOR_NUM/VALUE"), "3/4");
  player.TapsRow("しずかな閲覧室");
  player.TapsAndSettles("ひとりで遊ぶ");
  player.GoesBack();
  EXPECT_EQ(player.Page(), Corridor);
}

// ---- Hell and the search

TEST(Hell, TheFallenBossComesBackOneLevelHigher) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  player.Visits(Hell);
  EXPECT_EQ(CardText("NORMAL/BOSS/HP"), "100% ( Lv.1 )");
  EXPECT_EQ(CardText("NORMAL/BOSS/AP"), "AP 10");
  player.GoesAloneAndWins();
  player.Settles();

  // A plain tap instead of OpensMap(), whose settling would wait until the scene with the fallen
  // boss is over. First he appears at 0% with his old level, then he fills up as level 2.
  player.Taps("冒険マップ");
  ASSERT_TRUE(player.Sees("0% ( Lv.1 )"));
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return CardText("NORMAL/BOSS/HP") == "0% ( Lv.1 )"; }));
  player.Swipes(-CardSpacing);
  EXPECT_EQ(CentredCard()->info->id, Hell) << "no drag meanwhile";
  player.Waits(1);
  EXPECT_EQ(CardText("NORMAL/BOSS/HP"), "100% ( Lv.2 )");
  EXPECT_NE(TextOf("COLLECTION/TOTAL_TXT"), "0");
  EXPECT_EQ(TextOf("COLLECTION/CURRENT_TXT"), TextOf("COLLECTION/TOTAL_TXT"));
  // The id of the coin is read from the zone, so the present adds to the very coin this card
  // counts.
  const std::string coin = std::to_string(CentredCard()->info->fragmentId);
  ASSERT_TRUE(ReceiveAPresent(player, server, "51,1000000," + coin));
  // The million comes on top of what the victory gave. The open digits allow for fewer than 100
  // coins from that, whatever their exact number.
  EXPECT_THAT(TextOf("COLLECTION/CURRENT_TXT"), StartsWith("1,000,0"));
  player.TapsAndSettles("ギルド順位");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("ギルドに入ると"));
}

TEST(Search, SixDigitsNameThePlayerWhoseCaptainIsFought) {
  ZonesServer server;
  Explorer player(server, {});
  player.Visits(Search);
  const auto canSearchFor = [&](const std::string& digits) {
    player.TypesInto("DialogInput(Clone)", digits);
    bool can = false;
    // The dialog's texts are searched for the label of the button, and the button itself sits
    // above it in the tree. If no text reads OK, the answer stays false.
    TopDialog::EachText([&](const std::string& text, const Ref<engine::SceneObject>& label) {
      if (text == "OK") can = label->GetComponentAbove<engine::Button>()->Enabled();
    });
    return can;
  };
  // Five digits are too few. At the upper end the limit is that of a signed 32-bit number:
  // 2147483647 is accepted, one more is not.
  EXPECT_FALSE(canSearchFor("90000"));
  EXPECT_FALSE(canSearchFor("2147483648"));
  EXPECT_TRUE(canSearchFor("2147483647"));
  // The number is well formed but leads to no opponent. That comes out when he sets out, not in
  // the dialog.
  player.Agrees();
  player.TapsAndSettles("ひとりで遊ぶ");
  player.SetsOut();
  EXPECT_TRUE(player.Sees("いまは遊べません"));
  player.Agrees();

  player.Visits(Search);
  EXPECT_TRUE(canSearchFor("900002"));
  EXPECT_PICTURE("zones/search", player.Picture());
  player.Agrees();
  player.TapsAndSettles("ひとりで遊ぶ");
  player.SetsOut();
  ASSERT_TRUE(player.WaitsForTurn());
  player.Waits(1);  // the number of the first blow, which lands anywhere, fades
  EXPECT_PICTURE("zones/rival", player.Picture());
  ASSERT_TRUE(player.Wins());
  ASSERT_TRUE(player.ComesBack());
}

// ---- Rankings

TEST(Rankings, AWeeksPointsRaiseTheClass) {
  ZonesServer server;
  // Set before the player starts, and low enough that the single victory below earns the rise.
  server.Set("ranking.raiseScore", "100");
  Explorer player(server, {});
  player.Visits(Normal);
  player.PressesAndSettles("STAGE1/BUTTON1");
  player.GoesAloneAndWins();
  player.Settles();
  player.OpensMap();
  EXPECT_TRUE(IsShown("UI_D01/IMG_RANKING_UP"));
  player.PressesAndSettles("UI_D01/BTNR_RANKING");
  EXPECT_EQ(player.Page(), "AdventureRankingView | header back footer");
  EXPECT_PICTURE("zones/ranking_own", player.Picture());
  player.GoesBack(false);
  player.PressesAndSettles("UI_D01/BTNR_REWARD");
  EXPECT_PICTURE("zones/class_rewards", player.Picture());

  // The week runs out while the game stands still; the new login then brings the reward for it
  // over the map. It has to be tapped away before the cards can be swiped.
  player.Sleeps(7 * 86400);
  player.StartLoggedIn();
  player.OpensMap();
  ASSERT_TRUE(ViewController::GetInstance()->GetView("ReceiveRewardView"));
  player.Waits(4);
  player.TapsAnywhere();
  player.Waits(2);
  player.Centres(Normal);
  EXPECT_EQ(TextOf("UI_D01/TXT_RANKING_CLASS"), "RANK 6");
  // The new week starts without points, so there is no rank yet, and the panel names the line for
  // going down instead of the one for going up.
  EXPECT_EQ(TextOf("SCORE/RANK"), "-");
  EXPECT_EQ(TextOf("SCORE/LBL"), "降格ライン");
  EXPECT_TRUE(IsShown("UI_D01/IMG_RANKING_DOWN"));
  player.PressesAndSettles("UI_D01/BTNR_RANKING");
  EXPECT_PICTURE("zones/ranking_empty", player.Picture());
  player.GoesBack(false);
  player.Centres(Normal);
  player.TapsCard();
  EXPECT_EQ(player.Page(), Floors);
}

TEST(Rankings, AnEventShowsItsRanksAndRewards) {
  ZonesServer server;
  Explorer player(server, {});
  player.OpensMap();
  player.Centres(Event);
  // The reply is written by hand to put values at the limits of their display: 12.34 is shown as
  // 12.3%, a score of 1000000000 still in full, and one point more shortened with a K. It answers
  // one request, and the later ones reach the server as usual.
  server.Set("writtenReply",
             R"({"data":{"myRank":["4|1|ねこ|12.34|3000"],"top100":["1|[ff0000]あか|30.5|1000000001",)"
             R"("2|ミケ|1|1000000000","3|ポポ|0|52000","4|ねこ|12.34|3000","5|そら|2.5|800"]}})");
  server.Set("fault", "written pvp/list_rank 1");
  player.PressesAndSettles("UI_D01/BTNR_RANKING");
  EXPECT_TRUE(player.Sees("12.3%"));
  player.TapsAndSettles("トップ100");
  EXPECT_TRUE(player.Sees("1,000,000K"));
  EXPECT_TRUE(player.Sees("1,000,000,000"));
  EXPECT_PICTURE("zones/ranking_top", player.Picture());
  player.GoesBack();

  player.PressesAndSettles("UI_D01/BTNR_REWARD");
  EXPECT_EQ(TextOf("MID/POINT/TXT_POINT"), "3,000");
  // The player's 3,000 points are exactly the price of the second item, so reaching a threshold
  // counts as passing it; the third stays open.
  EXPECT_TRUE(IsShown("listItem - 1/GOT")) << "exactly reached";
  EXPECT_FALSE(IsShown("listItem - 2/GOT"));
  EXPECT_PICTURE("zones/point_rewards", player.Picture());
  player.TapsAndSettles("ランキング報酬");
  EXPECT_PICTURE("zones/rank_rewards", player.Picture());
  player.GetDrive().Drag({320, 250}, {320, 750});
  EXPECT_TRUE(player.Sees("101 -"));
  player.GoesBack();
  EXPECT_EQ(player.Page(), Map);

  // No zone has this id. The view has to say so and return to the map instead of staying open and
  // empty.
  ViewController::GetInstance()->SwitchView("AdventureRankingView", {{"zoneId", 999}});
  EXPECT_TRUE(player.Sees("ランキングはまだありません"));
  player.Agrees();
  EXPECT_EQ(player.Page(), Map);
}

TEST(Rankings, HellRanksTheGuildsOfThePlayer) {
  ZonesServer server;
  Explorer player(server, {});
  // The guilds are put into the controller directly, so that the player belongs to two of them, 7
  // and 8, without having to join.
  Guild::GuildController::GetInstance()->UpdateLocalGuilds(
      std::vector<std::string>{"7|1|おひるね団||1|1|1|ねこ|2|20", "8|1|ほんの虫||1|1|1|ルル|1|20"}, false);
  player.OpensMap();
  player.Centres(Hell);
  server.Set("writtenReply",
             R"({"data":{"guildMemberRankings":["1|7|ねこ|500","2|7|ミケ|900","3|8|ルル|70"],)"
             R"("myGuildRankings":["5|7|7|おひるね団|1400","6|7|9|となり町|1300","9|8|8|ほんの虫|70"],)"
             R"("topRankings":["1|3|さいきょう|99000"]}})");
  server.Set("fault", "written pvp/hell_rank 1");
  player.TapsAndSettles("ギルド順位");
  EXPECT_PICTURE("zones/ranking_hell", player.Picture());
  const auto first = [] { return TextOf("listItem - 0/TXT_NAME"); };
  // The order counts, as the guild and the tab are kept from tap to tap. Guild 7 lists its member
  // with 900 points first, although the reply names the one with 500 before. Choosing the other
  // guild changes nothing in the overall list, but shows when the members are opened again.
  const struct {
    const char *button, *first;
  } taps[] = {{"GuildRoot/GuildIcon3", "ミケ"},
              {"UI_D02/BTN_GuildRank", "おひるね団"},
              {"UI_D02/BTN_GuildTop", "さいきょう"},
              {"GuildRoot/GuildIcon2", "さいきょう"},
              {"UI_D02/BTN_GuildMember", "ルル"}};
  for (const auto& tap : taps) {
    player.PressesAndSettles(tap.button);
    EXPECT_EQ(first(), tap.first) << tap.button;
  }
  player.GoesBack();
  player.TapsAndSettles("討伐報酬");
  EXPECT_TRUE(player.Sees("2,000 ダメージ"));
  player.GoesBack();
  player.PressesAndSettles("UI_D01/BTNR_GACHA");
  EXPECT_THAT(player.Page(), StartsWith("GachaView"));
  player.GoesBack();
  EXPECT_EQ(player.Page(), Map);
  player.PressesAndSettles("UI_D01/BTNR_REWARD_HELL");
  EXPECT_THAT(player.Page(), StartsWith("CoinShopView"));
}

// ---- Ways back and refusals

TEST(AdventureMap, EveryButtonHasAWayBack) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  constexpr int32_t MainLine = 101, Daily = 201;
  const struct {
    int32_t zone;
    const char *button, *opens, *leadsBackTo;  // without a button, the card is tapped
  } ways[] = {{Normal, "UI_D01/BTN_MISSION", "MissionMainView", Map},
              {Boss, "UI_D01/BTNR_REWARD", "CoinShopView", "ShopMainView ShopTop | header footer"},
              {Hell, nullptr, "AdventureMapView AdventureInfoView", Map},
              {Daily, nullptr, "DailyStageView", player.Hub},
              {MainLine, "UI_D01/BTNR_RANKING", "AdventureMapView CharaStoryInventoryView", player.Hub}};
  for (const bool byKey : {true, false}) {
    for (const auto& way : ways) {
      SCOPED_TRACE(std::string(way.opens) + (byKey ? " by key" : " by button"));
      // Some ways end at the hub or in the shop, so the map may have to be opened again for the
      // next one.
      if (player.Page() != Map) player.OpensMap();
      ViewController::GetInstance()->SwitchView("AdventureMapView", {{"ZONE_ID", way.zone}});
      player.Settles();
      if (way.zone == MainLine) EXPECT_TRUE(player.Sees("キャラストーリー", 0));  // what that button opens
      way.button ? player.PressesAndSettles(way.button) : player.TapsCard();
      EXPECT_THAT(player.Page(), StartsWith(way.opens));
      // While a dialog is open the key is used in both rounds, because the button belongs to the
      // page behind it.
      player.GoesBack(byKey || !TopDialog::Text().empty());
      EXPECT_EQ(player.Page(), way.leadsBackTo);
    }
  }

  player.Visits(MainLine);
  EXPECT_EQ(player.Page(), player.Hub);
  player.OpensWorld();
  EXPECT_EQ(player.Page(), player.Selection);
  player.GoesBack();
  player.Visits(Hell);
  player.TapsAndSettles("ひとりで遊ぶ");
  player.GoesBack();
  EXPECT_EQ(player.Page(), Map);
  player.TapsAndSettles("ルームに入る");
  EXPECT_EQ(player.Page(), player.Team);
  player.GoesBack();
  EXPECT_EQ(player.Page(), Map);
  player.OpensWorldTab();
  EXPECT_EQ(player.Page(), player.Hub);
}

TEST(AdventureMap, ARefusalChangesNothingAndTrapsNobody) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  // Answers the next request to this path with the given code and then lets the following ones
  // through, so a refused step can be repeated straight away.
  const auto refuses = [&](const std::string& path, const std::string& subcode) {
    server.Set("fault", "respond:0," + subcode + " " + path + " 1");
  };
  // A check of long ago makes a new one due as the map opens. Afterwards the time is set to now,
  // so that no further check mixes with the refusals below.
  Profile().lastCheckRankingTime = CV::Timestamp(1);
  refuses("pvp/check_ranking", "802");
  player.OpensMap();
  EXPECT_EQ(player.Page(), Map) << "no change of class is celebrated";
  Profile().lastCheckRankingTime = Common::ServerTime::UnixTimestampNow();

  player.Centres(Normal);
  refuses("pvp/list_rank", "802");
  player.PressesAndSettles("UI_D01/BTNR_RANKING");
  player.Agrees();
  EXPECT_EQ(player.Page(), Map);
  player.TapsCard();
  refuses("pvp/shuffle", "801");
  player.PressesAndSettles("REFRESH/BTN_REFRESH");
  // The first OK pays for the shuffle or accepts the free one. The refusal that follows closes the
  // zone for the player, which is why he ends up at the hub.
  player.Agrees();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("このエリアは終わりました"));
  player.Agrees();
  EXPECT_EQ(player.Page(), player.Hub);

  player.Visits(Dungeon);
  refuses("dungeon/start", "803");
  player.PressesAndSettles("B_EASY/BTN_EASY");
  EXPECT_THAT(player.Page(), StartsWith("AdventureDiffView"));
  player.PressesAndSettles("B_EASY/BTN_EASY");
  refuses("dungeon/pass", "804");
  player.TapsRow("ひみつのすべり台");
  // Two dialogs in a row: the first asks for the price, the second reports the refusal. The same
  // goes for giving up below.
  player.Agrees();
  player.Agrees();
  refuses("dungeon/end", "802");
  player.TapsAndSettles("あきらめる");
  player.Agrees();
  player.Agrees();
  EXPECT_EQ(player.Page(), Corridor);
  // Neither the refused pass nor the refused end has moved the run, so it still stands on its
  // first floor.
  EXPECT_EQ(TextOf("FLOOR_NUM/VALUE"), "1/4");
  player.GoesBack(false);
  EXPECT_EQ(player.Page(), player.Hub);
  EXPECT_TRUE(player.AgreesWithServer());
}

TEST(AdventureMap, AMissingZoneLeadsBack) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  const std::pair<const char*, const char*> screens[] = {{"AdventureExploreView", player.Hub},
                                                         {"AdventureCorridorView", player.Hub},
                                                         {"AdventureDiffView", Map}};
  for (const auto& [view, leadsBackTo] : screens) {
    // The views are opened by the game state with a zone that doesn't exist. The way back differs:
    // the doors of the dungeon return to the map, the other two to the hub.
    CV::GameStateController::GetInstance()->RunState(
        IGameState::State::AdventureState,
        {{"TARGET_VIEW", std::string(view)}, {"ZONE_ID", 999}, {"ZONE_TYPE", Game::ZoneType::Normal}});
    player.Settles();
    if (!TopDialog::Text().empty()) player.GoesBack();
    EXPECT_EQ(player.Page(), leadsBackTo) << view;
  }
}

// ---- Long plays

TEST(ZonesLongPlay, RoundsOfTheMapLeaveNothingBehind) {
  ZonesServer server;
  Explorer player(server, {.phone = Blind});
  const auto round = [&] {
    player.OpensMap();
    for (const int32_t zone : {Event, Normal}) {
      ViewController::GetInstance()->SwitchView("AdventureMapView", {{"ZONE_ID", zone}});
      player.Settles();
      for (const char* button : {"UI_D01/BTNR_RANKING", "UI_D01/BTNR_REWARD"}) {
        player.PressesAndSettles(button);
        player.GoesBack();
      }
    }
    player.TapsCard();
    player.GoesBack();
    player.Visits(Dungeon);
    player.PressesAndSettles("B_EASY/BTN_EASY");
    // Ends the run, so that the next round finds the doors again and not the corridor of this one.
    player.TapsAndSettles("あきらめる");
    player.Agrees();
  };
  // One round goes ahead of the count, so that what a first visit loads and keeps isn't taken for
  // a leftover.
  round();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(1, 50); ++i) round();
  // The result of the wait is ignored on purpose; the EXPECT after it decides and can say what was
  // left.
  player.GetDrive().WaitFor([&] { return bool(leftovers.AreNone()); }, 5);  // idle motions come and go
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(ZonesLongPlay, ARestlessPlayerNeverGetsStuck) {
  ZonesServer server;
  Explorer player(server, {.gets = "1,50000,", .phone = Blind});
  int visit = 0;
  const auto enter = [&] {
    constexpr std::array Zones{Dungeon, Normal, Event, Hell, Search};
    player.OpensMap();
    // Zones and taps alternate at different lengths, 5 and 2, so ten visits enter each zone once
    // and stay on the map once: visits 0, 2, 4, 6 and 8 tap Dungeon, Event, Search, Normal and
    // Hell.
    player.Centres(Zones[static_cast<size_t>(visit++) % Zones.size()]);
    if (visit % 2 == 1) player.TapsCard();
  };
  // The button that sets out from the team is avoided, so the random steps don't end up in a
  // battle.
  RestlessPlayer restless(player.GetDrive(),
                          {.enter = enter, .avoids = {"BTN_DECISION"}, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(60, 2000)));
}

}  // namespace
