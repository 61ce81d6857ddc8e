/*
 * Drives the end of a run through its screens: spending exps on skills, choosing a look and a
 * name, and sending the hero off as a card. Each test starts a TestServer and a Guardian, and
 * Graduates puts a run with fixed exps, stats and skill costs at the result screen. The tests then
 * press buttons by their paths and compare what is shown with the run behind Guardian::Run() and
 * Guardian::Child(). Run and costs live in shared controllers, so Graduates has to come before the
 * steps that rely on its numbers.
 */
#include "engine/math/Random.h"
#include "engine/widgets/InputField.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TouchArea.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/cards/detail/HeroCardView.h"
#include "screens/growth/Guardian.h"
#include "screens/growth/hero/GrowthResultView.h"
#include "screens/growth/hero/GrowthSkillUnit.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"

namespace {

using Growth::GrowthInfoController;
using LocalPlayer::Profile;
using State = IGameState::State;

// Learning items: two with three levels, and a golden one.
constexpr int32_t Sturdy = 301, Strong = 304, Golden = 331;
// The sum, 729, is the height at which Swipes drags across the pages of active skills. The first
// test checks the 161 against the touch area ASSwipe, so an area that has moved shows there and
// not just as swipes that miss.
constexpr float OnPages = 568 + 161;

// The rows are clones that differ by the index in their names, so a part such as BTN_USE1 is only
// unambiguous together with its row.
std::string Row(int index, const std::string& part) {
  return "C12/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - " + std::to_string(index) + "/" +
         part;
}
std::string Remaining() {
  return Guardian::Reads("REMAIN_TXT_REMAINPOINT1");
}
// Looked up anew at each call, because the view changes as screens come and go. It can be null
// until the screen is open, which is why the wait in Graduates tests it before asking IsReady.
engine::Ref<GrowthResultView> Result() {
  return CV::ViewController::GetInstance()->GetView("GrowthResultView").As<GrowthResultView>();
}

// At the result of a run with 250 exps, in which a level costs 100 and the golden one 200.
void Graduates(Guardian& player) {
  // HasRun stores a run without entering it, and the lines below overwrite that run in place. They
  // come before the screen is opened, so that it starts from these numbers.
  player.HasRun();
  Growth::UserGrowthProgress& run = Guardian::Run();
  // The getter gives the list as const, hence the cast. Without the old entries the three items
  // below are the rows 0, 1 and 2, in this order, which is what Row counts on.
  const_cast<std::vector<int32_t>&>(run.GetUnlockedPassiveSkills()).clear();
  for (const auto& [item, levels] : {std::pair(Sturdy, 3), {Strong, 2}, {Golden, 1}})
    run.UnlockPassiveSkill(item, levels);
  run.storyEndResults.clear();
  Guardian::Child().exps[0] = 250;
  Guardian::Child().hp = 1080;
  Guardian::Child().atk = 214;
  Guardian::Child().spd = 152;
  player.OpensSample("GrowthResultView");
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Result() && Result()->IsReady(); }));
  player.Settles();
  // The costs belong to the shared item info and not to the run. With 250 exps they allow two
  // plain levels or one golden level, but not a plain and a golden one together.
  for (int32_t item : {Sturdy, Strong, Golden})
    GrowthInfoController::GetInstance()->GetPassiveSkillItemInfo(item)->expsRequired = {item == Golden ? 200
                                                                                                       : 100};
}

