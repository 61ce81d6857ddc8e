// The command screen, its header and popups, and the end of a chapter.
#include <gmock/gmock.h>

#include "Raiser.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "engine/animation/SkeletonAnimation.h"
#include "growth/events/GrowthBingoData.h"
#include "render2d/screen/ColorLayer.h"
#include "screens/growth/popups/GrowthBattleDetailView.h"
#include "screens/growth/popups/GrowthBingoView.h"
#include "screens/growth/popups/GrowthNPCScoreView.h"
#include "screens/growth/round/GrowthTutorIcon.h"
#include "server/logic/UserSettingLogic.h"
#include "support/TopDialog.h"
#include "ui/icon/CardIcon.h"

using engine::Ref;
using engine::SkeletonAnimation;
using Event = std::shared_ptr<Growth::GrowthEventInfo>;
using Editable = Growth::LittleHero::Editable;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Training looks these ids up among the shipped events. AfterTheGate is not offered itself: it
// only lends its first result to another event.
constexpr int32_t River = 101, Firewood = 114, Climbing = 121, Reading = 141, Gatekeeper = 1105,
                  AfterTheGate = 1106;
// Ids for Editable::AddStatus. The 6 comes back in the status popup as BTNR_0306 and
// GROWTH_STATUS_DESC_6.
constexpr int32_t Sprain = 6, Lively = 1;
// Raiser's default login turns the phone's drawing off. This one leaves that setting alone, so the
// tests that compare pictures log in with it.
const Player::LoggedIn Drawn{.gets = "20,1,1003"};

// A shipped event's name, type and story, with numbers of the test's own.
Event Training(int32_t id, Growth::LittleHero::Abilities gains = {}, int32_t cost = 10) {
  // A copy, since the numbers below are overwritten and the shipped event is shared with whoever
  // else looks it up. The id must exist, as the result is dereferenced at once.
  auto event =
      std::make_shared<Growth::GrowthEventInfo>(*Growth::GrowthInfoController::GetInstance()->GetEvent(id));
  // Turns the three gains into a tuple that can be assigned to the tied fields, in the order hp,
  // atk, speed: {12, 0, -3} gives baseHp 12, baseAtk 0 and baseSpeed -3.
  std::tie(event->baseHp, event->baseAtk, event->baseSpeed) = std::tuple_cat(gains);
  event->energyCost = cost;
  event->energyRecover = 0;
  event->baseExps = {5};
  return event;
}

std::vector<int> ShownButtons() {
  std::vector<int> shown;
  // The bound is inclusive because the events fill the places below FreeCommand, while the free
  // command's own button has that index.
  for (int i = 0; i <= GrowthMainView::FreeCommand; ++i)
    if (Raiser::Part("B/btnPanel/button" + std::to_string(i))->Active()) shown.push_back(i);
  return shown;
}

std::string SpriteOf(const std::string& path) {
  return Raiser::Part(path)->GetComponent<engine::SpriteWidget>()->SpriteName();
}

// The change labels of all stat rows under "R", in the order hp, atk, speed. A value that stays as
// it is gives an empty string, so the list keeps its length.
std::vector<std::string> Changes() {
  std::vector<std::string> changes;
  for (const auto& row : Raiser::Part("R")->GetComponentsBelow<GrowthStatLabel>())
    changes.push_back(row->lblChange->Text());
  return changes;
}

// Gives an empty reference when no skeleton hangs below the path, which the tests use to check
// that a figure is gone. The path itself must exist.
Ref<SkeletonAnimation> FigureIn(const std::string& path) {
  return Raiser::Part(path)->GetComponentBelow<SkeletonAnimation>();
}

}  // namespace

