/*
 * Plays the banners, cut-ins and labels of a battle on a bare Stage and compares them at set
 * moments with stored pictures, texts or the clock. An animation is set up with Init, begun with
 * Display or Play and moved on by Run, so the seconds in a test add up from its beginning. Skill
 * cut-ins and portraits are filmed by a camera with a target of its own, and the skill tests look
 * for such a camera to learn whether the filming is over. The handlers of skills and labels are
 * single instances that need their Init before Play.
 */
#include <set>

#include "battle/flow/data/GPData.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/cameras/PlayerIconRenderTexHander.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/cutins/GameOverCutIn.h"
#include "battle/presentation/cutins/PassiveSkillCutinHandler.h"
#include "battle/presentation/cutins/WaveCutIn.h"
#include "battle/presentation/cutins/WinConditionCutIn.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "battle/presentation/texts/GP3DText.h"
#include "battle/skills/core/Skill.h"
#include "engine/text/TextRenderer.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/sprites/TexObj.h"
#include "support/BuiltAnew.h"
#include "support/Pictures.h"
#include "ui/DialogController.h"
#include "ui/icon/CardIconLongManager.h"

using engine::Scene;
using Game::BattleChallengeType;

namespace {

constexpr Drive::Options Drawn;

TEST(BattleBanners, AWaveIsAnnouncedForTwoSeconds) {
  Stage stage(Drawn);
  GP::WaveCutIn few, many;
  // Three and twelve waves give a number of one digit and one of two.
  few.Init(3);
  many.Init(12);
  few.Display(1);
  engine::Image coming = Strip(stage, {0.2, 0.4, 0.6, 1.9});
  EXPECT_TRUE(few.myT->Active());
  // 1.9 seconds have passed in the strip, so this goes just beyond the two seconds.
  stage.Run(0.15);
  EXPECT_FALSE(few.myT->Active());
  EXPECT_PICTURE("battle/wave_banner", coming);

  many.Display(4);
  stage.Run(1.2);
  EXPECT_PICTURE("battle/wave_banner_two_digits", stage.Picture());
}

TEST(BattleBanners, TheWinConditionLeavesByItselfOrByATouchOnceItHasCome) {
  struct Case {
    double pressAt, endsAt;
  };
  // The banner takes 1.82 seconds to come, stays for the 2 given to Display and leaves in 1.
  // Nobody touches it before 99, so it ends at 4.82. A touch at 2.5 sends it off at once, ending
  // at 3.5. One at 0.5 has to wait until it has come, ending at 2.82.
  for (Case way : {Case{99, 1.82 + 2 + 1}, Case{2.5, 3.5}, Case{0.5, 1.82 + 1}}) {
    Stage stage;
    auto banner = std::make_unique<GP::WinConditionCutIn>();
    banner->Init(std::make_unique<GP::WinConditionText>(BattleChallengeType::COMBO, "コンボ"));
    double start = stage.clock.seconds;
    // The banner is destroyed from within its own callback, and the empty pointer is the sign of
    // the end that the waits below look for.
    banner->Display([&banner] { banner = nullptr; }, 2);
    // A tap that is lifted before the banner has come must not shorten anything. The press below
    // stays down and so still counts when the banner has come.
    stage.Tap(engine::Vector2(320, 500));
    if (!stage.WaitFor([&] { return !banner; }, way.pressAt)) stage.Press(engine::Vector2(320, 500));
    ASSERT_TRUE(stage.WaitFor([&] { return !banner; }));
    EXPECT_NEAR(stage.clock.seconds - start, way.endsAt, 0.1);
  }
}

TEST(BattleBanners, TheWinConditionHasATitleForSurvivalAndOneForTheRest) {
  Stage stage(Drawn);
  std::vector<engine::Image> shown;
  for (auto [type, text] : {std::pair{BattleChallengeType::SURVIVAL, "10ターン生きのころう"},
                            {BattleChallengeType::ABSORB, "水のアワを20個集めよう"}}) {
    GP::WinConditionCutIn banner;
    banner.Init(std::make_unique<GP::WinConditionText>(type, text));
    banner.Display({}, 0);
    stage.Run(1.2);
    shown.push_back(stage.Picture());
    // Lets the banner leave before the next one of the loop is made.
    stage.Run(2);
  }
  EXPECT_PICTURE("battle/win_condition", Strip(shown));
}

TEST(BattleBanners, GameOver) {
  Stage stage(Drawn);
  GP::GameOverCutIn cutIn;
  cutIn.Init();
  cutIn.Display();
  EXPECT_PICTURE("battle/game_over_banner", Strip(stage, {0.25, 0.5, 0.65, 1.15, 2.5}));
  EXPECT_NEAR(cutIn.darkenScreenMaskTO->alpha(), 0.5, 0.01);
  cutIn.Destroy();
  // Destroy has to clear the scene at once, as no frame runs in between.
  EXPECT_EQ(GPObjs::myT()->ChildCount(), 0);
}

class SkillCutIn : public testing::Test {
 protected:
  SkillCutIn() {
    SpineMonsterPosition::Load();
    // One card per slot, with 0 for an empty one. Index 4 is the enemy's, which Play(4) shows.
    cutIn.Init({4001, 0, 4003, 0, 5002});
  }
  static bool IsFilming() {
    // A camera with a target draws into a texture and not into the window, and that is how the
    // cut-in films its figure.
    return std::ranges::any_of(engine::Camera::All(), [](auto* camera) { return camera->target != nullptr; });
  }