TEST(Learning, LevelsAreChosenAsFarAsTheExpsReach) {
  TestServer server;
  // The tests that compare pictures pass true as the third argument; the others leave it out.
  Guardian player(server, {}, true);
  Graduates(player);
  player.Touches("BTN_ABILITY");
  EXPECT_FALSE(player.CanPress("C12/BTN_MainOK"));
  EXPECT_FALSE(player.Find(Row(0, "NEW")));
  // Strong is unlocked up to level 2, so its row has no third button. Sturdy has one, but three
  // levels cost 300 of the 250 exps, so it can't be pressed.
  EXPECT_FALSE(player.Find(Row(1, "BTN_USE3")));
  EXPECT_FALSE(player.CanPress(Row(0, "BTN_USE3")));
  // Where the tutorial lays its holes.
  EXPECT_NEAR(player.PlaceOf(*player.Find(Row(0, "BTN_USE1"))).y, 568 - 50, 6);
  // This is the 161 of OnPages: the swipes further down depend on it.
  EXPECT_EQ(player.Find("C12/ASSwipe")->GetComponent<engine::TouchArea>()->Box().y + 84, 161);

  // Each press starts from what the one before left. Two levels of Sturdy leave 250 - 200 = 50,
  // too little for Strong, so that press changes nothing. Pressing level 1 of Sturdy goes down to
  // one level, 150, and pressing it again gives that up too, 250. The golden level then takes 200.
  for (const auto& [button, remaining] : {std::pair(Row(0, "BTN_USE2"), "50"),
                                          {Row(1, "BTN_USE1"), "50"},
                                          {Row(0, "BTN_USE1"), "150"},
                                          {Row(0, "BTN_USE1"), "250"},
                                          {Row(2, "BTN_USE1"), "50"}}) {
    player.Touches(button, 0.1);
    EXPECT_EQ(Remaining(), remaining) << button;
  }
  player.Touches("BTN_MainReset");
  player.Presses("UI_C12_14");
  EXPECT_EQ(Remaining(), "250");
  EXPECT_FALSE(player.CanPress("BTN_MainReset"));
  // A press that asks for more than there is takes what it can.
  player.Find(Row(0, "BTN_USE3"))->Parent()->GetComponent<GrowthSkillUnit>()->PressLearn(3);
  // Three levels would cost 300, so two are taken: 250 - 200 = 50. PressLearn is called directly
  // because the button itself is disabled here.
  EXPECT_EQ(Remaining(), "50");

  // Reading about a level doesn't change it.
  player.GetDrive().Press(player.Find(Row(0, "BTN_USE2"))->Path());
  player.Waits(0.6);
  EXPECT_PICTURE("preparation/skill_held", player.Picture());
  player.GetDrive().Release(engine::Input::PointerPosition());
  EXPECT_FALSE(player.Find("C12/POPUP"));
  EXPECT_EQ(Remaining(), "50");

  // Two levels are chosen but not confirmed, so closing asks first. Agreeing drops them, and the
  // hero has learned nothing.
  player.Touches("BTN_CLOSE");
  EXPECT_TRUE(player.IsAsked("UI_C12_22"));
  player.Presses("UI_C12_23");
  EXPECT_EQ(player.Screen(), "GrowthResultView");
  EXPECT_TRUE(Guardian::Child().learnedPassiveSkills.empty());
}

