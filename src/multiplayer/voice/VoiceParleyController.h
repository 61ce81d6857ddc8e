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

  static bool isFeatureEnabled();
  void Init();

  void Connect();
  void Reconnect();  // after a return into the room
  void Disconnect();
  bool IsConnecting() const { return _isConnecting; }

  // The others aren't heard meanwhile.
  void StartTalking() { _SetTalking(true); }
  void EndTalking() { _SetTalking(false); }

  using Speaker = engine::Ref<VoiceParleyPlayer>;
  void OnParleyVoicePlayerInit(Speaker player);
  void SetAllPlayerVolumn(float volume);
  void SetAllPlayerSettingMute(bool isMute);

 private:
  void _OnPermissionAnswered(bool isGranted);
  void _SetTalking(bool isTalking);

  engine::Ref<engine::Relay::VoiceRecorder> _parleyVoiceRecorder;
  std::vector<Speaker> _parleyVoicePlayer;
  engine::Ref<engine::SceneObject> _playerContainer;
  bool _isConnecting = false, _awaitsPermission = false, _isTalking = false;
};

}  // namespace VoiceParley
