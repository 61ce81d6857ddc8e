// Teams, cards and locks stay the player's, whichever way he takes out of a screen.
#include "app/ApplicationControl.h"
#include "app/state/GameStateController.h"
#include "frontend2/cards/CharactorView.h"
#include "frontend2/items/PresentIcon.h"
#include "screens/adventure/Traveller.h"
#include "screens/inventory/Browser.h"
#include "screens/inventory/grids/TutorInventoryView.h"
#include "server/API.h"
#include "server/logic/UserTeamLogic.h"

namespace {

using State = IGameState::State;
using testing::Contains;
using testing::HasSubstr;
using testing::StartsWith;

// The first team as a new player has it: its name, hero 1 with tutors 1001 and 1005, then the five
// tutors. The last space belongs to it, as the whole string is compared.
constexpr const char* FirstTeams = "冒険隊:1,1001,1005 1001,1005,1009,1013,1017 ";

State Running() {
  return CV::GameStateController::GetInstance()->currentState()->state;
}

// Gives a touch time to take effect before waiting for calm, which could otherwise be found before
// anything has begun.
void Settle(Player& player) {
  player.Waits(1.2);
  EXPECT_TRUE(player.WaitsForCalm());
}

// Held long enough to count as a long press, which opens a card's details instead of choosing it.
void Hold(Player& player, engine::Vector2 place) {
  player.GetDrive().Press(place);
  player.Waits(0.6);
  player.GetDrive().Release(place);
  Settle(player);
}

// A missing object is reported but doesn't stop the test; the place is then the origin.
engine::Vector2 PlaceOf(const std::string& pathEnd) {
  auto object = OnScreen::Find(pathEnd);
  if (!object) ADD_FAILURE() << "nothing at " << pathEnd;
  return object ? Browser::PlaceOf(*object) : engine::Vector2();
}

// Looks among the cells there are now, some of which may hold no card, and settles after the tap.
// It doesn't scroll, so the card must have a cell.
void TapCard(Player& player, uint32_t id) {
  for (const auto& cell : Browser::Cells())
    if (cell->unitdata.card && cell->unitdata.card->id() == id) {
      player.GetDrive().Tap(Browser::PlaceOf(*cell->Object()));
      return Settle(player);
    }
  ADD_FAILURE() << "no cell shows " << id;
}

// Takes the first present from the header, whatever screen is open, and closes the dialogs that
// follow one by one until none is left. There has to be a present, since at(0) throws on an empty
// list.
void ReceiveAPresent(Player& player) {
  player.GetDrive().Tap("Header/Band/Presents");
  Settle(player);
  auto place = engine::TouchReceiver::PointOn(
      *engine::Scene::FindComponents<PresentIcon>().at(0)->receiveButton->Object());
  ASSERT_TRUE(place);
  player.GetDrive().Tap(*place);
  Settle(player);
  while (!TopDialog::Text().empty()) {
    player.GetDrive().PressKey(engine::Key::Back);
    Settle(player);
  }
}

// ---- Teams

TEST(AnyDoor, AConfirmationLeavesNoEditToTheNextEditor) {
  TestServer server;
  Traveller player(server,
                   {.cleared = "1011", .state = State::AdventureMainState, .phone = {.draws = false}});
  auto chooseInMenu = [&](const char* entry) {
    player.PressesAndSettles("Header/Band/Menu");
    TopDialog::Press(player.GetDrive(), entry);
    player.Settles();
  };
  // Three ways out of the team page before a stage. Each may leave an edit behind that was begun
  // there, which the editor opened afterwards must not take up.
  const std::pair<const char*, engine::Action<>> doors[] = {
      {"a member's details",
       [&] {
         Hold(player, PlaceOf("TEAM/MEMBER1/INFO/FRAME_00"));
         player.PressesAndSettles("Card/Buttons/Level");
       }},
      {"the items", [&] { chooseInMenu("MENU_ITEMS"); }},
      {"the friends", [&] { chooseInMenu("MENU_FRIENDS"); }},
  };
  for (const auto& [name, leaves] : doors) {
    SCOPED_TRACE(name);
    // Each door starts from a new login, but the server and its teams stay the same.
    player.StartLoggedIn(State::AdventureMainState);
    player.Settles();
    player.OpensWorld();
    player.TapsAndSettles("しずくの小道");
    player.PicksSupportCard();
    ASSERT_EQ(player.Page(), player.Team);
    leaves();
    player.PressesAndSettles("BTNR_MYPAGE");
    EXPECT_EQ(Running(), State::MyPageMainState);

    player.PressesAndSettles("BTNR_CARACTER");
    player.TapsAndSettles("編成");
    Settle(player);
    // The new member must differ from the present one, or there would be nothing to save. Over the
    // three doors the slot goes from 1001 to 1009, to 1013 and back to 1009.
    uint32_t member = LocalPlayer::Profile().teams()[0]->GetCardUidAtIndex(1),
             next = member == 1009 ? 1013 : 1009;
    player.PressesAndSettles("MEMBER1/INFO/STATUS_BG00");
    TapCard(player, next);
    player.PressesAndSettles("PARTY/BTN_DECISION");
    EXPECT_THAT(Browser::Teams(), StartsWith("冒険隊:1," + std::to_string(next) + ",1005 "));
  }
}

TEST(AnyDoor, TheEditorOpensAtTheEmptyTeamWhosePlusWasTapped) {
  TestServer server;
  Traveller player(server,
                   {.cleared = "1011", .state = State::AdventureMainState, .phone = {.draws = false}});
  player.Settles();
  player.OpensWorld();
  player.TapsAndSettles("しずくの小道");
  player.PicksSupportCard();
  // Tabs count from 0, so this is the third team, the one that the editor names.
  player.PressesAndSettles("TAB_BTN_2");
  player.PressesAndSettles("MEMBER0/INFO/STATUS_BG00");
  EXPECT_EQ(Browser::Reads("STATS_NAME_TXT"), "チーム3");
  player.GoesBack();
  EXPECT_EQ(player.Page(), player.Team);
}

TEST(AnyDoor, GoingOnFromADetailAsksOrRefusesAsBackDoes) {
  TestServer server;
  Browser player(server, {});
  // Opens the details of a card that isn't in the edited team and goes on from there by one of
  // their buttons.
  auto goOn = [&](const char* button) {
    Hold(player, player.PlaceOfCard(1013));
    player.Touches(std::string("Card/Buttons/") + button);
  };
  player.Touches("HERO/BTNR_TEAM");
  player.Touches("MEMBER1/INFO/STATUS_BG00");
  // Makes an unsaved change, without which the buttons below would have nothing to ask about.
  player.TapsCards({1009});
  player.Touches("BTN_CHOICE");
  player.Touches("BTN_SWITCH_SELECTED_G00");
  for (const char* button : {"Level", "Limit", "Skill", "Sell"}) {
    goOn(button);
    EXPECT_THAT(TopDialog::Text(), HasSubstr(Common::Locale::Get("TEAM_EDIT_CANCE_CONFIRM"))) << button;
    // Cancelling keeps both the details and the edit, so the next button finds the same situation.
    player.Presses("LABEL_CANCEL");
    player.GoesBack();
    EXPECT_EQ(Running(), State::EditMixTeamState);
  }
  // Agreeing drops the change: the teams are as they were at first.
  goOn("Level");
  player.Presses("LABEL_OK");
  player.Settles(2);
  EXPECT_EQ(player.Screen(), "TutorReinforceView");
  EXPECT_EQ(Running(), State::TeamMainState);
  EXPECT_EQ(player.Teams(), FirstTeams);

  player.StartLoggedIn(State::EditMixTeamState);
  player.Settles(2);
  // Opened directly, since this time the editor must stay unchanged.
  CardCanvasView::Open<CharactorView>()->HeroSeting(player.Cards().GetHero(1), false);
  player.Settles();
  player.Touches("Card/Buttons/Level", 2);
  EXPECT_EQ(player.Screen(), "HeroReinforceView") << "nothing has changed, so nothing is asked";
  player.GoesBack();
  EXPECT_EQ(player.Screen(), "TeamMainView");

  player.StartLoggedIn(State::EditTutorTeamState);
  player.Settles(2);
  // Emptied, the team can't be saved, so going on is refused outright and the dialog offers no way
  // to leave. The menu has to refuse as well.
  player.Touches("BTN_Reset");
  player.Presses("LABEL_OK");
  player.Touches("BTN_Edit");
  goOn("Sell");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("メンバーが足りない"));
  player.Presses("LABEL_OK");
  player.GoesBack();
  player.Touches("Header/Band/Menu");
  player.Presses("MENU_ITEMS");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("メンバーが足りない")) << "nor by the menu";
  player.Presses("LABEL_OK");
  EXPECT_EQ(Running(), State::EditTutorTeamState);
  EXPECT_EQ(player.Teams(), FirstTeams);
}