TEST(Learning, OkGivesTheHeroWhatIsShownAndStoresIt) {
  TestServer server;
  Guardian player(server, {}, true);
  Graduates(player);
  player.Touches("BTN_ABILITY");
  player.Swipes(OnPages, false);
  player.GoesBack();
  ASSERT_EQ(player.Screen(), "GrowthResultView");

  // Between the two visits Strong gains a level and a discount while Sturdy stays as it was, so
  // just the row of Strong may show them.
  Guardian::Run().UnlockPassiveSkill(Strong, 1);
  Guardian::Run().AddPassiveSkillDiscount(Strong, 2);
  player.Touches("BTN_ABILITY");
  EXPECT_FALSE(player.Find(Row(0, "NEW")));
  EXPECT_TRUE(player.Find(Row(1, "NEW")));
  EXPECT_FALSE(player.Find(Row(0, "TXT_DISCOUNT")));
  EXPECT_EQ(player.Reads(Row(1, "TXT_DISCOUNT")),
            std::to_string(GrowthInfoController::GetInstance()->GetDiscountPercentage(2)) + "% OFF");
  player.Swipes(OnPages, true);
  // The swipe alone makes OK available, before exps are spent: it has changed the active skill to
  // that of the second tutor, which is checked at the end.
  EXPECT_TRUE(player.CanPress("C12/BTN_MainOK"));
  player.Touches(Row(1, "BTN_USE1"));
  EXPECT_PICTURE("preparation/skills", player.Picture());
  player.Touches("BTN_DETAIL");
  player.Touches("BTN_MainAuto");
  player.Presses("LABEL_OK");
  EXPECT_PICTURE("preparation/skills_learned", player.Picture());
  player.Touches("C12/BTN_MainOK");
  // Only Strong is learned. Two levels of it cost 200 at most, so 240 takes the third level
  // unlocked above, at an average of 80 instead of 100.
  EXPECT_TRUE(player.Sees("経験値を240使って", 0));
  player.Presses("LABEL_OK");
  ASSERT_EQ(player.Screen(), "GrowthResultView");
  EXPECT_TRUE(Guardian::Controller().hadClickSkillView);
  EXPECT_PICTURE("preparation/result", player.Picture());

  // Taken before the game is killed, so that the run loaded afterwards is compared with a value
  // from before.
  const int32_t second = Guardian::Run().GetTutorAtIndex(1)->activeSkillIds().front();
  player.KillGame();
  player.StartLoggedIn();
  EXPECT_EQ(Guardian::Child().learnedActiveSkill, second);
  EXPECT_THAT(Guardian::Child().learnedPassiveSkills,
              testing::AllOf(testing::Contains(Strong).Times(testing::Ge(2)), testing::Each(Strong)));
}

TEST(GrownHero, ALookIsWornWhileItSuitsTheActiveSkill) {
  TestServer server;
  Guardian player(server, {.gets = "20,1,1003"}, true);
  Graduates(player);
  player.Touches("BTN_SKIN");
  EXPECT_THAT(player.Listed(), testing::UnorderedElementsAre(0, 1001, 1003));  // himself, and those of water
  EXPECT_PICTURE("preparation/looks", player.Picture());
  // A card that is held can be read, and nothing on it leads away.
  const engine::Vector2 held = player.PlaceOfCard(1003);
  player.GetDrive().Press(held);
  player.Waits(1);
  player.GetDrive().Release(held);
  player.Settles();
  EXPECT_TRUE(player.Sees("ステータス", 0));
  EXPECT_FALSE(player.Sees("売却", 0) || player.Sees("強化", 0));
  player.GoesBack();
  // Card 0 is the hero himself, whose look he already wears, so no change is played.
  player.GetDrive().Tap(player.PlaceOfCard(0));
  EXPECT_FALSE(Result()->IsFading());
  player.Settles();

  player.Touches("BTN_SKIN");
  engine::Random::Seed(1);  // for the sparks
  player.GetDrive().Tap(player.PlaceOfCard(1003));
  player.Waits(1.15);
  EXPECT_PICTURE("preparation/look_changes", player.Picture());
  // Pressed in the middle of the change, the button has to do nothing: the fading goes on, and the
  // screen is still the same when it is over.
  player.Touches("BTN_ENTER", 0);
  EXPECT_TRUE(Result()->IsFading());
  player.Settles();
  EXPECT_EQ(player.Screen(), "GrowthResultView");
  EXPECT_FALSE(Result()->IsFading());
  EXPECT_EQ(Guardian::Child().tempMonsterId, 1003);

  // Look 1003 was offered for the former active skill. The swipe picks another one, which it
  // doesn't suit, so he falls back to 4001, the body that HasRun gave him.
  player.Touches("BTN_ABILITY");
  player.Swipes(OnPages, true);
  player.Touches("C12/BTN_MainOK");
  player.Presses("LABEL_OK");
  EXPECT_EQ(Guardian::Child().tempMonsterId, 4001);
}