TEST(Round, LooksLikeThis) {
  TestServer server;
  Raiser player(server, Drawn);
  UserSettingLogic::GetInstance()->SetNewbieModeEnabled(true);
  // Not Begins, which would read on to the command screen and miss the chapter's cut-in that is
  // pictured first.
  Raiser::Starts(1);
  player.Taps("スキップ");
  ASSERT_TRUE(player.Sees("CHAPTER"));
  // Replaces the drawn events before the first picture, so that no picture depends on the draw.
  Raiser::IsOffered({Training(River, {36, 0, 0}), Training(Firewood), Training(Climbing), Training(Reading)});
  player.Waits(0.7);
  EXPECT_PICTURE("round/cut_in", player.Picture());
  ASSERT_TRUE(player.Reaches("GrowthMainView"));

  const Growth::Tutors tutors = Raiser::Run().GetTutors();
  // Each tutor gets the old score while the next one is stored: 15, 45, 75, then 105, which is cut
  // to 100. That spreads the scores from low to full.
  for (int32_t score = 15; const auto& tutor : tutors)
    tutor->SetScore(std::min(100, std::exchange(score, score + 30)));
  tutors[2]->SetIsGirlFriend(true);
  Event teaching = Training(Climbing, {20, 3, -2});
  teaching->results[0] = Training(AfterTheGate)->results[0];
  // IsOffered puts no partners beside an event, so events with tutors are set on the controller
  // directly. The view learns of them only by the Reset that follows.
  Raiser::Controller().SetGrowthEvent(0, Training(River, {36, 0, 0}), {tutors[0]});
  Raiser::Controller().SetGrowthEvent(2, teaching, tutors);
  Editable::AddStatus(Raiser::Hero(), Lively);
  Raiser::Hero().currentEnergy = 56;
  Raiser::View()->Reset({});
  player.Selects(2);
  player.Waits(2);
  EXPECT_PICTURE("round/four_events", player.Picture());

  Editable::AddStatus(Raiser::Hero(), Sprain);
  Raiser::Hero().currentEnergy = 20;
  // A long name, to show how the header fits it in.
  Raiser::Hero().name = "ながいながいなまえだ";
  Raiser::View()->Reset({});
  // Button 4 is the free command, so the picture shows the screen with no event selected.
  player.Selects(4);
  player.Waits(4.5);
  EXPECT_PICTURE("round/free_command", player.Picture());

  player.Taps("状態");
  player.Waits(2);
  EXPECT_PICTURE("round/statuses", player.Picture());
  player.Taps("OK");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));

  // Assigning a whole new hero also drops the statuses, the low energy and the long name from
  // above. Fields not named here return to their defaults.
  Raiser::Hero() = {.name = Raiser::Child, .monsterId = 4001};
  player.JumpsTo(15);
  Raiser::IsOffered({Training(Gatekeeper, {}, 0)});
  player.Waits(1.5);
  EXPECT_PICTURE("round/one_event", player.Picture());

  // The header is a view of its own, so the path is looked up there and not in GrowthMainView.
  player.Touches("HEADER/BTN_SETTING/BTNR_SETTING", "GrowthHeaderView");
  player.Waits(2);
  EXPECT_PICTURE("round/menu", player.Picture());
}

TEST(Round, TheShelfHoldsWhatWasDrawn) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  // The x inside btnPanel, where a button that stands alone is at 0.
  auto placeOf = [](int i) {
    return Raiser::Part("B/btnPanel/button" + std::to_string(i))->LocalPosition().x;
  };

  // A single event leaves no choice: the free command's button is hidden too. With three events,
  // further down, it is back as button 4.
  Raiser::IsOffered({Training(River)});
  EXPECT_THAT(ShownButtons(), ElementsAre(0));
  EXPECT_EQ(placeOf(0), 0);

  Raiser::IsOffered({Training(River), Training(Firewood), Training(Reading)});
  EXPECT_THAT(ShownButtons(), ElementsAre(0, 1, 2, 4));
  EXPECT_LT(placeOf(0), placeOf(1));
  // Reset selects the first event, so its icon is the open one and the others are closed.
  EXPECT_EQ(SpriteOf("B/btnPanel/button0"), "B_BUTTONICON_OPEN_IMG_WATER");
  EXPECT_EQ(SpriteOf("B/btnPanel/button2"), "B_BUTTONICON_CLOSE_IMG_DARK");
  EXPECT_EQ(SpriteOf("B/btnPanel/button4"), "B_BUTTONICON_CLOSE_IMG_SLEEP");

  // Without events, the free command stands alone, and is played.
  Raiser::IsOffered({});
  EXPECT_THAT(ShownButtons(), ElementsAre(4));
  EXPECT_EQ(placeOf(4), 0);
  player.Confirms();
  // The free command has no event to check, so the command that was run is compared instead.
  EXPECT_EQ(Raiser::Run().currentCommand, Game::Growth::Command::SLEEP);
}

