#include "multiplayer/voice/VoiceParleyController.h"

#include "engine/platform/Pending.h"

namespace VoiceParley {

DESCRIBE(VoiceParleyController, engine::Component)

void VoiceParleyController::Connect() {
  PENDING("the voice chat");
}
void VoiceParleyController::Reconnect() {}
void VoiceParleyController::Disconnect() {}
void VoiceParleyController::StartTalking() {}
void VoiceParleyController::EndTalking() {}

}  // namespace VoiceParley
