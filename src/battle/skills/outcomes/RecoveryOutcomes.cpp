/*
 * Restores HP and moves MP up or down, either once when a skill is activated or repeatedly through
 * listeners set up in _Enable. Healing ends in Character::Heal. Amounts are mostly read from their
 * values at the moment of use, so they follow changes during the battle. The outcomes that react
 * to attacks listen to damage on the side opposite the owner and filter for the owner's normal
 * hits.
 */
#include "battle/skills/outcomes/RecoveryOutcomes.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

namespace {

// Skill and retribute damage don't pass, even when they come from the same attacker.
bool IsNormalAttackOf(const EO_CharTakeDmg& hit, const engine::Ref<Character>& attacker) {
  return hit.atkType == TakeDmgType::Norm && hit.attacker == attacker;
}

}  // namespace

SOA_Heal::SOA_Heal(Value percent, Selector cSelector, bool isLowestHP, Value addHp)
    : _percent(std::move(percent)),
      _addHP(std::move(addHp)),
      _cSelector(OrOwner(std::move(cSelector))),
      _isLowestHP(isLowestHP) {
  SetGPValObjs({_percent, _cSelector, _addHP ? _addHP : std::make_shared<LongObjConst>(true, false, false)});
  skillColorType = SkillColorType::Green;
}

void SOA_Heal::Activate(engine::Action<> endAction) {
  auto heal = [this](Character* character) {
    // With a maximum of 2000 HP, a share of 0.2 and 100 extra, this heals 500.
    character->Heal(character->maxHP() * _percent->GetVal() + (_addHP ? _addHP->GetVal() : Long()));
  };
  // The lowest HP option takes precedence, and the selector isn't asked.
  if (_isLowestHP)
    heal(WeakestPlayer(*_gp, true));
  else
    std::ranges::for_each(_cSelector->GetValidCharacters(), heal);
  endAction();
}

SO_HealEveryTime::SO_HealEveryTime(Value percent, Selector cSelector, bool isLowestHP)
    : _percent(std::move(percent)), _cSelector(std::move(cSelector)), _isLowestHP(isLowestHP) {
  SetGPValObjs({_percent, _cSelector});
}

void SO_HealEveryTime::_Enable() {
  SkillOutcome::_Enable();
  if (!_cSelector) {
    Character* target = _isLowestHP ? WeakestPlayer(*_gp, false) : _character.Get();
    // Captured as a number: a tenth of 1000 stays 100 even if the maximum later grows to 1500. The
    // selector's branch below would then heal 150.
    Long amount = target->maxHP() * _percent->GetVal();
    return _ListenToOwnTurnStart({target, [target, amount] { target->Heal(amount); }});
  }
  for (Character* target : _cSelector->GetValidCharacters()) {
    // Whoever is down now gets no listener, so standing up later doesn't bring the healing back.
    // Those with one are checked again at each turn start.
    if (!IsStanding(*target)) continue;
    _ListenToOwnTurnStart({target, [this, target] {
                             if (IsStanding(*target)) target->Heal(target->maxHP() * _percent->GetVal());
                           }});
  }
}

SO_HealEveryAtk::SO_HealEveryAtk(Value percent) : _percent(std::move(percent)) {
  SetGPValObjs({_percent});
}

void SO_HealEveryAtk::_Enable() {
  SkillOutcome::_Enable();
  _ListenToDmg(!_character->isPlayer, [this](EO_CharTakeDmg& hit) {
    // The share is of the final damage, so a hit of 300 at 0.1 heals 30.
    if (IsNormalAttackOf(hit, _character)) _character->Heal(hit.finalDmg * _percent->GetVal());
  });
}

SO_RecoverMPPerSecond::SO_RecoverMPPerSecond(Value recoverVal) : _recoverVal(std::move(recoverVal)) {
  SetGPValObjs({_recoverVal});
}

void SO_RecoverMPPerSecond::_Enable() {
  SkillOutcome::_Enable();
  _Listen(UpdateFrequency::TimePerSecondChange,
          [this] { _character->ModifyMPWithEffect(_recoverVal->GetVal()); });
}

SO_AddMPEveryTime::SO_AddMPEveryTime(Value second, Value amount)
    : _second(std::move(second)), _amount(std::move(amount)) {
  SetGPValObjs({_second, _amount});
}

void SO_AddMPEveryTime::_Enable() {
  SkillOutcome::_Enable();
  _Listen(UpdateFrequency::TimePerSecondChange, [this] {
    // Counts before comparing: with 3, the first two ticks return, and the third pays and starts
    // the count over. A value of 1 or less pays at every tick.
    if (++_timePassed < _second->GetVal()) return;
    _timePassed = 0;
    for (Player* player : _gp->playerTeam->players())
      if (!player->isDead) player->ModifyCurrentMP(_amount->GetVal());
  });
}

MPChange::MPChange(Type type, Value modifier) : _type(type), _modifer(std::move(modifier)) {
  SetGPValObjs({_modifer});
}

// Turns both kinds into a difference. To set 100 MP at 30 gives 70, and at 120 gives -20; adding
// uses the value as it is.
Long MPChange::_Delta() const {
  return _modifer->GetVal() - (_type == Type::SetAbs ? _character->currentMP() : Long());
}

void SOA_AlterMP::Activate(engine::Action<> endAction) {
  _character->ModifyCurrentMP(_Delta());
  endAction();
}

void SO_AlterMP::_Enable() {
  MPChange::_Enable();
  // With _doNotSubstract a change can only raise MP. Setting 50 at 80 MP would be -30, so it is
  // skipped and the owner keeps 80.
  if (_Delta() > 0 || !_doNotSubstract) _character->ModifyCurrentMP(_Delta());
}

SO_AddMP::SO_AddMP(Value amount) : _amount(std::move(amount)) {
  SetGPValObjs({_amount});
}

void SO_AddMP::Activate(engine::Action<> endAction) {
  // The sign depends on the side: an amount of 10 is +10 from a player and -10 from an enemy. The
  // owner is left out of the loop below, which matters only for a player.
  Long amount = _character->isPlayer ? _amount->GetVal() : -_amount->GetVal();
  for (Player* player : _gp->playerTeam->players())
    if (player != _character.Get() && !player->isDead) player->ModifyCurrentMP(amount);
  endAction();
}

SO_ModifyEnemyMPWhenAtk::SO_ModifyEnemyMPWhenAtk(Value numModify) : _numModify(std::move(numModify)) {
  SetGPValObjs({_numModify});
}

void SO_ModifyEnemyMPWhenAtk::_Enable() {
  SkillOutcome::_Enable();
  _ListenToDmg(!_character->isPlayer, [this](EO_CharTakeDmg& hit) {
    // The condition is asked at every matching hit, not once when the outcome is enabled.
    if (IsNormalAttackOf(hit, _character) && IsSkillConditionMet())
      hit.defender->ModifyMPWithEffect(_numModify->GetVal());
  });
}

}  // namespace GP
