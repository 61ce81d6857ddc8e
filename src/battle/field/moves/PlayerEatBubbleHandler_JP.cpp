/*
 * Adds a clock to the drag shot. The first pull starts it through `playerEnoughMoveEvent`,
 * `_UpdatePhase` runs it down, and a shot, a new preparation, the end of the move or a fever stops
 * and refills it. When it runs out, `isOutTime` makes the aiming end in a shot toward a random
 * side. The same events switch the bubbles' moving scale on for the aim and off again.
 */
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"

#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "engine/scene/Time.h"

using engine::Vector2;

namespace GP {

using Timed = PlayerEatBubbleHandler_JP;

PlayerEatBubbleHandler* Timed::GetInstance() {
  return _InstanceOr<Timed>();
}

Timed* Timed::Current() {
  return dynamic_cast<Timed*>(_Instance().get());
}

// The move

void Timed::Start(Player* player, EndAction endAction) {
  FeverMove::Start(player, std::move(endAction));

  // Anew for each move, so that it hears of these after the field, which stops the bubbles.
  GPEventSystem& events = *_gp->eventSystem;
  // Removing first keeps a handler from being registered twice, as this object lives through many
  // moves.
  auto subscribe = [this](auto& event, auto handler) {
    event.Remove(this);
    event.Add({this, handler}, this);
  };
  subscribe(events.playerEnoughMoveEvent, [this](Player*) { _OnStartMove(); });
  subscribe(events.playerEndMoveEvent, &Timed::_OnEndMove);
  subscribe(events.playerEndEatBubbleEvent, &Timed::_OnEndEatBubble);
  subscribe(events.playerStartShootEvent, [this](const EO_PlayerStartShoot&) { _StopCountDown(); });
}

void Timed::_PrepareShoot() {
  FeverMove::_PrepareShoot();
  UpdateLineWidth();
  SetPreviewLineLength(JPConfig::PreviewLineBaseRate, this);
  _LetBubblesDrift();
  _StopCountDown();
}

void Timed::_ResetWhenEnd() {
  FeverMove::_ResetWhenEnd();
  _StopCountDown();
  RemoveSetPreviewLineLength(this);
}

// A menu stops the time to aim, but not that of a shared move.
void Timed::_Update() {
  FeverMove::_Update();
  // The nearer of the two limits is shown: 7 seconds to aim with 4 left of a shared move show as
  // 4.
  if (_countDown && _IsPlayedHere())
    _gp->mainUI->SetFishingWeight(0, std::min(_remainTime, _TimeLeftOfMove()), _maxTime);
}

void Timed::_UpdatePhase() {
  FeverMove::_UpdatePhase();
  if (!_countDown) return;
  if (CountDownEnable) _remainTime -= engine::Time::Delta();
  _CheckWeight();
}

void Timed::_OnStartMove() {
  _gp->bubbleHandler->SetMovingScale(true);
  // The time isn't refilled here: a drag that is given up and begun again goes on with what was
  // left.
  _countDown = true;
  _gp->mainUI->SetFishingWeight(0, 0, _maxTime);
}

void Timed::_OnEndMove(const EO_PlayerEndMove& obj) {
  if (obj.isValidMove) return;
  _LetBubblesDrift();
  if (isOutTime) EndAfterCountDown();
}

void Timed::_OnEndEatBubble(const EO_EndEatBubble& obj) {
  _LetBubblesDrift();
  _EarnFever(obj);
}

void Timed::_LetBubblesDrift() {
  _gp->bubbleHandler->StartMoving();
  _gp->bubbleHandler->SetMovingScale(false);
}

bool Timed::EnterFever(float delay) {
  if (!FeverMove::EnterFever(delay)) return false;
  _StopCountDown();
  return true;
}

// The time to aim

void Timed::_CheckWeight() {
  if (_remainTime >= 0) return;
  isOutTime = true;
  _gp->eventSystem->endWaveLock.Lock(_player);
  // With no finger down the shot goes off at once. Otherwise the drag has to end first, and
  // `_OnEndMove` fires if it gave no valid move.
  if (phase == Phase::WaitFingerDown)
    EndAfterCountDown();
  else
    _forceEndFinger = true;
}

void Timed::_StopCountDown() {
  // `isOutTime` goes too, or a later end of the shared time would set off a random shot.
  isOutTime = _countDown = false;
  _remainTime = _maxTime;
  _gp->mainUI->SetFishingWeight(0, 0, _maxTime);
}

void Timed::EndAfterCountDown() {
  if (isOutTime)
    RandomShoot();
  else
    FeverMove::EndAfterCountDown();
}

// As far as it can go, toward the left or right edge.
void Timed::RandomShoot() {
  Long2 target = _gp->bubbleHandler->GetRandomBubblePos(BubbleHandler::RandomSide());
  _lastLength = maxHintLineLength;
  // A target at (1, 3) from a start at (0, -2) gives (1, 5) before `_GetRotatedDirection`.
  _lastDirection = _GetRotatedDirection(Vector2(target.x, target.y) - _startPointPos.xy());
  StartShoot(_lastDirection, nullptr);
}

}  // namespace GP
