/*
 * Turns a drag into an aim and the aim into a shot. After a short delay the arrow fades in, and
 * the end of that animation opens the move for input. From then on `_UpdatePhase` reads the finger
 * and stores pull and direction in `_lastLength` and `_lastDirection`, which feed the preview, the
 * sound and the data for other devices. Letting go either cancels or calls `StartShoot`, whose
 * line reports back to `_FinishShoot` in the base class. Samples from another device fill the same
 * two fields and so take the same path through `_Aim` and `_Slacken`.
 */
#include "battle/field/moves/PlayerEatBubbleHandler.h"

#include "app/sound/SoundManager.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/TexIDHandler.h"
#include "battle/field/moves/StartMoveHint.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/PlayerPreviewLine.h"
#include "battle/field/shot/PlayerShootingLine.h"
#include "battle/field/shot/ShotRay.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/InputHandler.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "data/cards/CatcherData.h"
#include "foundation/events/Ani.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/SheetAnimation.h"
#include "ui/layout/PsdUIInfo.h"

using engine::Vector2;
using engine::Vector3;

namespace GP {

namespace {

constexpr float MaxLineRatio = 1.8571f;

// By how much a pull lengthens the line.
float LineRatio(float pull) {
  // Linear from 1 without a pull to `MaxLineRatio` at the full 0.75: a pull of 0.375 gives 0.375 *
  // 0.8571 / 0.75 + 1, about 1.43.
  return pull * (MaxLineRatio - 1) / PlayerEatBubbleHandler::maxHintLineLength + 1;
}

}  // namespace

std::unique_ptr<PlayerEatBubbleHandler>& PlayerEatBubbleHandler::_Instance() {
  static engine::Global<std::unique_ptr<PlayerEatBubbleHandler>> instance;
  return *instance;
}

PlayerEatBubbleHandler* PlayerEatBubbleHandler::GetInstance() {
  return _InstanceOr<PlayerEatBubbleHandler>();
}

PlayerEatBubbleHandler::PlayerEatBubbleHandler() = default;
PlayerEatBubbleHandler::~PlayerEatBubbleHandler() = default;

void PlayerEatBubbleHandler::Init(GPMainLogic* gp) {
  PlayerEatBubbleHandlerBase::Init(gp);
  shootLineLengthManager = std::make_shared<ManagedLong>(gp, Long(42) / 10);
  shootLineWidthManager = std::make_shared<ManagedLong>(gp, 1);
  _startPointPos = StartPoint();
  _lastLength = 0;
  _isMoving = false;

  _playerStartMoveArrowHead = std::make_unique<PlayerStartMoveArrowHead2>();
  _playerStartMoveArrowHead->Init();
  _playerPreviewLine = std::make_unique<PlayerPreviewLine>();
  _playerPreviewLine->Init(gp, shootLineLengthManager.get());
  _playerShootingLine = std::make_unique<PlayerShootingLine>();
  _playerShootingLine->Init(gp);
  _startMoveHint = std::make_unique<StartMoveHint>();
  _startMoveHint->Init();

  _startEffectTO = TexObjSheetAnimation::Create(
      TexObjSheetAnimation::Frames(Tex::Cutin::arrowLaunch0, Tex::Cutin::arrowLaunch6), 30, 1);
  _startEffectTO->wrapMode = WrapMode::Hide;
  _startEffectTO->myT()->SetParent(GPObjs::myT());
  _startEffectTO->myT()->SetPosition(SymbolicConstant::hidedPos);

  _arrowAppearAnim = std::make_shared<CurveAni>();
  _arrowAppearAnim->Init({this, &PlayerEatBubbleHandler::_UpdateAppearAnim}, 0.3f, 0, 1);
  // Only the end of the animation opens the move, so a press while the arrow still appears starts
  // no drag.
  _arrowAppearAnim->CreateEnd({this, &PlayerEatBubbleHandler::_PrepareShoot});
}

Vector3 PlayerEatBubbleHandler::StartPoint() {
  auto layer = GpUiHandler::uiBuilderBattle().GetInfo("NEW_ARROW_HEAD");
  return {layer->x, layer->bottom(), -59};
}

void PlayerEatBubbleHandler::Destroy() {
  PlayerEatBubbleHandlerBase::Destroy();
  // The delayed `_Appear` may still be waiting; left there, it would play the arrow of a battle
  // that is gone.
  _StopAppearing();
  _playerPreviewLine->Destroy();
  _playerShootingLine->Destroy();
}

// What skills see and change

void PlayerEatBubbleHandler::GenExtraBubbleType() {
  typeToBeGen = _gp->bubbleHandler->GetBubbleType(false);
}

void PlayerEatBubbleHandler::UpdateLineWidth() {
  _playerShootingLine->UpdateLineWidth(shootLineWidth());
}

void PlayerEatBubbleHandler::SetPreviewLineLength(Long newRate, engine::Identity key) {
  _playerPreviewLine->SetPreviewLineLength(newRate, key);
}

void PlayerEatBubbleHandler::RemoveSetPreviewLineLength(engine::Identity key) {
  _playerPreviewLine->RemoveSetPreviewLineLength(key);
}

float PlayerEatBubbleHandler::_LineLengthAt(float pull) const {
  // A shot takes as long as its line is, so no skill may make it endless.
  Long longest = shootLineLengthManager->oriValue() * 10;
  // The cap is on the managed length alone and the pull still multiplies it, so a full pull
  // reaches at most 10 * 1.8571 = 18.571 times the original length.
  return static_cast<float>(std::min(shootLineLengthManager->GetVal(), longest)) * LineRatio(pull);
}

Long PlayerEatBubbleHandler::shootLineWidth() const {
  return *shootLineWidthManager;
}

bool PlayerEatBubbleHandler::isDisplayingPreviewLine() const {
  return _playerPreviewLine && _playerPreviewLine->isDisplaying;
}

int32_t PlayerEatBubbleHandler::numBound() const {
  return _playerShootingLine->numBound;
}

// The arrow appears

void PlayerEatBubbleHandler::Start(Player* player, EndAction endAction) {
  PlayerEatBubbleHandlerBase::Start(player, std::move(endAction));
  _playerShootingLine->numBound = 0;  // the move may run out without a shot
  UpdateControl::CallFuncAfter({this, &PlayerEatBubbleHandler::_Appear}, 0.4);
}

void PlayerEatBubbleHandler::_Appear() {
  _playerStartMoveArrowHead->SetGem(_GemTexID());
  _arrowAppearAnim->Play();
}

std::optional<int32_t> PlayerEatBubbleHandler::_GemTexID() const {
  switch (CurrentCatcher(*_gp).type) {
    case CatcherData::CatcherType::REFLECTION:
      return Tex::main::reflection_icon;
    case CatcherData::CatcherType::BREAKING:
      return Tex::main::break_icon;
    case CatcherData::CatcherType::SPLIT:
      return Tex::main::shot_icon;
    default:
      break;
  }
  if (typeToBeGen == BubbleType::None) return std::nullopt;
  return TexIDHandler::GetBubbleTexID(typeToBeGen, -1);
}

void PlayerEatBubbleHandler::_UpdateAppearAnim(float v) {
  // Opaque from half way on: at v = 0.25 the alpha is 0.5 and the arrow stands 0.075 below its
  // place.
  _playerStartMoveArrowHead->SetAlpha(std::min(2 * v, 1.0f));
  _playerStartMoveArrowHead->SetPos(_startPointPos + Vector3(0, -0.1f * (1 - v), -0.2f));
  _playerStartMoveArrowHead->SetLength(90, 90, 0);
}

void PlayerEatBubbleHandler::_StopAppearing() {
  UpdateControl::RemoveCallFunc({this, &PlayerEatBubbleHandler::_Appear});
  _arrowAppearAnim->Pause();
}

void PlayerEatBubbleHandler::_PrepareShoot() {
  PlayerEatBubbleHandlerBase::_PrepareShoot();
  _forceEndFinger = false;
  // A further shot of the same move comes here without the animation, after `_HideAim` hid the
  // arrow, so its final state is set outright.
  _UpdateAppearAnim(1);
}

// Aiming

void PlayerEatBubbleHandler::_UpdatePhase() {
  // Zeroed first, so a frame without a long enough pull leaves no old aim for
  // `GetFingerMovingData` to report.
  _lastLength = 0;
  _lastDirection = {};
  _gp->obstacleHandeler->ClearDamageObstacle();
  if (phase == Phase::WaitFingerDown) {
    if (InputHandler::GetMouseButtonDown()) _BeginDrag();
    return;
  }
  if (InputHandler::IsUntouched()) return _Release(false);

  Vector2 aim = _fingerDownPos - InputHandler::mousePosition();
  // The drag is measured in pixels, then turned into world units: 200 pixels at 0.005 each are
  // 1.0, which leaves a pull of 0.5 past the minimum. At or below 0 it is no shot.
  float pull = aim.Length() * _gp->cam2D->pixelToWorldPos - _distanceForMove;
  if (pull > 0) {
    _lastLength = std::min(pull, maxHintLineLength);
    _lastDirection = _GetRotatedDirection(aim);
  }
  if (InputHandler::GetMouseButtonUp() || std::exchange(_forceEndFinger, false)) return _Release(pull > 0);

  _startMoveHint->SetSize(_lastLength / maxHintLineLength, -aim.Normalized());
  if (pull > 0) {
    _gp->eventSystem->endWaveLock.Lock(this);
    _Aim();
  } else {
    _Slacken();
  }
}

void PlayerEatBubbleHandler::_BeginDrag() {
  _gp->mainUI->wholeScreenMask->PlayDarkenAnim();
  _fingerDownPos = InputHandler::mousePosition();
  phase = Phase::HasFingerDown;
  _gp->eventSystem->playerStartMoveEvent.Invoke(&*_player);
  _startMoveHint->Display(_FingerInWorld());
}

Vector3 PlayerEatBubbleHandler::_FingerInWorld() const {
  Vector2 pixel = InputHandler::mousePosition();
  return _gp->cam2D->PixelToWorldPos(pixel.x, pixel.y, ZLayer2D::startPointHint);
}

Vector2 PlayerEatBubbleHandler::_GetRotatedDirection(Vector2 direction) {
  constexpr float Flattest = 0.05f;
  // Only the angle changes, not the length. An aim of (3, -1) becomes about (3.16, 0.16); one
  // straight down, with x = 0, goes to the left.
  if (direction.Normalized().y >= Flattest) return direction;
  return Vector2(direction.x > 0 ? 1 : -1, Flattest).Normalized() * direction.Length();
}

void PlayerEatBubbleHandler::_Aim() {
  // Asked before the line is displayed, so the event marks the step from too short to long enough
  // and isn't repeated while the aim is held.
  if (!isDisplayingPreviewLine()) _gp->eventSystem->playerEnoughMoveEvent.Invoke(&*_player);
  Vector2 direction = _GetRotatedDirection(_lastDirection);
  _playerStartMoveArrowHead->SetLength(AngleOf(_lastDirection), AngleOf(direction), _lastLength);
  _playerPreviewLine->Display(_startPointPos.xy(), direction, LineRatio(_lastLength));
  _gp->obstacleHandeler->CheckDamageObstacle(_playerPreviewLine->line(), false, false);
  _DraggingSE();
}

// Too short for a shot. While it is long enough the wave can't end; that hold is the handler's own, so giving
// it up never touches one of the player's.
void PlayerEatBubbleHandler::_Slacken() {
  _playerStartMoveArrowHead->HideTail();
  _playerPreviewLine->Hide();
  _SetDraggingSE(false);
  _gp->eventSystem->endWaveLock.UnLock(this);
}

// The phase is set before listeners hear of the end, and they hear before the shot starts. A
// cancel clears the length but leaves the phase waiting, so the next press begins a new drag.
void PlayerEatBubbleHandler::_Release(bool isShot) {
  _forceEndFinger = false;
  phase = isShot ? Phase::HasFingerUp : Phase::WaitFingerDown;
  if (!isShot) _CancelDrag();
  _gp->eventSystem->playerEndMoveEvent.Invoke({_player, isShot});
  if (isShot) StartShoot(_lastDirection, nullptr);
}

// The base class comes here too, when a skill or the menu interrupts the drag or a remote aim is
// dropped. The arrow stays, without its tail, for the next try.
void PlayerEatBubbleHandler::_CancelDrag() {
  _lastLength = 0;  // other devices hear of it
  _startMoveHint->Hide();
  _gp->obstacleHandeler->ClearDamageObstacle();
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  _Slacken();
}

// Unlike a cancelled drag this takes the arrow away as well and leaves the screen mask alone,
// which `_FinishShoot` lightens once the shot is over.
void PlayerEatBubbleHandler::_HideAim() {
  _StopAppearing();
  _startMoveHint->Hide();
  _playerStartMoveArrowHead->Hide();
  _gp->obstacleHandeler->ClearDamageObstacle();
  _Slacken();
}

// The chain rattles while the aim moves.
void PlayerEatBubbleHandler::_DraggingSE() {
  Vector2 turn = _lastDirection - _prevDir;
  // Measured against the aim last recorded as moving, not the last frame's, so a slow drift adds
  // up: at 0.015 a frame the second frame passes 0.02. A local direction is in pixels, so a turn
  // counts from more than one pixel.
  bool moves = std::abs(_lastLength - _prevLength) > 0.02f || std::abs(turn.x) > 1 || std::abs(turn.y) > 1;
  _SetDraggingSE(moves);
  if (!moves) return;
  _prevLength = _lastLength;
  _prevDir = _lastDirection;
}

void PlayerEatBubbleHandler::_SetDraggingSE(bool isOn) {
  if (std::exchange(_isMoving, isOn) == isOn) return;
  if (isOn)
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2036, false);
  else
    SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_2036);
}

