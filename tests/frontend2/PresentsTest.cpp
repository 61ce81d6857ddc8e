// The present box and the mail box, and the list of items.
#include <gmock/gmock.h>

#include "data/game/Content.h"
#include "engine/canvas/CanvasScroll.h"
#include "engine/scene/Scene.h"
#include "frontend2/header/HeaderManager.h"
#include "frontend2/items/ItemListView.h"
#include "frontend2/items/PresentIcon.h"
#include "screens/cards/CardScreens.h"
#include "screens/inventory/grids/HeroInventoryViewUnit.h"
#include "server/logic/LocalPlayer.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/ShortcutExtensions.h"

using engine::Scene;
using LocalPlayer::Profile;
using testing::HasSubstr;

namespace {

constexpr const char* PresentButton = "Header/Band/Presents";

// Counts the rows present in the scene, so it is meaningful only while the box is open.
size_t RowCount() {
  return Scene::FindComponents<PresentIcon>().size();
}

// Waits for the counter, which appears once the list has arrived, and then for the opening
// animation, so that taps reach the rows. A failed ASSERT ends only this helper.
void OpenBox(Player& player) {
  player.GetDrive().Tap(PresentButton);
  ASSERT_TRUE(player.Sees(" / 200"));
  player.Waits(1.2);
}

// The button of the row that names the reward.
void Receive(Player& player, const std::string& reward) {
  // Takes the first row whose name contains the text, so a short name such as "コイン" will do, but
  // it must not fit an earlier row.
  for (const auto& row : Scene::FindComponents<PresentIcon>()) {
    if (row->itemName->Text().find(reward) == std::string::npos) continue;
    auto place = engine::TouchReceiver::PointOn(*row->receiveButton->Object());
    ASSERT_TRUE(place) << reward;
    player.GetDrive().Tap(*place);
    return player.Waits(1.2);
  }
  FAIL() << "no row of " << reward;
}

void Press(Player& player, const std::string& button) {
  TopDialog::Press(player.GetDrive(), button);
  player.Waits(1.2);
}

// Rewards are separated by blanks, each as type, amount and id: "20,1,1003" is one of card 1003,
// and "1,50," is 50 coins, which need no id. The profile supplies the address, so a player has to
// be logged in first.
void SendMails(TestServer& server, const std::string& rewards) {
  server.Set("mail " + Profile().uid, rewards);
}

// As when the master of a room begins the battle meanwhile.
TEST(PresentBox, NothingOpensOnceTheHeaderHasGone) {
  TestServer server;
  // Tests that compare no pictures turn the drawing off.
  Player player(server, {.phone = {.draws = false}});
  const int32_t coins = Profile().coins();
  // The first round loses the header while the list is on its way, the second while the rewards
  // are.
  for (bool receives : {false, true}) {
    if (receives) {
      OpenBox(player);
      Press(player, "D_PRESENTBOX_BUTTON_PRESENT");
    }
    // Slowed only now, so that opening the box is quick and just the request in question hangs.
    player.GetDrive().SlowServer(5);
    if (receives)
      Press(player, "LABEL_OK");
    else
      player.GetDrive().Tap(PresentButton);
    HeaderManager::Instance()->HideHeader();
    KOVA_Manager::ClearPage();
    player.GetDrive().SlowServer(0);
    // Longer than the delay of 5, so the late reply has come and had its chance to open something.
    player.Waits(6);
    EXPECT_EQ(TopDialog::Text(), "") << receives;
    HeaderManager::Instance()->ShowHeader();
  }
  EXPECT_EQ(Profile().coins(), coins + 3000) << "he has them all the same";
}

TEST(PresentBox, ANewPlayerReceivesOneAndThenAll) {
  TestServer server;
  // Starting from no diamonds at all makes the 60 at the end exact: 50 taken singly and 10 with
  // the rest.
  Player player(server, {.user = {{"diamond", "0"}, {"freeDiamond", "0"}}});
  const int32_t coins = Profile().coins();
  OpenBox(player);
  EXPECT_PICTURE("presents/box", player.Picture());
  Receive(player, "夢石 x 50");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("夢石 x 50\nを受け取りました"));
  EXPECT_EQ(RowCount(), 5);
  Press(player, "LABEL_OK");
  EXPECT_TRUE(player.Sees("5 / 200", 0));

