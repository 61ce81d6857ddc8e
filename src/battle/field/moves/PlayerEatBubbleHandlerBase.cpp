/*
 * Carries one player's move from `Start` to its end action, whatever the style of aiming.
 * `_PrepareShoot` opens it for input and registers `_Update`, which runs the clock of a shared
 * battle and then either follows the remote aim or, on the acting device, calls the style's
 * `_UpdatePhase`. A shot comes in through `StartShoot` and returns through `_FinishShoot`, which
 * opens the next shot or ends the move. These steps share `phase` and `_player`. `_ResetWhenEnd`
 * blocks input and unregisters the update, so a further shot needs `_PrepareShoot` after it.
 */
#include "battle/field/moves/PlayerEatBubbleHandlerBase.h"

#include <algorithm>
#include <limits>

#include "app/sound/SoundManager.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/shot/StartShootData.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/texts/ClearAllBubbleEffect.h"
#include "battle/skills/core/MaxLong.h"
#include "engine/canvas/CanvasOrder.h"
#include "engine/scene/Collider.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "foundation/time/TimeControl.h"
#include "render2d/screen/WidaCamControl.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

using engine::Vector2;

namespace GP {

namespace {

// For a move in a shared battle; the last ones are shown.
constexpr float SharedSeconds = 15, ShownSeconds = 6;

}  // namespace

PlayerEatBubbleHandlerBase::PlayerEatBubbleHandlerBase() = default;
PlayerEatBubbleHandlerBase::~PlayerEatBubbleHandlerBase() = default;

void PlayerEatBubbleHandlerBase::Init(GPMainLogic* gp) {
  _gp = gp;
  phase = Phase::Blocking;
  numShoot = std::make_shared<MaxLong>(1);
  _BuildWalls();
  _BuildCountDown();
  _clearAllBubbleEffect = std::make_shared<ClearAllBubbleEffect>();
  _clearAllBubbleEffect->Init();
}

void PlayerEatBubbleHandlerBase::_BuildWalls() {
  constexpr float Half = 5;
  using Field = SymbolicConstant;
  // Boxes of 10 by 10, with the centre 5 outside the edge, so the inner face lies on it: a top
  // edge at 3 puts the centre at 8.
  auto wall = [](float x, float y) {
    auto object = engine::SceneObject::Create("Wall", GPObjs::myT());
    object->SetLayer(Field::WallLayer);
    object->SetPosition({x, y, ZLayer2D::playerShootingLine});
    object->AddComponent<engine::BoxCollider>()->SetSize({2 * Half, 2 * Half});
    return object;
  };
  wall(Field::bubbleAreaX, Field::bubbleAreaTop + Half);
  bottomWallGO = wall(Field::bubbleAreaX, Field::bubbleAreaBottomForWall - Half);
  wall(Field::bubbleAreaLeft - Half, Field::bubbleAreaY);
  wall(Field::bubbleAreaRight + Half, Field::bubbleAreaY);
}

// The dialogs' camera draws it, in front of them: the move runs out behind a dialog, too.
void PlayerEatBubbleHandlerBase::_BuildCountDown() {
  constexpr int AboveDialogs = engine::LowestCanvasOrder + 5;
  _CountDownTO = GpUiHandler::uiBuilderBattle().CreateTex(Tex::main::CD_DOT, -59);
  _CountDownTxt = MText::Create(0.18f, 3, MFont::Create(MFont::FontType::CDText));
  const engine::Ref<engine::SceneObject> clock = _CountDownTO->myT();
  clock->SetName("CountDown");
  clock->SetParent(GPObjs::myT());
  _CountDownTxt->myT()->SetParent(clock);
  _CountDownTxt->myT()->SetLocalPosition({0, 0, -0.1f});
  clock->SetLayerOfTree(SymbolicConstant::UI2DLayer);
  for (const auto& renderer : clock->GetComponentsBelow<engine::Renderer>(true))
    renderer->sortingOrder = AboveDialogs;
  _HideCountDown();
}

void PlayerEatBubbleHandlerBase::Destroy() {
  _clearAllBubbleEffect->Destroy();
  _HideCountDown();
  bottomWallGO = nullptr;
  phase = Phase::Blocking;
  UpdateControl::myEvent->Remove({this, &PlayerEatBubbleHandlerBase::_Update});
  SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_2036);
}

// Before the shot

