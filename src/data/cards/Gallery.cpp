/*
 * Lets gallery entries exist without being owned, and gives ingredients sort keys that depend on
 * ownership.
 */
#include "data/cards/Gallery.h"

DESCRIBE(GalleryTutor, Tutor)

GalleryTutor::GalleryTutor(int32_t monsterId, int32_t level, uint32_t uniqueId)
    : Tutor(Values{.monsterId = monsterId, .level = level, .skillLevel = 1, .uniqueId = uniqueId}) {
  SetOwned(false);
  isAppeared = false;
}

void GalleryIngredient::SetOwned(bool owned) {
  _isOwned = owned;
  _orderFlagIsDirty = true;
}

void GalleryIngredient::_FillOrderFlags(OrderFlags& flags) const {
  Ingredient::_FillOrderFlags(flags);
  if (_isOwned) {
    for (int64_t& flag : flags) flag >>= 32;
  } else {
    flags[0] = flags[1] = id();
    // An owned key, shifted down, stays below 2^31, while id 1 gives 2^32 here, so these sort
    // behind it.
    flags[2] = flags[3] = int64_t{id()} << 32;
  }
  flags[size_t(Game::Order::IdAscending)] = id();
  flags[size_t(Game::Order::IdDesending)] = int64_t{INT32_MAX} - id();
}
