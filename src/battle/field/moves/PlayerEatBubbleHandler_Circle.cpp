/*
 * Runs the moves in which the player captures bubbles with a circle. A move goes from `Start`
 * through a delayed `_PrepareShoot` to `_Update`, which reads input while `phase` allows aiming.
 * `_Capture` then closes the input and hands the circle to the shooter, whose callback
 * `_OnEndShot` either finishes the shot or keeps the move open. One style times two taps on
 * orbiting circles and can put a skill between capture and eating. The other drags a circle
 * against a sinking limit and can chain catches in a fever.
 */
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/BubbleMoveHandler.h"
#include "battle/field/moves/StartMoveHint.h"
#include "battle/field/shot/PlayerShooting_Circle.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/input/InputHandler.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

using Circles = PlayerEatBubbleHandler_CircleBase;
using TwoTaps = PlayerEatBubbleHandler_Circle;
using Fishing = PlayerEatBubbleHandler_CircleKX;

Circles::PlayerEatBubbleHandler_CircleBase() = default;
Circles::~PlayerEatBubbleHandler_CircleBase() = default;

void Circles::Init(GPMainLogic* gp) {
  PlayerEatBubbleHandler::Init(gp);
  _playerShootingCircle = std::make_unique<PlayerShooting_Circle>();
  _playerShootingCircle->Init(gp);
  _circleMoveHint = std::make_unique<StartMoveHint_Circle>();
  _circleMoveHint->Init(false, CircleRadius);
}

void Circles::Destroy() {
  PlayerEatBubbleHandler::Destroy();
  _playerShootingCircle->Destroy();
  // The delayed call of `Start` may still be waiting, and would run on a handler that has been
  // taken down.
  UpdateControl::RemoveCallFunc({this, &Circles::_PrepareShoot});
}

// There is no arrow: the bubbles fly to the player's face.
void Circles::Start(Player* player, EndAction endAction) {
  PlayerEatBubbleHandlerBase::Start(player, std::move(endAction));
  _startPointPos = {_startPointFrontPos.xy(), _startPointPos.z};
  // `_ResetWhenEnd` cancels this call by the same object and method, so a move that ends within
  // the 0.4 isn't prepared late.
  UpdateControl::CallFuncAfter({this, &Circles::_PrepareShoot}, 0.4);
}

void Circles::_PrepareShoot() {
  PlayerEatBubbleHandlerBase::_PrepareShoot();
}

void Circles::_ResetWhenEnd() {
  PlayerEatBubbleHandler::_ResetWhenEnd();
  UpdateControl::RemoveCallFunc({this, &Circles::_PrepareShoot});
  _circleMoveHint->Hide();
}

void Circles::_Capture(const StartMoveHint_Circle* skillCircle, bool clearCollectedBubbles) {
  phase = Phase::HasFingerUp;
  _gp->eventSystem->playerEndMoveEvent.Invoke({_player, true});
  _gp->eventSystem->endWaveLock.Lock(_player);
  // Hiding turns off the picture but leaves the position and radius, which the shooter is given
  // next.
  _circleMoveHint->Hide();
  _playerShootingCircle->StartShoot(*_circleMoveHint, skillCircle, _startPointPos.xy(), clearCollectedBubbles,
                                    {this, &Circles::_OnEndShot});
  _gp->eventSystem->playerStartShootEvent.Invoke({_player, {}});
}

// Two taps

PlayerEatBubbleHandler* TwoTaps::GetInstance() {
  return _InstanceOr<TwoTaps>();
}

TwoTaps::PlayerEatBubbleHandler_Circle() = default;
TwoTaps::~PlayerEatBubbleHandler_Circle() = default;

void TwoTaps::Init(GPMainLogic* gp) {
  Circles::Init(gp);
  _circleSkillHint = std::make_unique<StartMoveHint_Circle>();
  _circleSkillHint->Init(true, CircleRadius);
  // A skill that wins the wave leaves nothing to eat.
  lastShootSkill = false;
  gp->eventSystem->endWaveEvent.Add({this, [this] { lastShootSkill = false; }}, this);
}

// After a skill this finishes the capture that was put aside instead of starting a new one. The
// exchange makes that happen once.
void TwoTaps::_PrepareShoot() {
  if (std::exchange(lastShootSkill, false)) {
    // The list can also hold bubbles of earlier shots, since `_Capture` clears it just for the
    // first. With 5 eaten before and 3 captured now, `_numEaten` must be 5 again for the last 3 to
    // count as new.
    _numEaten = _numEatenBeforeSkill;
    return _FinishShoot(*_lastShootResult, 0, 0);
  }
  Circles::_PrepareShoot();
  _circleMoveHint->Display();
}