  Stage stage{Drawn};
  GP::ActiveSkillCutInHandler& cutIn = *GP::ActiveSkillCutInHandler::GetInstance();
};

TEST_F(SkillCutIn, ShowsItsUserAndHasLeftWhenTheSkillLands) {
  // Taken before the cut-in. After 1.93 seconds the picture must equal it to the pixel, so nothing
  // may linger.
  engine::Image field = stage.Picture();
  cutIn.Play(2, "しずくのまもり");
  EXPECT_PICTURE("battle/skill_cut_in", Strip(stage, {0.1, 0.25, 0.75, 1, 1.8}));
  stage.Run(0.13);
  EXPECT_TRUE(stage.Picture().pixels == field.pixels);

  cutIn.Play(4, "とてもとてもながいなまえのほのおのうず");
  stage.Run(1.5);
  EXPECT_PICTURE("battle/skill_cut_in_enemy", stage.Picture());
  // The enemy's cut-in lasts about four seconds: at 3.9 it still films, at 4.1 no more.
  stage.Run(2.4);
  EXPECT_TRUE(IsFilming());
  stage.Run(0.2);
  EXPECT_FALSE(IsFilming());
}

TEST_F(SkillCutIn, ADialogThatOpensMeanwhileIsInOrder) {
  // Switches drawing on before every frame, so the dialog is really drawn while the cut-in runs.
  stage.beforeFrame = [] { engine::Window::SetDrawing(true); };
  cutIn.Play(4, "スキル");
  stage.Run(0.5);
  DialogController::Show("確認", "夢石を5個使って、コンティニューしますか？", "はい",
                         DialogButton::ButtonType::BottomOK, {});
  // With the half second before, this is longer than the cut-in takes. The dialog is then compared
  // with one that is built anew.
  stage.Run(4);
  ASSERT_FALSE(IsFilming());
  const testing::AssertionResult looks = LooksBuiltAnew(stage);
  EXPECT_TRUE(looks);
  EXPECT_STREQ(looks.message(), "") << "it could be compared";
}

TEST_F(SkillCutIn, EndsWithItsBattle) {
  cutIn.Play(0, "スキル");
  // Half a second in, the cut-in is in full swing, so Destroy has to take down its camera and its
  // objects itself.
  stage.Run(0.5);
  cutIn.Destroy();
  UpdateControl::EmptyEvent();
  EXPECT_FALSE(IsFilming());
  EXPECT_FALSE(Scene::Find("ActiveSkillCutInEffect2"));
}

TEST(BattlePortraits, AreFilmedAtOnceAndAlikeInEveryWindow) {
  using Portraits = GP::PlayerIconRenderTexHander;
  std::vector<GP::GPPlayerData> players(3);
  // Slot 2 is left out on purpose: portraits are placed by slot and not by their position in the
  // list. The elements come to 1, 2 and 4.
  for (size_t i = 0; auto [slot, id] : {std::pair{0, 4001}, {1, 1}, {3, 4003}}) {
    players[i].index = slot;
    players[i].element = 1 + slot;
    players[i++].monsterID = id;
  }
  for (auto [width, height] : {std::pair{640, 1136}, {768, 1024}}) {
    Stage stage({.width = width, .height = height});
    // Films other players first and then changes the window, so the second Init has to replace the
    // old portraits as well. Both windows are held against the same stored picture.
    Portraits::Init({players[0], players[0]});
    engine::Window::Resize(width - 100, height);
    stage.Frame();
    Portraits::Init(players);
    // Read without a frame after Init, since the portraits have to be ready at once.
    EXPECT_PICTURE("battle/portraits", Portraits::cam()->target->Read());
  }
  // Opposite corners of slot 3: it spans pixels 730 to 968 of a strip 972 wide.
  EXPECT_EQ(Portraits::GetUV(3)[0], engine::Vector2(730.f / 972, 0));
  EXPECT_EQ(Portraits::GetUV(3)[2], engine::Vector2(968.f / 972, 1));
}

TEST(BattlePortraits, AreFoundByImageAndElement) {
  Stage stage;
  auto atlases = CardIconLongManager::GetInstance();
  EXPECT_EQ(atlases->GetUIAtlasWithImageId(1).spriteName, "0001");
  EXPECT_EQ(atlases->GetUIAtlasWithImageId(4001).atlasIndex, 0);
  EXPECT_EQ(atlases->GetUIAtlasWithElement(2).spriteName, "BG2");
  // An image that no atlas holds is answered with index -1.
  EXPECT_EQ(atlases->GetUIAtlasWithImageId(3999).atlasIndex, -1);
}

// A skill with just what a label needs: a name, a type and whether it is golden. The type is set
// in the body because it is a member of the base.
class NamedSkill : public GP::SkillBase {
 public:
  NamedSkill(std::string name, GP::SkillType type, bool isGolden = false)
      : _name(std::move(name)), _isGolden(isGolden) {
    skillType = type;
  }
  int32_t skillIndex() const override { return 0; }
  const std::string& name() const override { return _name; }
  const std::string& desc() const override { return _name; }
  bool isGoldenSkill() const override { return _isGolden; }

