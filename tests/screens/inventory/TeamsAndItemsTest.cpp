/*
 * Plays the team editors, the hubs that lead to them and the item screens against a test server.
 * Most of it is about saving: a team is edited on a copy, leaving the editor sends it, and a fault
 * set on the server drops, refuses or delays that request, after which the profile's teams and the
 * running state are compared. A fault has to be set before the step that sends the request it is
 * meant for. Two long plays at the end look for leftovers and for a player who gets stuck.
 */
#include "app/GameControl.h"
#include "app/state/GameStateController.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "engine/widgets/InputField.h"
#include "frontend2/cards/CharaTopView.h"
#include "screens/cards/pickers/ReinforceItemInventory.h"
#include "screens/inventory/Browser.h"
#include "screens/inventory/hubs/HubStates.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Present.h"
#include "support/RestlessPlayer.h"

namespace {

using State = IGameState::State;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// What Teams() gives for a new player: the hero team with its name before the colon, then the
// tutor team without one, and a space after each. Empty teams don't appear in it.
constexpr const char* FirstTeams = "冒険隊:1,1001,1005 1001,1005,1009,1013,1017 ";
constexpr const char* LongestName = "あいうえおかきくけこ";

// The state and the screen are told apart here: a view can lie over a state that hasn't changed.
State Running() {
  return CV::GameStateController::GetInstance()->currentState()->state;
}

// Puts 1009 in the place of 1001 and stays in the editor with nothing saved. Once saved, the hero
// team reads 1,1009,1005.
void EditATeam(Browser& player) {
  player.Taps("編成");
  player.Settles(2);
  player.Touches("MEMBER1/INFO/STATUS_BG00");
  player.TapsCards({1009});
}

void Swipe(Browser& player, bool toLeft, float y) {
  // A short, quick drag over more than half of the width, which turns the page. To the left leads
  // to the next team.
  player.GetDrive().Drag({toLeft ? 500.f : 140.f, y}, {toLeft ? 140.f : 500.f, y}, 0.15);
  player.Settles();
}

TEST(Hubs, TheCharacterTopLeavesOneButtonOfTheHub) {
  TestServer server;
  Browser player(server, {}, true);
  player.Settles();
  EXPECT_PICTURE("inventory/hub", player.Picture());
  // Coming back from the sale brings up the character top over the hub. It hides HERO/BTNR_TEAM
  // and leaves HERO/BTNR_REINFORCE, which must still work and close the top on its way.
  player.Touches("HERO/BTNR_SELL");
  player.Touches("SELL/BTN_CANCEL");
  EXPECT_TRUE(CharaTopView::IsOpen());
  EXPECT_FALSE(player.Find("HERO/BTNR_TEAM"));
  EXPECT_PICTURE("inventory/hub_covered", player.Picture());
  player.Touches("HERO/BTNR_REINFORCE");
  EXPECT_EQ(player.Screen(), "ReinforceMenuView");
  EXPECT_FALSE(CharaTopView::IsOpen());

  // Starts straight in the tutors' view, by the option that is given to the state.
  player.StartLoggedIn(State::TeamMainState,
                       {{TeamMainState::DIRECT_VIEW, TeamMainState::DIRECT_VIEW_TUTOR_VIEW}});
  EXPECT_EQ(player.Screen(), "TutorInventoryView");
  player.Opens("HeroOrTutorSelectView");
  EXPECT_EQ(player.Reads("TITLE_TXT"), "売却");
  EXPECT_PICTURE("inventory/hero_or_tutor", player.Picture());
  // The same view serves two uses. Without the option it is about selling, and with mode 1 the
  // reinforce button is missing.
  player.Opens("HeroOrTutorSelectView", {{"SELECT_MODE", 1}});
  EXPECT_FALSE(player.Find("HERO/BTNR_REINFORCE"));
  player.Touches("HERO/BTNR_TEAM", 2);
  // 1001 belongs to the hero team, so the tap brings no question. 1009 stands just in the tutor
  // team, so its tap does, and selling the single copy leaves nothing to be found.
  player.TapsCards({1001});
  EXPECT_EQ(TopDialog::Text(), "");
  player.TapsCards({1009});
  player.Presses("LABEL_OK");
  EXPECT_FALSE(player.Cards().GetTutor(1009));
}

// The buttons over a hub go at once; those that they have covered belong to another page.
TEST(Hubs, NoOtherPageComesUpOnTheWayHome) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  player.StartLoggedIn();
  player.Settles();
  for (const auto& [tab, covered] :
       {std::pair("BTNR_CARACTER", "HERO/BTNR_TEAM"), {"BTNR_SHOP", "SHOP/BTNR_TICKET"}}) {
    player.Touches(tab, 2);
    // Answers take 2 seconds, so the look after 1 second falls in the middle of the change, when
    // the tab's overlay is gone and the next page isn't there yet.
    player.GetDrive().SlowServer(2);
    player.Touches("BTNR_MYPAGE", 0);
    player.Waits(1);
    EXPECT_FALSE(player.Find(covered)) << covered;
    // The server is quick again before the page is awaited, and for the next tab as well.
    player.GetDrive().SlowServer(0);
    player.Settles(3);
    EXPECT_EQ(Running(), State::MyPageMainState);
  }
}

