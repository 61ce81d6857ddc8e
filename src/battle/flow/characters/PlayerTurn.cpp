// A player's turn: the move, what the eaten bubbles give, the attack, and the way back to the turn order.

#include <algorithm>

#include "app/sound/SoundManager.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerAtkIDHandler.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/effects/EffectKinds.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/texts/ComboText.h"
#include "data/cards/CatcherData.h"
#include "data/game/GameConst.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

using engine::Action;
using engine::Ref;
using engine::Routine;

namespace {

constexpr int32_t HealPercent = 30;  // of the maximum HP, for each bubble
constexpr double AttackTime = 2.3;   // the least that an attack takes
// In seconds: from one hit to the next, from a shot to its damage, and the least time between two
// hit effects.
constexpr double HitInterval = 0.1, HitDelay = 0.1, HitEffectInterval = 0.3;
constexpr engine::Vector3 HitEffectPosition{-200.12f, 1.48f, ZLayer2D::projectileEffect};

int32_t CountOf(Bubbles bubbles, BubbleType type) {
  return static_cast<int32_t>(std::ranges::count(bubbles, type, &Bubble::bubbleType));
}

}  // namespace

void Player::StartTurn(bool /*isAfterSkillUsed*/) {
  // The action is still reported and the turn handed on, or the turn order would wait for a player
  // who can't move.
  if (isDead || gp->isEndingGameOrRetry) {
    gp->OnCharacterEndAction(this);
    return StartEndCharacterTurn();
  }
  _dmgDealThisRound = 0;
  gp->playerTeam->SetCurrentPlayer(this);
  // The flag sits on the first player for the whole team. Without it a cool-down of 3 becomes 2
  // here; with it the 3 stays and the flag is used up.
  if (Player* first = gp->playerTeam->Item(0); first->isUsingActiveSkill_ForCoolTime())
    first->SetIsUsingActiveSkill_ForCoolTime(false);
  else
    ModifyCurrentCD(_currentCDRemain - 1);
  gp->eventSystem->playerStartTurnEvent.Invoke(this);
  GameBattleLogic::GetInstance()->StartCharacterTurn(index(), gp->bubbleHandler->NormBubbleCount());
  // Takes the long way out, unlike the check at the top, because the turn has been announced by
  // now and its end must be announced too.
  if (isDead) return _EndProcessTurn();  // of something that hurts at a turn's start

  for (Player* player : gp->playerTeam->players())
    if (!player->isDead) player->ui->skillReadyIcon->ActiveSkillCanPress(player->_IsSkillOffered());
  // From here the turn waits for the player; the finished move comes back through _ProcessTurn.
  PlayerEatBubbleHandler::GetInstance()->Start(this, {this, &Player::_ProcessTurn});
  playerIcon->ToCurrent(false);
  _playerAtkIDHandler->Reset();
  const CatcherData* catcher = GetCatcher();
  gp->mainUI->SetCatcherLevel(catcher ? catcher->level : 0);
}

// ---- The eaten bubbles

void Player::_ProcessTurn(Bubbles bubbles, bool isAllClear) {
  gp->playerTeam->comboTextHandler->EndDisplayCombo();
  if (isDead || gp->isEndingGameOrRetry) return _EndProcessTurn();

  // MP and healing come before the test for an attack, so a move without normal bubbles still
  // gives them.
  ProcessMP(bubbles);
  // Multiplies before it divides: 2 hearts at 1000 maximum HP give 1000 * 2 * 30 / 100 = 600.
  if (int32_t hearts = CountOf(bubbles, BubbleType::Heal)) Heal(maxHP() * hearts * HealPercent / 100);
  _numComboThisRound = 0;
  // Normal bubbles of the player's own element count double: three of them with one of its own
  // make 4 hits.
  for (const Bubble* bubble : bubbles)
    if (bubble->bubbleType == BubbleType::Norm) _numComboThisRound += bubble->element == element() ? 2 : 1;
  if (_numComboThisRound == 0 || atkLock || isDead) return _EndProcessTurn();

  // The two numbers form a fraction. Clearing the field gives 15 / 10, one and a half times the
  // damage; with a DmgX2 bubble as well it is 30 / 10. A second bubble of the same kind adds
  // nothing.
  int32_t multiplier = (CountOf(bubbles, BubbleType::DmgX2) ? 2 : 1) * (isAllClear ? 15 : 1);
  int32_t divider = (CountOf(bubbles, BubbleType::ReduceDmg) ? 2 : 1) * (isAllClear ? 10 : 1);
  // Added before PlayAtk, so that the moment of the shot can't pass unheard.
  playerIconAnim->endNormShootCallOnceEvent.Add({this, [=, this] { _StartAttack(multiplier, divider); }},
                                                this, 0);
  playerIconAnim->PlayAtk();
  // A single hit would end the turn after about 0.1 seconds, so this lock holds it for 2.3. Thirty
  // hits take about 3 seconds and outlast the lock.
  _HoldEndTurn(AttackTime);
  SoundManager::GetInstance()->PlayRandomCharaVoiceWithDelay(
      monsterID, {CharaVoiceId::VO_Battle_Attack_01, CharaVoiceId::VO_Battle_Attack_02}, 0.6f);
}

