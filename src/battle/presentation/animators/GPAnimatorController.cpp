/*
 * Builds the root object of the battle's animations, with those of the players and the enemy below
 * it, and plays the clips that move several of them. A clip for the enemy first raises the parent
 * flag in EnemyIconAnim, without which its values wouldn't reach the figure. The clip's end comes
 * back through GPAnimInterface to DisableAnim, which lowers the flag and rests the animator.
 */
#include "battle/presentation/animators/GPAnimatorController.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/animators/EnemyIconAnim.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "foundation/objects/GPObjs.h"

namespace GP {

DESCRIBE(GPAnimInterface, AnimInterfaceParent,
         {"EnemyPlaySpineBeHitAnim", &GPAnimInterface::EnemyPlaySpineBeHitAnim})

void GPAnimatorController::Init(GPMainLogic* gp) {
  _Build("PlayerIconsAnim", "playerIconsAnimController", GPObjs::myT());
  _animGO->AddComponent<GPAnimInterface>()->Init(this);
  for (Player* player : gp->playerTeam->players()) {
    // The player's index chooses the slot, not the place in the list, so the slots of absent
    // players stay null. at() throws for an index outside 0 to 3.
    auto& anim = _playerIconAnim.at(static_cast<size_t>(player->index()));
    anim = std::make_shared<PlayerIconAnim>();
    anim->Init(player, _animGO);
  }
  enemyIconAnim = std::make_shared<EnemyIconAnim>();
  enemyIconAnim->Init(gp, _animGO);
}

PlayerIconAnim* GPAnimatorController::GetPlayerIconAnim(int32_t index) const {
  return _playerIconAnim.at(static_cast<size_t>(index)).get();
}

void GPAnimatorController::_PlayOnEnemy(std::string_view state) {
  enemyIconAnim->SetIsParentAnimPlaying(true);
  _Play(state);
}

void GPAnimatorController::DisableAnim() {
  // Lowered after the players' clips too, where it may be down already, which changes nothing.
  enemyIconAnim->SetIsParentAnimPlaying(false);
  _Rest();
}

void GPAnimInterface::DisableAnim(int /*layerIndex*/) {
  _gpAnimController->DisableAnim();
}

void GPAnimInterface::EnemyPlaySpineBeHitAnim() {
  _gpAnimController->enemyIconAnim->animatorInterface->PlaySpineBeHitAnim();
}

}  // namespace GP