void PlayerEatBubbleHandlerBase::Start(Player* player, EndAction endAction) {
  _fingerMovingDataHandler.Reset();
  _player = player;
  _endAction = std::move(endAction);
  numShootLeft = *numShoot;
  _numShots = _numEaten = 0;
  _normBubbleCountAtStartShoot = _gp->bubbleHandler->NormBubbleCount();
  _startPointFrontPos = {player->playerIcon->targetPos.xy(), -67};
}

void PlayerEatBubbleHandlerBase::_PrepareShoot() {
  phase = Phase::WaitFingerDown;
  _HideCountDown();
  UpdateControl::myEvent->Remove({this, &PlayerEatBubbleHandlerBase::_Update});
  UpdateControl::myEvent->Add({this, &PlayerEatBubbleHandlerBase::_Update});
}

void PlayerEatBubbleHandlerBase::_Update() {
  if (!IsAiming()) return;
  _gp->IsShared() ? _UpdateCountDown() : _HideCountDown();  // the last of the others may just have left
  // Running out of time ends the move inside the count down, and what follows must not touch an
  // ended move.
  if (!IsAiming()) return;
  if (!_IsPlayedHere())
    _ShowRemoteAim();
  else if (!_IsInterrupted())
    _UpdatePhase();
}

bool PlayerEatBubbleHandlerBase::_IsPlayedHere() const {
  return _gp->IsIndexLocalPlayer(_player->index());
}

float PlayerEatBubbleHandlerBase::_TimeLeftOfMove() const {
  return _gp->IsShared() ? _sharedTimeLeft : std::numeric_limits<float>::infinity();
}

void PlayerEatBubbleHandlerBase::_ShowRemoteAim() {
  _SetFingerMovingData(_fingerMovingDataHandler.GetFingerMovingData());
}

bool PlayerEatBubbleHandlerBase::_IsInterrupted() {
  if (!_player->isUsingActiveSkill && !_gp->mainUI->isMenuShowing) return false;
  // The old phase decides: only a drag in progress is cancelled and reported, once. Afterwards the
  // phase is waiting, so the player has to press anew when the skill or menu is done.
  if (std::exchange(phase, Phase::WaitFingerDown) == Phase::HasFingerDown) {
    _CancelDrag();
    _gp->eventSystem->playerEndMoveEvent.Invoke({_player, false});
  }
  return true;
}

// The other devices wait at 0 for what the acting one tells.
void PlayerEatBubbleHandlerBase::_UpdateCountDown() {
  _sharedTimeLeft = std::max(_sharedTimeLeft - TimeControl::deltaTime(), 0.0f);
  if (_sharedTimeLeft <= 0 && _IsPlayedHere()) return EndAfterCountDown();
  const engine::Ref<engine::SceneObject> clock = _CountDownTO->myT();
  clock->SetActive(_sharedTimeLeft < ShownSeconds && !_gp->IsEnding());
  if (!clock->Active()) return;
  // On the card of who acts: above it, the first one's would cover the fever's number.
  const engine::Camera &field = *_gp->cam2D->myCam, &dialogs = *WidaCamControl::instance()->myCam;
  auto amongDialogs = [&](engine::Vector3 place) {
    return dialogs.ScreenToWorld(field.WorldToScreen(place));
  };
  const engine::Vector3 card = _player->playerIcon->pos(), place = amongDialogs(card);
  // The length that one unit of the field's camera has for the dialogs' camera: if the two points
  // come out 0.8 apart, the clock is drawn at 0.8 to match the card.
  const float scale = (amongDialogs(card + engine::Vector3(0, 1)) - place).Length();
  clock->SetPosition(place);
  clock->SetLocalScale({scale, scale, scale});
  // Cut, not rounded: 5.9 s shows 5, and the last second shows 0.
  _CountDownTxt->SetText(std::to_string(static_cast<int>(_sharedTimeLeft)));
}

// Hiding also refills the clock, so the next aim starts with the full 15 s.
void PlayerEatBubbleHandlerBase::_HideCountDown() {
  _CountDownTO->Disable();
  _sharedTimeLeft = SharedSeconds;
}

FingerMovingData PlayerEatBubbleHandlerBase::GetFingerMovingData() const {
  return {phase, {}, 0};
}

void PlayerEatBubbleHandlerBase::ReceiveFingerMovingData(const FingerMovingData& data) {
  _fingerMovingDataHandler.SetFingerMovingData(data);
}

// With the samples reset, `_ShowRemoteAim` reads a waiting finger until new ones come, and the
// clock starts again from the full time.
void PlayerEatBubbleHandlerBase::DropRemoteAim() {
  _fingerMovingDataHandler.Reset();
  _HideCountDown();
  phase = Phase::WaitFingerDown;
  _CancelDrag();
  _gp->eventSystem->playerEndMoveEvent.Invoke({_player, false});
}

