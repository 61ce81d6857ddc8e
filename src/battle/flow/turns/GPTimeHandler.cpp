/*
 * Keeps the number of turns left and ends the battle when it runs out. Each endTurnEvent takes one
 * turn off, and the frame update notices the new number, refreshes the display and calls for a
 * retry below 1. It can also hold back the next turn through startTurnLock. Init registers the
 * counting, but nothing times out until Enable adds the update.
 */
#include "battle/flow/turns/GPTimeHandler.h"

#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerUI.h"
#include "data/stages/FloorInfo.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

GPTimeHandler::GPTimeHandler() = default;
GPTimeHandler::~GPTimeHandler() = default;

void GPTimeHandler::Init(GPMainLogic* gp) {
  _gp = gp;
  maxGPTimeManager = std::make_unique<ManagedLong>(gp, _nowTurn);
  UpdateTimeDisplay();
  gp->eventSystem->retrySuccessEvent.Add({this, &GPTimeHandler::_RetrySuccess}, this);
  gp->eventSystem->endTurnEvent.Add({this, [this](Character*) { _CountTurn(); }}, this);
}

void GPTimeHandler::Enable() {
  UpdateControl::myEvent->Remove({this, &GPTimeHandler::_Update});
  UpdateControl::myEvent->Add({this, &GPTimeHandler::_Update});
}

void GPTimeHandler::Destroy() {
  EndIdentity();
}

void GPTimeHandler::SetInititalTime(Long initialTime) {
  const auto& floor = GameEnterLogic::GetInstance()->GetCurrentFloorInfo();
  // Asking for 80 turns on a floor with `maxTurnNum` 50 gives 50; without floor data the number is
  // taken as it is.
  if (floor && initialTime > floor->maxTurnNum) initialTime = floor->maxTurnNum;
  RestoreTurnsLeft(initialTime);
  passedTime = 0;
  secondPassed = 0;
}

void GPTimeHandler::AddTime(Long time) {
  _nowTurn += static_cast<int32_t>(time);
  UpdateTimeDisplay();
}

void GPTimeHandler::UpdateTimeDisplay() {
  _gp->mainUI->UpdateTimeLeftText(_nowTurn);
}

void GPTimeHandler::SyncTimePassedSecond(int32_t timePassed) {
  secondPassed = timePassed;
  UpdateTimeDisplay();
}

void GPTimeHandler::SetSecondUntilNextTurn(int32_t val) {
  secondUntilNextTurn = val;
  // The lock is held under this object's name, so a value of 1 locks and 0 releases. A successful
  // retry sets 0 to free a turn still held.
  if (val < 1)
    _gp->eventSystem->startTurnLock.UnLock(this);
  else
    _gp->eventSystem->startTurnLock.Lock(this);
}

void GPTimeHandler::_Update() {
  if (_gp->IsEnding()) return;
  _gp->eventSystem->updateTimeEvent.Invoke();
  // Compares with the number last shown and remembers the new one, so the text changes only when
  // the count did.
  if (std::exchange(_backTurn, _nowTurn) != _nowTurn) UpdateTimeDisplay();
  // Repeats in every frame that finds the count below 1, until the battle is ending.
  if (_nowTurn >= 1) return;
  _gp->eventSystem->timeUpEvent.Invoke();
  _gp->Retry();
}

void GPTimeHandler::_CountTurn() {
  --_nowTurn;
  ++passedTime;
  ++secondPassed;
  _gp->eventSystem->updateTimePerSecondEvent.Invoke();
  _gp->mainUI->PlayTimeTextJumpAnim();
  _gp->mainUI->ShowStatusIcon();
  for (Player* player : _gp->playerTeam->players()) player->ui->ShowStatusIcon(player);
}

}  // namespace GP