TEST(Round, AFingerSelectsWhatItPassesOverAndSeesWhatItBrings) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  // With 35 energy the label gives River a 50% chance of getting hurt, while Reading, which costs
  // nothing, leaves it empty.
  Raiser::Hero().currentEnergy = 35;
  Raiser::IsOffered({Training(River, {12, 0, -3}), Training(Reading, {}, 0), Training(Gatekeeper)});
  // Nothing has been touched yet. The first event is selected by the Reset in IsOffered, and its
  // gains are already shown.
  EXPECT_THAT(Changes(), ElementsAre("+12", "", "-3"));
  EXPECT_EQ(Raiser::TextOf("B/btnPanel/TXT_HURT"), "けがの確率　50%");
  EXPECT_TRUE(player.Sees("元気 -10　経験値 +5", 0));

  Drive& drive = player.GetDrive();
  auto placeOf = [&](int i) {
    return *drive.PlaceOf(Raiser::Part("B/btnPanel/button" + std::to_string(i))->Path());
  };
  // The finger goes down here and is lifted only over button 4. Each check in between shows that
  // pressing or passing over a button is enough to select it.
  drive.Press(placeOf(1));
  EXPECT_TRUE(player.Sees("夜の読書", 0));
  EXPECT_EQ(Raiser::TextOf("B/btnPanel/TXT_HURT"), "");
  drive.Move(placeOf(2));
  EXPECT_EQ(SpriteOf("B/btnPanel/button1"), "B_BUTTONICON_CLOSE_IMG_DARK");
  // The confirm button changes its look while an event with a battle is selected, and gets the
  // plain one back with the free command.
  EXPECT_EQ(SpriteOf("B/btnPanel/confirmButton"), "B_BTN_CONFIRM@IMG_BACK_R");
  EXPECT_TRUE(Raiser::Part("B/PassiveSkillPrefab(Clone)")->Active());  // of the event after its battle
  drive.Move(placeOf(4));
  drive.Release(placeOf(4));
  EXPECT_EQ(SpriteOf("B/btnPanel/confirmButton"), "B_BTN_CONFIRM@IMG_BACK");
  EXPECT_THAT(Changes(), ElementsAre("", "", ""));
  EXPECT_FALSE(Raiser::Part("B/PassiveSkillPrefab(Clone)")->Active());

  // The tutorial finds these.
  Raiser::View().As<GrowthMainView>()->TutorialSelectEvent(1);
  EXPECT_TRUE(player.Sees("夜の読書", 0));
  for (const char* path : {"R/BTN_ABILITY", "R/STAT_IMG_BG"}) EXPECT_TRUE(Raiser::Part(path)) << path;
  for (const char* path : {"B/btnPanel", "B/PassiveSkillPrefab(Clone)"})
    EXPECT_TRUE(Raiser::Part(path)->GetComponent<engine::Panel>()) << path;
}

TEST(Round, AChoiceIsPlayedOnceByTheRaisedHeroAndItsPartners) {
  TestServer server;
  Raiser player(server, Drawn);
  player.Begins(1);
  // Starting from round 2, one played event must lead to round 3. Had the choice counted twice,
  // the round and the values checked below would be off.
  player.JumpsTo(2);
  const auto tutor = Raiser::Run().GetTutors().back();
  Raiser::Controller().SetGrowthEvent(0, Training(River, {30, 0, 0}, 40), {tutor});
  Raiser::View()->Reset({});
  // Gains and cost are read from the controller's event and not taken as the 30 and 40 given
  // above, so that whatever the partner adds is counted. The energy starts from a full 100.
  const int32_t hp = Raiser::Hero().hp + Raiser::Controller().GetGrowthEvent(0)->AbilityGains()[0];
  const int32_t energy = 100 - Raiser::Controller().GetGrowthEvent(0)->energyCost();
  // Calls the handler directly, with no time passing between the two calls, so the second comes
  // before the screen can leave or lock its touches.
  for (int taps = 0; taps < 2; ++taps)
    Raiser::View()->OnClickButton(Raiser::Part("B/btnPanel/confirmButton"));

  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Raiser::Screen() == "DramaView" && Reader::Bubble(); }));
  player.Waits(2);
  const auto reaction = Reader::Part("FOOTER")->GetComponentBelow<EmotionIcon>(true);
  // The emotion is played by hand, so that the picture has one at a known moment whatever the
  // story shows by itself.
  reaction->PointTo(DramaPosition::M);
  reaction->Play("HEART", DramaPosition::L, 1, {}, false);
  player.Waits(0.5);
  EXPECT_PICTURE("round/story", player.Picture());
  const auto hero = Reader::Part("Stage")->GetComponentBelow<DramaCharacter>();
  // The same number as Raiser::Girl, here as text: the story shows the hero being raised.
  EXPECT_EQ(hero->monsterId(), "4003");
  EXPECT_EQ(hero->charName, Raiser::Child);
  EXPECT_EQ(Reader::Part("FOOTER")->GetComponentBelow<CardIcon>()->MonsterId(), tutor->monsterId());

  // The next round comes out of the dark.
  DramaController::GetInstance()->SetFastMode(true);
  // Reaches would wait until the screen takes touches, and the darkness might be gone by then.
  // This stops as soon as the view has entered, and the layer is measured 0.1 seconds later,
  // halfway through its fade.
  ASSERT_TRUE(
      player.GetDrive().WaitFor([] { return Raiser::View() && Raiser::View()->_InternalIsEntered(); }, 30));
  player.Waits(0.1);
  EXPECT_NEAR(ColorLayer::GetColor().a, 0.6, 0.2);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_EQ(Raiser::Run().GetCurrentRound(), 3);
  EXPECT_TRUE(player.Sees(std::to_string(hp), 0));
  EXPECT_TRUE(player.Sees(std::to_string(energy) + "%", 0));
  EXPECT_EQ(Raiser::TextOf("HEADER/CHAPTER/TXT_CURRENT", "GrowthHeaderView"), "3");

  player.Touches("L/BTNR_LOG");
  EXPECT_TRUE(player.Sees("とじる"));
}

