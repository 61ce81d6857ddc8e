/*
 * Applies a clip's offset, scale, colour and flash to the enemy's figure. SetEnemy takes the
 * figure's present place and scale as its rest pose, and each late update starts from that pose,
 * so offsets never add up. EnemyIconAnim holds one flag for its own clips and one for those of
 * GPAnimatorController, and the component is enabled while either is set.
 */
#include "battle/presentation/animators/EnemyIconAnim.h"

#include "battle/flow/characters/Enemy.h"
#include "battle/presentation/monsters/SpineMonster.h"

namespace GP {

DESCRIBE(EnemyIconAnimatorInterface, AnimInterfaceParent, {"pos", &EnemyIconAnimatorInterface::pos},
         {"scale", &EnemyIconAnimatorInterface::scale}, {"color", &EnemyIconAnimatorInterface::color},
         {"shine", &EnemyIconAnimatorInterface::shine})

void EnemyIconAnimatorInterface::SetEnemy(Enemy* enemy) {
  _enemy = enemy;
  // Neutral values, so that the figure keeps its look until a clip writes others.
  pos = {}, scale = {1, 1}, color = engine::Color::White, shine = 0;
  _oriPos = enemy->spineMonster->myT->Position();
  _oriScale = enemy->spineMonster->myT->LocalScale();
}

SpineMonster* EnemyIconAnimatorInterface::_Monster() const {
  SpineMonster* monster = _enemy ? _enemy->spineMonster.get() : nullptr;
  // Covers an enemy that is gone, one without a figure, and a figure that has lost its object.
  return monster && monster->myT ? monster : nullptr;
}

void EnemyIconAnimatorInterface::PlaySpineBeHitAnim() {
  if (SpineMonster* monster = _Monster()) monster->PlayGetHitAni();
}

void EnemyIconAnimatorInterface::DisableAnim(int /*layerIndex*/) {
  _wrapper->DisableAnim();
}

void EnemyIconAnimatorInterface::OnLateUpdate() {
  SpineMonster* monster = _Monster();
  if (!monster) return;
  monster->SetColor(color);
  monster->SetFlashValue(shine);
  monster->myT->SetPosition(_oriPos + pos);
  // Only x and y are scaled, and z becomes 1 whatever it was: a rest scale of 2 and a clip scale
  // of 1.1 give 2.2, 2.2 and 1.
  monster->myT->SetLocalScale({_oriScale.xy() * scale, 1});
}

void EnemyIconAnim::Init(GPMainLogic* /*gp*/, engine::Ref<engine::SceneObject> parentT) {
  _Build("EnemyIconAnim", "enemyIconAnimController", parentT);
  animatorInterface = _animGO->AddComponent<EnemyIconAnimatorInterface>();
  animatorInterface->_wrapper = this;
  animatorInterface->SetEnabled(false);
}

void EnemyIconAnim::PlayEnemyAppearShineAnim() {
  _SetPlaying(_isAnimPlaying, true);
  _Play("EnemyEnterShine");
}

void EnemyIconAnim::SetIsParentAnimPlaying(bool isPlaying) {
  _SetPlaying(_isParentAnimPlaying, isPlaying);
}

void EnemyIconAnim::DisableAnim() {
  _SetPlaying(_isAnimPlaying, false);
  // Only this object's animator rests. If the parent's clip is still playing, the interface stays
  // enabled and goes on moving the figure.
  _Rest();
}

void EnemyIconAnim::_SetPlaying(bool& flag, bool isPlaying) {
  flag = isPlaying;
  // Both flags are looked at, so the end of one clip can't cut off the other.
  animatorInterface->SetEnabled(_isAnimPlaying || _isParentAnimPlaying);
}

}  // namespace GP
