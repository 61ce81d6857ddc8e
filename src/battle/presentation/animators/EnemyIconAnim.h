#pragma once

#include "battle/presentation/animators/AnimWrapper.h"

namespace GP {

class Enemy;
class GPMainLogic;
class SpineMonster;

// Moves, tints and flashes the enemy that was set up last.
class EnemyIconAnimatorInterface : public AnimInterfaceParent {
 public:
  static const engine::ClassInfo& Class();

  engine::Vector2 pos, scale{1, 1};
  engine::Color color;
  float shine = 0;

  void SetEnemy(Enemy* enemy);  // once its figure stands in its place
  void PlaySpineBeHitAnim();
  void DisableAnim(int layerIndex) override;

  void OnLateUpdate() override;

 private:
  friend class EnemyIconAnim;
  SpineMonster* _Monster() const;  // null when there is nothing to move

  engine::Ref<class EnemyIconAnim> _wrapper;
  engine::Ref<Enemy> _enemy;
  engine::Vector3 _oriPos, _oriScale;
};

// The enemy's clips. Between them, the figure keeps what others give it.
class EnemyIconAnim : public AnimWrapper {
 public:
  void Init(GPMainLogic* gp, engine::Ref<engine::SceneObject> parentT);
  void PlayEnemyAppearShineAnim();
  void SetIsParentAnimPlaying(bool isPlaying);
  void DisableAnim();

  engine::Ref<EnemyIconAnimatorInterface> animatorInterface;

 private:
  void _SetPlaying(bool& flag, bool isPlaying);

  bool _isAnimPlaying = false, _isParentAnimPlaying = false;
};

}  // namespace GP