TEST(TeamEditors, ASecondTeamIsMadeNamedAndSaved) {
  TestServer server;
  Browser player(server, {.gets = "30,1,4003 20,1,1008 20,1,1026"}, true);
  player.Touches("HERO/BTNR_TEAM");
  EXPECT_PICTURE("inventory/hero_team", player.Picture());
  // Swiping back from the first team must not lead round to the last one, or the swipe after it
  // would end on the first team instead of チーム2.
  Swipe(player, false, 500);
  Swipe(player, true, 500);
  EXPECT_EQ(player.Reads("STATS_NAME_TXT"), "チーム2");
  EXPECT_PICTURE("inventory/hero_team_empty", player.Picture());

  // The slots of an empty team are tapped by place.
  player.GetDrive().Tap({70, 373});  // the third slot
  player.Settles(2);
  player.TapsCards({1001});
  player.Touches("PARTY/BTN_DECISION");
  // The decision is refused as long as members are missing, and the editor stays open with 1001 in
  // its slot.
  EXPECT_THAT(TopDialog::Text(), HasSubstr("メンバーが足りない"));
  player.Presses("LABEL_OK");
  player.Touches("BTN_CHOICE");
  player.GoesBack();
  EXPECT_EQ(Running(), State::EditMixTeamState) << "nothing is saved half edited";
  player.Touches("BTN_CHOICE");
  // The footer would change the state without passing through the editor's back button, so it has
  // to be held up in the same way.
  player.Touches("BTNR_MYPAGE");
  EXPECT_EQ(Running(), State::EditMixTeamState) << "nor by the footer";
  player.Presses("LABEL_OK");

  player.TapsCards({1, 2});
  EXPECT_THAT(player.Numbered(), ElementsAre(2));
  player.Touches("BTN_SWITCH_SELECTED_G00");
  EXPECT_THAT(player.Disabled(), ElementsAre(1026)) << "of the group of 1001";
  player.TapsCards({1008});
  EXPECT_PICTURE("inventory/team_picker", player.Picture());
  player.Touches("BTN_Confirm");

  player.Touches("STATS_NAME_TXT");
  // The text is set in the field directly, and the dialog takes it over when OK is pressed.
  player.Find("DialogInput(Clone)")->GetComponent<engine::InputField>()->SetValue(LongestName);
  player.Presses("LABEL_OK");
  EXPECT_EQ(player.Reads("STATS_HP_VALUE_TXT"),
            (player.Cards().GetHero(2)->hp() + player.Cards().GetTutor(1008)->hp() + 525).ToString());
  EXPECT_PICTURE("inventory/hero_team_named", player.Picture());
  // Dropping the first save shows that the repeat carries the whole edit, name and members
  // together.
  server.Set("fault", "drop user/save_hero_team 1");
  player.Touches("PARTY/BTN_DECISION");
  player.Taps("もう一度");
  player.Settles(2);
  EXPECT_EQ(Running(), State::TeamMainState);
  // 1008 stands before 1001 although it was chosen later, because 1001 went into the third slot at
  // the start and keeps it.
  EXPECT_THAT(player.Teams(), HasSubstr(std::string(LongestName) + ":2,1008,1001"));
  // Counted from 0, so this is the second team: the one that was being edited is now the current
  // one.
  EXPECT_EQ(LocalPlayer::Profile().currentTeamIndex(), 1);
  player.ExpectsTheSameAfterARestart();
}