// An edit is open and its team emptied when a failed request forces the player to the title. The
// way there must not save that team.
TEST(AnyDoor, AnErrorThatLeadsToTheTitleSavesNoBrokenTeam) {
  TestServer server;
  Browser player(server, {});
  for (State editor : {State::EditMixTeamState, State::EditTutorTeamState}) {
    player.StartLoggedIn(editor);
    player.Settles(2);
    UserTeamLogic& teams = *UserTeamLogic::GetInstance();
    // Each editor has its own method for changing a member, so the pointer picks the one that
    // fits.
    const auto change = editor == State::EditMixTeamState ? &UserTeamLogic::ChangeEditHeroTeamMember
                                                          : &UserTeamLogic::ChangeEditTutorTeamMember;
    for (int32_t slot = 0; slot < 5; ++slot) (teams.*change)(0, slot);
    // The final 1 lets the fault happen once. Renaming the team is just a request that runs into
    // it while the edit is open.
    server.Set("fault", "drop user/save_team_name 1");
    teams.ChangeTeamName(0, "冒険隊", {});
    player.Taps("タイトルへ");
    EXPECT_TRUE(player.Sees(Player::Notice));
    // The new start reads the teams from the server, where a broken one would have arrived.
    player.KillGame();
    player.StartLoggedIn();
    EXPECT_EQ(player.Teams(), FirstTeams);
  }
}

