#pragma once

#include <array>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/objects/Singleton.h"

namespace engine {
class Tween;
}
namespace GP {
class GPMainLogic;
class TexObjSheetAnimation;
class TexObjSheetAnimWithSize;
}  // namespace GP

// The one shield in front of the enemy. It stands while any of the skill effects that share it wants it.
class EnemyShieldHandler : public Singleton<EnemyShieldHandler>, public engine::Owner {
 public:
  void Init(GP::GPMainLogic* battle);  // the first call of a battle builds it
  void Destroy() {}                    // its pieces go with the battle's root

  void InitShield(engine::Identity effect);   // one more wants it
  void HideShield(engine::Identity effect);   // one doesn't, until the next `StartShield`
  void ClearShield(engine::Identity effect);  // one never will again
  void StartShield();
  void HitShield();

  bool isHitting = false;

 private:
  void _Drop();
  void _FadeOut();
  void _LetGo();
  void _EndHit() { isHitting = false; }

  engine::Ref<GP::TexObjSheetAnimWithSize> _startShield;
  engine::Ref<GP::TexObjSheetAnimation> _maintainShield;  // none while no shield stands
  std::array<engine::Ref<GP::TexObjSheetAnimWithSize>, 3> _hitShield;
  size_t _hitShieldCounter = 0;
  engine::Ref<engine::Tween> _fadeOutTween;
  std::vector<engine::Identity> shieldList, cacheShieldList;  // those that want it now; all
};