TEST(TeamEditors, TheChosenTeamFights) {
  TestServer server;
  // Two teams are set up, separated by the bar. The second has hero 2, 1008 and an empty slot
  // written as 0.
  Adventurer player(server, {.gets = "30,1,4003 20,1,1008",
                             .levels = "1008:30",
                             .user = {{"heroTeamList", "1,1001,1005|2,1008,0"}},
                             .state = State::EditMixTeamState,
                             .phone = {.draws = false}});
  player.Waits(1);
  player.GetDrive().Tap("TAB_BTN_1");
  player.Taps("決定");
  player.Waits(2);
  // The new login reads the choice from the server, so the battle can't be living on what the game
  // still remembers.
  player.Taps("ホーム");  // which logs in again
  player.Waits(2);
  player.Enters(1011);
  ASSERT_TRUE(player.WaitsForTurn());
  const auto& members = GP::GPEnterLogic::RunningBattle()->playerTeam->players();
  // Hero 2 and 1008 fight and the empty slot brings nobody. The first team would have three.
  ASSERT_EQ(members.size(), 2u);
  // The value in battle may lie above that of the card, so it is a lower bound and not an
  // equality.
  EXPECT_GE(members[1]->atk(), Browser::Cards().GetTutor(1008)->atk());
}

TEST(TeamEditors, NoPageCoversTheWordThatTheyCannotBeSaved) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  // The ways out of the editor, each with the state in which it has to end after the player has
  // read the refusal.
  const std::pair<State, engine::Action<>> doors[] = {
      {State::TeamMainState, [&] { player.Touches("BTNR_CARACTER", 0); }},
      {State::KOVAState, [&] { player.Touches("BTNR_GACHA_", 0); }},
      {State::KOVAState,
       [&] {
         player.Touches("Header/Band/Menu");
         player.Presses("MENU_ITEMS");
       }},
  };
  player.GetDrive().SlowServer(1, "shop/list_luckydraw");  // the gacha opens when it is there
  for (const auto& [destination, leaves] : doors) {
    // Each way starts from a newly opened editor, with the saved teams, so that the same edit can
    // be made again.
    CV::GameStateController::GetInstance()->RunState(State::EditMixTeamState);
    player.Settles(2);
    player.Touches("MEMBER1/INFO/STATUS_BG00");
    player.TapsCards({1009});
    // Set last, so that the refusal meets the save that is sent by leaving.
    server.Set("fault", "respond:0,521 user/save_hero_team 1");
    leaves();
    player.Settles(2);
    // The word about the refusal is up and the state must wait for it. The change goes on after
    // OK, to the place that was asked for at first.
    EXPECT_EQ(Running(), State::EditMixTeamState);
    EXPECT_FALSE(player.Find("Buttons/TeamEdit")) << "the next screen's buttons lie over the editor";
    player.Taps("OK");
    player.Settles(2);
    EXPECT_EQ(Running(), destination);
    EXPECT_EQ(player.Teams(), FirstTeams);
  }
}