TEST(Round, ChildAndTutorKeepTheirNamesBesideGrownHeroesOfTheSameLooks) {
  constexpr int32_t ChicksAdvice = 20051;
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  UserInventory& cards = LocalPlayer::Profile().inventory;
  // The child now looks like a hero the player already owns, so a name looked up by monster id
  // would find the card's name instead of the child's.
  Raiser::Hero().monsterId = cards.GetAllHeroes().front()->monsterId();
  // Adds a card with monster id 1005 and the name ルカ, which the next line confirms. If the story
  // named its characters by such cards, ルカ would appear in place of the tutor ピヨタ.
  cards.UpdateHero(std::vector<std::string>{"7|1005|ルカ|3|250|2000|80|70|2|131|301|||||||1200|49|300|1|1"});
  ASSERT_EQ(cards.GetHeroNameWithMID(1005), "ルカ");
  Raiser::Controller().SaveGrowthProgress(false);
  Raiser::Controller().StartGame();
  // Offered alone, the event is already selected, so confirming is enough to play it.
  Raiser::IsOffered({Training(ChicksAdvice)});
  player.Confirms();
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Raiser::Screen() == "DramaView" && Reader::Bubble(); }));
  std::vector<std::string> names;
  for (const auto& character : Reader::Part("Stage")->GetComponentsBelow<DramaCharacter>())
    names.push_back(character->charName);
  EXPECT_THAT(names, testing::UnorderedElementsAre(Raiser::Child, "ピヨタ"));
}

TEST(Round, TheGuideHelpsANewcomerBeforeABattle) {
  TestServer server;
  Raiser player(server);
  UserSettingLogic::GetInstance()->SetNewbieModeEnabled(true);
  player.Begins(1);
  Raiser::IsOffered({Training(River), Training(Firewood), Training(Climbing), Training(Reading, {10, 0, 0})});
  // Only the last event brings gains, so the guide points at button 3, and does so from its left.
  EXPECT_LT(FigureIn("B")->Object()->LocalPosition().x, Raiser::Part("B/btnPanel/button3")->LocalPosition().x)
      << "the label to the right can be read";
  Raiser::IsOffered({Training(Gatekeeper), Training(River, {10, 0, 0}), Training(Firewood, {0, 9, 0})});
  const float pointed = FigureIn("B")->Object()->LocalPosition().x;
  // Firewood's 9 atk is preferred to River's 10 hp. The guide stands to the right of button 2, but
  // short of the place of button 3, which holds no event now.
  EXPECT_GT(pointed, Raiser::Part("B/btnPanel/button2")->LocalPosition().x);
  EXPECT_LT(pointed, Raiser::Part("B/btnPanel/button3")->LocalPosition().x);
  EXPECT_TRUE(FigureIn("R/BTN_ABILITY"));
  // The hint at the abilities belongs to the selected battle, so it goes away with the free
  // command.
  player.Selects(4);
  EXPECT_FALSE(FigureIn("R/BTN_ABILITY"));

  // The first try at the battle does not start it: a dialog offers a look at the skills instead.
  // After that visit the hint is gone, and confirming again plays the event.
  player.Plays(0);
  player.Taps("スキルを見る");
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Raiser::Screen() == "GrowthSkillView"; }));
  player.GetDrive().PressKey(engine::Key::Back);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_FALSE(FigureIn("R/BTN_ABILITY"));
  player.Confirms();
  EXPECT_EQ(Raiser::Run().currentEventId, Gatekeeper);
}

