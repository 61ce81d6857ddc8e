#pragma once

#include "battle/presentation/animators/AnimWrapper.h"

class MText;

namespace GP {

// Stands on a number that rises from a character, beside its animator.
class NumberAnimatorInterface : public TextAnimatorInterface {
 public:
  static const engine::ClassInfo& Class();

  engine::Vector2 pos, scale{1, 1};
  engine::Color color{1, 1, 1, 0};

  // `oriPos` is where the number's owner keeps its start; it is read as long as the number is active.
  void Init(engine::Ref<MText> text, const engine::Vector3* oriPos, engine::Action<> endAnim);
  void EndAnim() override { _endAnim(); }

  void OnLateUpdate() override;

 protected:
  float _oriScale = 1;

 private:
  engine::Ref<MText> _text;
  const engine::Vector3* _oriPos = nullptr;
  engine::Action<> _endAnim;
};

class DmgTextAnimatorInterface : public NumberAnimatorInterface {
 public:
  static const engine::ClassInfo& Class();
  void SetOriScale(float oriScale) { _oriScale = oriScale; }  // multiplies the clip's
};

class HealTextAnimatorInterface : public NumberAnimatorInterface {
 public:
  static const engine::ClassInfo& Class();
};

}  // namespace GP