void TwoTaps::_ResetWhenEnd() {
  Circles::_ResetWhenEnd();
  _circleSkillHint->Hide();
}

void TwoTaps::_CancelDrag() {
  _circleSkillHint->Hide();
}

// A circle moves in the frames without a tap, so it stops where the last frame left it. `phase`
// tells which of the two is moving.
void TwoTaps::_Update() {
  if (!IsAiming() || _IsInterrupted()) return;
  bool isFirstTap = phase == Phase::WaitFingerDown;
  if (!InputHandler::GetMouseButtonDown()) {
    (isFirstTap ? _circleMoveHint : _circleSkillHint)->UpdatePos();
  } else if (isFirstTap) {
    phase = Phase::HasFingerDown;
    _gp->eventSystem->playerStartMoveEvent.Invoke(&*_player);
    _circleSkillHint->Display();
  } else {
    _circleSkillHint->Hide();
    _Capture(_circleSkillHint.get(), _IsFirstShot());
  }
}

// The skill ends the move. The turn begins again after it, and only eats.
void TwoTaps::_OnEndShot(BubbleList& obj, float skillPercent) {
  if (skillPercent <= 0.3f) return _FinishShoot(obj, 0, 0);
  // All three are set before `UseActiveSkill`, because the `_PrepareShoot` that comes after the
  // skill reads them.
  _lastShootResult = &obj;
  _numEatenBeforeSkill = _numEaten;
  lastShootSkill = true;
  _player->ModifyCurrentMP(100000);
  _player->ui->skillReadyIcon->ShowCanUseActiveSkill(false);
  _player->UseActiveSkill();
  if (phase != Phase::Blocking) _PrepareShoot();  // it has no skill to use
}

// Holding and letting go

PlayerEatBubbleHandler* Fishing::GetInstance() {
  return _InstanceOr<Fishing>();
}

void Fishing::Init(GPMainLogic* gp) {
  Circles::Init(gp);
  fishingBubbles.clear();
  isInFever = _isCatchOfFever = false;
  // Points gather over the moves of a battle: `Start` leaves `feverCurrent` as it is, and a fever
  // clears it.
  feverCurrent = feverTimeRemain = feverCreateRemain = 0;
}

void Fishing::Start(Player* player, EndAction endAction) {
  Circles::Start(player, std::move(endAction));
  _EmptyFeverBars();
}

void Fishing::_PrepareShoot() {
  Circles::_PrepareShoot();
  if (_IsFirstShot()) fishingBubbles.clear();
  _WaitForCatch();
}

void Fishing::_WaitForCatch() {
  phase = Phase::WaitFingerDown;
  _circleMoveHint->Hide();
  _totalWeight = 0;
  _maxWeight = _maxWeightOrigin;
}

// A skill in the middle of a fever ends it. Its catches have left the field by then.
void Fishing::_ResetWhenEnd() {
  Circles::_ResetWhenEnd();
  _CancelDrag();
  _gp->mainUI->SetFishingWeight(0, 0, _maxWeightOrigin);
  if (!std::exchange(isInFever, false)) return;
  feverTimeRemain = 0;
  // The bubbles before `_numEaten` belong to finished shots; the rest have come in since and are
  // still to be taken off.
  _TakeOffField(fishingBubbles, _numEaten);
}

void Fishing::_CancelDrag() {
  _circleMoveHint->Hide();
  _gp->bubbleHandler->DisableColliders();
}

void Fishing::_Update() {
  // This comes before the aiming check, since it may end the fever and change `phase` in the same
  // frame.
  if (isInFever) _UpdateFever();
  _gp->mainUI->SetFeveringBar(feverTimeRemain / feverTime);
  if (!IsAiming() || _IsInterrupted()) return;

  if (phase == Phase::WaitFingerDown) {
    if (InputHandler::GetMouseButtonDown()) return _BeginCatch();
  } else if (InputHandler::GetMouseButtonUp() || InputHandler::IsUntouched()) {
    return _StartShoot();
  } else {
    _Follow();
  }
  _CheckWeight();
}

