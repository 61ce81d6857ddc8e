/*
 * Takes pictures of the eight battle scenes and of the effects at fixed moments, and compares them
 * with kept ones. An effect test plays a group by name, films it as a strip of several moments,
 * and clears the stage before the next group. The strips are stacked into one sheet, which is
 * compared at the end of the test. Effects that are placed stand around x -200, the middle of the
 * battle's view.
 */
#include "battle/flow/GPEnterLogic.h"
#include "battle/presentation/Stage.h"
#include "battle/presentation/effects/GPEffect.h"
#include "support/BattlePlayer.h"
#include "support/Pictures.h"
#include "support/TestBattle.h"

using engine::Image;
using engine::Vector3;

// The kept pictures of the scenes and the effects.
namespace {

// Pictures of one width, one below the other.
Image Stacked(const std::vector<Image>& rows) {
  // The list must not be empty, and all widths must match the first, or the pixels would no longer
  // fit the size of the sheet.
  Image sheet(rows.front().width, 0);
  for (const Image& row : rows) {
    // Each further row goes in front of the pixels so far, because an image is stored from its
    // bottom up. The first picture thus ends up on top.
    sheet.pixels.insert(sheet.pixels.begin(), row.pixels.begin(), row.pixels.end());
    sheet.height += row.height;
  }
  return sheet;
}

TEST(BattleLooks, TheEightScenes) {
  std::vector<Image> scenes;
  TestBattle battle("", {});
  for (int id = 1; id <= 8; ++id) {
    // The battle before has to be left first, and the short run lets that take effect.
    GP::GPEnterLogic::GetInstance()->AbortGame();
    battle.drive().Run(0.1);
    // The enemy changes with the scene: 5002 for the first, 5001 for the fifth and 5004 for the
    // eighth.
    battle.Start("sceneID " + std::to_string(id) + "\n enemyMonsterID " + std::to_string(5001 + id % 5));
    ASSERT_TRUE(BattlePlayer(battle.drive()).WaitsForMove());
    scenes.push_back(battle.drive().Picture());
  }
  // Two strips of four scenes each.
  EXPECT_PICTURE("battle/scenes", Stacked({Strip({scenes.begin(), scenes.begin() + 4}),
                                           Strip({scenes.begin() + 4, scenes.end()})}));
}

class EffectLooks : public testing::Test {
 protected:
  using Names = std::vector<std::string>;

  engine::Ref<engine::SceneObject> Play(const std::string& name, std::optional<Vector3> place = {}) {
    std::string path = name.starts_with("NewGameplayEffect/") ? name : "GPEffects/" + name;
    auto object = engine::Resources::Load<engine::Template>(path)->Make(GPObjs::myT());
    if (place) object->SetPosition(*place);
    // Templates without this component start by themselves. For the others the element is set
    // before Activate, so that they begin in its look.
    if (auto effect = object->GetComponent<GPEffect>()) {
      effect->SetElement(2);
      effect->Activate();
    }
    if (auto card = object->Find("Parent/1")) card->SetActive(true);
    // Remembered so that Film can clear it away.
    return _playing.emplace_back(object);
  }

  // Spread evenly over the screen, row by row.
  void PlayInGrid(const Names& names, int columns) {
    int rows = (static_cast<int>(names.size()) + columns - 1) / columns;
    // Gives the middle of a cell as a share of the whole, counted from the centre: three cells lie
    // at -1/3, 0 and 1/3.
    auto middle = [](int cell, int cells) {
      return (static_cast<float>(cell) + 0.5f) / static_cast<float>(cells) - 0.5f;
    };
    for (int i = 0; const std::string& name : names) {
      // The negative sign puts the first row at the top. With 5 rows it lies at 2.4 and the last
      // at -2.4.
      Play(name, Vector3(-200 + middle(i % columns, columns) * SymbolicConstant::gpCamWidth,
                         -middle(i / columns, rows) * 6, -70));
      ++i;
    }
  }

  // Adds a strip to the sheet, and clears the stage.
  void Film(std::initializer_list<double> times) {
    _strips.push_back(Strip(_stage, times));
    // The list is emptied while its old content is gone through. An effect that has already
    // destroyed itself leaves an empty reference, which is skipped.
    for (const auto& object : std::exchange(_playing, {}))
      if (object) engine::Destroy(object);
  }
  Image Sheet() const { return Stacked(_strips); }

 private:
  Stage _stage{{}};
  std::vector<engine::Ref<engine::SceneObject>> _playing;
  std::vector<Image> _strips;
};

TEST_F(EffectLooks, BurstsAndBlows) {
  Names byElement;
  // Fifteen names in three columns, so each row shows one element and each column one kind.
  for (int element = 1; element <= 5; ++element)
    for (const char* kind : {"Vedov_Effect_blow_", "PlayerNormalEffect_", "enemyAtk_"})
      byElement.push_back(kind + std::to_string(element));
  PlayInGrid(byElement, 3);
  Film({0.07, 0.17, 0.27, 0.35, 0.47});
  PlayInGrid({"Vedov_Appear_EDIT", "Vedov_Idle_effect_EDIT", "Vedov_Effect_blow_6", "Peal_Effect_blow_DmgX2",
              "Peal_Effect_blow_Shield", "ObstacleBlow", "PlayerNormalEffectB", "Time_Effect",
              "Player_Skill_Fire", "Skill_Fight_Effect", "Fever/fever_energy_end", "Player_Icon_Alive"},
             3);
  Film({0.05, 0.1, 0.17, 0.27, 0.42});
  EXPECT_PICTURE("battle/effects/blows", Sheet());
}

TEST_F(EffectLooks, Statuses) {
  PlayInGrid({"Player_Buff_effect_burn", "Player_Buff_effect_scare", "Player_Buff_effect_silence",
              "Player_Buff_effect_slow", "Buff_effect_monster_V2", "Debuff_effect_monster"},
             2);
  Film({0.07, 0.2, 0.45, 0.75, 1.05});
  // A single column puts each of these in the middle, one above the other in four rows.
  PlayInGrid({"HP_recover_Monster", "Buff_effect_all_user_V2", "Buff_effect_all_user_debuff_V2",
              "Enemy_Buff_effect_burn"},
             1);
  Film({0.07, 0.2, 0.45, 0.75, 1.05});
  EXPECT_PICTURE("battle/effects/statuses", Sheet());
}

TEST_F(EffectLooks, TheAttacksOfSkills) {
  for (int element = 1; element <= 5; ++element) {
    // Both sides play at once, at the places their templates give them. Film clears them each
    // time, so every strip shows one element.
    for (const char* side : {"playerActSkilAtk_", "enemyActSkillAtk_"}) Play(side + std::to_string(element));
    Film({0.12, 0.35, 0.65, 0.95});
  }
  EXPECT_PICTURE("battle/effects/skills", Sheet());
}

TEST_F(EffectLooks, AroundTheEnemy) {
  Play("Death_Effect_V2", Vector3(0, 306.5f, 117));
  Play("enemyBirth", Vector3(-200, -1.6f, -70));
  Film({0.15, 0.45, 0.8, 1.02, 1.4});
  Play("RetributeShield", Vector3(0, 308.93f, 89));
  Play("NewGameplayEffect/ReduceDmgGemShield", Vector3(0, 336.4f, 135));
  // Scaled after it has started, to half its size.
  Play("Fever/oversized_ef", Vector3(-200, -1.6f, -85))->SetLocalScale({0.5f, 0.5f, 0.5f});
  Film({0.05, 0.12, 0.25, 0.45, 0.7});
  EXPECT_PICTURE("battle/effects/enemy", Sheet());
}

}  // namespace