TEST(TeamEditors, GoingBackDropsTheChanges) {
  TestServer server;
  Browser player(server, {.gets = "20,1,1026"});
  player.Touches("HERO/BTNR_TEAM");
  player.Touches("MEMBER2/INFO/STATUS_BG00");
  // Slot 2 is being filled, so 1001 stays in slot 1 and blocks 1026, which is of the same group.
  EXPECT_THAT(player.Disabled(), testing::UnorderedElementsAre(1001, 1005, 1026));
  player.GoesBack();
  player.Touches("MEMBER1/INFO/STATUS_BG00");
  EXPECT_THAT(player.Disabled(), testing::UnorderedElementsAre(1001, 1005)) << "who leaves blocks nobody";
  // The cell of the card 0 empties the slot.
  player.TapsCards({0});
  EXPECT_EQ(player.Reads("MEMBER1/INFO/NAME_TXT"), "");
  player.Touches("BTN_RESET");
  player.Presses("UI_J05_47_ALL_RESET");
  EXPECT_EQ(player.Reads("STATS_NAME_TXT"), "チーム1");
  EXPECT_EQ(player.Reads("STATS_HP_VALUE_TXT"), "0");
  player.GoesBack();
  player.Presses("LABEL_OK");
  EXPECT_EQ(Running(), State::TeamMainState);
  // The reset has already changed the name for good, while the emptied slots are dropped by going
  // back. So the team has its first three cards under the new name.
  EXPECT_THAT(player.Teams(), StartsWith("チーム1:1,1001,1005 "));
}

TEST(TeamEditors, ATutorTeamIsChosenFromItsFirstSlotOn) {
  TestServer server;
  Browser player(server, {.gets = "20,1,1007 20,1,1008"}, true);
  player.StartLoggedIn(State::TutorMainState);
  player.Settles();
  EXPECT_PICTURE("inventory/tutor_hub", player.Picture());
  player.Touches("TUTOR/BTN_TEAM", 2);
  EXPECT_PICTURE("inventory/tutor_team", player.Picture());
  player.GetDrive().Tap({340, 792});  // the third slot
  player.Settles();
  // The whole tutor team is blocked, whichever slot was tapped, and the two members that also
  // fight beside the hero are part of it.
  EXPECT_THAT(player.Disabled(), ElementsAre(1001, 1005, 1009, 1013, 1017));
  player.GoesBack();

  player.Touches("BTN_Reset");
  player.Presses("LABEL_OK");
  EXPECT_PICTURE("inventory/tutor_team_empty", player.Picture());
  player.GoesBack();
  EXPECT_EQ(Running(), State::EditTutorTeamState) << "every team is empty";
  player.Presses("LABEL_OK");
  // Emptying the team in the editor hasn't touched the saved teams so far.
  EXPECT_EQ(player.Teams(), FirstTeams);

  Swipe(player, true, 792);
  EXPECT_EQ(UserTeamLogic::GetInstance()->currentEditUserTutorTeamIndex, 1);
  player.Touches("BTN_Edit");
  // Five are taken in the order of the taps, though 1001, 1005 and 1013 stood in the other tutor
  // team, which is empty by now.
  player.TapsCards({1008, 1001, 1007, 1005, 1013});
  // The slots count from 0, so Empty1 holds 1001, the second one chosen. Touching it takes the
  // card out and the later ones move up.
  player.Touches("Empty1/CardIcon(Clone)/BASE/Monster");
  EXPECT_THAT(player.Numbered(), ElementsAre(1008, 1007, 1005, 1013));
  EXPECT_PICTURE("inventory/tutor_team_picker", player.Picture());
  player.Touches("BTN_Confirm");
  // Going back saves here, unlike in the hero team's editor.
  player.GoesBack();
  EXPECT_EQ(player.Screen(), "TutorMainView");
  // The first tutor team was saved empty and is left out of the text, so the one that is seen is
  // the second, filled up with a 0.
  EXPECT_EQ(player.Teams(), "冒険隊:1,1001,1005 1008,1007,1005,1013,0 ");
  player.ExpectsTheSameAfterARestart();
}

