#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "battle/flow/characters/Character.h"
#include "foundation/containers/Pool.h"
#include "render2d/text/MFont.h"

class CurveAni;
class MTextNum;
namespace engine {
class Animator;
class SceneObject;
}  // namespace engine

// The numbers that rise from characters. Each is free again when its clip has ended.
namespace GP {

class DmgTextAnimatorInterface;
class NumberAnimatorInterface;

class FloatingNumber : public PoolObj<>, public engine::Owner {
 public:
  virtual void EndAnim();
  void Destroy() override;

  engine::Vector3 oriPos;  // where it starts
  engine::Ref<MTextNum> mText;
  engine::Ref<engine::Animator> anim;

 protected:
  void _Build(MFont::FontType font, engine::Ref<engine::SceneObject> parent);
  void _Animate(engine::Ref<NumberAnimatorInterface> animatorInterface, const std::string& controller);
  void _Play(const std::string& text, engine::Vector3 startPos, std::string_view state);
};

// `enlargeType` is what the element has added to the hit: above 0 the number is large, below 0 small.
class Character::DmgText : public FloatingNumber {
 public:
  void PlayNormDmg(int32_t enlargeType, int32_t finalVal, engine::Vector3 startPos);
  void PlayActiveDmg(int32_t enlargeType, int32_t finalVal, engine::Vector3 startPos);
  void PlayMiss(engine::Vector3 startPos);
  void EndAnim() override;
  void Destroy() override;

  engine::Ref<DmgTextAnimatorInterface> animatorInterface;

 private:
  void _Init() override;
  void _Swell(int32_t enlargeType);
  void _UpdateOriScale(float v);

  std::shared_ptr<CurveAni> enlargeScaleAnim, shrinkScaleAnim;
};

class Character::RecoverText : public FloatingNumber {
 public:
  void PlayAnim(int32_t value, engine::Vector3 startPos);

 protected:
  void _Construct(bool isMPText);
};

class Character::HealText : public RecoverText {
  void _Init() override { _Construct(false); }
};

class Character::MPText : public RecoverText {
  void _Init() override { _Construct(true); }
};

// All characters share the numbers of their MP, and so do all battles.
struct MPTextPool {
  static void Display(int32_t numVal, engine::Vector3 pos);
  static void FreeAll();
};

}  // namespace GP
