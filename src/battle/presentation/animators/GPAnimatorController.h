#pragma once

#include <array>
#include <memory>

#include "battle/presentation/animators/AnimWrapper.h"

namespace GP {

class EnemyIconAnim;
class GPMainLogic;
class PlayerIconAnim;

// Owns the animations of all players and of the enemy, and plays the clips that move several of them.
class GPAnimatorController : public AnimWrapper {
 public:
  void Init(GPMainLogic* gp);
  PlayerIconAnim* GetPlayerIconAnim(int32_t index) const;  // null for an empty slot

  void PlayEnterGP() { _Play("PlayerEnterGP"); }
  void PlayBeHitAll() { _Play("PlayerBeHitAll"); }
  void PlayEnemyTakDmgNorm() { _PlayOnEnemy("EnemyTakDmgNorm"); }
  void PlayEnemyTakeDmgSkill() { _PlayOnEnemy("EnemyTakeDmgSkill"); }
  void DisableAnim();

  std::shared_ptr<EnemyIconAnim> enemyIconAnim;

 private:
  void _PlayOnEnemy(std::string_view state);

  std::array<std::shared_ptr<PlayerIconAnim>, 4> _playerIconAnim;
};

class GPAnimInterface : public AnimInterfaceParent {
 public:
  static const engine::ClassInfo& Class();

  void Init(GPAnimatorController* gpAnimController) { _gpAnimController = gpAnimController; }
  void DisableAnim(int layerIndex) override;
  void EnemyPlaySpineBeHitAnim();

 private:
  engine::Ref<GPAnimatorController> _gpAnimController;
};

}  // namespace GP