TEST(TeamEditors, ARefusalIsToldAndLeavesTheSavedTeams) {
  TestServer server;
  Browser player(server, {});
  player.Touches("HERO/BTNR_TEAM");
  server.Set("fault", "respond:0,140 user/save_team_name 1");
  player.Touches("STATS_NAME_TXT");
  player.Find("DialogInput(Clone)")->GetComponent<engine::InputField>()->SetValue("べつの名前");
  // The refusal is set for one request. If the second tap sent the name again, that request would
  // pass and the new name would stand.
  player.PressesTwice("LABEL_OK");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("この名前や文は使えません"));
  player.Presses("LABEL_OK");
  EXPECT_EQ(player.Reads("STATS_NAME_TXT"), "冒険隊");

  player.Touches("MEMBER1/INFO/STATUS_BG00");
  player.TapsCards({1009});
  server.Set("fault", "respond:0,521 user/save_hero_team 1");
  player.Touches("PARTY/BTN_DECISION");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("保存できません"));
  // The refusal comes while the editor is on its way out, and no other change may begin until that
  // has ended.
  EXPECT_FALSE(CV::GameStateController::GetInstance()->CanChangeState(State::Any)) << "it is leaving already";
  player.Presses("LABEL_OK");
  player.Settles(2);
  EXPECT_EQ(player.Screen(), "TeamMainView");
  EXPECT_TRUE(CharaTopView::IsOpen());
  // Both the name and the members are as before, since neither request was accepted.
  EXPECT_EQ(player.Teams(), FirstTeams);
  player.Taps("編成");
  player.Settles(2);
  // The editor starts again from the saved team. It must not show the refused 1009 in the first
  // slot.
  EXPECT_EQ(player.Reads("MEMBER1/INFO/NAME_TXT"), player.Cards().GetTutor(1001)->name());
}

// As when the day or the session ends just then.
TEST(TeamEditors, ASaveThatIsNeverAnsweredLeavesTheWayFree) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  // Both answers come on the way out of the editor, and after OK the player must arrive at the
  // team page just the same.
  for (const char* refusal : {"respond:8", "respond:3"}) {
    EditATeam(player);
    server.Set("fault", refusal + std::string(" user/save_hero_team 1"));
    player.Touches("PARTY/BTN_DECISION");
    player.Presses("LABEL_OK");
    player.Settles(2);
    EXPECT_EQ(player.Screen(), "TeamMainView") << refusal;
    // Nothing of the edit is in the profile yet. It turns up after the next login, as the end of
    // the test shows.
    EXPECT_EQ(player.Teams(), FirstTeams);
  }
  player.Touches("BTNR_MYPAGE");
  EXPECT_TRUE(player.PassesLoginActions());
  player.ExpectsTheSameAfterARestart();
  EXPECT_THAT(player.Teams(), HasSubstr(":1,1009,1005 ")) << "the new day's login has made up for it";
}

// Neither the teams nor the new locks reach the server.
TEST(TeamEditors, NothingThatIsLostOnTheWayOutHoldsThePlayer) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  for (const char* teams : {"respond:8", "respond:0,521"}) {
    SCOPED_TRACE(teams);
    EditATeam(player);
    // The lock waits to be sent, which happens on the way out, after the teams.
    UserCardLogic::GetInstance()->SetFavouriteTutor(player.Cards().GetTutor(1013).get(), true);
    server.Set("fault", teams + std::string(" user/save_hero_team 1"));
    player.Touches("PARTY/BTN_DECISION");
    // Set after the decision, so that the save has met its own fault first and this one meets the
    // locks.
    server.Set("fault", "respond:8 tutor/favourite 1");
    player.Presses("LABEL_OK");
    // The two failures are told one after the other, each with its own OK. With just one press the
    // second dialog would hold the player.
    player.Presses("LABEL_OK");
    player.Settles(2);
    EXPECT_EQ(player.Screen(), "TeamMainView");
    // The lock stays in the game although the server hasn't taken it.
    EXPECT_TRUE(player.Cards().GetTutor(1013)->IsProtected()) << "and will be sent again";
  }
}

// What is asked for on the way to a page ends there, and not before the page that is left.
TEST(TeamEditors, WithoutAnyAnswerTheGachasTabLeadsToTheShop) {
  TestServer server;
  Browser player(server, {.phone = {.draws = false}});
  EditATeam(player);
  // No request is named, so the fault meets the save of the team as well as what the gacha's page
  // asks for.
  server.Set("fault", "respond:8");
  player.Touches("BTNR_GACHA_");
  player.Presses("LABEL_OK");
  player.Presses("LABEL_OK");
  player.Settles(2);
  // Without its list the gacha can't be shown, so the tab ends at the shop's main page and not
  // back in the editor.
  EXPECT_EQ(player.Screen(), "ShopMainView");
}

