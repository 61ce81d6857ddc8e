/*
 * Plays one player's voice and mutes it while either reason holds. Each setter stores its own flag
 * and applies both, so lifting one leaves the other in force.
 */
#include "multiplayer/voice/VoiceParleyPlayer.h"

#include "engine/platform/AudioStream.h"
#include "multiplayer/voice/VoiceParleyController.h"

namespace VoiceParley {

DESCRIBE(VoiceParleyPlayer, engine::Component)

// Another device's speaker may come before this one has heard that the battle begins.
void VoiceParleyPlayer::OnCreated() {
  audioSource = Object()->GetComponent<engine::AudioStream>();
  VoiceParleyController::CreateInstance();
  // Must come last: GetInstance finds only an existing controller, and registering sets mute and
  // volume through audioSource.
  VoiceParleyController::GetInstance()->OnParleyVoicePlayerInit(this);
}

void VoiceParleyPlayer::SetTempMute(bool isMute) {
  _isTempMute = isMute;
  _ApplyMute();
}

void VoiceParleyPlayer::SetSettingMute(bool isMute) {
  _isSettingMute = isMute;
  _ApplyMute();
}

void VoiceParleyPlayer::SetVolumn(float volume) {
  if (audioSource) audioSource->SetVolume(volume);
}

void VoiceParleyPlayer::_ApplyMute() {
  if (audioSource) audioSource->SetMuted(_isTempMute || _isSettingMute);
}

}  // namespace VoiceParley