 private:
  std::string _name;
  bool _isGolden;
};

TEST(PassiveLabels, ThoseOfOneOwnerComeOneAfterTheOther) {
  Stage stage(Drawn);
  auto& labels = *GP::PassiveSkillCutinHandler::GetInstance();
  labels.Init();
  using enum GP::SkillType;
  NamedSkill first("こうげきアップ", PlayerPassiveSkill, true), second("すばやさ", PlayerPassiveSkill),
      other("いやし", PlayerPassiveSkill), enemy("かたいから", EnemyPassiveSkill);
  auto shown = [] {
    // A set, so the order of the labels in the scene doesn't matter.
    std::set<std::string> texts;
    for (const auto& text : GPObjs::myT()->GetComponentsBelow<engine::TextRenderer>())
      texts.insert(text->GetText());
    return texts;
  };
  // Owner 0 gets first, second and first again. The repeat is dropped, so second is the last to
  // show and nothing is left after 1.05 seconds. The enemy's label has the same number but another
  // type, and so comes along with the first instead of queueing behind it.
  for (NamedSkill* skill : {&first, &second, &first, &enemy}) labels.Play(0, skill);
  labels.Play(3, &other);
  stage.Run(0.25);
  EXPECT_EQ(shown(), (std::set{first.name(), other.name(), enemy.name()}));
  EXPECT_PICTURE("battle/passive_labels", stage.Picture());
  stage.Run(0.4);
  EXPECT_EQ(shown(), std::set{second.name()});
  stage.Run(0.4);
  EXPECT_TRUE(shown().empty());
}

}  // namespace
