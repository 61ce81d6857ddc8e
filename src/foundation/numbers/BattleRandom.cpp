/*
 * Holds the two battle streams and seeds both from one number folded out of the `RandLib` cursors.
 */
#include "foundation/numbers/BattleRandom.h"

#include "engine/objects/Global.h"
#include "foundation/numbers/RandLib.h"

namespace GP {

static engine::Global<engine::Random::Stream> shared, local;

engine::Random::Stream& BattleRandom::Shared() {
  return *shared;
}

engine::Random::Stream& BattleRandom::Local() {
  return *local;
}

void BattleRandom::Seed() {
  uint32_t seed = 0;
  for (int32_t cursor : RandLib::GetSeeds()) seed = seed * 2003 + static_cast<uint32_t>(cursor);
  shared->Seed(seed);
  // The complement differs in every bit, so both streams start apart.
  local->Seed(~seed);
}

}  // namespace GP
