// Screens that the player leaves by the header's menu, by a tab or by closing the game.
#include "app/view/ViewLogic.h"
#include "data/account/UserAccountManager.h"
#include "guild/screens/GuildMainView.h"
#include "screens/adventure/Traveller.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "server/logic/LocalPlayer.h"

using engine::Scene;
using testing::HasSubstr;
using State = IGameState::State;

namespace {

class Doors : public testing::Test {
 protected:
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
        "MissionView", "ItemListView", "CharactorView"}) {
    SCOPED_TRACE(screen);
    player.Opens(screen);
    player.Settles();
    const std::string before = Traveller::Page();
    const engine::Action<> back = *ViewLogic::BackButtonAction;
    for (bool byKey : {true, false}) {
      ASSERT_NO_FATAL_FAILURE(OpensFriends());
      EXPECT_THAT(Traveller::Page(), HasSubstr("FriendViewCanvas | header back"));
      player.GoesBack(byKey);
      EXPECT_EQ(Traveller::Page(), before);
      EXPECT_TRUE(*ViewLogic::BackButtonAction == back);
    }
  }
}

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

TEST_F(Doors, BackWaitsWhileARoomIsJoined) {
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
  EXPECT_THAT(Traveller::Page(), HasSubstr("LoadingView"));
  EXPECT_TRUE(player.Sees("に入れませんでした"));
}

TEST_F(Doors, ANameThatIsBeingTypedCountsWhenTheGameCloses) {
  player.PressesAndSettles("Header/Band/Menu");
  player.TapsAndSettles("プロフィール");
  player.TypesInto("Name", "みけ");
  player.ExitGame();
  player.StartLoggedIn();
  EXPECT_EQ(LocalPlayer::Profile().username(), "みけ");
}

}  // namespace