// ---- Cards and locks

TEST(AnyDoor, APresentLeavesALockedHeroLocked) {
  TestServer server;
  Browser player(server, {.gets = "30,2,4003"});
  // The lock is set before the present comes, whose arrival must not bring hero 2 back as he was
  // before.
  player.Cards().GetHero(2)->SetFavouriteIcon(Game::FavouriteIcon::star);
  player.OpensSample("HeroSale");
  ReceiveAPresent(player);
  // Hero 1 is barred because he is in the team, 2 because he is locked.
  EXPECT_THAT(player.Disabled(), testing::UnorderedElementsAre(1, 2));
  // The tap on 2 must have no effect, so the sale takes 3 alone.
  player.TapsCards({2, 3});
  player.Touches("BTN_Confirm");
  player.Presses("LABEL_OK");
  EXPECT_TRUE(player.Cards().GetHero(2));
  EXPECT_FALSE(player.Cards().GetHero(3));
  player.ExpectsTheSameAfterARestart();
  EXPECT_TRUE(player.Cards().GetHero(2)->IsProtected());
}

TEST(AnyDoor, AHeroWhoIsRenamedInTheDetailsIsCalledSoInTheTeamBeneath) {
  TestServer server;
  Browser player(server, {});
  player.Touches("HERO/BTNR_TEAM");
  // The details lie over the team, which isn't opened again after they close, so it has to take up
  // the new name by itself.
  Hold(player, PlaceOf("TEAM/MEMBER0/INFO/FRAME_00"));
  player.TypesInto("Card/Name", "こむぎ");
  player.Touches("Card/Close");
  EXPECT_EQ(player.Reads("MEMBER0/INFO/NAME_TXT"), "こむぎ");
}

TEST(AnyDoor, ABookFromThePresentsBreaksALimitAtOnce) {
  TestServer server;
  // Without the first mails the present sent below is the only one, and ReceiveAPresent takes the
  // first it finds. It is set before the player is made, who would get them otherwise.
  server.Set("newPlayer.mails", "0");
  Browser player(server, {.gets = "20,1,1004", .levels = "1004:60"});
  player.OpensFor("TutorLimitBreakView", 1004);
  EXPECT_EQ(player.Reads("USE_ITEM_TXT"), "0/1");
  // Sent while the limit break view is open. Its count has to go from 0/1 to 1/1 without the view
  // being left.
  server.Set("mail " + LocalPlayer::Profile().uid, "61,1,7");
  ReceiveAPresent(player);
  EXPECT_EQ(player.Reads("USE_ITEM_TXT"), "1/1");
  player.Touches("BTN_DECIDE");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("限界突破しますか"));
}