// The shot

void PlayerEatBubbleHandler::StartShoot(Vector2 direction, const StartShootData* overrideShootData) {
  phase = Phase::HasFingerUp;
  _gp->eventSystem->endWaveLock.Lock(_player);  // before the aim lets go
  _HideAim();
  _normBubbleCountAtStartShoot = _gp->bubbleHandler->NormBubbleCount();
  if (overrideShootData && overrideShootData->feverAtk) {
    StartFeverShoot(*overrideShootData);
  } else {
    _playerShootingLine->SetGem(_GemTexID());
    _playerShootingLine->StartShoot(_startPointPos.xy(), direction, _IsFirstShot(),
                                    {this, &PlayerEatBubbleHandler::_FinishShoot}, overrideShootData);
    _startEffectTO->myT()->SetPosition(_startPointPos + Vector3(0, 0, -1.1f));
    _startEffectTO->myT()->SetLocalRotation(engine::Quaternion::AboutZ(AngleOf(direction)));
    _startEffectTO->Play();
  }
  // Last, since it tells listeners that the shot has started and drops the samples of the aim.
  PlayerEatBubbleHandlerBase::StartShoot(direction, overrideShootData);
}

void PlayerEatBubbleHandler::_ResetWhenEnd() {
  PlayerEatBubbleHandlerBase::_ResetWhenEnd();
  _HideAim();
}

