/*
 * Plays prefab effects for an enemy's burst and attack, and runs a frame-driven opening of a
 * battle. The effects go through PlayEffect, which makes the object below the GPObjs root, limits
 * its lifetime and starts it; PlayAttack also hands it the monster to show. EnterGPCutin gathers
 * its steps in one AnimItemsGroup in Init, which also darkens the screen and hides the icons, so
 * Init has to come before Play.
 */
#include "battle/presentation/spare/EnemyAtkCutIn.h"

#include "app/resource/ResourceManager.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/animators/AniControlWrapper.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "battle/presentation/motion/AnimItemsGroup.h"
#include "foundation/objects/GPObjs.h"

using engine::Action;
using engine::Ref;

namespace GP {
namespace {

Ref<engine::SceneObject> PlayEffect(const std::string& name, GPMainLogic* gp, Action<> endAction) {
  auto object = CV::ResourceManager::GetInstance()->Load("aObsoleteEffect/" + name)->Make(GPObjs::myT());
  engine::Destroy(object, EffectPrefab::Lifetime);
  object->GetComponent<EffectPrefab>()->Play(gp, std::move(endAction));
  return object;
}

Ref<engine::SceneObject> PlayAttack(GPMainLogic* gp, SpineMonster* monster, Action<> endAction) {
  auto object = PlayEffect("bossAtkCutIn2", gp, std::move(endAction));
  object->GetComponent<SpineAnimation>()->SetEnemy(monster);
  return object;
}

}  // namespace

void EnemyAtkCutIn::PlayEneterFeverCutIn(GPMainLogic* gp, Enemy*, Action<>) {
  PlayEffect("Birth_Effect", gp, {});
}

void EnemyAtkCutIn::PlayExitFeverCutIn(GPMainLogic* gp, Enemy* enemy, Action<> endAction) {
  PlayExitFeverCutIn(gp, enemy->spineMonster.get(), enemy->monsterID, std::move(endAction));
}

void EnemyAtkCutIn::PlayExitFeverCutIn(GPMainLogic* gp, SpineMonster* monster, int id, Action<> endAction) {
  auto object = PlayAttack(gp, monster, std::move(endAction));
  // The id settles both the monster's place in the view and, below, the time its animation starts
  // from. Play2 sets neither.
  object->GetComponent<AniControlWrapper>()->SetSpinePos(id);
  object->GetComponent<SpineAnimation>()->SetStartTime(
      SpineMonsterPosition::GetOffset(id)->GetPlayerNormAtkTime());
}

engine::Routine EnemyAtkCutIn::Play2(GPMainLogic* gp, Ref<Enemy> enemy, Action<> endAction) {
  PlayEneterFeverCutIn(gp, enemy.Get(), {});
  co_await engine::Seconds(1);
  // The enemy can go during the wait, so its Ref is tested only now. If it is gone, no attack
  // starts and endAction does not run.
  if (enemy) PlayAttack(gp, enemy->spineMonster.get(), endAction);
}

void EnterGPCutin::Init(GPMainLogic* gp) {
  _animItemsGroup = std::make_shared<AnimItemsGroup>(5, 4);
  // Each item drives one setter from `from` down to 0 over its frames.
  auto add = [this](Action<float> set, const AnimItem::Frames& frames, float from, Action<> startAction) {
    auto item = std::make_shared<AnimItemForFunc>(*_animItemsGroup);
    item->Init(std::move(set), frames, {from, 0}, std::move(startAction));
    _animItemsGroup->AddNewAnimItem(item);
  };
  auto tintIcons = [gp](float alpha) {
    return Action<>(gp->GetIdentity(), [gp, alpha] { gp->aTBHandler->ChangeIconColor({1, 1, 1, alpha}); });
  };
  Ref<engine::SceneObject> camera = gp->cam3D->myT;
  auto tilt = [camera](float angle) { camera->SetRotation(engine::Quaternion::FromAngles({angle, 0, 0})); };

  WholeScreenMask* mask = gp->mainUI->wholeScreenMask.get();
  _animItemsGroup->CallFuncAt({mask, &WholeScreenMask::PlayUnDarkenAnim}, 5);
  // The flash falls from 1 to 0 over frames 34 to 42, and the start action makes the icons opaque
  // again after _hideIcons.
  add({gp->aTBHandler.get(), &ATBHandler::ChangeIconFlashValue}, {34, 42}, 1, tintIcons(1));
  add({camera.GetIdentity(), tilt}, {6, 62}, 19, {});
  _hideIcons = tintIcons(0);
  _hideIcons();
  mask->Darken();
}

void EnterGPCutin::Play() {
  _animItemsGroup->Play();
  _hideIcons();
}

}  // namespace GP