void Fishing::_BeginCatch() {
  phase = Phase::HasFingerDown;
  _gp->bubbleHandler->StartMoving();
  _gp->eventSystem->playerStartMoveEvent.Invoke(&*_player);
  _gp->bubbleHandler->EnableColliders();
  _circleMoveHint->Display();
  _MoveCircleToFinger();
}

void Fishing::_MoveCircleToFinger() {
  engine::Vector3 finger = _FingerInWorld();
  _circleMoveHint->SetPos(finger.x, finger.y);
}

void Fishing::_Follow() {
  _MoveCircleToFinger();
  for (Bubble* bubble : _circleMoveHint->GetCanCollectBubbles()) {
    bubble->bubbleMoveHandler->SetMovingCircle(_circleMoveHint.get());
    // A bubble is listed once, when it has newly come into the circle, so its weight isn't added
    // again each frame.
    _totalWeight += bubble->bubbleSize == BubbleSize::Large ? wBig : wSmall;
  }
  // With both weights at 0 the sinking limit alone decides: from 30, at 5 a second, it falls below
  // 0 after 6 seconds.
  _maxWeight -= engine::Time::Delta() * _weightSpeed;
}

void Fishing::_CheckWeight() {
  _gp->mainUI->SetFishingWeight(_totalWeight, _maxWeight, _maxWeightOrigin);
  if (_totalWeight <= _maxWeight) return;
  phase = Phase::HasFingerUp;
  _CancelDrag();
  // An empty catch still goes through `_OnEndShot`: in a fever the player may try again, outside
  // it the shot is finished with what the turn has.
  BubbleList lost;
  _OnEndShot(lost, 0);
}

void Fishing::_StartShoot() {
  // The fever can run out while the catch is on its way, so its state at the release is kept.
  _isCatchOfFever = isInFever;
  _gp->mainUI->SetFishingWeight(0, 0, _maxWeightOrigin);
  _Capture(nullptr, true);
}

void Fishing::_OnEndShot(BubbleList& obj, float /*skillPercent*/) {
  fishingBubbles.insert(fishingBubbles.end(), obj.begin(), obj.end());
  // A catch from a fever that has since ended earns no points, and so can't start the next one.
  bool countsForFever = !std::exchange(_isCatchOfFever, false);
  if (isInFever) return _PrepareFever();
  if (countsForFever) {
    for (const Bubble* bubble : obj)
      feverCurrent += bubble->bubbleSize == BubbleSize::Large   ? fBig
                      : bubble->bubbleSize == BubbleSize::Small ? fSmall
                                                                : 0;
    // 6 large and 8 small bubbles make 12 + 8 = 20 points, which is enough. The time is set here
    // and not in `_PrepareFever`, which also runs between catches and would renew it.
    if (feverCurrent >= feverNeed) {
      feverTimeRemain = feverTime;
      return _PrepareFever();
    }
  }
  _FinishShoot(fishingBubbles, 0, 0);
}

// Each catch of a fever has the whole time to hold on.
void Fishing::_PrepareFever() {
  isInFever = true;
  feverCurrent = 0;
  // `phase` goes back to waiting without `_FinishShoot`, so the further catches belong to the same
  // shot.
  _WaitForCatch();
  _gp->bubbleHandler->StartMoving();
}

void Fishing::_UpdateFever() {
  feverTimeRemain -= engine::Time::Delta();
  if (feverTimeRemain <= 0) return _EndFever();
  feverCreateRemain -= engine::Time::Delta();
  if (feverCreateRemain > 0) return;
  // 1 / 2 gives a spawn each half second. The time is set anew, not added to, so a long frame
  // spawns once.
  feverCreateRemain = 1 / feverCreateBubbleCount;
  _gp->bubbleHandler->SpawnWithProb(BubbleType::Norm, 100, 1);
  _gp->bubbleHandler->StartMoving();
}

// A catch that is still on its way ends the move when it arrives.
void Fishing::_EndFever() {
  isInFever = false;
  feverCurrent = feverTimeRemain = 0;
  phase = Phase::HasFingerUp;
  _EmptyFeverBars();
  // With a catch on its way `_OnEndShot` does this; doing it here too would finish the shot twice.
  if (!_isCatchOfFever) _FinishShoot(fishingBubbles, 0, 0);
}

void Fishing::_EmptyFeverBars() {
  _gp->mainUI->SetFeveringBar(0);
  _gp->mainUI->SetFeverBar(0);
}

}  // namespace GP
