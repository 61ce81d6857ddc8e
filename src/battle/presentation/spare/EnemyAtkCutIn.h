#pragma once

#include <memory>

#include "engine/scene/Routine.h"
#include "foundation/objects/Singleton.h"

namespace GP {

class AnimItemsGroup;
class Enemy;
class GPMainLogic;
class SpineMonster;

// An enemy's entrance burst, and a close view of its attack. The end actions run when that view is over;
// the burst alone runs none.
struct EnemyAtkCutIn {
  static void PlayEneterFeverCutIn(GPMainLogic* gp, Enemy* enemy, engine::Action<> endAction);
  static void PlayExitFeverCutIn(GPMainLogic* gp, Enemy* enemy, engine::Action<> endAction);
  static void PlayExitFeverCutIn(GPMainLogic* gp, SpineMonster* monster, int id, engine::Action<> endAction);
  static engine::Routine Play2(GPMainLogic* gp, engine::Ref<Enemy> enemy,
                               engine::Action<> endAction);  // both
};

// A way into a battle: the darkness lifts and the 3D camera levels out.
class EnterGPCutin : public Singleton<EnterGPCutin> {
 public:
  void Init(GPMainLogic* gp);
  void Play();

 private:
  std::shared_ptr<AnimItemsGroup> _animItemsGroup;
  engine::Action<> _hideIcons;
};

}  // namespace GP