TEST(TeamEditors, ASaveThatFailsOnTheWayToTheTitleIsMadeUpFor) {
  ExpectError("isn't waited for");
  // The save fails in two ways: it is dropped each time, or the answer takes 100 seconds. Both
  // start with a new server and a new player.
  for (const bool isTooSlow : {false, true}) {
    SCOPED_TRACE(isTooSlow);
    TestServer server;
    Browser player(server, {.phone = {.draws = false}});
    EditATeam(player);
    server.Set("fault", isTooSlow ? "" : "drop user/save_hero_team");
    player.GetDrive().SlowServer(isTooSlow ? 100 : 0, "user/save_hero_team");
    player.Touches("PARTY/BTN_DECISION");
    if (isTooSlow) {
      // 70 seconds are less than the answer needs but enough for the game to offer another try,
      // which then waits in vain as well.
      player.Waits(70);
      player.Taps("もう一度");
      player.Waits(70);  // two dialogs are open now
    }
    player.Taps("タイトルへ");
    ASSERT_TRUE(player.Sees(Player::Notice));
    // The server has to work again before the login, since it is the login that sends the lost
    // save once more.
    server.Set("fault", "");
    player.GetDrive().SlowServer(0);
    player.TapsThroughTitle();
    ASSERT_TRUE(player.Sees("チーム編成"));
    // The edit made before the failure is back, with 1009 in the place of 1001.
    EXPECT_THAT(player.Teams(), HasSubstr("1,1009,1005"));
    player.ExpectsTheSameAfterARestart();
  }
}

TEST(TeamEditors, TheDoorOfTheWorldLeadsToTheTutorsAndALongPressToTheirPages) {
  TestServer server;
  Browser player(server, {});
  player.Touches("BTNR_ADVENTURE", 2);
  player.Taps(Common::Locale::Get("WORLD_DOOR_TEAMS"));
  player.Settles(2);
  ASSERT_EQ(player.Screen(), "TutorMainView");
  player.Touches("TUTOR/BTN_TEAM", 2);
  player.GetDrive().Press({340, 792});
  // Held long enough to open the card's details. A short tap at the same place opens the picker,
  // as further down.
  player.Waits(0.8);
  player.GetDrive().Release({340, 792});
  player.Settles(2);
  EXPECT_EQ(player.Screen(), "TutorCardView");
  player.GoesBack();
  ASSERT_EQ(player.Screen(), "TutorEditTeamView");

  // Left in the middle of a slide, the page stands in its place the next time.
  player.GetDrive().Drag({500, 792}, {140, 792}, 0.15);
  // No settling comes before this, so the page is left while it is still sliding.
  player.GoesBack();
  ASSERT_EQ(player.Screen(), "TutorMainView");
  player.Touches("TUTOR/BTN_TEAM", 2);
  // The same place must meet the third slot of the first team again. A page left standing aside
  // would put another one there.
  player.GetDrive().Tap({340, 792});
  player.Settles();
  player.TapsCards({0});
  player.GoesBack();
  // Choosing nobody takes out 1009 and the others move up, so the 0 stands at the end. A card that
  // is sold leaves its 0 in the middle instead.
  EXPECT_EQ(player.Teams(), "冒険隊:1,1001,1005 1001,1005,1013,1017,0 ");
  player.Touches("BTNR_MYPAGE", 2);
  EXPECT_EQ(Running(), State::MyPageMainState);
}

// ---- Items

int32_t Juices() {
  return Browser::Cards().GetItemAmount(Game::ItemType::ItemConsume, 5601);
}

// Gives the name of the cell that shows the item, to be used with Touches and Find. If there is
// none, the answer is a name that no touch will find, and the failure then says why.
std::string CellOf(int32_t itemId) {
  for (const auto& cell : engine::Scene::FindComponents<ItemInventoryViewUnit>())
    if (cell->unitdata.item && cell->unitdata.item->id() == itemId) return cell->Object()->Name();
  return "no cell";
}

