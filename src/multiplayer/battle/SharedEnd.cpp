// How a shared battle ends. Only the master answers the retry and reports to the server; the others follow
// what it publishes, and fetch their own share of a victory.

#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MPDialog.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"

namespace MPGame {

using engine::Action;

// ---- The retry

void MPMainLogic::_OnSyncRetry() {
  if (!_IsInStep()) return GPMainLogic::_OnSyncRetry();
  _isRetrying = true;
  _gameStatusBeforeRetry = GetCurrentLocalPlayerGameStatus();
  eventSystem->askRetryLock.Lock(&key);
  _SyncGameStatusToOther(PlayerGameStatus::WaitRetry);
  MPDialog::OpenWaitRetryDialog();
}

void MPMainLogic::_OnAskRetry() {
  if (!_isMaster || _isGivingUp) return;
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_OnAskRetry();
}

// A turn that was ending ends now, and announces that itself.
void MPMainLogic::_OnRetrySuccess() {
  _isRetrying = false;
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_OnRetrySuccess();
  if (!_IsInStep()) return;
  if (_isMaster) MPCore::GetInstance()->SyncGame_RetrySuccess();
  if (_gameStatusBeforeRetry == PlayerGameStatus::EndTurn) _SyncGameStatusToOther(PlayerGameStatus::EndTurn);
}

void MPMainLogic::_CallRetryAPI(Action<> onComplete, OnFailed onFailed) {
  GameBattleLogic::GetInstance()->ReviveMultiplay(std::move(onComplete), _ThenQuitRoom(std::move(onFailed)));
}

// ---- Defeat and retreat

// Each device would answer the offer alone.
void MPMainLogic::OpenContinueDialog() {
  IsShared() ? _GameOver() : GPMainLogic::OpenContinueDialog();
}

void MPMainLogic::_OnGivingUp() {
  if (!IsShared()) return;
  _isGivingUp = true;
  MPDialog::CloseWaitRetryDialog();
  UnlockAllFlowLock();
}

// A follower's own defeat and the master's word of it both lead here.
void MPMainLogic::_GameOver() {
  if (_isWaitingEndAPI) return;
  MPDialog::CloseWaitingForPlayersDialog();
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_GameOver();
}

void MPMainLogic::_QuitGame() {
  if (!_isWaitingEndAPI) GPMainLogic::_QuitGame();
}

void MPMainLogic::_QuitGameAndCallFailAPI() {
  _isGameEnded = true;
  MPCore::GetInstance()->SyncGame_GameOver();
  MPCore::GetInstance()->OnQuitGameStopDisconnectCountDown();
  GPMainLogic::_QuitGameAndCallFailAPI();
}

void MPMainLogic::_CallFailAPI(Action<> onComplete, OnFailed onFailed) {
  if (!_isMaster) return onComplete();
  GameResultLogic::GetInstance()->FailMultiplayGameplay(std::move(onComplete),
                                                        _ThenQuitRoom(std::move(onFailed)));
}

// Whatever the server refuses, the battle is over for all.
MPMainLogic::OnFailed MPMainLogic::_ThenQuitRoom(OnFailed onFailed) {
  return {this, [this, onFailed = std::move(onFailed)](const std::shared_ptr<::Common::Message>& message) {
            if (IsShared()) _isGameEnded = true;
            if (!_isVictoryCalled) MPCore::GetInstance()->SyncGame_GameOver();
            onFailed(message);
            MPLobbyLogic::GetInstance()->QuitRoom(true);
          }};
}

// ---- Victory

void MPMainLogic::_Victory() {
  if (_isWaitingEndAPI) return;  // the master's word came first
  if (!_isMaster && !MPLobbyLogic::GetInstance()->currentRoom()) return OnMasterVictory();
  const float enemyHPLeft = _EnemyHPLeft();
  _StopAsVictor();
  if (!_isMaster) return MPDialog::OpenLoadingDialog(this);
  auto onComplete = [this] {
    MPCore::GetInstance()->SyncGame_Victory();
    _PushBattleVictoryView();
  };
  _CallCompleteAPI({this, onComplete}, {this, &MPMainLogic::_OnReportFailed}, enemyHPLeft);
}

void MPMainLogic::_CallCompleteAPI(Action<> onComplete, OnFailed onFailed, float enemyHPLeft) {
  _isGameEnded = true;
  for (const std::string& pid : MPCore::GetInstance()->givenUp())
    GameBattleLogic::GetInstance()->SetPlayerDisconnected(pid);
  GameResultLogic::GetInstance()->CompleteMultiplayGameplay(
      waveLogic->currentWave, GameBattleLogic::GetInstance()->GetDisconnectedPlayerJson(),
      std::move(onComplete), _ThenQuitRoom(std::move(onFailed)), enemyHPLeft);
}

void MPMainLogic::OnMasterVictory() {
  if (_isMaster || std::exchange(_isGameEnded, true)) return;
  if (!_isWaitingEndAPI) _StopAsVictor();
  MPDialog::CloseLoadingDialog(this);
  _CallUpdateAPI();
}

void MPMainLogic::_CallUpdateAPI() {
  auto showResult = [this] {
    GameResultLogic::GetInstance()->resultData ? _PushBattleVictoryView() : _AllowEnd();
  };
  GameResultLogic::GetInstance()->UpdateMultiplayReward(waveLogic->currentWave, {this, showResult});
}

}  // namespace MPGame
