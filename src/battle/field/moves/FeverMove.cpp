/*
 * Adds the fever, a team attack paid for with a full gauge, to the ordinary shots of
 * PlayerEatBubbleHandler. The phase goes from None to Offered while the player can start it, then
 * through Clearing, Tapping and Closing back to None. EnterFever clears the field, taps are
 * counted until the time is up, and EndFever starts a chain of delayed calls that ends with the
 * damage in _LandAttack. While a fever plays, its update replaces the handling of shots.
 */
#include "battle/field/moves/FeverMove.h"

#include <algorithm>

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

namespace GP {

FeverMove::FeverMove() = default;
FeverMove::~FeverMove() = default;

void FeverMove::Init(GPMainLogic* gp) {
  PlayerEatBubbleHandler::Init(gp);
  _playerShootingCircle = std::make_unique<PlayerShooting_CircleClear>();
  _playerShootingCircle->Init(gp);
  _lastFeverAtk = false;
  feverCurrent = feverTimeRemain = 0;
}

void FeverMove::Destroy() {
  PlayerEatBubbleHandler::Destroy();
  _playerShootingCircle->Destroy();
  // A delayed _LandAttack that still fires afterwards finds no Closing phase and does nothing.
  _fever = FeverPhase::None;
}

void FeverMove::Start(Player* player, EndAction endAction) {
  PlayerEatBubbleHandler::Start(player, std::move(endAction));
  _lastFeverAtk = false;
}

void FeverMove::_PrepareShoot() {
  PlayerEatBubbleHandler::_PrepareShoot();
  _OfferFever();
}

void FeverMove::_ResetWhenEnd() {
  PlayerEatBubbleHandler::_ResetWhenEnd();
  _fever = FeverPhase::None;
  _lastFeverAtk = false;
  _gp->mainUI->feverReadyIcon->ActiveFeverCanPress(false);
}

// Others wait for a shared fever, so no menu holds it up; and it doesn't count toward the move's time.
void FeverMove::_Update() {
  if (_gp->IsShared() && isFeverPlaying())
    _UpdateFever();
  else
    PlayerEatBubbleHandler::_Update();
  // Checked at every update, since aiming and the preview line change while the gauge stays the
  // same.
  _OfferFever();
}

void FeverMove::_UpdatePhase() {
  isFeverPlaying() ? _UpdateFever() : PlayerEatBubbleHandler::_UpdatePhase();
}

// The gauge

void FeverMove::SetFeverGage(float val) {
  feverCurrent = val;
  _ShowFeverGage();
}

void FeverMove::_ShowFeverGage() {
  _gp->mainUI->SetFeverBar(feverCurrent / feverNeed);
}

void FeverMove::_EarnFever(const EO_EndEatBubble& eaten) {
  // A fever's own catch earns nothing, so it can't help to pay for the next one.
  if (eaten.isFeverAtk) return;
  float point = _gp->obstacleHandeler->GetFeverPoint(eaten.bubbles, eaten.totalDamageToObstacle,
                                                     eaten.totalBrokenObstacleNum);
  // Points beyond a full gauge are lost. The value changes at once, but the bar follows only when
  // the effect has played.
  feverCurrent = std::min(feverCurrent + point, feverNeed);
  UpdateControl::CallFuncAfter({this, &FeverMove::_ShowFeverGage},
                               _gp->mainUI->ShowFeverEffect(static_cast<int32_t>(point)));
}

void FeverMove::_OfferFever() {
  // Without this, the phase of a running fever would be overwritten with Offered or None.
  if (isFeverPlaying()) return;
  const bool isOffered =
      feverCurrent >= feverNeed && IsAiming() && !isDisplayingPreviewLine() && _IsPlayedHere();
  const FeverPhase now = isOffered ? FeverPhase::Offered : FeverPhase::None;
  // The button is told only when the offer changes, not at every update.
  if (std::exchange(_fever, now) != now) _gp->mainUI->feverReadyIcon->ActiveFeverCanPress(isOffered);
}

// The team attacks

bool FeverMove::EnterFever(float delay) {
  // A refusal comes before any change, so the caller can go on as if nothing had happened.
  if (!IsAiming() || isFeverPlaying()) return false;
  _gp->OnFeverStart();
  _fever = FeverPhase::Clearing;
  // The opening is added on top of the time for tapping. With a delay of 2 and a feverTime of 10,
  // the clock starts at 12 and the button opens at 10.
  feverTimeRemain = delay + feverTime;
  phase = Phase::WaitFingerDown;  // the tap on the button was no drag
  _HideAim();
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

  // Starting from -1 makes player 0 the first candidate.
  _feverPlayerIndex = _NextLivingPlayer(-1);
  _feverTapCount = 0;
  _isFeverPlayerAnimActive = {};
  // Bubbles cleared from the field show no combo; _OnFieldCleared turns the display on again for
  // the taps.
  _gp->playerTeam->comboTextHandler->isDisplayEnabled = false;
  _playerShootingCircle->StartShootClearAll(_startPointPos, {this, &FeverMove::_OnFieldCleared});
  return true;
}

void FeverMove::_OnFieldCleared(BubbleList& bubbles, int32_t, int32_t) {
  _gp->playerTeam->comboTextHandler->isDisplayEnabled = true;
  // If the fever has already moved on by the time the field is clear, its phase is kept. The
  // bubbles are taken off either way.
  if (_fever == FeverPhase::Clearing) _fever = FeverPhase::Tapping;
  _TakeOffField(bubbles, 0);
}

// Goes round the team from the player after index and may come back to index itself if no other is
// alive. In a team of three with only player 1 living, 1 leads over 2 and 0 to 1 again. The team
// must not be empty.
int32_t FeverMove::_NextLivingPlayer(int32_t index) const {
  const PlayerTeam& team = *_gp->playerTeam;
  for (int32_t step = 0; step <= team.Count(); ++step) {
    index = (index + 1) % team.Count();
    if (!team[index]->isDead) break;
  }
  return index;
}

// The opening counts down like the rest, so a menu that holds up the fever gives no time to tap.
bool FeverMove::IsRushButtonOpen() const {
  return _fever == FeverPhase::Tapping && feverTimeRemain <= feverTime && _IsPlayedHere();
}

void FeverMove::OnTapFeverButton() {
  if (_fever != FeverPhase::Tapping || !_IsPlayedHere()) return;
  // Every tap counts, but it starts an attack only if the player whose turn it is has finished the
  // last one. Otherwise the turn stays with that player.
  if (!std::exchange(_isFeverPlayerAnimActive.at(static_cast<size_t>(_feverPlayerIndex)), true)) {
    _PlayFeverAtk(_feverPlayerIndex, 6, 3);
    _feverPlayerIndex = _NextLivingPlayer(_feverPlayerIndex);
  }
  ++_feverTapCount;
  _gp->playerTeam->comboTextHandler->DisplayCombo();
}

void FeverMove::_PlayFeverAtk(int32_t index, int32_t num, int32_t divider) {
  Player* player = _gp->playerTeam->Item(index);
  auto shoot = [this, player, index, num, divider] {
    player->PlayAtkEffect(num, divider);
    player->playerIcon->ToNonCurrent(false);
    _isFeverPlayerAnimActive.at(static_cast<size_t>(index)) = false;
  };
  // Added before the animation starts, so that its shot can't be missed. The shot also frees the
  // player for another attack.
  player->playerIconAnim->endNormShootCallOnceEvent.Add({player, shoot}, this, 0);
  player->playerIconAnim->PlayFeverAtk();
}

void FeverMove::_UpdateFever() {
  if (!isInFever) return;
  feverTimeRemain = std::max(feverTimeRemain - engine::Time::Delta(), 0.0f);
  // Only the device that plays the fever ends it here; elsewhere the clock rests at 0. The count
  // is capped to fit a byte, so 300 taps become 255.
  if (feverTimeRemain <= 0 && _IsPlayedHere()) return EndFever(std::min<int32_t>(_feverTapCount, UINT8_MAX));
  _gp->mainUI->SetFeveringBar(feverTimeRemain / feverTime);
}

// Its last attack

void FeverMove::EndFever(int32_t taps) {
  // The given count replaces the local one, as the damage is computed from _feverTapCount later.
  _gp->OnFeverTapsEnd(_feverTapCount = taps);
  _fever = FeverPhase::Closing;
  feverTimeRemain = 0;
  SetFeverGage(0);
  _gp->mainUI->SetFeveringBar(0);
  _gp->mainUI->OnEndFever();
  _gp->playerTeam->comboTextHandler->EndDisplayCombo();
  // The delays of 0.8, 2.4 and 3 add up, so the damage lands 6.2 after the end of tapping.
  UpdateControl::CallFuncAfter({this, &FeverMove::_PlayCutIn}, 0.8);
}

void FeverMove::_PlayCutIn() {
  FeverCutInHandler::GetInstance()->Play(_player->index());
  UpdateControl::CallFuncAfter({this, &FeverMove::_LastAttack}, 2.4);
}

void FeverMove::_LastAttack() {
  // Each living player attacks at once, even one whose attack from a tap is still running.
  for (int32_t i = 0; i < _gp->playerTeam->Count(); ++i)
    if (!_gp->playerTeam->Item(i)->isDead) _PlayFeverAtk(i, 10, 1);
  UpdateControl::CallFuncAfter({this, &FeverMove::_LandAttack}, 3);
}

// Deals the damage, then undoes what EnterFever did to the scene: the obstacles return, the enemy
// moves back and the darkening lifts. After that the turn can end.
void FeverMove::_LandAttack() {
  if (_fever != FeverPhase::Closing) return;  // the battle is being left
  _DealFeverDamage();
  _gp->obstacleHandeler->Show();
  _gp->enemyTeam->Item(0)->MoveToBack();
  _fever = FeverPhase::None;
  _gp->eventSystem->playerEndMoveEvent.Invoke({_player, false});
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  _gp->SetPhase(GPMainLogic::Phase::WaitEndTurn);
  _EndMove({}, true);
  _gp->SaveTurnData(&*_player, false);  // with the empty gauge
}

// Each tap adds less than the one before.
Long FeverMove::FeverAttack(Long atk, int32_t taps) {
  int64_t sum = 0;
  // An attack of 100 adds 100, 75, 60 and so on over 30 steps even without a tap. The first tap
  // adds step k = 30, which is 300 / 33 or about 9.
  for (int32_t k = 0; k < 30 + taps; ++k) sum = sum + atk * 3 / (k + 3);
  return sum;
}

// The team's attacks land as one hit, which no skill changes again.
void FeverMove::_DealFeverDamage() {
  Enemy* enemy = _gp->enemyTeam->Item(0);
  int64_t total = 0;
  bool isEndured = false;
  for (Player* player : _gp->playerTeam->players()) {
    if (player->isDead) continue;
    EO_EnemyTakeDmg& share =
        enemy->CalcDmg(player, FeverAttack(player->atk(), _feverTapCount), TakeDmgType::AtkSkill,
                       Character::OwnElement, DmgEffectType::Normal, DmgTextType::Normal);
    total = total + share.finalDmg;
    // One share that has to leave the enemy at 1 HP makes the whole hit do so.
    isEndured |= share.isForceHP1OnlyWhenDie;
    // The share is a pooled object, so its values are read before it is released.
    share.Free();
  }
  // The team deals two thirds of its sum: shares of 900 in all become 600. The sum is kept in 64
  // bits and capped only here.
  Long dmg = std::min<int64_t>(2 * total / 3, INT32_MAX);
  EO_CalcEnemyTakeDmg& calc =
      EventObj::calcEnemyTakeDmg().GetItem()->Set(&*_player, enemy, TakeDmgType::AtkSkill, dmg, dmg);
  calc.isForceHP1OnlyWhenDie = isEndured;
  EO_EnemyTakeDmg& hit =
      EventObj::enemyTakeDmg().GetItem()->Set(calc, DmgEffectType::ActiveSkill, DmgTextType::ActiveSkill);
  calc.Free();
  enemy->TakeDmg(hit, true, false);
}

// A fever that another device has recorded is eaten like a shot.

void FeverMove::StartFeverShoot(const StartShootData& /*overrideShootData*/) {
  _lastFeverAtk = true;
  _numEaten = 0;
  _playerShootingCircle->StartShootClearAll(_startPointPos, {this, &FeverMove::_FinishShoot});
}

const StartShootData& FeverMove::GetStartShootData() {
  static const StartShootData fever{.feverAtk = true};
  // The flag holds until the next Start or reset, so the move is still reported as a fever after
  // its bubbles are gone.
  return _lastFeverAtk ? fever : PlayerEatBubbleHandler::GetStartShootData();
}

}  // namespace GP
