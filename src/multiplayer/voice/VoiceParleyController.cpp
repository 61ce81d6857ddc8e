/*
 * Joins and leaves a room's voice chat and keeps the speakers' mute and volume in step. Connect
 * only asks for the recording permission; the answer makes the recorder and opens the connection.
 * Talking mutes the registered speakers, and a speaker that registers later receives the current
 * state. Disconnect undoes this and also cancels an answer that is still to come.
 */
#include "multiplayer/voice/VoiceParleyController.h"

#include "app/SWAudioHandleBridge.h"
#include "app/SystemControl.h"
#include "engine/relay/RelayClient.h"
#include "engine/relay/Voice.h"
#include "multiplayer/voice/VoiceParleyPlayer.h"
#include "server/logic/UserSettingLogic.h"

namespace VoiceParley {

using engine::Relay::Client;
using engine::Relay::Voice;

DESCRIBE(VoiceParleyController, engine::Component)

bool VoiceParleyController::isFeatureEnabled() {
  return SystemControl::GetInstance()->IsMultiplayVoiceChatEnabled();
}

void VoiceParleyController::Init() {
  _playerContainer = engine::SceneObject::Create("Voice Parley", Object());
}

void VoiceParleyController::Connect() {
  if (!isFeatureEnabled()) return;
  _awaitsPermission = true;
  SWAudioHandleBridge::RequestRecordingPermission({this, &VoiceParleyController::_OnPermissionAnswered});
}

// Who may not talk still hears.
void VoiceParleyController::_OnPermissionAnswered(bool) {
  // Disconnect clears the flag, so a late answer opens nothing, and the exchange makes a second
  // answer to the same request do nothing either.
  if (!std::exchange(_awaitsPermission, false)) return;  // he has left meanwhile
  if (!_parleyVoiceRecorder) {
    const engine::Ref<engine::SceneObject> speaker = Client::Get().MakeObject(SpeakerName);
    // _isConnecting stays false in this case, so Reconnect does nothing until a later Connect
    // succeeds.
    if (!speaker) return;
    speaker->SetName("ParleyRecorder");
    _parleyVoiceRecorder = speaker->GetComponent<engine::Relay::VoiceRecorder>();
    _parleyVoiceRecorder->SetEnabled(true);
  }
  Voice::Connect();
  _isConnecting = true;
}

void VoiceParleyController::Reconnect() {
  if (_isConnecting) Voice::Connect();
}

void VoiceParleyController::Disconnect() {
  // Comes first, while the recorder still exists, so that it stops transmitting and the speakers
  // are unmuted.
  EndTalking();
  Voice::Disconnect();
  if (_parleyVoiceRecorder) Client::Get().DestroyObject(_parleyVoiceRecorder->Object());
  _isConnecting = _awaitsPermission = false;
  SWAudioHandleBridge::SwitchToNormalMode();
}

void VoiceParleyController::_SetTalking(bool isTalking) {
  // Without a recorder nobody is muted, since nothing can be sent.
  _isTalking = isTalking && _parleyVoiceRecorder;
  if (_parleyVoiceRecorder)
    _parleyVoiceRecorder->SetTransmitting(isTalking && SWAudioHandleBridge::IsRecodingPermissionGranted());
  for (const Speaker& player : _parleyVoicePlayer)
    if (player) player->SetTempMute(_isTalking);
}

void VoiceParleyController::OnParleyVoicePlayerInit(Speaker player) {
  if (!isFeatureEnabled()) return;
  player->Object()->SetParent(_playerContainer);
  // Clears out empty references here, in the one place where the list grows.
  std::erase(_parleyVoicePlayer, nullptr);
  _parleyVoicePlayer.push_back(player);
  const UserSettingLogic* settings = UserSettingLogic::GetInstance();
  player->SetTempMute(_isTalking);
  player->SetSettingMute(!settings->GetVoiceChatEnabled());
  player->SetVolumn(settings->GetVoiceChatVolume());
}

void VoiceParleyController::SetAllPlayerVolumn(float volume) {
  for (const Speaker& player : _parleyVoicePlayer)
    if (player) player->SetVolumn(volume);
}

void VoiceParleyController::SetAllPlayerSettingMute(bool isMute) {
  for (const Speaker& player : _parleyVoicePlayer)
    if (player) player->SetSettingMute(isMute);
}

}  // namespace VoiceParley
