/*
 * Handles the push-to-talk button of a shared battle. Pressing it slides in a notice, turns music
 * and effects down and marks the local players as talking, here and for the other players. Letting
 * go anywhere on the screen reverses this, with the volume rising gradually. `_isChatting` pairs
 * the two halves, so a repeated press or an unrelated release does nothing.
 */
#include "battle/hud/room/AudioHandler.h"

#include "app/SWAudioHandleBridge.h"
#include "app/SystemControl.h"
#include "app/sound/SoundManager.h"
#include "battle/flow/characters/Player.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/room/EmojiHandler.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Tween.h"
#include "foundation/objects/GPObjs.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "server/logic/UserSettingLogic.h"

namespace GP {
namespace {

using engine::Ease;
using engine::Tween;
using MPGame::MPMainLogic;

// Greater depth is further back, so the notice slides out from behind the button.
constexpr float NoticeZ = RoomButtonZ + 1;
constexpr double NoticeSeconds = 0.3, RestoreSeconds = 0.5, QuietShare = 0.1;

}  // namespace

void AudioHandler::Init(GPMainLogic* gp) {
  // In a battle played alone `_gp` and the quads stay null, which Destroy and isAudioNotiShown
  // allow for.
  if (!gp->isMultiplay) return;
  _gp = gp;
  _audioBtn = GpUiHandler::uiBuilder().CreateTex(Tex::main::AUDIO_BUTTON, RoomButtonZ);
  _audioBtn->myT()->SetParent(GPObjs::myT());
  _audioBtn->AddButton();
  _audioBtn->myButton()->buttonDownEvent.Add({this, &AudioHandler::_AudioOnDown});
  _audioBtn->myT()->SetActive(!LocalPlayersOf(*gp).empty() &&
                              SWAudioHandleBridge::IsRecodingPermissionGranted() &&
                              SystemControl::GetInstance()->IsMultiplayVoiceChatEnabled());

  _audioNoti = GpUiHandler::uiBuilder().CreateTex(Tex::main::AUDIO_REC, NoticeZ);
  _audioNoti->myT()->SetParent(GPObjs::myT());
  _audioNoti->Disable();
  // Read before the first slide, because _MoveNotice moves the quad away from its place in the
  // layout.
  _audioPanelPos = _audioNoti->myT()->LocalPosition();
  // Listens to the whole screen, as the finger may have left the button when it is lifted.
  CamControl::AddGlobalMouseUpEvent({this, &AudioHandler::_AudioOnUp});
}

void AudioHandler::Destroy() {
  if (_gp) CamControl::RemoveGlobalMouseUpEvent({this, &AudioHandler::_AudioOnUp});
  // The characters are gone already; leaving the room ends the voice.
  if (_isChatting || _volumeTween) _SetVolumes(1);
  EndIdentity();
}

void AudioHandler::HideButton() {
  // Ends a talk in progress first; a hidden button would otherwise leave the sound quiet until the
  // next release.
  _AudioOnUp();
  _audioBtn->myT()->SetActive(false);
}

bool AudioHandler::isAudioNotiShown() const {
  return _audioNoti && _audioNoti->myT()->Active();
}

void AudioHandler::_AudioOnDown() {
  if (std::exchange(_isChatting, true)) return;
  _gp->mainUI->SetIsMenuShowing(true, this);
  _MoveNotice(true);

  // Finishes a running restore before the volumes are read. Otherwise a quick second press at half
  // way would take 0.44 for an original music volume of 0.8, and the sound would never get back to
  // full.
  if (_volumeTween) _volumeTween->Complete();
  _oriBGMVolume = SoundManager::GetInstance()->BgmVolume();
  _oriSFXVolume = UserSettingLogic::GetInstance()->GetSeVolume();  // the manager says 0 while they are muted
  _SetVolumes(QuietShare);

  // Remembered so that _AudioOnUp ends the talk for the same players it was started for.
  _talkers = LocalPlayersOf(*_gp);
  for (const Player* player : _talkers) {
    PlayerChatting(player);
    if (auto* shared = dynamic_cast<MPMainLogic*>(_gp)) shared->PlayerStartTalking(player);
  }
}

void AudioHandler::_AudioOnUp() {
  if (!std::exchange(_isChatting, false)) return;
  _gp->mainUI->SetIsMenuShowing(false, this);
  _MoveNotice(false);
  // Raises the share from 0.1 to 1 over half a second, passing each value to _SetVolumes.
  _volumeTween = Tween::Between(QuietShare, 1, RestoreSeconds, {this, &AudioHandler::_SetVolumes});
  for (const Player* player : _talkers) {
    PlayerStopChatting(player);
    if (auto* shared = dynamic_cast<MPMainLogic*>(_gp)) shared->PlayerEndTalking(player);
  }
}

void AudioHandler::_MoveNotice(bool isShown) {
  // Killing a slide that is still hiding the notice keeps its completion from disabling the notice
  // after it was shown again.
  if (_noticeTween) _noticeTween->Kill();
  const engine::Ref<engine::SceneObject> notice = _audioNoti->myT();
  const float hidden = _audioBtn->myT()->LocalPosition().y;
  if (isShown) {
    _audioNoti->Enable();
    notice->SetLocalPosition({_audioPanelPos.x, hidden, _audioPanelPos.z});
    _noticeTween = Tween::MoveY(notice, _audioPanelPos.y, NoticeSeconds)->SetEase(Ease::OutBack);
  } else {
    _noticeTween = Tween::MoveY(notice, hidden, NoticeSeconds)
                       ->SetEase(Ease::InCubic)
                       ->OnComplete({_audioNoti, &TexObj::Disable});
  }
}

// Scales the volumes remembered by _AudioOnDown, which must have been read before: 0.8 with a
// share of 0.1 gives 0.08.
void AudioHandler::_SetVolumes(double share) const {
  UserSettingLogic::GetInstance()->UpdateBgmVolumn(_oriBGMVolume * static_cast<float>(share));
  UserSettingLogic::GetInstance()->UpdateSeVolumn(_oriSFXVolume * static_cast<float>(share));
}

void AudioHandler::PlayerChatting(const Player* player) {
  // Without the automatic hiding, the voice stamp stays until PlayerStopChatting.
  _gp->emojiHandler->ReceiveEmoji(EmojiType::AUDIO, player, false);
}

void AudioHandler::PlayerStopChatting(const Player* player) {
  _gp->emojiHandler->HideEmoji(player);
}

}  // namespace GP
