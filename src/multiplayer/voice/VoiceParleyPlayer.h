#pragma once

#include "engine/scene/Component.h"

namespace engine {
class AudioStream;
}

namespace VoiceParley {

// One player's voice on this device. Either of two reasons mutes it.
class VoiceParleyPlayer : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetTempMute(bool isMute);     // while the local player talks
  void SetSettingMute(bool isMute);  // he has switched the voice chat off
  void SetVolumn(float volume);

  void OnCreated() override;

  engine::Ref<engine::AudioStream> audioSource;

 private:
  void _ApplyMute();

  bool _isTempMute = false, _isSettingMute = false;
};

}  // namespace VoiceParley