TEST(Round, TheHeroIdlesAndEveryFigureGoesBack) {
  TestServer server;
  Raiser player(server);
  UserSettingLogic::GetInstance()->SetNewbieModeEnabled(true);
  player.Begins(1);
  std::vector<std::string> moves;
  // Collects the names of the next animations until there are enough. The one already playing
  // counts as the first, because `last` starts out empty.
  auto watch = [&](size_t count) {
    moves.clear();
    Ref<engine::PlayedAnimation> last;
    player.GetDrive().WaitFor(
        [&] {
          // Compares the played animations as objects and not by name, so idle3 started three
          // times in a row is recorded three times. The exchange remembers the current one for the
          // next poll.
          if (auto now = FigureIn("L")->Current(0); now != std::exchange(last, now))
            moves.push_back(now->Name());
          return moves.size() == count;
        },
        30);
  };
  watch(5);
  EXPECT_THAT(moves, ElementsAre("idle2", "idle3", "idle3", "idle3", "idle2"));
  // Just under half of the full 100, which is enough to make the hero rest in idle5.
  Raiser::Hero().currentEnergy = 49;
  Raiser::View()->Reset({});
  watch(2);
  EXPECT_EQ(moves.back(), "idle5");

  // One is still on its way when the screen leaves.
  auto figures = SpineMonsterManager::GetInstance();
  // Empties the cache, so that the count below includes only figures handed back from here on.
  figures->ClearAllMonsters();
  Raiser::Hero().monsterId = 4001;
  // Holding the view keeps it alive after the switch, so its objects can still be searched for
  // figures left behind.
  Ref<BaseView> view = Raiser::View();
  view->Reset({});
  view->Reset({});
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  player.Waits(2);
  // Figures belong to the manager's cache, so a view that has left must not keep one, not even on
  // an inactive object.
  EXPECT_TRUE(view->Object()->GetComponentsBelow<SkeletonAnimation>(true).empty());
  EXPECT_EQ(figures->GetCachedMonsterCount(), 4);  // both heroes and the guide twice

  // Another screen overtakes it.
  CV::ViewController::GetInstance()->SwitchView("GrowthMainView");
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  player.Waits(2);
  // Still 4: the second visit took its figures from the cache and gave them back, though it was
  // cut short. A lost figure would lower the count, an extra one would raise it.
  EXPECT_EQ(figures->GetCachedMonsterCount(), 4);
}

TEST(Round, StatusesTellWhatTheyDo) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  EXPECT_FALSE(player.Sees("状態", 0));
  // Id 3 is left out on purpose, and its button is looked for in vain below.
  for (int32_t id : {4, 2, 5, 1, Sprain}) Editable::AddStatus(Raiser::Hero(), id);
  // The statuses were added to the hero directly, so the view has to be told to look again before
  // it can offer the button.
  Raiser::View()->BecomeFront();
  player.Taps("状態");
  // The popup opens with the status that was added first, not the one with the lowest id.
  EXPECT_TRUE(player.Sees(Common::Locale::Get("GROWTH_STATUS_DESC_4")));
  ASSERT_TRUE(player.WaitsForCalm());

  // Returns an empty reference when the dialog has no such button. That is what the check for
  // BTNR_0303 relies on.
  auto buttonOf = [](const char* name) {
    for (const auto& button : DialogOrder::Top()->GetComponentsBelow<engine::Button>())
      if (button->Object()->Name() == name) return button->Object();
    return Ref<engine::SceneObject>();
  };
  // The buttons follow the order in which the statuses were added. The fifth, 0306, starts a new
  // row: it has the same x as the first, 0304, and lies lower than the fourth, 0301.
  EXPECT_EQ(buttonOf("BTNR_0306")->LocalPosition().x, buttonOf("BTNR_0304")->LocalPosition().x);
  EXPECT_LT(buttonOf("BTNR_0306")->LocalPosition().y, buttonOf("BTNR_0301")->LocalPosition().y);
  EXPECT_FALSE(buttonOf("BTNR_0303"));
  player.GetDrive().Tap(buttonOf("BTNR_0306")->Path());
  EXPECT_TRUE(player.Sees(Common::Locale::Get("GROWTH_STATUS_DESC_6"), 0));
  player.GetDrive().PressKey(engine::Key::Back);
  EXPECT_TRUE(player.Reaches("GrowthMainView"));
}

