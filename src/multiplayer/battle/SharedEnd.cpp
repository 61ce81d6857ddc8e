// How a shared battle ends. Only the master answers the retry and reports to the server; the others follow
// what it publishes, and fetch their own share of a victory.

#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MPDialog.h"
#include "engine/canvas/CanvasText.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "server/AskServer.h"
#include "ui/DialogController.h"

namespace MPGame {

using ::Common::Locale;
using engine::Action;

// In seconds. He may have two time-outs, and reads what they say.
static constexpr double LongestReport = 300;

// ---- The retry

void MPMainLogic::_OnSyncRetry() {
  if (!_IsInStep()) return GPMainLogic::_OnSyncRetry();
  _stage = Stage::Retrying;
  _gameStatusBeforeRetry = GetCurrentLocalPlayerGameStatus();
  eventSystem->askRetryLock.Lock(&key);
  _SyncGameStatusToOther(PlayerGameStatus::WaitRetry);
  // Without a room nobody would close it, and the message of that loss leads out.
  if (MPLobbyLogic::GetInstance()->currentRoom()) MPDialog::OpenWaitRetryDialog();
}

void MPMainLogic::_OnAskRetry() {
  if (!_isMaster || _IsLeaving()) return;
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_OnAskRetry();
}

// A turn that was ending ends now, and announces that itself.
void MPMainLogic::_OnRetrySuccess() {
  if (_stage == Stage::Retrying) _stage = Stage::Playing;
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_OnRetrySuccess();
  if (!_IsInStep()) return;
  if (_isMaster) MPCore::GetInstance()->SyncGame_RetrySuccess();
  if (_gameStatusBeforeRetry == PlayerGameStatus::EndTurn) _SyncGameStatusToOther(PlayerGameStatus::EndTurn);
}

// Without an answer the master decides again. The server takes the price of each retry only once.
void MPMainLogic::_CallRetryAPI(Action<> onComplete, OnFailed onFailed) {
  AskServer(
      [&] {
        GameBattleLogic::GetInstance()->ReviveMultiplay(std::move(onComplete),
                                                        _ThenQuitRoom(std::move(onFailed)));
      },
      {this, &MPMainLogic::_OnAskRetry});
}

// ---- Defeat and retreat

// Each device would answer the offer alone.
void MPMainLogic::OpenContinueDialog() {
  IsShared() ? _GameOver() : GPMainLogic::OpenContinueDialog();
}

void MPMainLogic::_OnGivingUp() {
  if (!IsShared()) return;
  _stage = std::max(_stage, Stage::GivingUp);
  MPDialog::CloseWaitRetryDialog();
  UnlockAllFlowLock();
}

// A follower's own defeat and the master's word of it both lead here.
void MPMainLogic::_GameOver() {
  if (_isWaitingEndAPI) return;
  MPDialog::CloseWaitingForPlayersDialog();
  MPDialog::CloseWaitRetryDialog();
  GPMainLogic::_GameOver();
  MPDialog::CloseDisconnectDialogs();  // they would hide it
}

// The others read who has left before their game is over.
void MPMainLogic::_QuitGame() {
  if (_isWaitingEndAPI) return;
  MPCore::GetInstance()->SyncGame_Retreat();
  GPMainLogic::_QuitGame();
}

void MPMainLogic::OnMasterRetreat() {
  if (!_IsInStep()) return;
  if (_isWaitingEndAPI) return OnMasterVictory();  // as when the room is lost
  const RoomPtr room = MPLobbyLogic::GetInstance()->currentRoom();
  if (!room) return _GameOver();
  _stage = Stage::GivingUp;
  isEndingGameOrRetry = true;
  isGamePaused.SetTrue(this);
  MPDialog::CloseWaitingForPlayersDialog();
  MPDialog::CloseWaitRetryDialog();
  _CloseHud();
  MPDialog::RealDisconnect(room->GetPlayerByPid(room->masterPid()),
                           {this, [this](const PlayerPtr&) { _GameOver(); }});
}

void MPMainLogic::_QuitGameAndCallFailAPI() {
  _stage = Stage::Over;
  MPCore::GetInstance()->SyncGame_GameOver();
  MPCore::GetInstance()->OnQuitGameStopDisconnectCountDown();
  GPMainLogic::_QuitGameAndCallFailAPI();
}

void MPMainLogic::_CallFailAPI(Action<> onComplete, OnFailed onFailed) {
  if (!_isMaster) return onComplete();
  AskServer(
      [&] {
        GameResultLogic::GetInstance()->FailMultiplayGameplay(onComplete, _ThenQuitRoom(std::move(onFailed)));
      },
      onComplete);
}

// Whatever the server refuses, the battle is over for all.
MPMainLogic::OnFailed MPMainLogic::_ThenQuitRoom(OnFailed onFailed) {
  return {this, [this, onFailed = std::move(onFailed)](const std::shared_ptr<::Common::Message>& message) {
            if (IsShared()) _stage = Stage::Over;
            if (!_isVictoryCalled) MPCore::GetInstance()->SyncGame_GameOver();
            onFailed(message);
            MPLobbyLogic::GetInstance()->QuitRoom(true);
          }};
}

// ---- Victory

bool MPMainLogic::IsWon() const {
  const bool isLastWave = waveLogic->isDuringWave && waveLogic->currentWave + 1 == waveLogic->totalWave();
  return _isVictoryCalled || (isLastWave && enemyTeam->IsBeaten());
}

void MPMainLogic::_Victory() {
  if (_isWaitingEndAPI || _IsLeaving()) return;  // the master's word came first
  if (!_isMaster && !MPLobbyLogic::GetInstance()->currentRoom()) return OnMasterVictory();
  const float enemyHPLeft = _EnemyHPLeft();
  _StopAsVictor();
  if (!_isMaster) {
    MPDialog::OpenLoadingDialog(this);
    return MPCore::GetInstance()->AwaitMaster(LongestReport);
  }
  auto onComplete = [this] {
    MPCore::GetInstance()->SyncGame_Victory();
    _PushBattleVictoryView();
  };
  _CallCompleteAPI({this, onComplete}, {this, &MPMainLogic::_OnReportFailed}, enemyHPLeft);
}

void MPMainLogic::_CallCompleteAPI(Action<> onComplete, OnFailed onFailed, float enemyHPLeft) {
  _stage = Stage::Over;
  for (const std::string& pid : MPCore::GetInstance()->givenUp())
    GameBattleLogic::GetInstance()->SetPlayerDisconnected(pid);
  auto report = [this, onComplete = std::move(onComplete), onFailed = _ThenQuitRoom(std::move(onFailed)),
                 enemyHPLeft] {
    GameResultLogic::GetInstance()->CompleteMultiplayGameplay(
        waveLogic->currentWave, GameBattleLogic::GetInstance()->GetDisconnectedPlayerJson(), onComplete,
        onFailed, enemyHPLeft);
  };
  _AskForVictory({this, report});
}

void MPMainLogic::OnMasterVictory() {
  if (_isMaster || std::exchange(_stage, Stage::Over) == Stage::Over) return;
  if (!_isWaitingEndAPI) _StopAsVictor();
  MPDialog::CloseLoadingDialog(this);
  _CallUpdateAPI();
}

// He reads why wherever he comes out.
static void TellOfUnreportedVictory(const PlayerPtr& roomEndedBy) {
  const std::string why = roomEndedBy ? MPDialog::EndWithout(*roomEndedBy) : Locale::Get("UI_K05_8");
  auto dialog = KOVA_Manager::Instance()->DialogPush(Locale::Get("UI_K05_6"), why);
  engine::TextStyle style = dialog->m_MainText->Style();
  style.marks = false;  // players name themselves
  dialog->m_MainText->SetStyle(style);
}

void MPMainLogic::_CallUpdateAPI() {
  auto showResult = [this] {
    if (GameResultLogic::GetInstance()->resultData) return _PushBattleVictoryView();
    TellOfUnreportedVictory(MPCore::GetInstance()->roomEndedBy());
    _AllowEnd();
  };
  auto fetch = [this, showResult] {
    GameResultLogic::GetInstance()->UpdateMultiplayReward(waveLogic->currentWave, {this, showResult});
  };
  _AskForVictory({this, fetch});
}

// No record of it is stored, so the title couldn't offer it again.
void MPMainLogic::_AskForVictory(const Action<>& ask) {
  // Nobody has any spoils before the master's report, and the others ask only after it.
  const char* text = IsShared() ? "VICTORY_UNREPORTED_FOR_ALL" : "VICTORY_UNREPORTED";
  const std::string loss = _isMaster ? "\n" + Locale::Get(text) : "";
  auto offer = [this, ask, loss] {
    using Type = DialogController::ButtonType;
    const Action<> again{this, [this, ask] { _AskForVictory(ask); }}, leave{&GameBattleLogic::GoToTitle};
    auto info = DialogInfo::OfMessage("LABEL_TITLE_ERR", Locale::Get("ERROR_2") + loss);
    info->AddBottomButton("UI_J03_02", Type::BottomCancel, DialogController::Callback(leave));
    info->AddBottomButton("LABEL_RETRY", Type::BottomOK, DialogController::Callback(again));
    info->isBackDisabled = true;  // nobody would ask again
    DialogController::Show(info);
  };
  AskServer(ask, {this, offer});
}

}  // namespace MPGame