// The shot

void PlayerEatBubbleHandlerBase::StartShoot(Vector2 direction, const StartShootData* /*overrideShootData*/) {
  _fingerMovingDataHandler.Reset();  // or its last sample, the finger's lifting, would end the next aim
  _gp->eventSystem->endWaveLock.Lock(_player);
  _gp->eventSystem->playerStartShootEvent.Invoke({_player, direction});
  _HideCountDown();
}

void PlayerEatBubbleHandlerBase::SetStartShootData(const StartShootData& data) {
  // Needs at least one line. Its end minus its start is the direction: from (0, 1) to (2, 4) gives
  // (2, 3). The call is virtual, so the style's own `StartShoot` runs.
  StartShoot(data.lineData[0].endPos() - data.lineData[0].startPos(), &data);
}

const StartShootData& PlayerEatBubbleHandlerBase::GetStartShootData() {
  static const StartShootData none;
  return none;
}

void PlayerEatBubbleHandlerBase::_FinishShoot(BubbleList& collectedBubbles, int32_t totalDamageToObstacle,
                                              int32_t totalBrokenObstacleNum) {
  // Skips what an earlier shot of this move already took off: with 5 handled and 8 in the list,
  // only indexes 5 to 7 are new.
  _TakeOffField(collectedBubbles, std::min(_numEaten, collectedBubbles.size()));
  _numEaten = collectedBubbles.size();
  ++_numShots;
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  // With two shots the first leaves 1 and goes on; the second leaves 0 and ends the move. An
  // ending battle cuts the rest short.
  if (--numShootLeft <= 0 || _gp->IsEnding())
    return _EndAfterShoot(collectedBubbles, totalDamageToObstacle, totalBrokenObstacleNum);
  // This order matters: the reset blocks input and drops the update, and the preparation restores
  // both.
  _ResetWhenEnd();
  _PrepareShoot();
}

void PlayerEatBubbleHandlerBase::_TakeOffField(BubbleList& bubbles, size_t first) {
  // By index and with the size read anew, since `AddAdditionalBubbles` gets the list itself and
  // what it appends is handled in the same pass.
  for (size_t i = first; i < bubbles.size(); ++i) {
    bubbles[i]->AddAdditionalBubbles(bubbles);
    bubbles[i]->EndPlayerCollect();
  }
  _gp->bubbleHandler->KillBubbles(Bubbles(bubbles).subspan(first));
}

// The end

void PlayerEatBubbleHandlerBase::_EndAfterShoot(Bubbles bubbles, int32_t totalDamageToObstacle,
                                                int32_t totalBrokenObstacleNum) {
  // All clear means that as many normal bubbles were eaten as were counted before the shot: 12 of
  // 12, but not 11.
  bool isAllClear = CountNormBubbles(bubbles) == _normBubbleCountAtStartShoot;
  if (isAllClear) _clearAllBubbleEffect->Display();
  _gp->eventSystem->playerEndEatBubbleEvent.Invoke(
      {_player, bubbles, GetStartShootData().feverAtk, totalDamageToObstacle, totalBrokenObstacleNum});
  _EndMove(bubbles, isAllClear);
}

void PlayerEatBubbleHandlerBase::_EndMove(Bubbles bubbles, bool isAllClear) {
  _ResetWhenEnd();
  // Emptied before the call, so the action may start the next move and store a new one without
  // losing it.
  std::exchange(_endAction, {})(bubbles, isAllClear);
}

// Time that runs out ends the move the usual way with nothing eaten, so listeners and the end
// action still hear of it.
void PlayerEatBubbleHandlerBase::EndAfterCountDown() {
  _gp->OnMoveRanOut();
  _player->HideSkillUsePopup();  // it asked about this move
  SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_2036);
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  _EndAfterShoot({}, 0, 0);
}

// After an earlier shot of this move the player still holds the wave open, and nobody would end that turn if
// another player's skill won the wave now.
void PlayerEatBubbleHandlerBase::EndWithoutShoot() {
  // No event and no end action here; `_endAction` stays until the next `Start` replaces it.
  _ResetWhenEnd();
  if (_player && !_player->usedActiveSkill) _gp->eventSystem->endWaveLock.UnLock(_player);
}

void PlayerEatBubbleHandlerBase::_ResetWhenEnd() {
  UpdateControl::myEvent->Remove({this, &PlayerEatBubbleHandlerBase::_Update});
  _HideCountDown();
  phase = Phase::Blocking;
}

}  // namespace GP