TEST(Round, PointsBecomeValues) {
  TestServer server;
  Raiser player(server, Drawn);
  player.Begins(7);
  EXPECT_FALSE(Raiser::Part("R/BTN_SCORE")->Active());
  Raiser::Hero().rpgPoint = 200;
  // A copy by value, so the points spent later do not change what the result is compared with.
  const Growth::LittleHero before = Raiser::Hero();
  // Keeps a finger on a button of the top dialog for some seconds, which repeats its step. The
  // button is found by the end of its path, as the path's start depends on the dialog.
  auto hold = [&](const std::string& button, double seconds) {
    ASSERT_TRUE(player.WaitsForCalm());
    for (const auto& each : DialogOrder::Top()->GetComponentsBelow<engine::Button>())
      if (each->Object()->Path().ends_with(button)) {
        const engine::Vector2 place = *engine::TouchReceiver::PointOn(*each->Object());
        player.GetDrive().Press(place);
        player.Waits(seconds);
        player.GetDrive().Release(place);
      }
  };

  player.Taps("ポイント");
  // Long enough to place all 200 points, where it stops. Each is worth 10 in this box, hence
  // +2000.
  hold("BOX0/BTN_UP", 6.2);
  EXPECT_THAT(TopDialog::Text(), HasSubstr("200 (+2000)"));
  // The short press takes back one point, leaving 199 (+1990). The long one on the other box can
  // then place only that single free point, worth 2.
  hold("BOX0/BTN_DOWN", 0.3);
  hold("BOX2/BTN_UP", 1.5);
  EXPECT_THAT(TopDialog::Text(), testing::AllOf(HasSubstr("199 (+1990)"), HasSubstr("1 (+2)")));
  // The dialog works on figures of its own until OK: cancelling leaves all 200 points with the
  // hero.
  player.Taps("キャンセル");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_EQ(Raiser::Hero().rpgPoint, 200);

  // The last round reminds of them.
  player.JumpsTo(45);
  player.Confirms();
  ASSERT_TRUE(player.Sees("ポイントがのこっています"));
  player.Taps("ポイント");
  ASSERT_TRUE(player.Sees("ポイントをふる"));
  player.Waits(1);
  // Each touch is too short to repeat and places one point. Five points at 3 each make the atk 15
  // higher and leave 195 of the 200.
  for (int taps = 0; taps < 5; ++taps) hold("BOX1/BTN_UP", 0.1);
  player.Waits(2);
  EXPECT_PICTURE("round/points", player.Picture());
  player.Taps("OK");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_TRUE(player.Sees(std::to_string(before.atk + 15), 0));

  Raiser::Controller().Reset();  // so that the stored run is read
  EXPECT_EQ(Raiser::Hero().rpgPoint, 195);
  Raiser::Controller().StartGame();
  player.Confirms();
  // With 195 points left the reminder comes again. This answer goes on without spending them.
  player.Taps("このまま進む");
  EXPECT_NE(Raiser::Run().currentEventId, 0);
}

TEST(Round, RivalsAreShownByTheirScores) {
  TestServer server;
  Raiser player(server, Drawn);
  player.Begins(10);
  EXPECT_FALSE(Raiser::Part("R/BTN_RPG")->Active());
  Growth::NPCs& rivals = Raiser::Run().npcs;
  // The scores lie on both sides of each limit: B up to 29, O from 30 to 69, R from 70, and a full
  // bar at 100. The run must have at least six rivals, or at() throws.
  for (size_t i = 0; int32_t score : {0, 29, 30, 69, 70, 100}) rivals.at(i++)->SetScore(score);
  auto bars = [&] {
    player.Taps("ライバル");
    player.Waits(2);
    std::vector<std::string> names;
    // At 100 a separate sprite takes the place of the bar. Otherwise the color is what follows the
    // first 16 characters of the bar's sprite name.
    for (const auto& row :
         Raiser::View("GrowthNPCScoreView")->Object()->GetComponentsBelow<GrowthNPCScoreViewUnit>())
      names.push_back(row->maxSpr->Object()->Active() ? "full" : row->barSpr->SpriteName().substr(16));
    return names;
  };
  EXPECT_THAT(bars(), ElementsAre("B", "B", "O", "O", "R", "full"));
  EXPECT_PICTURE("round/rivals", player.Picture());
  player.Taps("OK");
  ASSERT_TRUE(player.Reaches("GrowthMainView"));

  // With fewer rivals the popup must show fewer rows, and not the ones from its last opening.
  rivals.resize(2);
  EXPECT_THAT(bars(), ElementsAre("B", "B"));
}

