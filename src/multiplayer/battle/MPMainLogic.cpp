/*
 * Holds the battle on this device in step with the room through five locks on its flow, all taken
 * in the constructor. When the battle reaches a step, it announces a status or hands the step to
 * MPCore, and the matching OnReady method later opens that step's lock, having first taken those
 * the battle may run into next. The master also sends out the data of each turn, which the others
 * take over. The rest settles who plays a character and what a loss means: the master can go on
 * alone with every lock open, while a follower is led out of the battle.
 */
#include "multiplayer/battle/MPMainLogic.h"

#include "battle/entry/GameEnterLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/hud/MPDialog.h"
#include "battle/hud/room/AudioHandler.h"
#include "battle/hud/room/EmojiHandler.h"
#include "battle/presentation/scenes/GPScene.h"
#include "engine/scene/Routine.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"

namespace MPGame {

using engine::Routine;
using enum PlayerGameStatus;

namespace {

RoomPtr Room() {
  return MPLobbyLogic::GetInstance()->currentRoom();
}

std::array<ManagedLock*, 5> FlowLocks(GP::GPEventSystem& events) {
  // The constructor and UnlockAllFlowLock both go through this list. A flow lock that is missing
  // here would be neither held at the start nor opened when the battle stops waiting for the room.
  return {&events.startWaveLock, &events.startTurnLock, &events.endMPTurnLock, &events.multiplayEndTurnLock,
          &events.askRetryLock};
}

Routine AnnounceInNextFrame(PlayerGameStatus status) {
  co_await engine::NextFrame();
  co_await MPCore::GetInstance()->Announce(status);
}

void Trace(const std::string& line) {
  if (Common::IsTestingUser()) Common::Log("[Logic] " + line);
}

}  // namespace

MPMainLogic::MPMainLogic(std::shared_ptr<GP::GPData> data, std::shared_ptr<BattleProgress> progress,
                         std::shared_ptr<Cam2DControl> camera2D, std::shared_ptr<Cam3DControl> camera3D,
                         engine::Action<GP::GPEndState> endGameFunc, std::unique_ptr<GP::GPScene> scene)
    : GPMainLogic(std::move(data), std::move(progress), std::move(camera2D), std::move(camera3D),
                  std::move(endGameFunc), std::move(scene)),
      _isMaster(GameEnterLogic::GetInstance()->isMaster()) {
  isMultiplay = true;
  for (ManagedLock* lock : FlowLocks(*eventSystem)) lock->Lock(&key);
  MPCore::GetInstance()->gameLogic = this;
}

// ---- The start

void MPMainLogic::Init() {
  GPMainLogic::Init();
  eventSystem->startWaveEvent.Add({this, &MPMainLogic::_StartWave}, &key);
  _ListenToMoves();
  // While the battle loaded, the room may have been lost, and others given up.
  if (!Room()) OnRoomLost(MPCore::GetInstance()->roomEndedBy());
  // A master without a room has just been switched to single mode and still needs the entry
  // animation to get going. A follower stops here, and the message opened by OnRoomLost leads him
  // out.
  if (!Room() && !_isMaster) return;
  for (const PlayerPtr& player : MPCore::GetInstance()->TakeUnannounced()) OnPlayerDisconnected(player);
  Routine::Start(this, _StartEnterGPAnim({this, &MPMainLogic::_OnLoadGameFinish}));
}

void MPMainLogic::_OnLoadGameFinish() {
  // The stage may have moved on to GivingUp during the animation, and that must not be taken back.
  if (_stage == Stage::Entering) _stage = Stage::Awaiting;
  // If the room was lost during the animation, SwitchToSingleMode found the stage at Entering and
  // did not start the battle, so it is started here.
  if (!IsShared()) return StartMultiplayGame();
  if (!Room() || !_IsInStep()) return;
  Room()->UpdateLocalPlayerStatus(PlayerStatus::WaitingToStart);
  // Asked again after the status update: if that has already led to the start, the dialog would
  // open over a running battle.
  if (_stage == Stage::Awaiting) MPDialog::OpenWaitingForPlayersDialog();
}

void MPMainLogic::StartMultiplayGame() {
  // Only ever raises the stage: Awaiting becomes Playing, but GivingUp stays as it is.
  _stage = std::max(_stage, Stage::Playing);
  if (Room()) Room()->UpdateLocalPlayerStatus(PlayerStatus::Started);
  MPDialog::CloseWaitingForPlayersDialog();
  StartFirstWave();
}

// ---- The steps

PlayerGameStatus MPMainLogic::GetCurrentLocalPlayerGameStatus() {
  const PlayerPtr local = Room() ? Room()->GetLocalPlayer() : nullptr;
  return local ? local->gameStatus() : Idle;
}

// Never from within the step before it.
void MPMainLogic::_SyncGameStatusToOther(PlayerGameStatus gameStatus) {
  Routine::Start(this, AnnounceInNextFrame(gameStatus));
}

void MPMainLogic::_StartWave() {
  if (!_IsInStep()) return;
  Trace("_StartWave");
  _SyncGameStatusToOther(WaitStartWave);
}

void MPMainLogic::StartSyncOrSaveTurnData(GP::Character* character, bool isAfterSkillUsed) {
  if (!_IsInStep()) return;
  // Without a character there is no turn data to publish, so MPCore only hears that this device
  // has come to the turn.
  if (!character) {
    Trace("StartCharacterTurn: null");
    return MPCore::GetInstance()->OnGameLogicStartTurn();
  }
  _activeATBIndex = aTBHandler->GetATBIndex(character);
  aTBHandler->TryGetPlayerIndex(_activeATBIndex, _activeCharacterIndex);
  Trace("StartCharacterTurn: ATBIndex: " + std::to_string(_activeATBIndex));
  bubbleHandler->KillExcluded();  // as the others do when they take the field from the record
  // The whole state goes out with every turn, so differences between the devices can't add up from
  // turn to turn. It is sent at once and the status below a frame later, so the data leaves first.
  MPCore::GetInstance()->SyncGame_StartTurn(
      _activeATBIndex, isAfterSkillUsed, GP::PlayerEatBubbleHandler::GetInstance()->typeToBeGen,
      aTBHandler->GetATBData(), bubbleHandler->GetBubbleBigData(), obstacleHandeler->GetSaveData());
  _SyncGameStatusToOther(WaitStartTurn);
}

void MPMainLogic::OnMasterStartCharacterTurn(int32_t atbIndex, bool isUsedSkill, GP::BubbleType previewBubble,
                                             const std::vector<GP::ATBData>& atbData,
                                             const std::vector<GP::BubbleBigData>& bubbleData) {
  // The other end of StartSyncOrSaveTurnData: the master's record replaces what this device has
  // worked out for itself, including whose turn it is.
  _activeATBIndex = atbIndex;
  aTBHandler->TryGetPlayerIndex(atbIndex, _activeCharacterIndex);
  GP::PlayerEatBubbleHandler::GetInstance()->SetExtraBubbleType(previewBubble);
  aTBHandler->RemoteStartTurn(atbData, atbIndex, isUsedSkill);
  bubbleHandler->SetBubbleBigData(bubbleData);
}

void MPMainLogic::OnCharacterEndAction(GP::Character* /*character*/) {
  if (!_IsInStep()) return;
  // A follower only reports to MPCore that it has come this far; publishing the end of the action
  // is left to the master.
  if (!_isMaster) return MPCore::GetInstance()->OnGameLogicEndAction();
  MPCore::GetInstance()->SyncGame_EndAction();
  _SyncGameStatusToOther(WaitEndAction);
}

void MPMainLogic::OnEndTurn() {
  if (!_IsInStep()) return;
  if (!_isMaster) return MPCore::GetInstance()->OnGameLogicEndTurn();
  // The time until the next turn goes along, and OnRemoteEndCharacterTurn sets it on the receiving
  // device.
  MPCore::GetInstance()->SyncGame_EndTurn(_activeATBIndex, timeHandler->secondUntilNextTurn);
  _SyncGameStatusToOther(WaitEndTurn);
}

void MPMainLogic::OnRemoteEndCharacterTurn(int32_t /*index*/, int32_t timeUntilNextTurn) {
  timeHandler->SetSecondUntilNextTurn(timeUntilNextTurn);
}

// The battle runs on inside the last call, so the locks that it may reach are taken first.
void MPMainLogic::_PassStep(std::initializer_list<ManagedLock*> next, ManagedLock& passed) {
  // After leaving or going on alone, the locks have been opened for good. A late call that took
  // one again would stop the battle, with nobody left to open it.
  if (!_IsInStep()) return;
  for (ManagedLock* lock : next) lock->Lock(&key);
  passed.UnLock(&key);
}

void MPMainLogic::OnReadyStartWave() {
  _PassStep({&eventSystem->startTurnLock}, eventSystem->startWaveLock);
}

void MPMainLogic::OnReadyStartTurn() {
  // No finger is down at the start of a turn, and whatever still waits in the queue belongs to the
  // turn before.
  _isPlayerMoving = false;
  _remoteInput.clear();
  _PassStep({&eventSystem->endMPTurnLock, &eventSystem->multiplayEndTurnLock}, eventSystem->startTurnLock);
}

void MPMainLogic::OnReadyEndAction() {
  // Nothing to take here: the lock for the end of the turn has been held since OnReadyStartTurn.
  _PassStep({}, eventSystem->endMPTurnLock);
}

void MPMainLogic::OnReadyEndTurn() {
  // Either another turn or a new wave can follow, so both starts are held before this turn is let
  // go.
  _PassStep({&eventSystem->startTurnLock, &eventSystem->startWaveLock}, eventSystem->multiplayEndTurnLock);
}

void MPMainLogic::OnReadyRetry() {
  // This lock is not part of the round of turns. After the constructor's lock is opened,
  // _OnSyncRetry takes it anew for each retry.
  _PassStep({}, eventSystem->askRetryLock);
}

void MPMainLogic::UnlockAllFlowLock() {
  for (ManagedLock* lock : FlowLocks(*eventSystem)) lock->UnLock(&key);
}

// ---- Who plays what

std::string MPMainLogic::_FirstOwnerPid(int32_t index) const {
  // The owner from the battle's data, whether or not he is still there. With two owners, index 2
  // gives an empty pid, as does -1.
  const auto& owners = gpData->multiplayPlayerIdentifiers;
  if (index < 0 || index >= std::ssize(owners)) return "";
  return Common::UidToPid(owners[static_cast<size_t>(index)].uid);
}

std::string MPMainLogic::OwnerPid(int32_t index) const {
  if (!Room()) return "";
  const std::string pid = _FirstOwnerPid(index);
  // If index 1 belongs to "b" and he is given up, this returns the master's pid "a" from then on,
  // and the master's device takes the character as its own.
  return Room()->IsPlayerDisconnected(pid) ? Room()->masterPid() : pid;
}

bool MPMainLogic::IsIndexLocalPlayer(int32_t index) const {
  // In single mode, or once the room is gone, every index counts as local, as nobody else could
  // play it.
  return !IsShared() || !Room() || OwnerPid(index) == MPLobbyLogic::GetInstance()->lobbyParams().player.pid;
}

bool MPMainLogic::IsCharacterLocalPlayer(const GP::Character* character) const {
  return character && character->isPlayer && IsIndexLocalPlayer(character->index());
}

// ---- Who drops out

void MPMainLogic::OnPlayerAway(const MPPlayer& player) {
  // Goes by the present owner, so when the master is away, talk is also ended for the characters
  // he has taken over.
  for (const GP::Player* character : playerTeam->players())
    if (OwnerPid(character->index()) == player.pid()) OnRemoteEndTalking(character->index());
}

void MPMainLogic::OnPlayerDisconnected(const PlayerPtr& player) {
  if (_IsLeaving() || _isVictoryCalled) return;
  // Compares with the first owner because OwnerPid names the master once this player is given up,
  // and his half-finished aim would then stay on the field.
  if (_FirstOwnerPid(_activeCharacterIndex) == player->pid()) _DropRemoteAim();
  _CloseHud();
  MPDialog::RealDisconnect(player, {this, &MPMainLogic::_OnPressDisconnectDialog});
}

void MPMainLogic::OnRoomLost(const PlayerPtr& endedBy) {
  if (!_IsInStep()) return;
  if (!_isMaster && _isVictoryCalled) return OnMasterVictory();  // the server knows whether it counts
  MPDialog::CloseWaitingForPlayersDialog();
  MPDialog::CloseWaitRetryDialog();
  // Without a player to blame, this device has lost its own link: that ends the battle for a
  // follower, while the master is only told and plays on.
  endedBy ? OnPlayerDisconnected(endedBy) : OnLocalDisconnected(!_isMaster);
  if (_isMaster) SwitchToSingleMode();
}

void MPMainLogic::OnLocalDisconnected(bool isFail) {
  _CloseHud();
  MPDialog::SelfRealDisconnect(nullptr, {this, [this, isFail](const PlayerPtr&) {
                                           isFail ? _OnPressDisconnectDialog(nullptr)
                                                  : playerTeam->SetIsLocalPlayerStatus();
                                         }});
}

void MPMainLogic::_OnPressDisconnectDialog(const PlayerPtr& player) {
  // The loss of an ordinary player doesn't end the battle, since the master takes over his
  // characters. A null player stands for this device's own loss and goes on below, as the master's
  // does.
  if (player && !player->isMaster()) {
    if (_stage == Stage::Awaiting) MPDialog::OpenWaitingForPlayersDialog();  // the notice was in its place
    return playerTeam->SetIsLocalPlayerStatus();
  }
  // The notice may have been open for a while, and the battle may have been left or won in the
  // meantime.
  if (_IsLeaving() || _isVictoryCalled) return;
  isEndingGameOrRetry = false;  // a retry would never be answered
  QuitGame();
}

void MPMainLogic::SwitchToSingleMode() {
  // Has to be read before _isShared falls: after that every index counts as local, and the aim of
  // a remote player would not be dropped.
  const bool wasOwnMove = IsIndexLocalPlayer(_activeCharacterIndex);
  _isShared = false;
  MPDialog::UpdateQuestion();
  _remoteInput.clear();
  if (!wasOwnMove) _DropRemoteAim();
  emojiHandler->HideButton();
  audioHandler->HideButton();
  // Nobody is left to wait for. At Entering the start is left to _OnLoadGameFinish.
  if (_stage == Stage::Awaiting) StartMultiplayGame();
  // Comes last because the battle may run on inside it. With _isShared already false, the steps it
  // reaches no longer announce anything or take locks again.
  UnlockAllFlowLock();
}

}  // namespace MPGame
