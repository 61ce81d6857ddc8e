/*
 * Drives the way into a run: the story's entry, the naming, the team, the items and the opening
 * movie. Each test starts its own TestServer and Guardian, and goes through the screens by touch,
 * through GoesToItems, or straight to the screen in question. What was chosen is then read back
 * from the stored run, the tickets and the item counts. Server faults are set just before the
 * request they are meant for. Two long plays repeat the visits to find leftovers and dead ends.
 */
#include "app/MovieManager.h"
#include "engine/text/Localization.h"
#include "engine/widgets/InputField.h"
#include "screens/growth/Guardian.h"
#include "screens/growth/preparation/GrowthIntroMovieView.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Present.h"
#include "support/RestlessPlayer.h"
#include "ui/DialogController.h"

namespace {

using Common::Locale;
using LocalPlayer::Profile;
using State = IGameState::State;

std::string Name() {
  return Guardian::Find("NAME_INPUT")->GetComponent<engine::InputField>()->Value();
}

// Tries the keys from MALE_NAME_0001 or FEMALE_NAME_0001 upwards and stops at the first number
// without a text, so the numbering must have no gaps. It compares with what the input field holds
// at this moment.
bool IsNameOf(const std::string& gender) {
  for (int i = 1; engine::Localization::Has(gender + "_NAME_" + ZeroPadded(i, 4)); ++i)
    if (Locale::Get(gender + "_NAME_" + ZeroPadded(i, 4)) == Name()) return true;
  return false;
}

// Passes the entry, the naming and the team with what they propose, and ends at the items. It
// needs a proposed name that isn't empty and a first team that can start.
void GoesToItems(Guardian& player) {
  player.Enters(State::GrowthPreparationState, {{"StoryId", 1}});
  player.Touches("confirmButton", 2);
  player.Touches("C22/BTN_MainStart");
  player.Touches("C23/EventBonusCloseGo/BTN_MainStart");
}

// The book stands in front of its screen.
TEST(Preparation, MessagesAreToldInFrontOfTheBook) {
  TestServer server;
  Guardian player(server, {}, true);
  // RunState is called directly because Enters would also settle for two seconds, and by then the
  // book would have come in.
  CV::GameStateController::GetInstance()->RunState(State::GrowthPreparationState, {{"StoryId", 1}});
  const auto book = [] { return CV::ViewController::GetInstance()->GetView("GrowthEntryView"); };
  ASSERT_TRUE(player.GetDrive().WaitFor(book));
  EXPECT_FALSE(book()->Running()) << "it comes in after the message";
  DialogController::Show("DIALOG_CONFIRM_TITLE", "BACK_TITLE_CONFIRM");
  player.Settles(2);
  EXPECT_PICTURE("preparation/early_message", player.Picture());
  player.Presses("LABEL_OK");
  // Has the server refuse the claim of the present, so that a message of refusal comes up over the
  // book.
  server.Set("fault", "respond:0,170 reward/mailbox/claim 1");
  ReceiveAPresent(player, server);
  EXPECT_PICTURE("preparation/refused_present", player.Picture());
  player.Presses("LABEL_OK");
  EXPECT_TRUE(player.PassesLoginActions()) << "a new day has begun";
}

TEST(Preparation, ARunIsPutTogetherAndStarted) {
  TestServer server;
  Guardian player(server, {.gets = "40,1,2 40,3,7"}, true);
  const int32_t tickets = Profile().currentTicket();
  player.Enters(State::MainMapState);
  player.GetDrive().Tap(engine::Vector2{320, 370});
  player.Settles(2.5);
  EXPECT_EQ(player.Reads("UI_C20/ALUMNI_TXT"), "この物語で育ったヒーロー 0人");
  EXPECT_PICTURE("preparation/entry", player.Picture());
  player.Touches("confirmButton", 2);

  EXPECT_TRUE(IsNameOf("MALE"));
  player.TypesInto("NAME_INPUT", "ぽち");
  // He is a boy already, so this press changes nothing and the typed name stays. A real change of
  // gender replaces it with a proposed name, as the next lines show.
  player.Touches("BTN_GenderMale");
  EXPECT_EQ(Name(), "ぽち");
  EXPECT_PICTURE("preparation/boy", player.Picture());
  player.Touches("BTN_GenderFemale", 0);
  // The change to the girl is still running, so this press is ignored and the proposed name is a
  // girl's.
  player.Touches("BTN_GenderMale");  // while they change
  EXPECT_TRUE(IsNameOf("FEMALE"));
  player.TypesInto("NAME_INPUT", "あいうえおかきくけこ");
  // The field already holds ten characters. The eleventh is dropped, and the ten are still there
  // after coming back from the team.
  player.Types("さ");
  player.Touches("C22/BTN_MainStart");
  EXPECT_PICTURE("preparation/team", player.Picture());
  player.GoesBack();
  EXPECT_EQ(Name(), "あいうえおかきくけこ");
  EXPECT_PICTURE("preparation/girl", player.Picture());
  player.Touches("C22/BTN_MainStart");
  player.Touches("C23/EventBonusCloseGo/BTN_MainStart");

  // One that he lacks, the last, the first, and one too many.
  player.TapsButtons({"BTN_Item2", "BTN_Item4", "BTN_Item0", "BTN_Item1"});
  // Buttons count from 0 and stand for items 1, 2 and 3, while BTN_Item4 is item 7. With 7 and 1
  // chosen there is no room for 2, yet its description is shown.
  EXPECT_EQ(player.Reads("C24/TXT_NAME"), Locale::Get("GROWTH_ITEM_2"));
  EXPECT_PICTURE("preparation/items", player.Picture());
  // The first tap gives item 1 back, which makes room for item 2.
  player.TapsButtons({"BTN_Item0", "BTN_Item1"});
  player.Touches("C24/BTN_MainStart", 3);

  ASSERT_EQ(player.Screen(), "GrowthIntroMovieView");
  EXPECT_TRUE(player.Sees(Locale::Get("GROWTH_OPENING_1_1"), 1));
  EXPECT_PICTURE("preparation/opening", player.Picture());
  EXPECT_EQ(Guardian::Child().name, "あいうえおかきくけこ");
  EXPECT_EQ(Guardian::Child().monsterId, 4003);
  // Item 7 was chosen before item 2, but the run holds them in the order of the list.
  EXPECT_EQ(Guardian::Run().items, (std::vector{2, 7}));
  EXPECT_EQ(Profile().currentTicket(), tickets - 1);
  // He was given three and takes one along.
  EXPECT_EQ(Guardian::Cards().GetGrowthItemCount(7), 2);
}

TEST(Preparation, NoRunStartsWithoutANameOrATeam) {
  TestServer server;
  Guardian player(server, {});
  player.Enters(State::GrowthPreparationState, {{"StoryId", 1}});
  player.Touches("backButton", 2);
  EXPECT_TRUE(player.IsIn("MyPageMainState"));
  // Opening the state directly reaches the story all the same.
  player.Enters(State::GrowthPreparationState, {{"StoryId", 999}});  // the carousel hides this one
  player.Touches("confirmButton", 2);
  player.Find("NAME_INPUT")->GetComponent<engine::InputField>()->SetValue("");
  player.Touches("C22/BTN_MainStart");
  player.Presses("LABEL_OK");
  ASSERT_EQ(player.Screen(), "GrowthNameingView");
  player.Touches("BTN_NewName");
  EXPECT_TRUE(IsNameOf("MALE"));
  player.Touches("C22/BTN_MainStart");

  // The marks of the pages are 48 apart with page 2 in the middle, so x = -96 gives -2 + 2 = 0 and
  // x = 96 gives page 4. Rounding absorbs small differences in position.
  auto page = [] { return std::lround(Guardian::Find("BTN_TeamSelectON")->LocalPosition().x / 48) + 2; };
  // Page 0 is the first, and going left from it doesn't wrap around to the last.
  player.Touches("BTN_TeamChangeLeft");
  EXPECT_EQ(page(), 0);
  player.Touches("BTN_TeamChangeRight", 0);
  // A press while the pages slide isn't counted, so two presses lead to page 1 and not to page 2.
  player.Touches("BTN_TeamChangeRight");  // during the slide
  EXPECT_EQ(page(), 1);
  EXPECT_FALSE(player.CanPress("BTN_MainStart"));
  // Three swipes are enough from page 1 to page 4. The fourth shows that the end holds, and four
  // swipes back lead to page 0, whose team can start.
  for (int swipes = 0; swipes < 4; ++swipes) player.Swipes(750, true);
  EXPECT_EQ(page(), 4);
  for (int swipes = 0; swipes < 4; ++swipes) player.Swipes(750, false);
  EXPECT_TRUE(player.CanPress("BTN_MainStart"));
  EXPECT_EQ(Profile().currentTutorTeamIndex(), 0);

  player.GoesBack();
  player.GoesBack();
  EXPECT_EQ(player.Screen(), "BredStoryView");
}

TEST(Preparation, ARefusedStartCostsNothingAndLeadsHome) {
  TestServer server;
  Guardian player(server, {});
  const int32_t tickets = Profile().currentTicket();
  player.Enters(State::GrowthPreparationState, {{"StoryId", 1}});
  // Opens the items with a name that is handed over directly, past the naming screen, so that its
  // refusal comes at the start of the run.
  player.Opens("GrowthChooseItemView",
               {{"StoryId", 1}, {"HeroName", "ね|こ"}, {"Gender", Game::Gender::Male}});
  player.TapsButtons({"BTN_Item0"});
  player.Touches("C24/BTN_MainStart");
  EXPECT_TRUE(player.IsAsked("SUB_ERR_MSG_140")) << TopDialog::Text();
  player.Presses("LABEL_OK");
  player.Settles();
  EXPECT_TRUE(player.IsIn("MyPageMainState"));
  // A refused start must leave no run behind, nor take the ticket.
  EXPECT_FALSE(Guardian::Controller().IsGrowthProgressExist());
  EXPECT_EQ(Profile().currentTicket(), tickets);

  // What the game can tell by itself keeps him where he is. The choice is forgotten.
  GoesToItems(player);
  EXPECT_FALSE(player.Find("C24/SELECT"));
  // The story ends only now that the items are reached, so it is the start button that notices.
  // Its end lies at second 2000, long past.
  player.Closes({1});
  player.Touches("C24/BTN_MainStart");
  EXPECT_TRUE(player.IsAsked("LABEL_EVENT_EXPIRED"));
  player.Presses("LABEL_OK");
  EXPECT_EQ(player.Screen(), "GrowthChooseItemView");
}

TEST(Preparation, AnItemThatIsReceivedMeanwhileComesAlong) {
  TestServer server;
  Guardian player(server, {});
  GoesToItems(player);
  // Two of item 3, which he lacks at first. They are put into the mailbox while the item screen is
  // already open.
  server.Set("mail " + Profile().uid, "40,2,3");
  player.Touches("Header/Band/Presents");
  player.Taps("まとめて受け取る");
  player.Settles();
  player.Presses("LABEL_OK");  // that it takes them
  player.Presses("LABEL_OK");  // what they were
  player.Presses("LABEL_CANCEL");
  // The button of item 3 works without leaving the screen, so its count must follow what the
  // header's presents brought.
  player.TapsButtons({"BTN_Item2"});
  EXPECT_EQ(player.Reads("C24/TXT_NAME"), Locale::Get("GROWTH_ITEM_3"));
  player.Touches("C24/BTN_MainStart", 3);
  EXPECT_EQ(Guardian::Run().items, std::vector{3});
}

TEST(Preparation, AStartWhoseReplyIsLostCostsOneTicket) {
  TestServer server;
  Guardian player(server, {});
  const int32_t tickets = Profile().currentTicket(), items = Guardian::Cards().GetGrowthItemCount(1);
  GoesToItems(player);
  player.TapsButtons({"BTN_Item0"});
  // Loses the reply and not the start itself, so the server has already taken the ticket and the
  // item when the player tries again. The retry must lead into the same run: one ticket and one
  // item less, not two.
  server.Set("fault", "drop growth/enter 1");
  player.Touches("C24/BTN_MainStart", 0);
  player.Taps("もう一度");
  EXPECT_TRUE(player.Sees("スキップ"));
  EXPECT_EQ(Profile().currentTicket(), tickets - 1);
  EXPECT_EQ(Guardian::Cards().GetGrowthItemCount(1), items - 1);
}

TEST(Opening, ItsListsLeaveOutWhatIsIncomplete) {
  TestServer server;
  Guardian player(server, {});
  // Entries are start, end and words. The unreadable start x becomes 0, LABEL_BACK is looked up as
  // もどる, and the lone 7 at the end makes no third entry.
  const auto subtitles = GrowthIntroMovieView::ReadSubtitles("x,2.5,LABEL_OK,3,5,LABEL_BACK,7");
  ASSERT_EQ(subtitles.size(), 2U);
  EXPECT_EQ(subtitles[0].StartTime, 0);
  EXPECT_EQ(subtitles[0].EndTime, 2.5f);
  EXPECT_EQ(subtitles[1].Words, "もどる");
  // Entries are a time and a sound. LABEL_OK names no sound and gives Count, and the 3 without a
  // name is left out.
  const auto sounds = GrowthIntroMovieView::ReadSounds("1,VO_Growth_3,2,LABEL_OK,3");
  ASSERT_EQ(sounds.size(), 2U);
  EXPECT_EQ(sounds[0].SoundName, VoiceOver::VO_Growth_3);
  EXPECT_EQ(sounds[1].SoundName, VoiceOver::Count);
}

TEST(Opening, ItEndsOnce) {
  struct Case {
    const char* name;
    int32_t story, body;
    // Seconds since the opening was shown. A skipsAfter of 0 means that he doesn't skip.
    double skipsAfter, endsAfter;  // 0: he waits
    bool usesBackKey = false;
  };
  TestServer server;
  Guardian player(server, {});
  player.HasRun();
  // With a clip the opening ends when it is over, here after about 15 or 21.4 seconds, and without
  // one for the story at once. Where just the body has no clip, it is still going after 17 seconds
  // and ends with the skip.
  for (const Case& c : {Case{"by itself", 1, 4001, 0, 15},
                        {"skipped", 1, 4003, 2, 2},
                        {"skipped by the back key", 1, 4003, 2, 2, true},
                        {"no clip", 5, 4001, 0, 0},
                        {"no clip for the body", 1, 4002, 17, 17},
                        {"cut", 3, 4002, 0, 21.4}}) {
    SCOPED_TRACE(c.name);
    Guardian::Run().currentStoryId = c.story;
    Guardian::Child().monsterId = c.body;
    std::vector<double> ends;
    const double start = player.GetDrive().clock.seconds;
    // Notes the time of each call instead of leaving the view, so the opening stays on screen and
    // a second end would be counted.
    const engine::Action<> onCompleted = [&] { ends.push_back(player.GetDrive().clock.seconds - start); };
    CV::ViewController::GetInstance()->SetHeaderVisible(false);  // as the state of a run does
    CV::ViewController::GetInstance()->SwitchView("GrowthIntroMovieView", {{"onCompleted", onCompleted}});
    if (c.skipsAfter > 0) {
      player.Waits(c.skipsAfter);
      if (c.usesBackKey)
        player.GetDrive().PressKey(engine::Key::Back);
      else
        player.Touches("BTN_SKIP", 0);
    }
    // Each case lasts 23 seconds in all, beyond the latest end at 21.4 and its tolerance of 1. The
    // skip that follows comes after the end and must not report it again.
    player.Waits(23 - c.skipsAfter);
    player.Touches("BTN_SKIP", 0);
    ASSERT_EQ(ends.size(), 1U);
    EXPECT_NEAR(ends[0], c.endsAfter, 1);
    // Ends the round cleanly: the clip is released and the view left, as onCompleted refers to
    // variables that go away with this round.
    MovieManager::GetInstance()->Unload();
    player.Opens("EmptyView");
  }
}

TEST(PreparationLongPlay, VisitsLeaveNothingBehind) {
  TestServer server;
  Guardian player(server, {});
  auto visit = [&] {
    GoesToItems(player);
    // One step each from the items, the team and the naming, back to where the story is chosen.
    for (int screen = 0; screen < 3; ++screen) player.GoesBack();
  };
  visit();  // from the heroes tab
  visit();
  // Counting starts after two visits, so that what the first ones load and keep isn't taken for a
  // leftover.
  Leftovers leftovers;
  for (int visits = 0; visits < PlaySize(1, 20); ++visits) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST(PreparationLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Guardian player(server, {.gets = "40,9,2 40,9,3"});
  int visits = 0;
  auto enter = [&] {
    // Three kinds of visit take turns: 1 starts at the map, 2 at the preparation of story 1, and 3
    // at the map again, but with a stored run and the story view on top. Visit 4 is like visit 1.
    player.Enters(++visits % 3 == 2 ? State::GrowthPreparationState : State::MainMapState, {{"StoryId", 1}});
    if (visits % 3 != 0) return;
    player.HasRun();
    player.Opens("BredStoryView");
  };
  // The rounds of a run have their own restless player.
  auto isDone = [] {
    // An open dialog doesn't count as home, even over one of these screens, so he has to get rid
    // of it first.
    return TopDialog::Text().empty() && (Guardian::Screen() == "BredStoryView" ||
                                         Guardian::IsIn("MyPageMainState") || Guardian::IsIn("GrowthState"));
  };
  RestlessPlayer restless(player.GetDrive(),
                          {.seed = 1, .enter = enter, .isHome = isDone, .stepsOfVisit = 25});
  EXPECT_TRUE(restless.Plays(PlaySize(75, 3000)));
}

}  // namespace
