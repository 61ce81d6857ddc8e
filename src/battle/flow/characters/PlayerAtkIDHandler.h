#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

enum class GPEffectType : int32_t;

namespace GP {

// Hands out a player's projectiles in turn, in an order that each of its turns shuffles.
class PlayerAtkIDHandler {
 public:
  // Gives their templates the look of the element.
  PlayerAtkIDHandler(int32_t element, std::vector<GPEffectType> types);

  GPEffectType GetEffectType();
  void Reset();

 private:
  std::vector<GPEffectType> _types;
  size_t counter = 0;
};

}  // namespace GP
