// What a player does reaches the other devices: the aim and stamps as events, which may be lost with a
// connection, and the turn's actions as a property of the room, which are sent again after that.

#include "engine/objects/EnumNames.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "multiplayer/voice/VoiceParleyController.h"

namespace MPGame {

using engine::Relay::Bytes;
using VoiceParley::VoiceParleyController;

namespace {

// Flattens the direction into two numbers; FingerOf puts it together again, so a field added to
// one must be added to the other.
PlayerMoveMessage MessageOf(const GP::FingerMovingData& finger) {
  return {.phase = finger.phase,
          .directionX = finger.direction.x,
          .directionY = finger.direction.y,
          .scale = finger.scale};
}

GP::FingerMovingData FingerOf(const PlayerMoveMessage& message) {
  return {message.phase, {message.directionX, message.directionY}, message.scale};
}

}  // namespace

// Each is taken only from whoever plays the character.
void MPCore::OnEventHandler(uint8_t eventCode, const std::string& content, int32_t senderId) {
  // The sender id is that of an actor in the room, while the checks below compare pids, so the
  // player is looked up first. Without a room, a battle or a known sender the event is dropped.
  const PlayerPtr sender = _Room() ? _Room()->GetPlayerByActorId(senderId) : nullptr;
  if (!gameLogic || !sender) return;
  // The notice is an optional, and its first test drops content that couldn't be read before the
  // index is used.
  auto isHis = [&](const auto& notice) {
    return notice && gameLogic->OwnerPid(notice->characterIndex) == sender->pid();
  };
  const Msg code{eventCode};
  if (code == Msg::Game_SyncPlayerEmoji) {
    if (auto stamp = EmojiMessage::FromArray(content); isHis(stamp))
      gameLogic->OnRemotePlayerEmoji(stamp->characterIndex, stamp->emoji);
  } else if (code == Msg::Game_SyncPlayerTalking) {
    if (auto talk = TalkingMessage::FromArray(content); isHis(talk))
      talk->isTalking ? gameLogic->OnRemoteStartTalking(talk->characterIndex)
                      : gameLogic->OnRemoteEndTalking(talk->characterIndex);
  } else if (!_gameovered && sender->pid() == gameLogic->ActivePid()) {
    // The aim names no character, so it is accepted only from the player whose turn it is. Unlike
    // stamps and talk, it is ignored once the game is over.
    _ReceiveFinger(code, content);
  }
}

// ---- The aim

void MPCore::SyncGame_StartFingerMoving(const GP::FingerMovingData& fingerData,
                                        std::span<const GP::BubbleSmallData> bubbleData) {
  PlayerStartMoveMessage start;
  start.playerMove = MessageOf(fingerData);
  // The bubbles go along only with the start of the aim; the later messages hold the finger alone.
  start.bubbleStatus.data.assign(bubbleData.begin(), bubbleData.end());
  _SendFinger(Msg::Game_SyncStartMovingData, PlayerStartMoveMessage::ToArray(std::move(start)));
}

void MPCore::SyncGame_FingerMoving(const GP::FingerMovingData& fingerData) {
  _SendFinger(Msg::Game_SyncMovingData, PlayerMoveMessage::ToArray(MessageOf(fingerData)));
}

void MPCore::SyncGame_EndFingerMoving(const GP::FingerMovingData& fingerData) {
  // The same record as for a move, so only the code tells the receiver that the finger was lifted.
  _SendFinger(Msg::Game_SyncEndMovingData, PlayerMoveMessage::ToArray(MessageOf(fingerData)));
}

void MPCore::_SendFinger(Msg code, const std::string& bytes) const {
  // Without a room, or after the end of the game, the aim is dropped silently.
  if (!_gameovered && _Room()) MPLobbyLogic::GetInstance()->SendMessage(code, Bytes{bytes});
}

void MPCore::_ReceiveFinger(Msg code, const std::string& content) {
  // Uses gameLogic without a test, as OnEventHandler has already made it.
  if (code == Msg::Game_SyncStartMovingData) {
    if (auto start = PlayerStartMoveMessage::FromArray(content))
      gameLogic->OnRemoteTouchDown(FingerOf(start->playerMove), std::move(start->bubbleStatus.data));
  } else if (auto move = PlayerMoveMessage::FromArray(content)) {
    // Move and end share one layout, so the content is read once and the code decides. Another
    // code does nothing.
    if (code == Msg::Game_SyncMovingData) gameLogic->OnRemoteTouchMove(FingerOf(*move));
    if (code == Msg::Game_SyncEndMovingData) gameLogic->OnRemoteTouchUp(FingerOf(*move));
  }
}

// ---- The turn's actions

void MPCore::SyncGame_Shoot(const GP::StartShootData& shootData) {
  _Trace("[Core] Send Shoot");
  TurnActionMessage shot = _CreateTurnActionmessage(shootData);
  // Read before _SendTurnAction hands this shot to _actions, so the number is the count as it
  // stood before it.
  shot.shotNumber = _actions.shots();
  _SendTurnAction(std::move(shot));
}

void MPCore::SyncGame_UseSkill() {
  _Trace("[Core] Send Use Skill");
  // The count of shots says at which point of the turn the skill was used.
  _SendTurnAction(_CreateTurnActionmessage(_actions.shots()));
}

void MPCore::SyncGame_RunOut() {
  // As with the skill, skillIndex holds the count of shots here.
  _SendTurnAction({.action = TurnActionMessage::RunOut, .skillIndex = _actions.shots()});
}

void MPCore::SyncGame_StartFever() {
  _SendTurnAction({.action = TurnActionMessage::StartFever, .skillIndex = _actions.shots()});
}

void MPCore::SyncGame_EndFeverTaps(int32_t taps) {
  // Here skillIndex holds the taps, which ReceiveGame_TurnAction passes on as such.
  _SendTurnAction({.action = TurnActionMessage::EndFeverTaps, .skillIndex = taps});
}

void MPCore::_SendTurnAction(TurnActionMessage action) {
  // The receiver drops an action of another turn, so the number must be set before the action is
  // taken and sent.
  action.currentTurn = _currentTurn;
  // What _actions refuses isn't sent either. What it keeps can be published again by the master,
  // when he gives up the player who was acting.
  if (!_gameovered && _actions.Take(action))
    _EnqueueRoomPropertyMessage(RoomConst::GAME_ACTION, Bytes{TurnActionMessage::ToArray(std::move(action))});
}

void MPCore::ReceiveGame_TurnAction(const std::string& data) {
  const std::optional<TurnActionMessage> action = TurnActionMessage::FromArray(data);
  // Take stands last because it changes _actions: an action of turn 7 that arrives in turn 8 must
  // not be recorded. What Take refuses isn't played.
  if (_gameovered || !gameLogic || !action || action->currentTurn != _currentTurn || !_actions.Take(*action))
    return;
  switch (action->action) {
    case TurnActionMessage::Shoot: {
      GP::StartShootData shot = _ExtractPlayerShootMessage(action->shootData);
      // The extracted shot has no poses, as they travel beside the shot data.
      shot.poses = action->poses;
      return gameLogic->OnRemoteShoot(std::move(shot));
    }
    case TurnActionMessage::UseSkill:
      // The skillIndex isn't passed on; only Take has seen it.
      return gameLogic->OnRemoteUseSkill();
    case TurnActionMessage::RunOut:
      return gameLogic->OnRemoteRunOut();
    case TurnActionMessage::StartFever:
      return gameLogic->OnRemoteStartFever();
    default:
      // Stands for EndFeverTaps. A new kind of action needs a case of its own, or its skillIndex
      // would be played as a number of taps.
      return gameLogic->OnRemoteEndFeverTaps(action->skillIndex);
  }
}

// ---- Stamps and talk

void MPCore::SyncGame_PlayerEmoji(int32_t playerMonsterIndex, Emoji emoji) {
  // Outside a room nobody else is there to see the stamp, so not even the log line is written.
  if (!_Room()) return;
  Common::Log("[Core] Send SyncGame_PlayerEmoji - " + std::to_string(playerMonsterIndex) + ", " +
              EnumName(emoji));
  MPLobbyLogic::GetInstance()->SendMessage(
      Msg::Game_SyncPlayerEmoji,
      Bytes{EmojiMessage::ToArray({.characterIndex = playerMonsterIndex, .emoji = emoji})});
}

void MPCore::SyncGame_PlayerTalking(int32_t playerMonsterIndex, bool isTalking) {
  // Unlike the aim, this isn't stopped by the end of the game, so players can still be shown as
  // talking then.
  if (!_Room()) return;
  MPLobbyLogic::GetInstance()->SendMessage(
      Msg::Game_SyncPlayerTalking,
      Bytes{TalkingMessage::ToArray({.characterIndex = playerMonsterIndex, .isTalking = isTalking})});
}

void MPCore::OnStartVoice() {
  // The controller may not exist, so it is tested before its connection.
  if (auto voice = VoiceParleyController::GetInstance(); voice && voice->IsConnecting())
    voice->StartTalking();
}

void MPCore::OnEndVoice() {
  // If the connection is gone by now, the controller isn't told of the end.
  if (auto voice = VoiceParleyController::GetInstance(); voice && voice->IsConnecting()) voice->EndTalking();
}

}  // namespace MPGame
