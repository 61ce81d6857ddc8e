/*
 * Drives the shelf on which a player picks a story to raise a hero in, through a simulated player
 * and a test server. The shelf is a carousel whose cards are read around the centre, so the tests
 * compare the row of story ids after drags, closures and restarts. They go on to what a tap on the
 * middle book leads to: a run, an offer when something is lacking, or the choice to continue or
 * give up a suspended run. State put on the server or into the saved run before a login decides
 * what the shelf shows after it.
 */
#include "screens/growth/Guardian.h"
#include "screens/growth/stories/StoryItem.h"
#include "server/API.h"
#include "ui/list/Carousel.h"

namespace {

using engine::Ref;
using Growth::GrowthInfoController;
using State = IGameState::State;
using StoryItem = BredStoryView::StoryItem;

// The middle of the shelf, halfway between the places 30 and 610 where drags begin.
constexpr engine::Vector2 OnBook{320, 650};
constexpr const char* ChosenDot = "BredStoryView/GROWTH/PAGE/ACTIVE";
constexpr float Pitch = 310;  // from book to book

Ref<Carousel> Shelf() {
  return Guardian::Find("GROWTH/SCHOOL")->GetComponent<Carousel>();
}

// From left to right; 0 for the suspended run.
std::vector<int32_t> Books() {
  // Inactive cards are left out, so the result has five entries for a ring but one for a single
  // book. Index 2 is the centre only while all five are there.
  std::vector<int32_t> ids;
  for (int offset = -2; offset <= 2; ++offset)
    if (const auto& book = Shelf()->Card(offset); book->Active())
      ids.push_back(
          book->GetComponent<StoryItem>()->story() ? book->GetComponent<StoryItem>()->story()->storyId : 0);
  return ids;
}

void Drags(Guardian& player, float books, double thenWaits = 1.2) {
  // A drag begins at the edge it moves away from, which leaves room for it: -1.8 books are -558,
  // from 610 to 52.
  const engine::Vector2 from{books > 0 ? 30.f : 610.f, 650};
  player.GetDrive().Drag(from, from + engine::Vector2{books * Pitch, 0}, 0.5);
  player.Waits(thenWaits);
}

TEST(StoryChoice, TheDoorOnTheWorldTopLeadsToARingOfBooks) {
  TestServer server;
  Guardian player(server, {}, true);
  player.Taps("ワールド");
  player.Taps("育成");
  player.Settles(2);
  ASSERT_EQ(player.Screen(), "BredStoryView");
  EXPECT_EQ(Books(), (std::vector{7, 10, 1, 7, 10}));
  EXPECT_EQ(player.Reads("COMMON/NORMALINFO/COST"), "x 1");
  EXPECT_FALSE(player.Find("GROWTH/ENDTIME"));
  EXPECT_PICTURE("preparation/stories", player.Picture());

  const float firstDot = player.Find(ChosenDot)->LocalPosition().x;
  // The ring is 1, 7, 10. Less than half a book springs back to 1, and 0.6 goes on to 7. From
  // there 1.8 still moves one book, to 10, not two.
  for (const auto& [books, centred] : {std::pair(-0.4f, 1), {-0.6f, 7}, {-1.8f, 10}, {-1.f, 1}, {0.6f, 10}}) {
    Drags(player, books);
    EXPECT_EQ(Books()[2], centred) << books;
  }
  EXPECT_EQ(Books(), (std::vector{1, 7, 10, 1, 7}));
  // The dots lie evenly around zero, so the third one, for 10, mirrors the first one, for 1.
  EXPECT_FLOAT_EQ(player.Find(ChosenDot)->LocalPosition().x, -firstDot);
  // The two drags add up to 1.45 books and must end one book back from 10, at 7, without skipping
  // to 1.
  Drags(player, 0.55f, 0);
  Drags(player, 0.9f);  // during the snap
  EXPECT_EQ(Books()[2], 7);

  player.GetDrive().Tap(engine::Vector2{620, 650});  // a book aside
  player.Settles();
  EXPECT_EQ(player.Screen(), "BredStoryView");
  player.Taps("ボーナス中！");
  player.Settles();
  EXPECT_THAT(TopDialog::Text(),
              testing::HasSubstr(GrowthInfoController::GetInstance()->GetEventBonusDetailForStory(7)));
  EXPECT_PICTURE("preparation/bonus", player.Picture());
  player.Presses("LABEL_OK");

  player.Touches("BTN_MISSION");
  EXPECT_TRUE(player.Find("MissionMainView"));
  player.Enters(State::MainMapState, {{"MODE", "BRED"}, {"StoryID", 10}});
  EXPECT_EQ(Books()[2], 10);
  // The tutorial copies this one.
  const auto middle = player.Find("GROWTH/SCHOOL/COMMON");
  EXPECT_EQ(middle, Shelf()->Card(0));
  // The copy's sprite has to belong to the copy. If it still pointed into the original, changing
  // one would change the other.
  const auto copy = middle->Copy(middle->Parent());
  EXPECT_EQ(copy->GetComponent<StoryItem>()->baseSpr->Object()->Parent(), copy);
  engine::Destroy(copy);

  player.GoesBack();
  EXPECT_TRUE(player.IsIn("AdventureMainState"));
}

TEST(StoryChoice, OneStoryStandsStillAndNoneLeavesTheYardEmpty) {
  TestServer server;
  Guardian player(server, {});
  // The story asked for below, 1, is among the closed ones, so the shelf has to fall back on 7.
  player.Closes({1, 10});
  player.SetEnd(7, server.Date() + 86400);
  player.Enters(State::MainMapState, {{"MODE", "BRED"}, {"StoryID", 1}});
  Drags(player, -1);
  EXPECT_EQ(Books(), std::vector{7});
  EXPECT_FALSE(player.Find("BredStoryView/GROWTH/PAGE"));
  EXPECT_THAT(player.Reads("GROWTH/ENDTIME"), testing::EndsWith("まで"));

  // The story closes while its book is still on the screen, so it is the tap that finds out.
  // Opening the view again then shows no book.
  player.Closes({7});
  player.GetDrive().Tap(OnBook);
  player.Settles();
  EXPECT_TRUE(player.IsAsked("LABEL_EVENT_EXPIRED"));
  player.Presses("LABEL_OK");
  player.Opens("BredStoryView");
  EXPECT_TRUE(Books().empty());
}

TEST(StoryChoice, WhatKeepsARunFromStartingIsOffered) {
  for (const auto& [member, value, offer] :
       {std::tuple("heroCapacity", "1", "LABEL_SELL_HERO"), {"currentTicket", "0", "LABEL_LACK_TICKET"}}) {
    TestServer server;
    // The recharge is dated now, so no time has built up that could bring a ticket before the tap.
    Guardian player(server,
                    {.user = {{member, value}, {"lastTicketRecharge", std::to_string(server.Date())}}});
    player.Enters(State::MainMapState);
    player.GetDrive().Tap(OnBook);
    player.Settles();
    EXPECT_TRUE(player.IsAsked(offer)) << TopDialog::Text();
    EXPECT_TRUE(player.IsIn("MainMapState"));
  }
}

// Another device has entered it, or the answer was lost.
void EntersUnheard(Guardian& player) {
  // The request goes straight to the API, past the controller, so the server has a run that the
  // phone doesn't know of. A profile with a tutor team must be loaded already.
  API::GrowthEnter(1, "こむぎ", *LocalPlayer::Profile().currentTutorTeam(), {1}, {});
  player.Settles();
}

TEST(StoryChoice, WhatAnUnfinishedRunHasCostPaysForTheNext) {
  TestServer server;
  Guardian player(server,
                  {.user = {{"currentTicket", "1"}, {"lastTicketRecharge", std::to_string(server.Date())}},
                   .phone = {.draws = false}});
  EntersUnheard(player);
  player.StartLoggedIn(State::MainMapState);
  player.Settles();
  // The ticket is gone from the profile, yet the shelf counts one left, because the unfinished run
  // has paid for the next entry.
  ASSERT_EQ(LocalPlayer::Profile().currentTicket(), 0);
  EXPECT_EQ(player.Reads("GROWTH/TXT_TICKETS"), "チケット のこり1枚");
  player.GetDrive().Tap(OnBook);
  player.Settles();
  EXPECT_EQ(TopDialog::Text(), "");
  EXPECT_FALSE(player.IsIn("MainMapState"));
}

TEST(StoryChoice, ARunThatAnotherDeviceHasReplacedIsntPlayedInVain) {
  TestServer server;
  Guardian player(server, {.phone = {.draws = false}});
  // The phone's own run comes first and the server's newer one after it. In the other order
  // nothing would have been replaced.
  player.HasRun();
  EntersUnheard(player);
  player.StartLoggedIn(State::MainMapState);
  player.Settles();
  player.Touches("BTNR_CONTINUE");
  EXPECT_TRUE(player.IsAsked("GROWTH_RUN_REPLACED"));
}

TEST(StoryChoice, ASuspendedRunIsContinuedOrGivenUp) {
  TestServer server;
  Guardian player(server, {}, true);
  player.HasRun(7);
  // Seventeen steps lead from round 1 to 18, which is round 3 of the second chapter of 15, hence
  // the 3/15 below.
  for (int round = 1; round < 18; ++round) Guardian::Run().ToNextRound();
  // Saved before the new login, which has to find the run again.
  Guardian::Controller().SaveGrowthProgress(true);
  player.StartLoggedIn(State::MainMapState);
  player.Settles();
  // A suspended run stands alone on the shelf: neither the drag nor the tap may move or start
  // anything.
  Drags(player, -1);
  player.GetDrive().Tap(OnBook);
  player.Settles();
  EXPECT_EQ(Books(), std::vector{0});
  EXPECT_THAT(player.Reads("PAUSEINFO/CHAPTER"), testing::StartsWith("第2章\n3/15"));
  EXPECT_PICTURE("preparation/suspended", player.Picture());

  // Without an open story it is still shown, but stays where it is.
  player.Closes({1, 7, 10});
  player.Opens("BredStoryView");
  player.Touches("BTNR_CONTINUE");
  EXPECT_TRUE(player.IsAsked("UI_C01_11"));
  player.Presses("LABEL_OK");
  player.Touches("BTNR_GIVEUP");
  // Cancelling keeps the run, which the next two logins still need.
  player.Presses("LABEL_CANCEL");

  player.StartLoggedIn(State::MainMapState);
  player.Settles();
  player.Touches("BTNR_CONTINUE", 3);
  EXPECT_TRUE(player.IsIn("GrowthState"));

  player.StartLoggedIn(State::MainMapState);
  player.Settles();
  player.Touches("BTNR_GIVEUP");
  TopDialog::Press(player.GetDrive(), "LABEL_OK");
  player.Settles(2);
  EXPECT_EQ(Books(), (std::vector{7, 10, 1, 7, 10}));
  // A restart shows that giving up has removed the saved run too, not just the one in memory.
  player.KillGame();
  player.StartLoggedIn(State::MainMapState);
  EXPECT_FALSE(Guardian::Controller().IsGrowthProgressExist());
}

}  // namespace