// The type of a bubble plays no part here, only its element and, in the timed style, its size. Two
// of the own element and three others give 2 * 5 + 3 = 13; in the timed style two small ones of
// the own element give 8 and the others nothing.
void Player::ProcessMP(Bubbles bubbles) {
  bool isTimedStyle = GameConfig::GamePlayType() == GameConfig::NormalJP;
  int32_t gain = 0;
  for (const Bubble* bubble : bubbles) {
    bool isOwn = bubble->element == element();
    if (isTimedStyle)
      gain += isOwn && bubble->bubbleSize == BubbleSize::Small ? 4 : 0;
    else
      gain += isOwn ? 5 : 1;
  }
  if (!recoverMPLock) ModifyCurrentMP(gain);
}

// ---- The attack

// The first hit is worth the whole attack, the second three quarters, the third three fifths.
void Player::_StartAttack(int32_t multiplier, int32_t divider) {
  std::vector<Long> hits(static_cast<size_t>(_numComboThisRound));
  // With an attack of 100 the fourth hit is 100 * 3 / 6 = 50, and a cleared field makes it 50 * 15
  // / 10 = 75.
  for (size_t i = 0; i < hits.size(); ++i) hits[i] = atk() * 3 / (i + 3) * multiplier / divider;
  Attack(gp->enemyTeam->Item(0), std::move(hits), TakeDmgType::Norm, OwnElement,
         {this, &Player::_EndProcessTurn});
}

void Player::Attack(Enemy* target, std::vector<Long> atkValue, TakeDmgType atkType, int32_t overrideElement,
                    Action<> endAction) {
  // Drops `endAction` without a call, whereas an empty list of hits calls it at once.
  if (gp->isEndingGameOrRetry || isDead) return;
  if (atkValue.empty()) return endAction();
  Routine::Start(this, _Attack(target, std::move(atkValue), atkType, overrideElement, std::move(endAction)));
}

// Takes its arguments by value, because the routine goes on after the caller has returned. The
// target is tested before each hit, as it may have gone during the wait.
Routine Player::_Attack(Ref<Enemy> target, std::vector<Long> atkValue, TakeDmgType atkType,
                        int32_t overrideElement, Action<> endAction) {
  for (size_t i = 0; i < atkValue.size() && target; ++i) {
    bool isLast = i + 1 == atkValue.size();
    // Only the last hit carries `endAction` and lets the enemy die, so the earlier ones can't
    // finish the turn or the enemy midway.
    Attack2(target.Get(), atkValue[i], atkType, overrideElement, isLast ? endAction : Action<>(), isLast);
    co_await engine::Seconds(HitInterval);
  }
}

void Player::Attack2(Enemy* target, Long value, TakeDmgType atkType, int32_t overrideElement,
                     Action<> endAction, bool callDie) {
  // Only normal attacks count towards the damage that _EndTurnLogic reports.
  if (atkType == TakeDmgType::Norm) _dmgDealThisRound += value;
  _PlayElementSound();
  // The damage is worked out now but lands 0.1 seconds later. The record is passed to TakeDmg
  // then, or freed if its enemy has gone.
  EO_EnemyTakeDmg* record =
      &target->CalcDmg(this, value, atkType, overrideElement, DmgEffectType::Normal, DmgTextType::Normal);
  auto land = [record, callDie] {
    if (record->enemy)
      record->enemy->TakeDmg(*record, callDie, false);
    else
      record->Free();
  };
  UpdateControl::CallFuncAfter({this, land}, HitDelay);
  // Scheduled apart from the damage, so it runs even when the enemy is no longer there.
  if (endAction) UpdateControl::CallFuncAfter(std::move(endAction), HitDelay);
  PlayAtkEffect();
}