  // Arrives while the box is open and is not among its rows, yet receiving all includes it: 3000 +
  // 50 = 3050 coins.
  SendMails(server, "1,50,");
  Press(player, "D_PRESENTBOX_BUTTON_PRESENT");
  Press(player, "LABEL_OK");
  EXPECT_THAT(TopDialog::Text(),
              testing::AllOf(HasSubstr("1件は、スタミナがいっぱいで"), HasSubstr("\nコイン×3050\n")));
  EXPECT_PICTURE("presents/all", player.Picture());
  Press(player, "LABEL_OK");
  EXPECT_EQ(RowCount(), 1) << "the stamina has to wait";

  // Stamina that is full blocks this mail singly too; it stays in the box and is not used up.
  Receive(player, "スタミナ");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("スタミナがいっぱいなので、\nいまは受け取れません"));
  Press(player, "LABEL_OK");
  EXPECT_TRUE(player.Sees("1 / 200", 0));

  // The second round logs in anew, so the same values must also be what the server has kept.
  for (bool hasRestarted : {false, true}) {
    if (hasRestarted) player.StartLoggedIn();
    EXPECT_TRUE(player.Sees(CV::ShortcutExtensions::ToThousandsSeparators(coins + 3050), 2))
        << "in the header";
    EXPECT_EQ(Profile().diamonds(), 60);
    EXPECT_EQ(Profile().newRewardCount(), 1);
    EXPECT_TRUE(Profile().inventory.GetTutor(1002));
    EXPECT_EQ(Profile().inventory.GetItemAmount(Game::ItemType::ItemConsume, 5601), 3);
  }
}

TEST(PresentBox, ACardThatIsTakenAboveTheListOfCardsStandsInIt) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // The list lies open beneath the box the whole time, so the new card must be added to a list
  // that is already built.
  CardScreens::OpenTutorList();
  player.Waits(3);
  auto isListed = [] {
    return std::ranges::any_of(Scene::FindComponents<HeroInventoryViewUnit>(), [](const auto& cell) {
      return cell->unitdata.card && cell->unitdata.card->monsterId() == 1002;
    });
  };
  EXPECT_FALSE(isListed());
  OpenBox(player);
  Receive(player, "ケロン");
  Press(player, "LABEL_OK");
  EXPECT_TRUE(isListed());
}

TEST(PresentBox, ALostReplyGrantsOnceAndAnEmptyBoxOffersNothing) {
  TestServer server;
  server.Set("newPlayer.mails", "0");
  Player player(server, {});
  const int32_t coins = Profile().coins();
  SendMails(server, "1,70,");
  OpenBox(player);
  // The reply to the first claim gets lost, and the player taps to try again. The coins must rise
  // by 70 and not by 140, so repeating a claim may not pay twice.
  server.Set("fault", "drop reward/mailbox/claim 1");
  Receive(player, "コイン");
  player.Taps("もう一度");
  ASSERT_TRUE(player.Sees("を受け取りました"));
  player.Waits(1);
  Press(player, "LABEL_OK");
  EXPECT_EQ(Profile().coins(), coins + 70);
  // With no mails left the button asks nothing, and the box itself remains the top dialog.
  Press(player, "D_PRESENTBOX_BUTTON_PRESENT");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("0 / 200")) << "no question lies above it";
  EXPECT_PICTURE("presents/empty", player.Picture());
}

TEST(PresentBox, AMailThatHasExpiredMeanwhileLeadsToANewLogin) {
  TestServer server;
  // Set before the player is created, so that it applies to the first mails. Sleeping 700 then
  // passes the 600 they live.
  server.Set("mail.lifetime", "600");
  Player player(server, {.phone = {.draws = false}});
  OpenBox(player);
  player.Sleeps(700);
  Receive(player, "夢石 x 50");
  ASSERT_TRUE(player.Sees("期限がすぎ"));
  Press(player, "LABEL_OK");
  // The refusal closes the box and leads through the login again, after which the expired mails no
  // longer count as new.
  EXPECT_TRUE(player.SeesNoLonger(" / 200"));
  EXPECT_TRUE(player.PassesLoginActions());
  EXPECT_EQ(Profile().newRewardCount(), 0);
}