TEST(GrownHero, HisLastChoicesAreKeptWhenTheGameCloses) {
  TestServer server;
  Guardian player(server, {});
  Graduates(player);
  player.Touches("BTN_SKIN");
  player.Taps("しぼりこみ");
  player.Settles();
  player.GetDrive().Tap("Header/Band/Presents");  // which lies above the popup, too
  ASSERT_TRUE(player.Sees("先に、すがたをえらんでください。"));
  player.GoesBack();
  player.GetDrive().Tap("Header/Band/Menu");
  player.Taps("アイテム");
  ASSERT_TRUE(player.Sees("先に、すがたをえらんでください。"));
  // The message, the header's menu and the popup lie on top of each other. Three steps back lead
  // to the list, where a card can be tapped.
  for (int step = 0; step < 3; ++step) player.GoesBack();
  player.TapsCards({1001});
  player.Settles();
  player.TypesInto("NAME_INPUT", "おもち");
  // Neither choice was confirmed with a button of the result screen, so both must have been stored
  // as they were made.
  player.StartLoggedIn();
  EXPECT_EQ(Guardian::Child().name, "おもち");
  EXPECT_EQ(Guardian::Child().tempMonsterId, 1001);
}

TEST(GrownHero, ExpsThatCouldBuyASkillAreSaidToBeLost) {
  TestServer server;
  Guardian player(server, {});
  Graduates(player);
  // The cheapest level costs 100. With exactly 100 left a skill could still be bought and the
  // warning appears; with 99 nothing is given up, and it doesn't.
  for (int32_t left : {100, 99}) {
    Guardian::Child().exps[0] = left;
    player.Touches("BTN_ENTER");
    EXPECT_EQ(player.Sees("のこった経験値は、なくなります。", 0), left == 100);
    player.Presses("LABEL_CANCEL");
  }
}

TEST(GrownHero, HeBecomesACardWithHisLastNameAndLook) {
  TestServer server;
  Guardian player(server, {});
  Graduates(player);
  player.Touches("BTN_DICE");
  EXPECT_EQ(Guardian::Child().name, player.Reads("LBL_Name"));
  player.Find("NAME_INPUT")->GetComponent<engine::InputField>()->SetValue("");
  // An empty name is stopped before the question whether to finish, so the run stays open and the
  // name can be typed.
  player.Touches("BTN_ENTER");
  EXPECT_TRUE(player.IsAsked("UI_C22_06"));
  player.Presses("LABEL_OK");
  player.TypesInto("NAME_INPUT", "おもち");
  player.Touches("BTN_SKIN");
  player.TapsCards({1001});
  player.Settles();
  player.Touches("BTN_ENTER");
  player.Presses("LABEL_CANCEL");
  EXPECT_TRUE(Guardian::Controller().IsGrowthProgressExist());

  player.Touches("BTN_ENTER");
  // The second press must not finish the run twice: at the end of the test the story counts one
  // hero.
  player.PressesTwice("LABEL_OK");
  auto card = [] { return CV::ViewController::GetInstance()->GetView("HeroCardView").As<HeroCardView>(); };
  // The start of the animation has to be seen first. Otherwise the second wait could pass before
  // it has begun, or find no card, since only the first one checks for null.
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return card() && card()->isAnimation(); }));
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return !card()->isAnimation(); }, 30));
  const std::shared_ptr<Hero> hero = Guardian::Controller().GetResultHero();
  EXPECT_EQ(hero->name(), "おもち");
  EXPECT_EQ(hero->imageId(), 1001);
  EXPECT_EQ(hero->hp(), 1080);
  // The bar runs from 0 to 1 and the score is a percentage, hence the factor of 100. Below 1 point
  // of difference is allowed for.
  EXPECT_NEAR(card()->Object()->GetComponentsBelow<engine::ProgressBar>(true).at(0)->Value() * 100,
              Guardian::Controller().GetResultHeroScorePercentage(), 1);
  player.Touches("FRONT/PANEL/confirmButton");
  player.Presses("UI_C15_7");
  player.Settles();
  EXPECT_TRUE(player.IsIn("MyPageMainState"));
  EXPECT_FALSE(Guardian::Controller().GetResultHero());
  EXPECT_EQ(Guardian::Cards().GetAllHeroes().size(), 2U);

  player.Enters(State::GrowthPreparationState, {{"StoryId", 1}});
  EXPECT_EQ(player.Reads("UI_C20/ALUMNI_TXT"), "この物語で育ったヒーロー 1人");
}