void Player::PlayAtkEffect() {
  // Longer combos fly faster: up to 2 hits take 0.5 seconds each, 3 to 6 take 0.3, and from 7 on
  // 0.25.
  _Shoot(_numComboThisRound < 3 ? 0.5f : _numComboThisRound < 7 ? 0.3f : 0.25f, GPEffectType::enemyAtk);
}

void Player::PlayAtkEffect(int32_t num, int32_t divider) {
  Routine::Start(this, _Rush(num, divider));
}

// Only for show, as no damage is dealt. The sound comes with one shot in `divider`: 7 shots with a
// divider of 3 sound at 0, 3 and 6. The divider must not be 0.
Routine Player::_Rush(int32_t num, int32_t divider) {
  for (int32_t i = 0; i < num; ++i) {
    if (i % divider == 0) SoundManager::GetInstance()->PlaySoundEffect(SfxId::battle_rush_attack);
    _Shoot(0.25f, GPEffectType::FeverAttack);
    co_await engine::Seconds(HitInterval);
  }
}

void Player::_Shoot(float flightTime, GPEffectType hitEffect) {
  Ref<GPEffect> effect = gp->effectHandler->Get(_playerAtkIDHandler->GetEffectType(), -1, this, false);
  if (auto projectile = effect.As<PlayerAtkProjectileEffect>()) projectile->SetTime(flightTime);
  engine::Vector3 start = effect->myT()->Position();
  effect->myT()->SetPosition({start.x, start.y, ZLayer2D::projectileEffect});
  effect->Activate();

  // A projectile flies for each call, but the hit effect waits until more than 0.3 seconds have
  // passed since the last one. Shots come every 0.1 seconds, so their effects would pile up
  // otherwise.
  if (engine::Time::Now() <= _nextCanPlayDmgEnemyEffectTime) return;
  _nextCanPlayDmgEnemyEffectTime = engine::Time::Now() + HitEffectInterval;
  gp->effectHandler->Get(hitEffect, element(), this, HitEffectPosition);
}

// ---- The end of the turn

void Player::_HoldEndTurn(double seconds) {
  // _EndTurnLogic waits for this lock, which the delayed call below opens again.
  gp->eventSystem->endTurnLock.Lock(this);
  UpdateControl::CallFuncAfter({this, &Player::_UnlockEndTurn}, seconds);
}

void Player::_UnlockEndTurn() {
  gp->eventSystem->endTurnLock.UnLock(this);
}

// The common way out for a move without an attack, the last hit, a finished skill and a death at
// the turn's start. Actions queued for the end of the turn run first, then _EndTurnLogic.
void Player::_EndProcessTurn() {
  // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage): `this` is never null
  preEndTurnActionManager.Process({this, [this] { Routine::Start(this, _EndTurnLogic()); }});
}

Routine Player::_EndTurnLogic() {
  GPEventSystem& events = *gp->eventSystem;
  while (events.endTurnLock) co_await engine::NextFrame();
  // Told only after the attack's lock is open. Listeners may take the MP lock in turn, so that one
  // is waited for afterwards.
  events.playerEndTurnEvent.Invoke(this);
  gp->OnCharacterEndAction(this);
  while (events.endMPTurnLock) co_await engine::NextFrame();

  gp->playerTeam->SetCurrentPlayer(nullptr);
  // Each counts once: a turn that ends by a skill has none of the last shot's.
  GameBattleLogic::GetInstance()->CharacterTurnStatistic(std::exchange(_dmgDealThisRound, 0),
                                                         std::exchange(_numComboThisRound, 0),
                                                         std::exchange(_usedSkillIDThisRound, 0));
  // A hit has laid it down already, an attack or a skill after that raises it again.
  if (!isDead && playerIconAnim->animatorInterface->iconPos.y > 0) playerIcon->ToNonCurrent(false);
  // Comes last because it hands the turn on: the current player must be cleared and the figures
  // sent before another turn sets its own.
  StartEndCharacterTurn();
}

}  // namespace GP
