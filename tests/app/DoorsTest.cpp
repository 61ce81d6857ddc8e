// Screens that the player leaves by the header's menu, by a tab or by closing the game.
#include "app/view/ViewLogic.h"
#include "data/account/UserAccountManager.h"
#include "guild/screens/GuildMainView.h"
#include "screens/adventure/Traveller.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/LocalPlayer.h"
#include "support/OnScreen.h"

using engine::Scene;
using testing::HasSubstr;
using State = IGameState::State;

namespace {

// The server is declared before the player, who refers to it, and so is made first and destroyed
// last.
class Doors : public testing::Test {
 protected:
  // A failed ASSERT_TRUE only leaves this helper, which is why the tests call it within
  // ASSERT_NO_FATAL_FAILURE.
  void OpensFriends() {
    player.PressesAndSettles("Header/Band/Menu");
    player.TapsAndSettles("フレンド");
    ASSERT_TRUE(Scene::Find("FriendViewCanvas"));
  }

  TestServer server;
  Traveller player{server, {.cleared = "1011", .phone = {.draws = false}}};
};

TEST_F(Doors, TheFriendsPageLeadsBackToWhateverItCovered) {
  for (const char* screen :
       {"MyPageMainState", "AdventureMainState", "MainStageSelectView", "TeamMainState", "GachaTopView",
        "ShopMainState", "GuildState", "EditMixTeamState", "AdventureTeamView", "AdventureExploreView",
        "MissionView", "ItemListView", "GrowthPreparationState", "CharactorView"}) {
    SCOPED_TRACE(screen);
    player.Opens(screen);
    player.Settles();
    const std::string before = Traveller::Page();
    // A copy, since the friends page sets a back action of its own. The page's text alone wouldn't
    // show that the old action has come back.
    const engine::Action<> back = *ViewLogic::BackButtonAction;
    // Going back by the key and by the header must give the same result, and the second round also
    // starts from what the first has restored.
    for (bool byKey : {true, false}) {
      ASSERT_NO_FATAL_FAILURE(OpensFriends());
      EXPECT_THAT(Traveller::Page(), HasSubstr("FriendViewCanvas | header back"));
      player.GoesBack(byKey);
      EXPECT_EQ(Traveller::Page(), before);
      EXPECT_TRUE(*ViewLogic::BackButtonAction == back);
    }
  }
}

TEST_F(Doors, AScreenWhoseListDoesntComeLeadsBack) {
  // For each list: the screen to start from, the endpoint that will fail and the steps that ask
  // for it.
  const struct {
    const char *screen, *endpoint;
    std::function<void()> open;
  } screens[] = {
      {"MyPageMainState", "friend/list",
       [this] {
         player.PressesAndSettles("Header/Band/Menu");
         player.TapsAndSettles("フレンド");
       }},
      {"OptionMainState", "friend/list", [this] { player.PressesAndSettles("BTN_FRIEND"); }},
      {"MainStageSelectView", "mainline/helper_list", [this] { player.TapsAndSettles("しずくの小道"); }}};
  for (const auto& [screen, endpoint, open] : screens)
    for (const char* fault : {"respond:8", "respond:-1", "respond:0,653"}) {
      SCOPED_TRACE(std::string(screen) + " " + fault);
      player.Opens(screen);
      player.Settles();
      const std::string before = Traveller::Page();
      // Set once the screen has settled, so that the fault meets the list and not the screen's own
      // requests. The first one reads "respond:8 friend/list 1".
      server.Set("fault", std::string(fault) + " " + endpoint + " 1");
      open();
      // Where a fault brings up a dialog, OK closes it; where it brings none, the page must be the
      // old one without help.
      if (!TopDialog::Text().empty()) player.TapsAndSettles("OK");
      EXPECT_EQ(Traveller::Page(), before);
    }
}

TEST_F(Doors, TheTabsWorkOnTheFriendsPageOverACardsDetails) {
  player.Opens("CharactorView");
  player.Settles();
  ASSERT_NO_FATAL_FAILURE(OpensFriends());
  player.PressesAndSettles("BTNR_SHOP");
  EXPECT_THAT(Traveller::Page(), HasSubstr("ShopTop"));
}

TEST_F(Doors, BackFromACaptainsLevelUpLeadsToHisTeamAndOnFromThere) {
  player.OpensWorldTab();
  player.OpensWorld();
  player.TapsAndSettles("しずくの小道");
  player.PicksSupportCard();
  const std::string team = Traveller::Page();
  for (bool byKey : {true, false}) {
    // Looked up anew in each round, as the way back may have built the team's page again. The
    // point has to be one where a touch reaches the picture.
    const auto captain =
        engine::TouchReceiver::PointOn(*OnScreen::Find("MEMBER0/INFO/FRAME_00/CardIcon(Clone)/BASE/Monster"));
    ASSERT_TRUE(captain);
    player.GetDrive().Press(*captain);
    // The finger stays down for 0.6 seconds: it is the long press that opens the captain's card,
    // with its button for the level.
    player.Waits(0.6);
    player.GetDrive().Release(*captain);
    player.Settles();
    player.PressesAndSettles("Card/Buttons/Level");
    EXPECT_THAT(Traveller::Page(), HasSubstr("HeroReinforceView"));
    player.GoesBack(byKey);
    EXPECT_EQ(Traveller::Page(), team);
  }
  // After both rounds, one more step back must lead to the selection and not to the level-up
  // again.
  player.GoesBack();
  EXPECT_EQ(Traveller::Page(), Traveller::Selection);
}

// The names of the sprites in the background's view, joined to one text that can be compared.
std::string Background() {
  std::string pictures;
  for (const auto& sprite : CV::ViewController::GetInstance()
                                ->GetView("BackgroundView")
                                ->Object()
                                ->GetComponentsBelow<engine::SpriteWidget>())
    pictures += sprite->SpriteName() + " ";
  return pictures;
}

TEST_F(Doors, ATabLeadsOutOfTheFriendsPageAndEachScreenHasItsOwnBackground) {
  // The keys are pointers, ordered and compared by address. That is enough for from != to below,
  // as both come from this map; the comparison with a name needs a std::string.
  std::map<const char*, std::string> shown;
  const auto open = [&](const char* tab) {
    player.PressesAndSettles(tab);
    return Traveller::Page() + " " + Background();
  };
  for (const char* tab : {"BTNR_MYPAGE", "BTNR_ADVENTURE", "BTNR_CARACTER", "BTNR_GACHA_", "BTNR_SHOP"})
    shown[tab] = open(tab);
  for (const auto& [from, page] : shown)
    for (const auto& [to, next] : shown) {
      // From home the way leads to all five tabs, from the other four just back to the same tab:
      // nine rounds instead of 25.
      if (from != to && from != std::string("BTNR_MYPAGE")) continue;
      SCOPED_TRACE(from + std::string(" to ") + to);
      EXPECT_EQ(open(from), page);
      const std::string background = Background();
      ASSERT_NO_FATAL_FAILURE(OpensFriends());
      // The friends page lies over the screen and must leave its background alone.
      EXPECT_EQ(Background(), background);
      EXPECT_EQ(open(to), next);
    }
}

TEST_F(Doors, TheGuideOfAHubIsThereAfterAnyWayOutOfTheShop) {
  // The height tells whether the guide stands in her place, which her mere presence wouldn't;
  // "nobody" means that she wasn't found.
  const auto guide = [] {
    const auto girl = OnScreen::Find("TeamMainView/HelperView/HELP_INFO");
    return girl ? std::to_string(girl->LocalPosition().y) : "nobody";
  };
  player.Opens("TeamMainState");
  player.Settles();
  const std::string place = guide();
  ASSERT_NE(place, "nobody");
  player.PressesAndSettles("BTNR_MYPAGE");
  player.PressesAndSettles("BTNR_SHOP");
  ASSERT_NO_FATAL_FAILURE(OpensFriends());
  // The first round leaves by the home tab from the friends page over the shop, the second goes
  // straight from the shop to the hub.
  for (const char* tab : {"BTNR_MYPAGE", "BTNR_SHOP"}) {
    player.PressesAndSettles(tab);
    player.Opens("TeamMainState");
    player.Settles();
    EXPECT_EQ(guide(), place) << tab;
  }
}

// The hall is left through the friends page and entered again. It must then show the same page and
// have its inner screen once more.
TEST_F(Doors, TheGuildHallOpensItsListEachTime) {
  player.Opens("GuildState");
  player.Settles();
  const std::string hall = Traveller::Page();
  ASSERT_NO_FATAL_FAILURE(OpensFriends());
  player.TapsAndSettles("ホーム");
  player.Opens("GuildState");
  player.Settles();
  EXPECT_EQ(Traveller::Page(), hall);
  EXPECT_TRUE(GuildMainView::SubScreen());
}

TEST_F(Doors, BackAndTheHeaderWaitWhileARoomIsJoined) {
  // The relay swallows what this player sends, so joining hangs and there is time to try the ways
  // out.
  server.Set("relay fault " + UserAccountManager::GetInstance()->localAccount()->uid, "swallow");
  CV::ViewController::GetInstance()->SwitchView(
      "AdventureTeamView",
      {{"Flow", AdventureTeamView::Flow::MPJoinRoomExternal}, {"Password", std::string("ABCD12")}});
  player.Settles();
  player.GetDrive().Tap("PARTY/BTN_DECISION");
  player.Waits(1);
  ASSERT_THAT(Traveller::Page(), HasSubstr("LoadingView"));
  player.GetDrive().PressKey(engine::Key::Back);
  player.Waits(1);
  for (const char* door : {"Menu", "Presents"}) {
    player.GetDrive().Tap(std::string("Header/Band/") + door);
    player.Waits(1);
    EXPECT_EQ(TopDialog::Text(), "") << "the way into the room is no place to leave it";
  }
  EXPECT_THAT(Traveller::Page(), HasSubstr("LoadingView"));
  // The wait ends with the message that the room couldn't be entered, so the player isn't stuck in
  // it.
  EXPECT_TRUE(player.Sees("に入れませんでした"));
}

TEST_F(Doors, ANameThatIsBeingTypedCountsWhenTheGameCloses) {
  player.PressesAndSettles("Header/Band/Menu");
  player.TapsAndSettles("プロフィール");
  player.TypesInto("Name", "みけ");
  // The game closes right after the typing, with no button pressed in between. The name is then
  // read from the server's side, after a new start.
  player.ExitGame();
  player.StartLoggedIn();
  EXPECT_EQ(LocalPlayer::Profile().username(), "みけ");
}

}  // namespace