TEST(Items, AConsumableIsUsedFromTheGridUntilStaminaIsFull) {
  TestServer server;
  Browser player(server, {.gets = "7,2,5601 7,1,5602 70,3,20 61,1,2 3,-5,"}, true);
  const int32_t stamina = LocalPlayer::Profile().currentStamina();
  player.OpensSample("ItemInventoryState");
  EXPECT_PICTURE("inventory/items", player.Picture());
  player.Touches(CellOf(5601));
  EXPECT_PICTURE("inventory/item", player.Picture());
  player.Presses("UI_C00_03");
  // Pressed twice while the server is slow: one drink may go and not two. The player had one from
  // the start and got two, hence 3 → 2.
  player.PressesTwice("UI_C00_03");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("3 → 2"));
  EXPECT_EQ(LocalPlayer::Profile().currentStamina(), stamina + 20);
  player.Presses("LABEL_OK");
  // The cell beneath the dialog has to show the new amount without the view being opened again.
  EXPECT_EQ(player.Find(CellOf(5601))->GetComponent<ItemInventoryViewUnit>()->unitdata.item->amount(), 2);

  player.Touches(CellOf(5601));
  player.Presses("UI_C00_03");
  player.Presses("UI_C00_03");
  // The first drink has filled the stamina, so the next is refused and the amount stays at 2.
  EXPECT_THAT(TopDialog::Text(), HasSubstr("満タン"));
  EXPECT_EQ(Juices(), 2);
  TopDialog::Close();
  player.Settles();
  player.GoesBack();
  EXPECT_EQ(Running(), State::TeamMainState);
  player.ExpectsTheSameAfterARestart();
  // The server has the same stamina as the game, and the refused drink hasn't changed it.
  EXPECT_EQ(LocalPlayer::Profile().currentStamina(), stamina + 20);
}

TEST(Items, ALackOfStaminaOffersDiamondsAndTheTwoDrinks) {
  TestServer server;
  Browser player(server, {.gets = "7,1,5602 7,1,3", .user = {{"currentStamina", "0"}, {"maxStamina", "60"}}},
                 true);
  // Brings up the dialog that comes when a stage costs more stamina than there is.
  auto lacks = [&] {
    GameControl::GetInstance()->DoNotEnoughStaminaAndPurchaseFlow();
    player.Settles();
  };
  lacks();
  EXPECT_THAT(TopDialog::Text(), testing::Not(HasSubstr("おべんとう")));
  EXPECT_PICTURE("inventory/stamina", player.Picture());
  player.Taps("りんごジュース");
  player.Settles();
  // The first request is dropped. After the repeat the stamina is 0 + 20 and the one drink is
  // gone, so it has worked once.
  server.Set("fault", "drop user/item_consume 1");
  player.Presses("UI_C00_03");
  player.Taps("もう一度");
  player.Settles();
  player.Presses("LABEL_OK");
  EXPECT_EQ(LocalPlayer::Profile().currentStamina(), 20);
  EXPECT_EQ(Juices(), 0);

  lacks();
  player.Taps("夢石");
  player.Settles();
  // Three dialogs follow one another, each with its own OK, and the empty text at the end shows
  // that no fourth is waiting.
  for (int dialog = 0; dialog < 3; ++dialog) player.Presses("LABEL_OK");
  EXPECT_EQ(LocalPlayer::Profile().currentStamina(), 60);
  EXPECT_EQ(TopDialog::Text(), "");
}

