#include "battle/hud/room/AudioHandler.h"

#include "battle/flow/GPMainLogic.h"
#include "engine/platform/Pending.h"

namespace GP {

void AudioHandler::Init(GPMainLogic* gp) {
  if (gp->isMultiplay) PENDING("talking in a shared battle");
}

void AudioHandler::PlayerChatting(const Player*) {
  PENDING("showing who talks");
}

void AudioHandler::PlayerStopChatting(const Player*) {}

}  // namespace GP