// Goes through three things that can lie beneath the details: the result of a limit break, the
// team before a stage and a plain screen. The lock has to reach the server from each.
TEST(AnyDoor, ALockIsSavedWhateverLiesBeneathTheDetails) {
  TestServer server;
  Browser player(server, {.gets = "61,9,2 61,9,1"});
  player.OpensFor("TutorLimitBreakView", 1009);
  player.Touches("BTN_DECIDE");
  player.Presses("LABEL_OK");
  player.Settles(2);
  player.Touches("Card/Lock");
  player.Touches("Card/Buttons/Level");
  player.Touches("BTNR_MYPAGE", 2);
  // Checked twice, first on the phone and then after a login, which shows what the server has.
  EXPECT_TRUE(player.Cards().GetTutor(1009)->IsProtected());
  player.StartLoggedIn();
  EXPECT_TRUE(player.Cards().GetTutor(1009)->IsProtected());

  player.Opens("AdventureTeamView");
  Hold(player, PlaceOf("TEAM/MEMBER1/INFO/FRAME_00"));
  player.Touches("Card/Lock");
  player.Touches("Card/Buttons/Level");
  player.Touches("BTNR_MYPAGE", 2);
  player.StartLoggedIn(State::EditMixTeamState);
  player.Settles(2);
  EXPECT_TRUE(player.Cards().GetTutor(1001)->IsProtected());
  // The mark hangs on the card's icon within the member, so its presence tells whether the team
  // shows the lock.
  auto isMarked = [&](const char* member) {
    return bool(player.Find(member + std::string("/INFO/FRAME_00/CardIcon(Clone)/LABEL/Favourite")));
  };
  EXPECT_TRUE(isMarked("MEMBER1"));
  // Member 2 is 1005, who is not locked until the loop below.
  EXPECT_FALSE(isMarked("MEMBER2"));

  // The button switches the lock, so the order matters: the first round locks 1005 and the second,
  // with the friends over the details, unlocks it again. Hence the expected value is !areCovered.
  for (const bool areCovered : {false, true}) {
    CardCanvasView::Open<CharactorView>()->TutorSeting(player.Cards().GetTutor(1005), false);
    player.Settles();
    player.Touches("Card/Lock");
    if (areCovered) {
      player.Touches("Header/Band/Menu");
      player.Taps("フレンド");
      player.Settles(2);
    }
    // The game ends with the details still open, so closing them can't be what saves the lock.
    player.ExitGame();
    player.StartLoggedIn();
    EXPECT_EQ(player.Cards().GetTutor(1005)->IsProtected(), !areCovered) << "closed over the details";
  }
}

TEST(AnyDoor, TheClosingGameSendsALockBehindWhatIsUnderWay) {
  TestServer server;
  Browser player(server, {});
  CardCanvasView::Open<CharactorView>()->TutorSeting(player.Cards().GetTutor(1005), false);
  player.Settles();
  player.Touches("Card/Lock");
  // The journal begins after the tap on the lock, so an entry for it must have been made on the
  // way out.
  server.Set("journal", "1");
  // Slows down the one request that is under way when the game closes. The lock has to wait its
  // turn behind it and still be sent.
  server.Set("fault", "wait:500 mission/list 1");
  API::MissionList();
  ApplicationControl::GetInstance()->OnQuit();
  EXPECT_THAT(server.Ask("journal " + LocalPlayer::Profile().uid, ""), HasSubstr("v2/tutor/favourite"));
}

TEST(AnyDoor, ALockThatTheServerHasNotTakenIsSentAgain) {
  TestServer server;
  Browser player(server, {});
  CardCanvasView::Open<CharactorView>()->TutorSeting(player.Cards().GetTutor(1009), false);
  player.Settles();
  // The server turns the lock down once. The error is confirmed, and going home has to send the
  // lock a second time.
  server.Set("fault", "respond:8 v2/tutor/favourite 1");
  player.Touches("Card/Lock");
  player.GoesBack();
  player.Presses("LABEL_OK");
  player.Touches("BTNR_MYPAGE", 2);
  // Killed before the new login, so the lock seen there can't come from memory.
  player.KillGame();
  player.StartLoggedIn();
  EXPECT_TRUE(player.Cards().GetTutor(1009)->IsProtected());
}

TEST(AnyDoor, ALockThatCannotBeSavedHoldsUpNobodyWhoGoesToTheTitle) {
  TestServer server;
  Browser player(server, {});
  player.OpensSample("TutorInventoryView");
  CardCanvasView::Open<CharactorView>()->TutorSeting(player.Cards().GetTutor(1009), false);
  player.Settles();
  // Without a count at the end the fault lasts until it is cleared, so trying again would never
  // succeed. The way to the title must therefore not wait for the lock.
  server.Set("fault", "drop v2/tutor/favourite");
  player.Touches("Card/Lock");
  player.GoesBack();
  player.Taps("タイトルへ");
  EXPECT_TRUE(player.Sees(Player::Notice)) << TopDialog::Text();
  // Cleared before he logs in again, so that the lock, which the phone must have kept, can get
  // through.
  server.Set("fault", "");
  player.TapsThroughTitle();
  EXPECT_TRUE(player.PassesLoginActions());
  player.KillGame();
  player.StartLoggedIn();
  // The lock was delayed and not lost: after a further start the server has it.
  EXPECT_TRUE(player.Cards().GetTutor(1009)->IsProtected());
}

}  // namespace