TEST(Items, ThePickerTakesTenRollsAndUndoesThem) {
  TestServer server;
  Browser player(server, {.gets = "70,4,2 70,7,3"}, true);
  std::string chosen;
  using Picker = ReinforceItemInventory;
  auto decide = [&](const Picker::Units& units) {
    // The picker stays open after a decision and calls back with the whole choice, so the text
    // must start empty. With nothing chosen it then stays empty.
    chosen.clear();
    for (const auto& unit : units)
      chosen += unit->unitdata.item->values() + "x" + std::to_string(unit->SelectNum()) + " ";
  };
  player.Opens("ReinforceItemInventory",
               {{"CallBack", Picker::Chosen(decide)},
                {"SelectItems", std::vector<Picker::ReinforceItem>{{6, 2, 2}, {4, 3, 1}}}});
  auto tap = [&](const std::string& object, int times) {
    for (int i = 0; i < times; ++i) player.Touches(object, 0);
    player.Touches("BTN_DECIDE");
    return chosen;
  };
  // Two of item 2 and one of item 3 are chosen from the start. Nine taps on 3 end at 7, which is
  // how many were got, and the rest do nothing.
  EXPECT_EQ(tap(CellOf(3), 9), "2x2 3x7 ");
  // 2 and 7 make 9, so the first tap brings the sum to ten and the other two add nothing.
  EXPECT_EQ(tap(CellOf(1), 3), "1x1 2x2 3x7 ");
  EXPECT_PICTURE("inventory/item_picker", player.Picture());
  EXPECT_EQ(tap("BTN_UNDO", 10), "2x1 ");
  EXPECT_EQ(tap("BTN_RESET", 1), "");

  auto picker = CV::ViewController::GetInstance()->topView().As<Picker>();
  // The guided mode is switched on by hand, and the end of the entrance is called once more so
  // that the mask comes up on the open picker.
  picker->is_tutotial = true;
  picker->OnEnterDidFinish();
  EXPECT_PICTURE("inventory/item_picker_guided", player.Picture());
  for (engine::Vector2 place : {engine::Vector2{206, 823}, {100, 813}, {100, 813}, {440, 163}})
    player.GetDrive().Tap(place);
  EXPECT_EQ(chosen, "1x1 ") << "only the holes take touches";
  // The last of the taps has ended the guide, and its mask must be gone with it.
  EXPECT_FALSE(player.Find("TutorialMask(Clone)"));
}

// ---- Long plays

TEST(InventoryLongPlay, VisitsLeaveNothingBehind) {
  TestServer server;
  Browser player(server, {.gets = Browser::Everybody(3)});
  auto visit = [&] {
    for (const char* screen :
         {"HeroSale", "SimpleTutorInventoryView", "TutorInventoryView", "ItemInventoryView", "TutorSellView",
          "EditTeamMemberPreview", "TutorTradeView", "EditTutorTeamState", "EditMixTeamState"}) {
      player.OpensSample(screen);
      player.GoesBack();
    }
  };
  visit();
  visit();  // a screen that replaces itself is there twice
  // Taken after two whole rounds, so that what is loaded once and kept isn't counted. Whatever the
  // rounds after it add is left behind.
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(1, 30); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(InventoryLongPlay, ARestlessPlayerNeverGetsStuckInTheHeroesTab) {
  TestServer server;
  Browser player(server, {.gets = Browser::Everybody(5) + " 30,4,4003 70,30,2 61,3,1",
                          .user = {{"heroExp", "5000"}, {"heroTeamList", "1,1001,1005|1,1009,1013"}}});
  for (uint32_t hero : {2, 3}) player.Cards().GetHero(hero)->SetFavouriteIcon(Game::FavouriteIcon::star);
  UserCardLogic::GetInstance()->ExitInventoryView();
  player.Settles();
  const char* const doors[] = {
      "HeroSale", "MainStageSelectView", "EditMixTeamState", "TutorLimitBreakView", "TutorMainState", ""};
  size_t visits = 0;
  auto enter = [&] {
    // Goes round through the six doors in turn, and the seventh visit starts with the first again.
    // The empty name stands for the team page with the character top.
    const std::string door = doors[visits++ % std::size(doors)];
    door.empty() ? TeamMainState::RunWithCharaTop() : player.Player::Opens(door);
  };
  Bookkeeper books(server);
  // The counter belongs to the lambda. On steps 5, 10, 15 and so on a present is received, and the
  // other steps return false before asking for one.
  auto receives = [&, steps = 0]() mutable { return ++steps % 5 == 0 && ReceiveAPresent(player, server); };
  RestlessPlayer restless(
      player.GetDrive(),
      {.seed = 19, .enter = enter, .skill = receives, .hasAims = true, .books = &books, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(180, 2000)));
  // After the play no card icon may be left in the scene. The path in the failure tells which
  // screen has kept it.
  for (const auto& icon : engine::Scene::FindComponents<CardIcon>())
    ADD_FAILURE() << "still lent: " << icon->Object()->Path();
}

}  // namespace
