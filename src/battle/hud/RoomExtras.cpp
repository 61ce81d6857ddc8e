/*
 * Both handlers look only at whether the battle is shared; alone, Init does nothing.
 */
#include "battle/hud/RoomExtras.h"

#include "battle/flow/GPMainLogic.h"
#include "engine/platform/Pending.h"

namespace GP {

void EmojiHandler::Init(GPMainLogic* gp) {
  if (gp->isMultiplay) PENDING("the stamps of a shared battle");
}

void AudioHandler::Init(GPMainLogic* gp) {
  if (gp->isMultiplay) PENDING("talking in a shared battle");
}

}  // namespace GP