TEST(PresentBox, WhenAllMailsHaveExpiredMeanwhileNothingIsCalledFull) {
  TestServer server;
  server.Set("mail.lifetime", "600");
  Player player(server, {.phone = {.draws = false}});
  OpenBox(player);
  player.Sleeps(700);
  Press(player, "D_PRESENTBOX_BUTTON_PRESENT");
  Press(player, "LABEL_OK");
  // Mails that were not received must be explained by the empty box, not by stamina that is full.
  EXPECT_THAT(TopDialog::Text(), HasSubstr("からっぽ"));
}

TEST(PresentBox, ARefusedListOpensNoBox) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  // Fails the first request for the list only; the second try below opens the box with its six
  // rows.
  server.Set("fault", "respond:0 reward/mailbox/list 1");
  player.GetDrive().Tap(PresentButton);
  player.Waits(1.2);
  EXPECT_FALSE(player.Sees(" / 200", 0));
  Press(player, "LABEL_OK");
  OpenBox(player);
  EXPECT_EQ(RowCount(), 6);
}

TEST(PresentBox, AFullBoxScrollsToItsEndAndListsManyKinds) {
  TestServer server;
  Player player(server, {});
  std::string rewards;
  // The ids run from 1001 to 1020, ten of each, so the summary has twenty kinds to list. Each
  // entry begins with a blank, and the first of these is cut off below.
  for (int i = 0; i < 200; ++i) rewards += " 20,1," + std::to_string(1001 + i % 20);
  SendMails(server, rewards.substr(1));
  OpenBox(player);
  EXPECT_EQ(RowCount(), 200);
  Scene::Find("ScrollContent")->GetComponent<engine::CanvasScroll>()->SetPosition({0, 0});
  EXPECT_PICTURE("presents/end", player.Picture());
  Press(player, "D_PRESENTBOX_BUTTON_PRESENT");
  Press(player, "LABEL_OK");
  EXPECT_PICTURE("presents/many", player.Picture());
}

TEST(MailBox, MailsAreReceivedOneByOneAndAllAtOnce) {
  TestServer server;
  Player player(server, {.state = IGameState::State::MailboxState});
  const int32_t coins = Profile().coins();
  ASSERT_TRUE(player.Sees("プレゼント件数:6"));
  // In the mail box a tap on the mail itself receives it, without a separate button.
  player.Taps("ようこそ！");
  ASSERT_TRUE(player.Sees("夢石 50個"));
  player.Waits(1.2);
  EXPECT_PICTURE("presents/mail_received", player.Picture());
  Press(player, "LABEL_OK");
  EXPECT_TRUE(player.Sees("ようこそ！", 0)) << "the operators' mail stays, with a stamp";
  player.Taps("旅のおこづかい");
  ASSERT_TRUE(player.Sees("コイン 3000個"));
  player.Waits(1);
  Press(player, "LABEL_OK");
  EXPECT_FALSE(player.Sees("旅のおこづかい", 0));
  EXPECT_PICTURE("presents/mail_box", player.Picture());
  // The first has been received already and the second stays in the box to the end; a tap on
  // either must open nothing.
  for (const char* idle : {"ようこそ！", "元気のおすそわけ"}) {
    player.Taps(idle);
    player.Waits(1);
    EXPECT_EQ(TopDialog::Text(), "") << idle;
  }

  player.Taps("まとめて受け取る");
  player.Waits(1);
  // Confirms the question; the result is a second dialog, with its own button.
  Press(player, "LABEL_OK");
  EXPECT_THAT(TopDialog::Text(), testing::AllOf(HasSubstr("1件は"), HasSubstr("\n夢石 x 10")));
  Press(player, "LABEL_OK");
  EXPECT_TRUE(player.Sees("プレゼント件数:1", 0));
  EXPECT_EQ(Profile().coins(), coins + 3000);
  player.GetDrive().PressKey(engine::Key::Back);
  EXPECT_TRUE(player.GetDrive().WaitFor([] { return Scene::Find("MyPageMainView"); }));
}

