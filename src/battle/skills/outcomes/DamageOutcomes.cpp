/*
 * Turns skills into damage, in three ways: timed attacks, HP taken at once, and answers to hits as
 * they happen. The timed attacks run as coroutines that show an effect, strike, wait, and only
 * then call the end action. The HP costs call it before Activate returns. The rest subscribe in
 * _Enable and keep their state in members between events, such as a survival allowance renewed at
 * turn start, or a counter-attack queued on the attacker until its turn is about to end.
 */
#include "battle/skills/outcomes/DamageOutcomes.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyAI.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/presentation/animators/GPAnimatorController.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/core/GPAction.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/statuses/Statuses.h"
#include "battle/skills/values/Selectors.h"
#include "engine/scene/Routine.h"
#include "foundation/objects/GPObjs.h"
#include "tutorial/TutorialController.h"

namespace GP {

using engine::Routine;
using engine::Seconds;

namespace {

// There is no attacker here, so listeners on damage must expect a null one, as
// SO_Retribute::_TakeDmgFunc does.
void HurtWithoutAttacker(Character& character, Long dmg, TakeDmgType type) {
  if (character.isDead) return;
  character.CalcAndApplyDmg(nullptr, dmg, type, Character::OwnElement, DmgEffectType::Normal,
                            DmgTextType::Normal);
}

}  // namespace

// An empty path means that the element has no effect; Preload and _MakeEffect both test for it.
std::string SkillAttack::_EffectPath(bool isPlayer, int32_t element) {
  if (element < Element::Water || element > Element::Dark) return "";
  return (isPlayer ? "GPEffects/playerActSkilAtk_" : "GPEffects/enemyActSkillAtk_") + std::to_string(element);
}

void SkillAttack::_MakeEffect(int32_t element) {
  std::string path = _EffectPath(_character->isPlayer, element);
  // The effect is made once and reused, so a later call with another element keeps the first one.
  if (_effectGO || path.empty()) return;
  auto effect = CV::ResourceManager::GetInstance()->Load(path);
  if (!effect) return;
  _effectGO = effect->Make();
  // It stays hidden until _ShowEffect, so making it early shows nothing.
  _effectGO->SetActive(false);
  _effectGO->SetParent(GPObjs::myT());
}

Routine SkillAttack::_ShowEffect(int32_t element) {
  co_await Seconds(0.1);
  if (_effectGO) _effectGO->SetActive(true);
  // Sounds lie in element order from SE_2023: Water plays that one, the next element the one after
  // it. The sound doesn't depend on there being an effect object.
  if (element >= Element::Water && element <= Element::Heart)
    SoundManager::GetInstance()->PlaySoundEffect(SfxId(int32_t(SfxId::SE_2023) + element - Element::Water));
  co_await Seconds(0.1);
}

// Hides the effect before reporting the end, so that the next activation can show the same object
// again.
Routine SkillAttack::_End(engine::Action<> endAction) {
  co_await Seconds(1.1);
  if (_effectGO) _effectGO->SetActive(false);
  endAction();
}

SOA_Attack::SOA_Attack(Value element, Value numOfTimes, Value multiplier)
    : _element(std::move(element)), _numOfTimes(std::move(numOfTimes)), _multiplier(std::move(multiplier)) {
  // Registers the members, because the parameters have already been moved from.
  SetGPValObjs({_element, _numOfTimes, _multiplier});
}

void SOA_Attack::Preload(bool isPlayer) {
  std::string path = _EffectPath(isPlayer, _element->GetInt());
  if (!path.empty()) CV::ResourceManager::GetInstance()->Preload(path);
}

// For an enemy _effectGO stays null, which _End tolerates.
void SOA_Attack::_Enable() {
  SkillAttack::_Enable();
  if (_character->isPlayer) _MakeEffect(_element->GetInt());
}

void SOA_Attack::Activate(engine::Action<> endAction) {
  Routine::Start(this, _Attack(std::move(endAction)));
}

// Three hits of a player land about 0.2, 0.5 and 0.8 seconds after the start, and the end action
// follows at about 1.9. An enemy skips the effect and its 0.2 seconds.
Routine SOA_Attack::_Attack(engine::Action<> endAction) {
  if (_character->isPlayer) co_await _ShowEffect(_element->GetInt());
  // With a count of zero or less the loop doesn't run, but _End still does, so whoever waits for
  // the end action gets it. At the cap of 100 the pauses add up to 29.7 seconds.
  int32_t hits = std::min(_numOfTimes->GetInt(), maxHits);
  for (int32_t i = 0; i < hits; ++i) {
    if (i > 0) co_await Seconds(0.3);
    _character->isPlayer ? _HitEnemy(hits == 1) : _HitPlayer();
  }
  co_await _End(std::move(endAction));
}

// Worked out anew for each hit, so a change of attack between two hits counts. An attack of 200
// with a multiplier of 1.5 gives 300.
Long SOA_Attack::_Damage() const {
  return _character->atk() * _multiplier->GetVal();
}

// A running tutorial takes its own damage path, whatever the number of hits. Otherwise a single
// hit is applied directly with the active skill's text, while one of several goes through the
// owner's Attack. That gets an empty end action, because _End reports the end for the whole
// series.
void SOA_Attack::_HitEnemy(bool isOnlyHit) {
  Player* owner = _character.As<Player>().Get();
  Enemy* target = _gp->enemyTeam->Item(0);
  int32_t element = _element->GetInt();
  if (isOnlyHit) _gp->playerIconsAnim->PlayEnemyTakeDmgSkill();
  if (TutorialController::GetInstance()->IsAnyRunning())
    target->CalcAndApplyDmgTutorial(owner, _Damage(), TakeDmgType::AtkSkill, element, DmgEffectType::Normal,
                                    DmgTextType::ActiveSkill);
  else if (isOnlyHit)
    target->CalcAndApplyDmg(owner, _Damage(), TakeDmgType::AtkSkill, element, DmgEffectType::Normal,
                            DmgTextType::ActiveSkill);
  else
    owner->Attack(target, {_Damage()}, TakeDmgType::AtkSkill, element, {});
}

void SOA_Attack::_HitPlayer() {
  Enemy* owner = _character.As<Enemy>().Get();
  // Asked again for each hit, so a series can spread over several players. If there is no target,
  // this hit is dropped and the series goes on.
  std::vector<Player*> targets = owner->ai->GetTargets(1);
  if (!targets.empty())
    owner->Attack(targets, {_Damage()}, TakeDmgType::AtkSkill, _element->GetInt(), {}, false);
}

void SOA_SetPlayerHPOne::_Init() {
  SkillAttack::_Init();
  _MakeEffect(_character->element());
  // Only the depth changes; x and y stay as they were made.
  if (_effectGO) _effectGO->SetPosition({_effectGO->Position().x, _effectGO->Position().y, -85});
}

void SOA_SetPlayerHPOne::Activate(engine::Action<> endAction) {
  Routine::Start(this, _Attack(std::move(endAction)));
}

Routine SOA_SetPlayerHPOne::_Attack(engine::Action<> endAction) {
  co_await _ShowEffect(_character->element());
  // Listens just for the loop below. Nothing waits between here and _Undo, so no other routine can
  // have its damage calculated under this rule. The attack value passed in the loop doesn't decide
  // the HP that is left.
  _ListenToDmgCalc(true, [](EO_CalcCharTakeDmg& calc) { calc.SetForceHP1(); });
  for (Player* player : _gp->playerTeam->players())
    if (!player->isDead)
      player->CalcAndApplyDmg(_character.Get(), _character->atk(), TakeDmgType::AtkSkill,
                              _character->element(), DmgEffectType::Normal, DmgTextType::ActiveSkill);
  _Undo();
  co_await _End(std::move(endAction));
}

SO_TakeDmg::SO_TakeDmg(Selector cslector, Value dmgValue)
    : _cslector(OrOwner(std::move(cslector))), _dmgValue(std::move(dmgValue)) {
  SetGPValObjs({_cslector, _dmgValue});
}

void SO_TakeDmg::Activate(engine::Action<> endAction) {
  // The value is read again for each character, so one that depends on HP sees the damage already
  // dealt in this loop.
  for (Character* character : _cslector->GetValidCharacters())
    HurtWithoutAttacker(*character, _dmgValue->GetVal(), TakeDmgType::DmgSelf);
  endAction();
}

SO_ReduceHPPercent::SO_ReduceHPPercent(PlayerSelector cslector, Value reduceRate)
    : _cslector(cslector ? std::move(cslector) : std::make_shared<PSelector_Self>()),
      _hpRate(std::move(reduceRate)) {
  SetGPValObjs({_cslector, _hpRate});
}

void SO_ReduceHPPercent::Activate(engine::Action<> endAction) {
  // Keeps the loss between nothing and the whole current HP: a rate of 0.3 takes 300 of 1000, one
  // of 1.5 takes 1000, and a negative one can't heal.
  Long rate = std::clamp(_hpRate->GetVal(), Long(0), Long(1));
  for (Player* payer : _cslector->GetValidPlayers()) {
    if (payer->isDead) continue;
    EO_PlayerTakeDmg* record = EventObj::playerTakeDmg().GetItem();
    // Calls TakeDmg directly instead of CalcAndApplyDmg, so the amount is final.
    payer->TakeDmg(record->Set(payer, nullptr, TakeDmgType::DmgSelf, rate * payer->currentHP()), true);
  }
  endAction();
}

void SO_TakeDmgPerTurnStart::_Enable() {
  SkillOutcome::_Enable();
  // Based on current HP, not on the maximum, so the burn weakens as HP falls: 50 at 1000 HP, then
  // 47.5 at 950, before the damage calculation.
  _ListenToOwnTurnStart(
      [this] { HurtWithoutAttacker(*_character, _character->currentHP() * 5 / 100, TakeDmgType::Status); });
}

SO_SurviveChance::SO_SurviveChance(Selector dmgTaker, Value numCanSurvive)
    : _dmgTaker(std::move(dmgTaker)), _numCanSurvive(std::move(numCanSurvive)) {
  SetGPValObjs({_dmgTaker, _numCanSurvive});
}

void SO_SurviveChance::_Enable() {
  SkillOutcome::_Enable();
  if (_character->isPlayer) {
    engine::Log::Error("not yet support");
  } else {
    // The two listeners work as a pair: the first asks for survival while damage is calculated,
    // the second counts it when the hit lands.
    _ListenToDmgCalc(false, {this, &SO_SurviveChance::_EnemyCalcTakeDmgFunc}, EventPriority::GetFinalValue);
    _ListenToDmg(false, {this, &SO_SurviveChance::_CountSurvival});
  }
  // The allowance starts as false, so nothing is survived before the first turn start.
  _Listen(UpdateFrequency::StartTurn, [this] { _StartTurn(); });
}

void SO_SurviveChance::_StartTurn() {
  _blockedAtkThisTurn = false;
  // Fixed for the whole turn. With a limit of 2, turns that start with 0 or 1 survivals are
  // covered and one that starts with 2 isn't. Reaching the limit during a turn doesn't end that
  // turn's cover.
  _canSurviveThisTurn = _alreadySurvived < _numCanSurvive->GetVal() && IsSkillConditionMet();
}

void SO_SurviveChance::_EnemyCalcTakeDmgFunc(EO_CalcCharTakeDmg& calc) {
  if (_canSurviveThisTurn && _dmgTaker->IsValid(calc.defendingChar.Get())) calc.SetForceHP1OnlyWhenDie();
}

// As the hit lands, since that of a fever is reckoned in shares. And at once, since the next turn is stored
// before it starts.
void SO_SurviveChance::_CountSurvival(EO_CharTakeDmg& hit) {
  if (!_canSurviveThisTurn || !hit.isForceHP1OnlyWhenDie || !_dmgTaker->IsValid(hit.defender.Get())) return;
  // The mark is set only by a deadly hit, since the comparison comes first. At 500 HP a hit of 300
  // leaves it alone, one of 500 or more sets it and counts, and further deadly hits in the same
  // turn add nothing.
  if (hit.finalDmg < hit.defender->currentHP() || std::exchange(_blockedAtkThisTurn, true)) return;
  ++_alreadySurvived;
  _PlayCutIn();
}

// Only the count is stored, after the base's data and in the order in which RestoreSyncData reads
// it. The two turn flags are set again by _StartTurn.
void SO_SurviveChance::SaveSyncData(SyncData& data) {
  SkillOutcome::SaveSyncData(data);
  data.SetIntData(_alreadySurvived);
}

void SO_SurviveChance::RestoreSyncData(SyncData& data) {
  SkillOutcome::RestoreSyncData(data);
  // A negative count would grant more survivals than the limit allows, so -3 becomes 0.
  _alreadySurvived = std::clamp<int32_t>(data.GetIntData(), 0, INT16_MAX);
}

SO_Retribute::SO_Retribute(Value dmgPercent) : _dmgPercent(std::move(dmgPercent)) {
  SetGPValObjs({_dmgPercent});
}

void SO_Retribute::_Init() {
  SkillOutcome::_Init();
  if (!_character->isPlayer)
    _effect =
        _gp->effectHandler->Get(GPEffectType::RetributeShield, -1, this, engine::Vector3{0, 308.93f, 89});
}

void SO_Retribute::_Enable() {
  SkillOutcome::_Enable();
  _ListenToDmg(_character->isPlayer, {this, &SO_Retribute::_TakeDmgFunc});
  _Listen(_Events().startTurnEvent, [this](Character*) { _StartTurnFunc(); });
  // Without this, disabling would leave an action queued on the attacker that calls back into this
  // outcome.
  _OnDisable([this] { _Withdraw(); });
}

void SO_Retribute::_Destroy() {
  SkillOutcome::_Destroy();
  if (_effect) _effect->DeActivate();
}

void SO_Retribute::_TakeDmgFunc(EO_CharTakeDmg& hit) {
  // A pending action also serves as the busy mark, so only the first hit is answered. Damage
  // without an attacker, or from the owner's own side, is ignored.
  if (_tmpAction || !hit.attacker || hit.attacker->isPlayer == _character->isPlayer) return;
  // Retribute damage isn't in this list, so two characters with this outcome can't answer each
  // other without end.
  if (hit.atkType != TakeDmgType::Norm && hit.atkType != TakeDmgType::AtkSkill) return;
  // A player answers only hits on itself; an enemy doesn't have this limit.
  if (_character->isPlayer && hit.defender != _character) return;
  _target = hit.attacker;
  _dmg = hit.finalDmg;
  _tmpAction = std::make_shared<GPAction>(engine::Action<>(this, &SO_Retribute::_RetributeDuringPreEndTurn),
                                          _character, this);
  // Queued on the attacker, not on the owner, because it is the attacker's turn that has to wait.
  _target->preEndTurnActionManager.AddPreEndTurnAction(_tmpAction);
}

void SO_Retribute::_StartTurnFunc() {
  if (!_tmpAction) return;
  _Withdraw();
  GPErrorHandle::Warn(GPErrorHandle::Misc, "Retribute has logged damage before round start");
}

void SO_Retribute::_RetributeDuringPreEndTurn() {
  // In an ending battle no attack is made, and none would report its end.
  if (!IsStanding(*_character) || _gp->isEndingGameOrRetry) return _EndAttack();
  // A hit of 400 with a share of 0.5 is answered with 200.
  std::vector<Long> dmg = {_dmg * _dmgPercent->GetVal()};
  engine::Action<> end(this, &SO_Retribute::_EndAttack);
  if (auto player = _character.As<Player>())
    player->Attack(_target.As<Enemy>().Get(), dmg, TakeDmgType::Retribute, Character::OwnElement, end);
  else
    _character.As<Enemy>()->Attack({_target.As<Player>().Get()}, dmg, TakeDmgType::Retribute,
                                   Character::OwnElement, end, true);
}

void SO_Retribute::_EndAttack() {
  // Comes before the status is removed: that can disable this outcome and call _Withdraw again,
  // which then finds no action and returns.
  _Withdraw();
  if (auto status = _skill.As<CharacterStatus>()) _character->statuses->RemoveStatus(status.Get());
}

// Also when its status goes in the middle of the counter-attack: the attacker's turn waits for the mark.
void SO_Retribute::_Withdraw() {
  if (!_tmpAction) return;
  // Clears the member before SetEnd, so that a call coming back here does nothing.
  std::exchange(_tmpAction, nullptr)->SetEnd(true);
  if (_target) _target->preEndTurnActionManager.RemovePreEndTurnAction(this);
}

}  // namespace GP
