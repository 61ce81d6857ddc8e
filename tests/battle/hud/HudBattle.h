/*
 * Brings a battle to the point where it waits for a move, then gives the tests of its display
 * short ways to act on it. The constructor does the waiting, so a test body starts with a settled
 * battle and passes time itself through Run. Taps go to the place of a scene object, hits and
 * statuses go straight to the characters, and what the display shows is read back from the scene
 * by layer name.
 */
#pragma once

#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/hud/MainUI.h"
#include "battle/skills/statuses/Statuses.h"
#include "engine/scene/Scene.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"
#include "support/BattlePlayer.h"
#include "support/TestBattle.h"

// A battle that waits for its first move, and what the tests of its display do to it.
struct HudBattle : TestBattle {
  // Ids of statuses.
  static constexpr int32_t SpdUp = 1, AtkUp = 2, DmgReduce = 3, Slow = 9, Fear = 13;

  explicit HudBattle(const std::string& config = "", Drive::Options options = {.draws = false},
                     Change change = {})
      : TestBattle("enemyAtkSpeed 1 \n" + config, options, std::move(change)) {
    // A constructor can't use ASSERT_TRUE, so if the battle never waits, the failure is noted and
    // the test body still runs.
    EXPECT_TRUE(BattlePlayer(drive()).WaitsForMove());
    Run(1);
  }

  // Of the first player.
  static void NameSkills(GP::GPData& data) {
    GP::GPPlayerData& player = data.playerDatas.at(0);
    player.activeSkillInfo.at(0).skillName = "みずでっぽう";
    player.activeSkillInfo.at(0).skillDesc = "敵に攻撃力の2倍の水属性ダメージをあたえる。";
    player.passiveSkillInfo.at(0).skillName = "はやおき";
    player.passiveSkillInfo.at(0).skillDesc = "すばやさが10%あがる。";
  }

  GP::Player& current() const { return *gp()->playerTeam->currentPlayer; }
  GP::MainUI& hud() const { return *gp()->mainUI; }
  engine::Ref<engine::SceneObject> Part(const std::string& path) const {
    return hud().gpUIParent->Find(path);
  }
  // The layer must exist and carry the MText itself, as neither lookup is checked.
  std::string Number(const std::string& layer) const { return Part(layer)->GetComponent<MText>()->text(); }

  void Run(double seconds) { drive().Run(seconds); }
  void Tap(const engine::Ref<engine::SceneObject>& object) {
    drive().Tap(BattlePlayer::PlaceOf(object->Position()));
  }

  // Goes in as damage of a status, in the character's own element. The tests of the enemy's bar
  // count on the plain amount being taken: 200000 of 1000000 leaves 0.8.
  static void Hit(GP::Character& character, int32_t dmg) {
    character.CalcAndApplyDmg(nullptr, dmg, GP::TakeDmgType::Status, GP::Character::OwnElement,
                              GP::DmgEffectType::Normal, GP::DmgTextType::Normal);
  }
  void Give(GP::Character& character, int32_t status, int32_t turns, const std::string& name = "",
            const std::string& desc = "") {
    // Every status gets a source number of its own, from 101 on, so that several with the same id
    // and turns still differ.
    int32_t source = ++_statuses;
    if (character.isPlayer)
      character.statuses->AddStatus(
          GP::PlayerStatus::CreateManually(name, desc, status, {turns, 10}, 0, source), true);
    else
      character.statuses->AddStatus(
          GP::EnemyStatus::CreateManually(name, desc, status, {turns, 10}, 0, source), true);
  }

  // The status icons that can be seen right below an object, by their numbers.
  static std::vector<std::string> IconsIn(const engine::Ref<engine::SceneObject>& parent) {
    std::vector<std::string> numbers;
    // Direct children only, in their order. An icon that is inactive or still fading in doesn't
    // count, and one that shows no number gives an empty string.
    for (const engine::SceneObject* child : parent->Children())
      if (child->Name() == "StatusIcon" && child->Active() && child->GetComponent<TexObj>()->alpha() > 0.9f)
        numbers.push_back(child->GetComponentBelow<MText>()->text());
    return numbers;
  }

 private:
  int32_t _statuses = 100;
};