TEST(ItemList, ShowsWhatIsOwnedAndFollowsUsesAndPresents) {
  TestServer server;
  Player player(
      server,
      {.owns = "30,1,4001 20,1,1001 20,1,1005 7,2,5601 40,2,1 40,0,2 40,1,3 50,3,1 60,2,1 61,1,1 70,10,1 "
               "70,1200,2 70,3,3 70,3,4 7,1,5602",
       .user = {{"currentStamina", "0"}},
       .opens = "ItemListView"});
  player.Waits(1.2);
  auto view = Scene::FindComponent<ItemListView>();
  // Fifteen entries are owned. Leaving out the three of types 30 and 20 and the one with amount 0
  // gives eleven items, so rows of 5, 5 and 1.
  ASSERT_EQ(view->parentTransform->ChildCount(), 3);
  EXPECT_EQ(view->parentTransform->Child(2)->ChildCount(), 1) << "eleven items, in rows of five";
  EXPECT_PICTURE("items/list", player.Picture());
  // Compares type and id together, because id 1 occurs in several types.
  auto tap = [&](Game::ContentType type, int32_t id) {
    for (const auto& cell : Scene::FindComponents<ItemListIcon>())
      if (cell->itemInfo->rewardType() == type && cell->itemInfo->id() == id)
        player.GetDrive().Tap(*engine::TouchReceiver::PointOn(*cell->Object()));
    player.Waits(1.2);
  };
  tap(Game::ContentType::GrowthItem, 1);
  EXPECT_EQ(view->itemName->Text(), "おやつのつつみ");
  // Growth items can be looked at here but not used.
  EXPECT_FALSE(view->useButton->Object()->ActiveInScene());
  tap(Game::ContentType::ItemConsume, 5601);
  EXPECT_PICTURE("items/chosen", player.Picture());
  player.Taps("使う");
  player.Waits(1);
  Press(player, "UI_C00_03");
  EXPECT_EQ(view->amountText->Text(), "×1");

  // Using the item may leave a dialog open, which would lie over the button of the present box.
  if (DialogOrder::Top()) Press(player, "LABEL_OK");
  SendMails(server, "7,2,5601");
  OpenBox(player);
  Receive(player, "ジュース");
  // One was left after the use, and the present adds two. The view must follow although it lies
  // beneath the box.
  EXPECT_EQ(view->amountText->Text(), "×3") << "with the two of the present";

  // Two dialogs lie above the list. Each press of Back may close only the topmost, and only the
  // third press leaves the list itself.
  for (const char* closed : {"what he received", "the box"}) {
    EXPECT_TRUE(DialogOrder::Top()) << closed;
    player.GetDrive().PressKey(engine::Key::Back);
    player.Waits(1);
  }
  EXPECT_EQ(TopDialog::Text(), "");
  EXPECT_TRUE(view);
  player.GetDrive().PressKey(engine::Key::Back);
  EXPECT_TRUE(player.GetDrive().WaitFor([] { return Scene::Find("MyPageMainView"); }));
}

TEST(PresentBoxLongPlay, VisitsLeaveNothingBehind) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  auto visit = [&] {
    OpenBox(player);
    Press(player, "LABEL_CANCEL");
    player.Opens("MailboxState");
    player.GetDrive().PressKey(engine::Key::Back);
    player.Waits(3);
  };
  // The first visit comes before the count begins, so that whatever is loaded once and then kept
  // is not taken for a leftover.
  visit();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(2, 50); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(PresentBoxLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  int visits = 0;
  auto enter = [&] {
    // Sends new mails before every visit, or the box would soon be empty and leave the player
    // little to do.
    SendMails(server, "1,10, 3,5, 20,1,1003");
    // Odd visits open the present box, even ones the mail box.
    ++visits % 2 ? OpenBox(player) : player.Opens("MailboxState");
  };
  RestlessPlayer restless(player.GetDrive(), {.enter = enter, .stepsOfVisit = 25});
  EXPECT_TRUE(restless.Plays(PlaySize(50, 2000)));
}

}  // namespace
