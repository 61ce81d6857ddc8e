#pragma once

#include <vector>

#include "app/ApplicationControl.h"

namespace engine::Relay {
class VoiceRecorder;
}

namespace VoiceParley {

class VoiceParleyPlayer;

// The voice chat of a room: this player's recorder, and everybody's speakers with the player's settings.
class VoiceParleyController : public LogicComponent<VoiceParleyController> {
 public:
  static constexpr const char* SpeakerName = "VoiceParleySpeaker";

  static const engine::ClassInfo& Class();
  static void CreateInstance() { LogicComponent::GetInstance(); }
  static engine::Ref<VoiceParleyController> GetInstance() { return GetExisting(); }  // none before that

  void Connect();
  void Reconnect();  // after a return into the room
  void Disconnect();
  bool IsConnecting() const { return _isConnecting; }

  // The others aren't heard meanwhile.
  void StartTalking();
  void EndTalking();

 private:
  bool _isConnecting = false;
};

}  // namespace VoiceParley