TEST(Round, AChapterEndsWithItsSkillsAndTheChoiceOfTheNext) {
  TestServer server;
  Raiser player(server, Drawn);
  player.Begins(1);
  // Gives the chapter's end at least one skill to show and count.
  Raiser::Run().UnlockPassiveSkill(1, 2);
  while (Raiser::Run().GetCurrentRound() < 16) Raiser::Run().ToNextRound();
  // JumpsTo would go on to GrowthBegin, but here the chapter's end has to run, so the rounds are
  // passed by hand and the state is chosen directly.
  Raiser::Controller().stateControl()->RunState(Game::Growth::State::GrowthEndChapter);
  ASSERT_TRUE(player.Reaches("GrowthEndChapterView"));
  EXPECT_PICTURE("round/chapter_end", player.Picture());
  EXPECT_TRUE(player.Sees("第一章", 0));
  EXPECT_EQ(Raiser::TextOf("TOTAL/TXT", "GrowthEndChapterView"),
            std::to_string(Raiser::Run().GetUnlockedPassiveSkills().size()));

  const auto chosen = Raiser::Controller().GetCurrentAvailableChapters().back();
  player.Taps(chosen->chapterName);
  ASSERT_TRUE(player.Sees("CHAPTER"));
  EXPECT_EQ(SpriteOf("CUTIN/NUM_0"), "CUTIN_NUM_2");
  EXPECT_EQ(SpriteOf("CUTIN/NUM_1"), "CUTIN_NUM_3");
  EXPECT_EQ(Raiser::TextOf("CUTIN/TXT_CHAPTER"), chosen->chapterName);
  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  EXPECT_EQ(Raiser::Run().currentChapterId, chosen->chapterId);
}

TEST(Round, LightGathersAndHandsTheNewHeroToTheCard) {
  TestServer server;
  Raiser player(server, Drawn);
  player.Begins(10);
  // The seed is set right before the effect's view opens, so that its random parts look the same
  // in every picture.
  Raiser::Controller().CompleteGrowthHero([] {
    engine::Random::Seed(1);
    CV::ViewController::GetInstance()->PushView("GrowthEndStoryEffectView");
  });
  std::vector<engine::Image> frames;
  // The first frame is taken while the effect still belongs to its own view and no card exists. A
  // second later, EFFECT is found under HeroCardView: the card has taken it over.
  player.Waits(1.9);
  frames.push_back(player.Picture());
  EXPECT_FALSE(Raiser::View("HeroCardView"));
  EXPECT_TRUE(Raiser::Part("EFFECT", "GrowthEndStoryEffectView"));
  player.Waits(1);
  frames.push_back(player.Picture());
  EXPECT_TRUE(Raiser::Part("EFFECT", "HeroCardView"));
  EXPECT_PICTURE("round/hero_is_born", Strip(frames));
}

// --- What nothing opens ---

TEST(Round, TheSettingsPopupLeavesWithItsLastDialog) {
  TestServer server;
  Raiser player(server, {});
  // No run is begun here, so the screen to come back to is whichever one the player stands on
  // after logging in.
  const std::string home = Raiser::Screen();
  // Ways through the popup that end no run, each of which must lead back home. The first list
  // names its type because the loop deduces the type of all the others from it.
  for (const std::vector<std::string>& taps : {std::vector<std::string>{"OK"},
                                               {"ゲームの設定"},
                                               {"中断する", "キャンセル"},
                                               {"ここで育成を終える", "キャンセル"}}) {
    player.Opens("GrowthSettingView");
    for (const std::string& text : taps) player.Taps(text);
    EXPECT_TRUE(player.GetDrive().WaitFor([&] { return Raiser::Screen() == home; })) << taps.front();
  }

  player.Opens("GrowthSettingView");
  player.Taps("ここで育成を終える");
  ASSERT_TRUE(player.Sees("ここで育成を終わりにします"));
  player.Waits(1);
  player.Taps("OK");
  ASSERT_TRUE(player.Sees("育成が終わりました"));
  player.Waits(2);
  EXPECT_PICTURE("round/given_up", player.Picture());
  player.Taps("OK");
  // It is enough that the game is on its way to the main map: the state need not have been entered
  // yet.
  EXPECT_TRUE(CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::MainMapState));
}