TEST(GrownHero, ARefusedHeroComesBackInHisOwnBody) {
  TestServer server;
  Guardian player(server, {});
  Graduates(player);
  player.Touches("BTN_SKIN");
  player.TapsCards({1001});
  player.Settles();
  // The first OK confirms the finish, and the second closes the message about the failed request.
  server.Set("fault", "respond:8 growth/complete 1");
  player.Touches("BTN_ENTER");
  player.Presses("LABEL_OK");
  player.Presses("LABEL_OK");
  EXPECT_EQ(Guardian::Child().monsterId, 4001) << "without an answer he can still choose another look";
  // This name is turned down as soon as the button is pressed. In the loop below, the question is
  // confirmed first and the refusal comes from the server.
  player.TypesInto("NAME_INPUT", "お|もち");
  player.Touches("BTN_ENTER");
  EXPECT_TRUE(player.IsAsked("SUB_ERR_MSG_140")) << TopDialog::Text();
  player.Presses("LABEL_OK");
  // The rows build on each other. The first refused name falls back to こむぎ, which HasRun gave.
  // Code 170 isn't about the name, so おもち stays, and it is what the third row falls back to.
  const struct {
    const char *code, *name, *kept;
  } refusals[] = {{"140", "おはぎ", "こむぎ"}, {"170", "おもち", "おもち"}, {"140", "おはぎ", "おもち"}};
  for (const auto& [code, name, kept] : refusals) {
    player.TypesInto("NAME_INPUT", name);
    server.Set("fault", "respond:0," + std::string(code) + " growth/complete 1");
    player.Touches("BTN_ENTER");
    player.Presses("LABEL_OK");
    EXPECT_TRUE(player.IsAsked("SUB_ERR_MSG_" + std::string(code))) << TopDialog::Text();
    player.Presses("LABEL_OK");
    player.Settles(2);
    player.Touches("BTNR_CONTINUE", 4);
    ASSERT_EQ(player.Screen(), "GrowthResultView");
    // His body is his own again while the chosen look is still remembered, so a further try sends
    // the same choice.
    EXPECT_EQ(Guardian::Child().monsterId, 4001);
    EXPECT_EQ(Guardian::Child().tempMonsterId, 1001);
    EXPECT_EQ(player.Reads("LBL_Name"), kept) << "only a refused name isn't kept";
  }

  // A run that the server doesn't know is gone for good.
  Guardian::Run().storyHash = "unknown";
  player.Touches("BTN_ENTER");
  player.Presses("LABEL_OK");
  player.Presses("LABEL_OK");
  player.Settles(2);
  EXPECT_TRUE(player.Sees("この物語をはじめる"));
  EXPECT_TRUE(KOVAHeader::instance()->IsShown());
}

TEST(GrownHeroLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Guardian player(server, {.user = {{"currentTicket", "99"}}});
  auto isDone = [] { return Guardian::Screen() == "GrowthResultView" || !Guardian::IsIn("GrowthState"); };
  // A new run is made only after he has left the last one. If he is still in it, the next visit
  // goes on from there.
  auto enter = [&] {
    if (!Guardian::IsIn("GrowthState")) Graduates(player);
  };
  RestlessPlayer restless(player.GetDrive(),
                          {.seed = 1, .enter = enter, .isHome = isDone, .stepsOfVisit = 40});
  EXPECT_TRUE(restless.Plays(PlaySize(80, 3000)));
}

}  // namespace
