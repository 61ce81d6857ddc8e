#pragma once

#include <memory>

#include "engine/objects/Owner.h"

class CurveAniMulti;
class CurveAniV2;
class TexObj;

namespace GP {

// The banner of a shot that has collected every bubble: a title, its echo and the factor of the damage.
class ClearAllBubbleEffect : public engine::Owner {
 public:
  void Init();
  void Display();
  void Destroy();

 private:
  void _DisplayEcho();
  void _EndAnim();

  engine::Ref<TexObj> _textTO, _textTO2, _dmgMultiplierTO;
  std::shared_ptr<CurveAniMulti> _anim, _anim2;
  std::shared_ptr<CurveAniV2> _dmgMultiplierAnim;
};

}  // namespace GP