TEST(Round, TheBingoBoardRevealsEachThingOnce) {
  TestServer server;
  Raiser player(server, {});
  auto views = CV::ViewController::GetInstance();
  // Opens a board and returns how long its reveal took, in seconds of the drive's clock and not of
  // real time. It closes the view again, so the calls can follow one another.
  auto secondsUntilDone = [&](const std::shared_ptr<GrowthBingoData>& board) {
    bool isDone = false;
    const double start = player.GetDrive().clock.seconds;
    const GrowthBingoView::Completed done = [&isDone](const Growth::Gains&) { isDone = true; };
    views->PushView("GrowthBingoView", {{"Board", board}, {"onComplete", done}});
    EXPECT_TRUE(player.GetDrive().WaitFor([&] { return isDone; }, 30));
    const double seconds = player.GetDrive().clock.seconds - start;
    // A board opened with a completion callback has no button to close it. Opened without one,
    // further below, it does.
    EXPECT_FALSE(player.Sees("とじる", 0));
    EXPECT_TRUE(player.WaitsForCalm());
    // Completing the reveal does not close the view, so it is popped here before the next call
    // pushes another.
    views->PopView();
    EXPECT_TRUE(player.WaitsForCalm());
    return seconds;
  };
  auto board = std::make_shared<GrowthBingoData>();
  board->SetupBingo();
  // Claims all of the 6 by 6 cells but cell 1 and marks them as shown, so that nothing is left to
  // reveal but what cell 1 will bring.
  for (int32_t i = 0; i < 36; ++i) {
    if (i == 1) continue;
    board->Claim(i);
    board->bingoItemList[static_cast<size_t>(i)].shown = true;
  }
  for (auto& line : board->bingoLineList) line.isShown = true;
  // Claimed only after the lines were marked, so that the two it completes are still to be
  // revealed. Cell 1 lies in the first row and second column, on neither diagonal.
  board->Claim(1);
  // One second for the cell, 1.5 for each of the two lines and 4.6 for the full board make 8.6.
  EXPECT_NEAR(secondsUntilDone(board), 1 + 2 * 1.5 + 4.6, 0.3);  // the cell, its row and column, the board
  // The same board again: the first reveal marked everything on it as shown, so it is done at
  // once. Without a board there is nothing to reveal either.
  EXPECT_LT(secondsUntilDone(board), 0.1);
  EXPECT_LT(secondsUntilDone(nullptr), 0.1);

  player.Opens("GrowthBingoView");
  player.Touches("BINGO/cell35", "GrowthBingoView");  // not while it reveals
  player.Waits(6);
  EXPECT_PICTURE("round/bingo", player.Picture());
  player.Waits(2);
  player.Touches("BINGO/cell6", "GrowthBingoView");
  EXPECT_EQ(Raiser::TextOf("TOP/TXT_MISSIONNUMBER", "GrowthBingoView"), "C");
  player.Waits(1);
  player.Taps("とじる");
  EXPECT_TRUE(player.GetDrive().WaitFor([] { return !Raiser::View("GrowthBingoView"); }));
}

TEST(Round, ABattlesConditionsPassByThemselves) {
  using enum GrowthBattleDetailUnit::ConditionType;
  TestServer server;
  // Logs in with the view already open. Nobody touches it, and its conditions must still go away.
  Raiser player(server, {.opens = "GrowthBattleDetailView"});
  EXPECT_PICTURE("round/conditions", player.Picture());
  ASSERT_TRUE(player.SeesNoLonger("勝利条件"));

  bool hasEnded = false;
  const engine::Action<> end = [&hasEnded] { hasEnded = true; };
  // Only the first condition is given, so the second unit has to stay hidden. Param1 is the 3 in
  // the text.
  CV::ViewController::GetInstance()->PushView("GrowthBattleDetailView",
                                              {{"Condition1", survival}, {"Param1", 3}, {"EndAction", end}});
  // Between 3.5 and 3.9 seconds the popup ends by itself: it is still there at the first check,
  // and by the second it has run the action and left.
  player.Waits(3.5);
  EXPECT_TRUE(player.Sees("[FFFFFF] 3 [-][00000000]ターン生きのこる", 0));
  EXPECT_FALSE(Raiser::Part("Popup/ConditionUnit2", "GrowthBattleDetailView")->Active());
  EXPECT_FALSE(hasEnded);
  player.Waits(0.4);
  EXPECT_TRUE(hasEnded);
  EXPECT_FALSE(Raiser::View("GrowthBattleDetailView"));
}