// Other devices

void PlayerEatBubbleHandler::SetStartShootData(const StartShootData& data) {
  if (_gp->phase == GPMainLogic::Phase::WaitPlayerInput) PlayerEatBubbleHandlerBase::SetStartShootData(data);
}

const StartShootData& PlayerEatBubbleHandler::GetStartShootData() {
  return _playerShootingLine->GetStartShootData();
}

FingerMovingData PlayerEatBubbleHandler::GetFingerMovingData() const {
  // Local directions are in pixels, so only a unit vector and a share of the full pull are given
  // out: 0.375 of 0.75 is 0.5, which the receiver multiplies back.
  return {phase, _lastDirection.Normalized(), _lastLength / maxHintLineLength};
}

void PlayerEatBubbleHandler::_SetFingerMovingData(const FingerMovingData& data) {
  if (_gp->phase != GPMainLogic::Phase::WaitPlayerInput) return;
  if (data.phase == Phase::HasFingerUp || data.phase == Phase::Blocking)
    return;  // only its action ends a move
  phase = data.phase;
  _lastDirection = data.direction;
  _lastLength = data.scale * maxHintLineLength;
  _gp->obstacleHandeler->ClearDamageObstacle();
  // The limit is in world units, so a share of 0.1 is a pull of 0.075 and still slack, while 0.2
  // is 0.15 and aims.
  if (_lastLength > 0.1f)
    _Aim();
  else
    _Slacken();
}

}  // namespace GP
