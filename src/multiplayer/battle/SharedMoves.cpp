// A move is played on one device and shown on all. That one tells what its player does; the others play it
// back in its order, each piece as soon as their own move is ready for it.

#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/room/AudioHandler.h"
#include "battle/hud/room/EmojiHandler.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"

namespace MPGame {

using GP::FingerMovingData;
using Timed = GP::PlayerEatBubbleHandler_JP;

namespace {

// Limit for aims alone; see _Queue for what happens beyond it.
constexpr size_t MostWaitingAims = 256;

GP::PlayerEatBubbleHandler& Move() {
  return *GP::PlayerEatBubbleHandler::GetInstance();
}

bool IsFeverPlaying() {
  // Without a current handler of this kind there is no fever, so callers needn't check for null.
  return Timed::Current() && Timed::Current()->isFeverPlaying();
}

bool IsFeverTapping() {
  return Timed::Current() && Timed::Current()->isInFever;
}

}  // namespace

// ---- On the acting device

void MPMainLogic::_ListenToMoves() {
  GP::GPEventSystem& events = *eventSystem;
  auto on = [this](auto& event, auto handler) {
    // The wrapper drops the event's argument, as the handlers read what they send from the move
    // itself.
    event.Add({this, [handler](const auto&) { handler(); }}, &key);
  };
  // These events also fire when a remote piece is played back, since OnRemoteTouchDown and
  // OnRemoteTouchUp invoke them. The handlers have to tell the two cases apart, or each piece
  // would be sent out again.
  on(events.playerStartMoveEvent, [this] { _OnPlayerTouchDown(); });
  on(events.playerEndMoveEvent, [this] { _OnPlayerTouchUp(); });
  on(events.playerStartShootEvent, [this] {
    if (_EndOwnGesture()) MPCore::GetInstance()->SyncGame_Shoot(Move().GetStartShootData());
  });
  on(events.playerActiveSkillClickEvent, [this] {
    if (_EndOwnGesture()) MPCore::GetInstance()->SyncGame_UseSkill();
  });
  UpdateControl::myEvent->Add({this, &MPMainLogic::_UpdateFingerMoveDuration});
  UpdateControl::myEvent->Add({this, &MPMainLogic::_PlayRemoteInput});
}

bool MPMainLogic::_IsOwnMove() const {
  // The replay flag is needed besides the owner: a piece sent by a player who was then given up
  // may be played on the master's device, where the character already counts as its own.
  return _IsInStep() && !_isReplaying && IsIndexLocalPlayer(_activeCharacterIndex);
}

// Every action ends the aim. True if the others have to hear of it.
bool MPMainLogic::_EndOwnGesture() {
  // Cleared whoever's move it is, so that no finger positions follow the action and a later touch
  // up sends nothing.
  _isPlayerMoving = false;
  return _IsOwnMove();
}

void MPMainLogic::OnMoveRanOut() {
  if (_EndOwnGesture()) MPCore::GetInstance()->SyncGame_RunOut();
}

void MPMainLogic::OnFeverStart() {
  if (_EndOwnGesture()) MPCore::GetInstance()->SyncGame_StartFever();
}

void MPMainLogic::OnFeverTapsEnd(int32_t taps) {
  if (_IsOwnMove()) MPCore::GetInstance()->SyncGame_EndFeverTaps(taps);
}

void MPMainLogic::_OnPlayerTouchDown() {
  // The exchange stands last, so the flag is set only for an own move outside a fever. A second
  // touch down finds it set and is not sent again.
  if (!_IsOwnMove() || IsFeverPlaying() || std::exchange(_isPlayerMoving, true)) return;
  _sendFingerMoveTimeDiff = 0;
  // The bubbles go along with the first touch, so the others aim on the same field as this device.
  MPCore::GetInstance()->SyncGame_StartFingerMoving(Move().GetFingerMovingData(),
                                                    bubbleHandler->GetBubbleSmallData());
}

void MPMainLogic::_UpdateFingerMoveDuration() {
  if (!_isPlayerMoving) return;
  _sendFingerMoveTimeDiff += engine::Time::Delta();
  if (_sendFingerMoveTimeDiff < Const::SENDFINGERINTERVAL) return;
  // Keeps the remainder instead of starting from zero, so the average rate holds. Were the
  // interval 0.1 and a frame 0.03, the fourth frame would reach 0.12, send and keep 0.02, and the
  // next sending would come after three more frames.
  _sendFingerMoveTimeDiff -= Const::SENDFINGERINTERVAL;
  MPCore::GetInstance()->SyncGame_FingerMoving(Move().GetFingerMovingData());
}

void MPMainLogic::_OnPlayerTouchUp() {
  // Needs no check of the owner: the flag is set only where a touch down was sent, so each end
  // that goes out has its beginning.
  if (std::exchange(_isPlayerMoving, false))
    MPCore::GetInstance()->SyncGame_EndFingerMoving(Move().GetFingerMovingData());
}

// ---- On the others

void MPMainLogic::OnRemoteTouchDown(const FingerMovingData& fingerData,
                                    std::vector<GP::BubbleSmallData> bubbleData) {
  // The data is captured by value because the piece may be played many frames later. The current
  // player, in contrast, is looked up only when it plays.
  _Queue(RemoteInput::Kind::Aim, [this, fingerData, bubbleData = std::move(bubbleData)] {
    // The field is set before the event and the finger, so that both already meet the bubbles of
    // the acting device.
    bubbleHandler->SetBubbleSmallData(bubbleData);
    eventSystem->playerStartMoveEvent.Invoke(playerTeam->currentPlayer.Get());
    Move().ReceiveFingerMovingData(fingerData);
  });
}

void MPMainLogic::OnRemoteTouchMove(const FingerMovingData& fingerData) {
  _Queue(RemoteInput::Kind::Aim, [fingerData] { Move().ReceiveFingerMovingData(fingerData); });
}

void MPMainLogic::OnRemoteTouchUp(const FingerMovingData& fingerData) {
  _Queue(RemoteInput::Kind::Aim, [this, fingerData] {
    eventSystem->playerEndMoveEvent.Invoke(
        {playerTeam->currentPlayer, fingerData.phase == GP::MovePhase::HasFingerUp});
    Move().ReceiveFingerMovingData(fingerData);
  });
}

void MPMainLogic::OnRemoteShoot(GP::StartShootData startShootData) {
  _Queue(RemoteInput::Kind::Action, [shot = std::move(startShootData)] { Move().SetStartShootData(shot); });
}

void MPMainLogic::OnRemoteUseSkill() {
  _Queue(RemoteInput::Kind::Action, [this] { playerTeam->currentPlayer->UseActiveSkill(); });
}

void MPMainLogic::OnRemoteRunOut() {
  _Queue(RemoteInput::Kind::Action, [] { Move().EndAfterCountDown(); });
}

void MPMainLogic::OnRemoteStartFever() {
  // Takes the same way as a click on this device. If that leads to OnFeverStart, the replay flag
  // keeps it from being sent back.
  _Queue(RemoteInput::Kind::Action, [this] { mainUI->OnFeverClick(); });
}

void MPMainLogic::OnRemoteEndFeverTaps(int32_t taps) {
  // Current() isn't checked here because _PlayRemoteInput plays this kind only while
  // IsFeverTapping holds, which includes that check.
  _Queue(RemoteInput::Kind::EndOfFever, [taps] { Timed::Current()->EndFever(taps); });
}

void MPMainLogic::_Queue(RemoteInput::Kind kind, engine::Action<> play) {
  // With 256 pieces waiting, a further aim is dropped, which costs a bit of the picture. Actions
  // and the end of a fever always get in, since without them the move could not finish here.
  if (kind != RemoteInput::Kind::Aim || _remoteInput.size() < MostWaitingAims)
    _remoteInput.push_back({kind, std::move(play)});
}

void MPMainLogic::_PlayRemoteInput() {
  // When nothing more is to be expected, an ending is made up: a fever ends with 0 taps, another
  // aim as if its time had run out. It goes through the queue and so obeys the same conditions as
  // a real one.
  if (_remoteInput.empty() && Move().IsAiming() && _WaitsInVain())
    IsFeverTapping() ? OnRemoteEndFeverTaps(0) : OnRemoteRunOut();
  // Asked anew for each piece, since the one before may have ended the aim. What is left then
  // waits, and OnReadyStartTurn clears it if a new turn comes first.
  while (!_remoteInput.empty() && Move().IsAiming() && !isEndingGameOrRetry) {
    const bool endsFever = _remoteInput.front().kind == RemoteInput::Kind::EndOfFever;
    // The end of a fever may arrive while the fever still has time left here. It stays at the
    // front and holds back all that follows, which keeps the sender's order.
    if (endsFever && IsFeverTapping() && Timed::Current()->feverTimeRemain > 0) return;
    // Taken out before it is played, because playing it may run the battle on to a point where the
    // queue is cleared or added to.
    const engine::Action<> play = std::move(_remoteInput.front().play);
    _remoteInput.pop_front();
    // Drops what no longer fits: the end of a fever that isn't being tapped, or an aim or action
    // while a fever plays.
    if (endsFever ? !IsFeverTapping() : IsFeverPlaying()) continue;
    _isReplaying = true;
    play();
    _isReplaying = false;
  }
}

// A battle that is being left waits for no move. Nor does one whose master has finished the turn of a player
// who was given up: what was sent to this device alone may not fit with it.
bool MPMainLogic::_WaitsInVain() const {
  if (!IsShared()) return false;
  if (_IsLeaving()) return true;
  // The two pids differ once the owner is given up: the first owner is still "b", while ActivePid
  // already gives the master "a". As long as "b" is in the room they are equal, and his input is
  // waited for.
  return MPCore::GetInstance()->HasMasterEndedAction() &&
         _FirstOwnerPid(_activeCharacterIndex) != ActivePid();
}

void MPMainLogic::_DropRemoteAim() {
  // Only a plain aim is dropped; a fever that is already playing is left to run.
  if (Move().IsAiming() && !IsFeverPlaying()) Move().DropRemoteAim();
}

// ---- Stamps and talk

void MPMainLogic::PlayerUseEmoji(const GP::Character* player, Emoji emoji) {
  MPCore::GetInstance()->SyncGame_PlayerEmoji(player->index(), emoji);
}

void MPMainLogic::PlayerStartTalking(const GP::Character* player) {
  MPCore::GetInstance()->SyncGame_PlayerTalking(player->index(), true);
  // The others hear of the talk for any character, but the voice itself is started only for one
  // that belongs to this device.
  if (IsCharacterLocalPlayer(player)) MPCore::OnStartVoice();
}

void MPMainLogic::PlayerEndTalking(const GP::Character* player) {
  MPCore::GetInstance()->SyncGame_PlayerTalking(player->index(), false);
  if (IsCharacterLocalPlayer(player)) MPCore::OnEndVoice();
}

void MPMainLogic::OnRemotePlayerEmoji(int32_t playerIndex, Emoji emojiIndex) {
  // An index without a player on this device is passed over, here and in the two methods below.
  if (GP::Player* player = playerTeam->GetPlayerWithIndex(playerIndex))
    emojiHandler->ReceiveEmoji(GP::EmojiHandler::ConvertEmoji(emojiIndex), player, true);
}

void MPMainLogic::OnRemoteStartTalking(int32_t playerIndex) {
  if (GP::Player* player = playerTeam->GetPlayerWithIndex(playerIndex)) audioHandler->PlayerChatting(player);
}

void MPMainLogic::OnRemoteEndTalking(int32_t playerIndex) {
  if (GP::Player* player = playerTeam->GetPlayerWithIndex(playerIndex))
    audioHandler->PlayerStopChatting(player);
}

}  // namespace MPGame
