#pragma once

#include <array>
#include <vector>

#include "battle/presentation/effects/GPEffect.h"
#include "battle/presentation/effects/GPEffectType.h"

// Hands out the effects of one battle: the frequent ones from pools, the others made when they are needed.
class GPEffectHandler : public engine::Owner {
 public:
  // Queue the templates of the frequent effects, or of one.
  static void PreLoad();
  static void Preload(GPEffectType type);

  void Init();
  void Destroy();  // the effects themselves go with the battle's root

  std::vector<GoPool> CreatePool(GPEffectType type, int poolSize) const;
  void AddPool(GPEffectType type, int element, int poolSize);

  // `element` is −1 for none. An effect that isn't activated stays free and hidden until its caller does it.
  engine::Ref<GPEffect> Get(GPEffectType type, int element, engine::Identity key, bool activateItem = true);
  engine::Ref<GPEffect> Get(GPEffectType type, int element, engine::Identity key, engine::Vector3 pos,
                            engine::Quaternion rotation = {}, bool activateItem = true);

 private:
  std::vector<GoPool>& _PoolsOf(GPEffectType type) { return pools.at(static_cast<size_t>(type)); }

  // For each type none, one, or one for each element.
  std::array<std::vector<GoPool>, static_cast<size_t>(GPEffectType::Count)> pools;
};
