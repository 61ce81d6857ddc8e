/*
 * Lends out and fills the pooled records that describe a hit. A calc record starts from the
 * original attack value and collects modifiers; the take-damage record's Set then copies its
 * result, after which later modifiers have no effect on that hit. Since records are used again,
 * Set has to overwrite what the previous hit left behind. A second Set for players skips the calc
 * step and takes a fixed damage.
 */
#include "battle/flow/events/EventObjs.h"

#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "engine/objects/Global.h"

namespace GP {

namespace {

constexpr int PoolSize = 8;
struct Pools {
  Pool<EO_CalcEnemyTakeDmg> calcEnemy{PoolSize};
  Pool<EO_CalcPlayerTakeDmg> calcPlayer{PoolSize};
  Pool<EO_EnemyTakeDmg> enemy{PoolSize};
  Pool<EO_PlayerTakeDmg> player{PoolSize};
};
engine::Global<Pools> pools;

template <class T>
void FreeEach(Pool<T>& pool) {
  // Free just sets a flag; the fields keep their old values until the next Set.
  for (int i = 0; i < pool.Count(); ++i) pool[i].Free();
}

}  // namespace

Pool<EO_CalcEnemyTakeDmg>& EventObj::calcEnemyTakeDmg() {
  return pools->calcEnemy;
}
Pool<EO_CalcPlayerTakeDmg>& EventObj::calcPlayerTakeDmg() {
  return pools->calcPlayer;
}
Pool<EO_EnemyTakeDmg>& EventObj::enemyTakeDmg() {
  return pools->enemy;
}
Pool<EO_PlayerTakeDmg>& EventObj::playerTakeDmg() {
  return pools->player;
}

void EventObj::FreeAll() {
  FreeEach(pools->calcEnemy);
  FreeEach(pools->calcPlayer);
  FreeEach(pools->enemy);
  FreeEach(pools->player);
}

Long EO_CalcCharTakeDmg::finalAtkValue() const {
  // An override wins over the modifiers and is not held at zero. Otherwise, with an original value
  // of 100, MulToOri(1), MulToCurr(2) and an Add of 10 give (100 + 100) * 2 + 10 = 410, in
  // whatever order they were called.
  if (_overrideAbsValue != NoOverride) return _overrideAbsValue;
  return std::max(Long(), (oriAtkValue + _addBeforeMulModifier) * _mulModifier + _addAfterMulModifier);
}

void EO_CalcCharTakeDmg::ModifyValue(ModifyAttrType type, Long modifier) {
  switch (type) {
    case ModifyAttrType::Add:
      _addAfterMulModifier += modifier;
      break;
    case ModifyAttrType::SetAbs:
      _overrideAbsValue = modifier;
      break;
    case ModifyAttrType::MulToOri:
      MulToOri(modifier);
      break;
    case ModifyAttrType::MulToCurr:
      MulToCurr(modifier);
      break;
    case ModifyAttrType::Substract:
      break;
  }
}

void EO_CalcCharTakeDmg::MulToOri(Long multiplier) {
  // The share is taken from the original value, so calls add up instead of compounding: two calls
  // with 1 turn 100 into 300, not 400.
  if (atkType != TakeDmgType::Retribute) _addBeforeMulModifier += multiplier * oriAtkValue;
}

void EO_CalcCharTakeDmg::_Set(Character* attacker, Character* defender, TakeDmgType type, Long beforeElement,
                              Long atkValue) {
  oriBeforeCalcElementAtkValue = beforeElement;
  oriAtkValue = atkValue;
  isForceHP1 = isForceHP1OnlyWhenDie = false;
  attackingChar = attacker;
  defendingChar = defender;
  atkType = type;
  // The neutral values: with 0, 0 and 1 the formula gives back `atkValue`, unless it is below
  // zero.
  _addBeforeMulModifier = _addAfterMulModifier = 0;
  _mulModifier = 1;
  _overrideAbsValue = NoOverride;
}

EO_CalcPlayerTakeDmg& EO_CalcPlayerTakeDmg::Set(Character* attacker, Player* defender, TakeDmgType type,
                                                Long atkValBeforeCalcElement, Long atkValue) {
  _Set(attacker, defender, type, atkValBeforeCalcElement, atkValue);
  // The cast is valid only for an enemy, hence the test of isPlayer. With no attacker, or a player
  // as attacker, this is null, while attackingChar still holds whoever was passed.
  attackingEnemy = attacker && !attacker->isPlayer ? static_cast<Enemy*>(attacker) : nullptr;
  defendingPlayer = defender;
  return *this;
}

EO_CalcEnemyTakeDmg& EO_CalcEnemyTakeDmg::Set(Character* attacker, Enemy* defender, TakeDmgType type,
                                              Long atkValBeforeCalcElement, Long atkValue) {
  _Set(attacker, defender, type, atkValBeforeCalcElement, atkValue);
  attackingPlayer = attacker && attacker->isPlayer ? static_cast<Player*>(attacker) : nullptr;
  defendingEnemy = defender;
  return *this;
}

void EO_CharTakeDmg::_Set(const EO_CalcCharTakeDmg& calc, DmgEffectType effect, DmgTextType text) {
  defender = calc.defendingChar;
  oriDmgBeforeCalcElement = calc.oriBeforeCalcElementAtkValue;
  oriDmg = calc.oriAtkValue;
  // The modifiers are worked out once, here, so the listeners of the calc event have to be done by
  // now.
  finalDmg = calc.finalAtkValue();
  isForceHP1 = calc.isForceHP1;
  isForceHP1OnlyWhenDie = calc.isForceHP1OnlyWhenDie;
  atkType = calc.atkType;
  effectType = effect;
  textType = text;
}

EO_EnemyTakeDmg& EO_EnemyTakeDmg::Set(const EO_CalcEnemyTakeDmg& calc, DmgEffectType effect,
                                      DmgTextType text) {
  _Set(calc, effect, text);
  // The attacker comes from the typed field, not from attackingChar, so it is null when no player
  // struck.
  attacker = player = calc.attackingPlayer;
  enemy = calc.defendingEnemy;
  return *this;
}

EO_PlayerTakeDmg& EO_PlayerTakeDmg::Set(const EO_CalcPlayerTakeDmg& calc, DmgEffectType effect,
                                        DmgTextType text) {
  _Set(calc, effect, text);
  attacker = enemy = calc.attackingEnemy;
  player = calc.defendingPlayer;
  return *this;
}

EO_PlayerTakeDmg& EO_PlayerTakeDmg::Set(Player* defendingPlayer, Enemy* attackingEnemy, TakeDmgType type,
                                        Long dmg) {
  attacker = enemy = attackingEnemy;
  defender = player = defendingPlayer;
  // No calc record is involved: the three stages of the damage are the same number, and no
  // modifier gets a chance to change it.
  oriDmgBeforeCalcElement = oriDmg = finalDmg = dmg;
  isForceHP1 = isForceHP1OnlyWhenDie = false;
  atkType = type;
  effectType = DmgEffectType::Normal;
  textType = DmgTextType::Normal;
  return *this;
}

}  // namespace GP
