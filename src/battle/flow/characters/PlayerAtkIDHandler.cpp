/*
 * Puts the element's materials on a player's projectile templates once, then deals the effect
 * types out in a ring, which Reset reorders without moving the counter.
 */
#include "battle/flow/characters/PlayerAtkIDHandler.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/effects/GPEffectType.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/Renderer.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/RandLib.h"

namespace GP {

PlayerAtkIDHandler::PlayerAtkIDHandler(int32_t element, std::vector<GPEffectType> types)
    : _types(std::move(types)) {
  static constexpr const char* materials[] = {"EffectMat/playerAtkProjectileMat_", "EffectMat/Star_"};
  auto resources = CV::ResourceManager::GetInstance();
  // Reads `_types`, because `types` has been moved from by now.
  for (GPEffectType type : _types) {
    auto effect = resources->Load("GPEffects/" + EnumName(type));
    if (!effect) continue;
    auto renderers = effect->Root()->GetComponentsBelow<engine::Renderer>(true);
    // The first renderer found takes the projectile material and the second the star one; further
    // renderers keep what they have.
    for (size_t i = 0; i < std::min(renderers.size(), std::size(materials)); ++i)
      renderers[i]->SetSharedMaterial(
          resources->Load<engine::Material>(materials[i] + std::to_string(element)));
  }
}

GPEffectType PlayerAtkIDHandler::GetEffectType() {
  // Steps before it reads, so with three types the first calls give places 1, 2 and 0. The list
  // must not be empty, or the modulo divides by zero.
  counter = (counter + 1) % _types.size();
  return _types[counter];
}

void PlayerAtkIDHandler::Reset() {
  _types = RandLib::Shuffle(_types, static_cast<int32_t>(_types.size()), RandLib::Sequence::Misc);
}

}  // namespace GP
