#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"

#include <algorithm>

#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/PlayerShooting_Circle.h"
#include "battle/field/shot/StartShootData.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/cutins/FeverCutInHandler.h"
#include "battle/presentation/texts/ComboText.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"

using engine::Vector2;

namespace GP {

using Timed = PlayerEatBubbleHandler_JP;

PlayerEatBubbleHandler* Timed::GetInstance() {
  return _InstanceOr<Timed>();
}

Timed* Timed::Current() {
  return dynamic_cast<Timed*>(_Instance().get());
}

Timed::PlayerEatBubbleHandler_JP() = default;
Timed::~PlayerEatBubbleHandler_JP() = default;

void Timed::Init(GPMainLogic* gp) {
  PlayerEatBubbleHandler::Init(gp);
  _playerShootingCircle = std::make_unique<PlayerShooting_CircleClear>();
  _playerShootingCircle->Init(gp);
  isInFever = isInFeverEffect = _lastFeverAtk = _feverTapEnable = false;
  feverCurrent = feverTimeRemain = 0;
}

void Timed::Destroy() {
  PlayerEatBubbleHandler::Destroy();
  _playerShootingCircle->Destroy();
  isInFever = isInFeverEffect = _feverTapEnable = false;
}

// The move

void Timed::Start(Player* player, EndAction endAction) {
  PlayerEatBubbleHandler::Start(player, std::move(endAction));
  _lastFeverAtk = false;

  // Anew for each move, so that it hears of these after the field, which stops the bubbles.
  GPEventSystem& events = *_gp->eventSystem;
  auto subscribe = [this](auto& event, auto handler) {
    event.Remove(this);
    event.Add({this, handler}, this);
  };
  subscribe(events.playerEnoughMoveEvent, [this](Player*) { _OnStartMove(); });
  subscribe(events.playerEndMoveEvent, &Timed::_OnEndMove);
  subscribe(events.playerEndEatBubbleEvent, &Timed::_OnEndEatBubble);
  subscribe(events.playerStartShootEvent, [this](const EO_PlayerStartShoot&) { _OnStartShoot(); });
}

void Timed::_PrepareShoot() {
  PlayerEatBubbleHandler::_PrepareShoot();
  UpdateLineWidth();
  SetPreviewLineLength(JPConfig::PreviewLineBaseRate, this);
  _LetBubblesDrift();
  _StopCountDown();
  _OfferFever(true);
}

void Timed::_ResetWhenEnd() {
  PlayerEatBubbleHandler::_ResetWhenEnd();
  _StopCountDown();
  _lastFeverAtk = false;
  if (_gp->IsShared()) _OfferFever(false);
  RemoveSetPreviewLineLength(this);
}

// Others wait for a shared fever, so no menu holds it up; and it doesn't count toward the move's time.
void Timed::_Update() {
  if (!_gp->IsShared() || !isFeverPlaying()) return PlayerEatBubbleHandler::_Update();
  if (isInFever) _UpdateFever();
}

void Timed::_UpdatePhase() {
  if (isInFever) return _UpdateFever();
  if (isInFeverEffect) return;
  PlayerEatBubbleHandler::_UpdatePhase();
  if (!_countDown) return;
  if (CountDownEnable) _remainTime -= engine::Time::Delta();
  _CheckWeight();
}

void Timed::_OnStartMove() {
  _gp->bubbleHandler->SetMovingScale(true);
  _countDown = true;
  _gp->mainUI->SetFishingWeight(0, 0, _maxTime);
  _OfferFever(false);
}

void Timed::_OnEndMove(const EO_PlayerEndMove& obj) {
  if (obj.isValidMove) return;
  _LetBubblesDrift();
  if (isOutTime)
    EndAfterCountDown();
  else
    _OfferFever(true);
}

void Timed::_OnStartShoot() {
  _StopCountDown();
  _OfferFever(false);
}

void Timed::_OnEndEatBubble(const EO_EndEatBubble& obj) {
  _LetBubblesDrift();
  if (obj.isFeverAtk) return;
  float point = _gp->obstacleHandeler->GetFeverPoint(obj.bubbles, obj.totalDamageToObstacle,
                                                     obj.totalBrokenObstacleNum);
  feverCurrent = std::min(feverCurrent + point, feverNeed);
  UpdateControl::CallFuncAfter({this, &Timed::_ShowFeverGage},
                               _gp->mainUI->ShowFeverEffect(static_cast<int32_t>(point)));
}

void Timed::_LetBubblesDrift() {
  _gp->bubbleHandler->StartMoving();
  _gp->bubbleHandler->SetMovingScale(false);
}

// The time to aim

void Timed::_CheckWeight() {
  _gp->mainUI->SetFishingWeight(0, _remainTime, _maxTime);
  if (_remainTime >= 0) return;
  isOutTime = true;
  _gp->eventSystem->endWaveLock.Lock(_player);
  if (phase == Phase::WaitFingerDown)
    EndAfterCountDown();
  else
    _forceEndFinger = true;
}

void Timed::_StopCountDown() {
  isOutTime = _countDown = false;
  _remainTime = _maxTime;
  _gp->mainUI->SetFishingWeight(0, 0, _maxTime);
}

void Timed::EndAfterCountDown() {
  if (isOutTime)
    RandomShoot();
  else
    PlayerEatBubbleHandler::EndAfterCountDown();
}

// As far as it can go, toward the left or right edge.
void Timed::RandomShoot() {
  Long2 target = _gp->bubbleHandler->GetRandomBubblePos(BubbleHandler::RandomSide());
  _lastLength = maxHintLineLength;
  _lastDirection = _GetRotatedDirection(Vector2(target.x, target.y) - _startPointPos.xy());
  StartShoot(_lastDirection, nullptr);
}

// The fever

void Timed::SetFeverGage(float val) {
  feverCurrent = val;
  _ShowFeverGage();
}

void Timed::_ShowFeverGage() {
  _gp->mainUI->SetFeverBar(feverCurrent / feverNeed);
}

void Timed::_OfferFever(bool canPress) {
  if (feverCurrent >= feverNeed)
    _gp->mainUI->feverReadyIcon->ActiveFeverCanPress(canPress && _IsPlayedHere());
}

void Timed::EnterFever(float delay) {
  _gp->OnFeverStart();
  isInFever = true;
  feverTimeRemain = delay + feverTime;
  phase = Phase::WaitFingerDown;  // the tap on the button was no drag
  _HideAim();
  _StopCountDown();
  _HideCountDown();
  SetFeverGage(0);
  _gp->mainUI->feverReadyIcon->ActiveFeverCanPress(false);
  _gp->mainUI->SetFeveringBar(1);

  _gp->bubbleHandler->StopMoving();
  _gp->eventSystem->playerStartMoveEvent.Invoke(&*_player);
  _gp->mainUI->wholeScreenMask->PlayDarkenAnim();
  _gp->obstacleHandeler->Dismiss();
  _gp->enemyTeam->Item(0)->MoveToFront();
  _player->playerIcon->ToNonCurrent(false);

  _feverPlayerIndex = _NextLivingPlayer(-1);
  _feverTapEnable = false;
  _feverTapCount = 0;
  _isFeverPlayerAnimActive = {};
  _gp->playerTeam->comboTextHandler->isDisplayEnabled = false;
  _playerShootingCircle->StartShootClearAll(_startPointPos, {this, &Timed::_OnFieldCleared});
}

void Timed::_OnFieldCleared(BubbleList& bubbles, int32_t, int32_t) {
  _gp->playerTeam->comboTextHandler->isDisplayEnabled = true;
  _feverTapEnable = isInFever;
  _TakeOffField(bubbles, 0);
}

int32_t Timed::_NextLivingPlayer(int32_t index) const {
  const PlayerTeam& team = *_gp->playerTeam;
  for (int32_t step = 0; step <= team.Count(); ++step) {
    index = (index + 1) % team.Count();
    if (!team[index]->isDead) break;
  }
  return index;
}

void Timed::OnTapFeverButton() {
  if (!_feverTapEnable || !_IsPlayedHere()) return;
  if (!std::exchange(_isFeverPlayerAnimActive.at(static_cast<size_t>(_feverPlayerIndex)), true)) {
    _PlayFeverAtk(_feverPlayerIndex, 6, 3);
    _feverPlayerIndex = _NextLivingPlayer(_feverPlayerIndex);
  }
  ++_feverTapCount;
  _gp->playerTeam->comboTextHandler->DisplayCombo();
}

void Timed::_PlayFeverAtk(int32_t index, int32_t num, int32_t divider) {
  Player* player = _gp->playerTeam->Item(index);
  auto shoot = [this, player, index, num, divider] {
    player->PlayAtkEffect(num, divider);
    player->playerIcon->ToNonCurrent(false);
    _isFeverPlayerAnimActive.at(static_cast<size_t>(index)) = false;
  };
  player->playerIconAnim->endNormShootCallOnceEvent.Add({player, shoot}, this, 0);
  player->playerIconAnim->PlayFeverAtk();
}

void Timed::_UpdateFever() {
  feverTimeRemain = std::max(feverTimeRemain - engine::Time::Delta(), 0.0f);
  if (feverTimeRemain <= 0 && _IsPlayedHere()) return EndFever(std::min<int32_t>(_feverTapCount, UINT8_MAX));
  _gp->mainUI->SetFeveringBar(feverTimeRemain / feverTime);
}

void Timed::EndFever(int32_t taps) {
  _gp->OnFeverTapsEnd(_feverTapCount = taps);
  _feverTapEnable = isInFever = false;
  isInFeverEffect = true;
  feverTimeRemain = 0;
  SetFeverGage(0);
  _gp->mainUI->SetFeveringBar(0);
  _gp->mainUI->OnEndFever();
  _gp->playerTeam->comboTextHandler->EndDisplayCombo();
  UpdateControl::CallFuncAfter({this, &Timed::_StartCutIn}, 0.8);
}

void Timed::_StartCutIn() {
  FeverCutInHandler::GetInstance()->Play(_player->index());
  UpdateControl::CallFuncAfter({this, &Timed::_FeverLastAtack}, 2.4);
}

void Timed::_FeverLastAtack() {
  for (int32_t i = 0; i < _gp->playerTeam->Count(); ++i)
    if (!_gp->playerTeam->Item(i)->isDead) _PlayFeverAtk(i, 10, 1);
  UpdateControl::CallFuncAfter({this, &Timed::_EndFeverEffect}, 3);
}

// Each tap adds less than the one before.
Long Timed::FeverAttack(Long atk, int32_t taps) {
  int64_t sum = 0;
  for (int32_t k = 0; k < 30 + taps; ++k) sum = sum + atk * 3 / (k + 3);
  return sum;
}

// The team's attacks land as one hit, which no skill changes again.
void Timed::_DealFeverDamage(Enemy* enemy) {
  int64_t total = 0;
  for (Player* player : _gp->playerTeam->players()) {
    if (player->isDead) continue;
    EO_EnemyTakeDmg& share =
        enemy->CalcDmg(player, FeverAttack(player->atk(), _feverTapCount), TakeDmgType::AtkSkill,
                       Character::OwnElement, DmgEffectType::Normal, DmgTextType::Normal);
    total = total + share.finalDmg;
    share.Free();
  }
  Long dmg = std::min<int64_t>(2 * total / 3, INT32_MAX);
  EO_CalcEnemyTakeDmg& calc =
      EventObj::calcEnemyTakeDmg().GetItem()->Set(&*_player, enemy, TakeDmgType::AtkSkill, dmg, dmg);
  EO_EnemyTakeDmg& hit =
      EventObj::enemyTakeDmg().GetItem()->Set(calc, DmgEffectType::ActiveSkill, DmgTextType::ActiveSkill);
  calc.Free();
  enemy->TakeDmg(hit, true, false);
}

void Timed::_EndFeverEffect() {
  Enemy* enemy = _gp->enemyTeam->Item(0);
  _DealFeverDamage(enemy);
  _gp->obstacleHandeler->Show();
  enemy->MoveToBack();
  isInFeverEffect = false;
  _gp->eventSystem->playerEndMoveEvent.Invoke({_player, false});
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  _EndMove({}, true);
  _gp->SaveTurnData(&*_player, false);  // with the empty gauge
}

// A fever that another device has recorded is eaten like a shot.

void Timed::StartFeverShoot(const StartShootData& /*overrideShootData*/) {
  _lastFeverAtk = true;
  _numEaten = 0;
  _playerShootingCircle->StartShootClearAll(_startPointPos, {this, &Timed::_FinishShoot});
}

const StartShootData& Timed::GetStartShootData() {
  static const StartShootData fever{.feverAtk = true};
  return _lastFeverAtk ? fever : PlayerEatBubbleHandler::GetStartShootData();
}

}  // namespace GP
