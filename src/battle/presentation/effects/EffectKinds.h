#pragma once

#include <memory>
#include <vector>

#include "battle/presentation/effects/GPEffect.h"

class Ani;
namespace engine {
class ParticleSystem;
}

// The kinds of `GPEffect` that templates choose from.

class GPElementEffect : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
};

// Particles in the colour of an element. Those on their way live on when it ends.
class PSEffect : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
  void SetElement(int element) override;
  void OnCreated() override;

 protected:
  void _Enable() override;
  void _Disable() override;

 private:
  std::vector<engine::Ref<engine::ParticleSystem>> _ps;
};

// Keeps running, out of sight, while it is free.
class HideWhenDisableGPEffect : public GPEffect {
 public:
  static const engine::ClassInfo& Class();

 protected:
  void _Enable() override {}
  void _Disable() override;
};

// Carries another object while it is shown.
class GPEffect_AdditionalChild : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
  void SetAdditionalChild(engine::Ref<engine::SceneObject> additionalChild) {
    _additionalChild = additionalChild;
  }

  engine::Vector3 oriPos;  // of the carrier, when it was shown

 protected:
  void _Enable() override;
  void _Disable() override;

 private:
  engine::Ref<engine::SceneObject> _childParent, _additionalChild, _oriChildParent;
};

// Flies straight from one point to another.
class ProjectileBase : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
  void Init(engine::Vector3 startPos, engine::Vector3 aimPos, float time, engine::Action<> endAction);
};

// The same, always upright.
class BombProjectile : public ProjectileBase {
 public:
  static const engine::ClassInfo& Class();
  void OnUpdate() override;
};

// Shows one of its stages: a later one as more bubbles are eaten.
class GetReadyPatternSkill : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
  void AddNumEaten(int addNumEaten);

  std::vector<engine::Ref<engine::SceneObject>> effects;
  int numEaten = 0, activatingEffectCounter = 0;

 protected:
  void _Enable() override;
  void _Disable() override;

 private:
  void _ShowStage(int stage);  // −1: none
};

namespace GP {

// A player's shot at the enemy: a particle whose way leads there.
class PlayerAtkProjectileEffect : public GPEffect {
 public:
  static const engine::ClassInfo& Class();
  void SetTime(float time);  // of the flight

 private:
  engine::Ref<engine::ParticleSystem> _ps;
};

}  // namespace GP
