#pragma once

#include "battle/BattleEnums.h"
#include "battle/field/bubbles/BubbleData.h"
#include "engine/objects/Owner.h"
#include "foundation/containers/Pool.h"
#include "foundation/numbers/Long.h"

// What the events of a battle carry.
namespace GP {

class Character;
class Enemy;
class Player;
class EO_CalcEnemyTakeDmg;
class EO_CalcPlayerTakeDmg;
class EO_EnemyTakeDmg;
class EO_PlayerTakeDmg;

// The base of the damage records. They come from pools, so that a hit allocates nothing: a listener must not
// keep one.
class EventObj : public PoolObj<> {
 public:
  static Pool<EO_CalcEnemyTakeDmg>& calcEnemyTakeDmg();
  static Pool<EO_CalcPlayerTakeDmg>& calcPlayerTakeDmg();
  static Pool<EO_EnemyTakeDmg>& enemyTakeDmg();
  static Pool<EO_PlayerTakeDmg>& playerTakeDmg();
  static void FreeAll();  // also the hits that were under way when a battle ended

  void Free() { isFree = true; }
};

// A hit whose damage skills and statuses can still change.
class EO_CalcCharTakeDmg : public EventObj {
 public:
  Long finalAtkValue() const;  // with the modifiers so far

  void ModifyValue(ModifyAttrType type, Long modifier);
  void MulToOri(Long multiplier);  // adds that share of `oriAtkValue`; not to counter-attacks
  void MulToCurr(Long multiplier) { _mulModifier *= multiplier; }
  void SetForceHP1() { isForceHP1 = true; }
  void SetForceHP1OnlyWhenDie() { isForceHP1OnlyWhenDie = true; }

  Long oriBeforeCalcElementAtkValue;
  Long oriAtkValue;  // with the element's factor
  bool isForceHP1 = false, isForceHP1OnlyWhenDie = false;
  engine::Ref<Character> attackingChar, defendingChar;  // there may be no attacker
  TakeDmgType atkType = TakeDmgType::Norm;

 protected:
  void _Set(Character* attacker, Character* defender, TakeDmgType type, Long beforeElement, Long atkValue);

 private:
  static constexpr Long NoOverride = -111;
  Long _addBeforeMulModifier, _addAfterMulModifier, _mulModifier, _overrideAbsValue = NoOverride;
};

class EO_CalcPlayerTakeDmg : public EO_CalcCharTakeDmg {
 public:
  EO_CalcPlayerTakeDmg& Set(Character* attacker, Player* defender, TakeDmgType type,
                            Long atkValBeforeCalcElement, Long atkValue);

  engine::Ref<Enemy> attackingEnemy;
  engine::Ref<Player> defendingPlayer;
};

class EO_CalcEnemyTakeDmg : public EO_CalcCharTakeDmg {
 public:
  EO_CalcEnemyTakeDmg& Set(Character* attacker, Enemy* defender, TakeDmgType type,
                           Long atkValBeforeCalcElement, Long atkValue);

  engine::Ref<Player> attackingPlayer;
  engine::Ref<Enemy> defendingEnemy;
};

// A hit whose damage is fixed. The defender's `TakeDmg` frees it.
class EO_CharTakeDmg : public EventObj {
 public:
  void SetIsForceHP1OnlyWhenDie(bool value) { isForceHP1OnlyWhenDie = value; }
  // Somebody has struck: it is neither a status nor the price of a skill.
  bool IsAttack() const { return atkType <= TakeDmgType::Retribute; }

  engine::Ref<Character> attacker, defender;
  engine::Ref<Player> player;  // of the two, the player and the enemy
  engine::Ref<Enemy> enemy;
  Long oriDmgBeforeCalcElement, oriDmg, finalDmg;
  bool isForceHP1 = false, isForceHP1OnlyWhenDie = false;
  TakeDmgType atkType = TakeDmgType::Norm;
  DmgEffectType effectType = DmgEffectType::None;
  DmgTextType textType = DmgTextType::None;

 protected:
  void _Set(const EO_CalcCharTakeDmg& calc, DmgEffectType effect, DmgTextType text);
};

class EO_EnemyTakeDmg : public EO_CharTakeDmg {
 public:
  EO_EnemyTakeDmg& Set(const EO_CalcEnemyTakeDmg& calc, DmgEffectType effect, DmgTextType text);
};

class EO_PlayerTakeDmg : public EO_CharTakeDmg {
 public:
  EO_PlayerTakeDmg& Set(const EO_CalcPlayerTakeDmg& calc, DmgEffectType effect, DmgTextType text);
  // Damage that nothing may change.
  EO_PlayerTakeDmg& Set(Player* defendingPlayer, Enemy* attackingEnemy, TakeDmgType type, Long dmg);
};

struct EO_PlayerStartShoot {
  engine::Ref<Player> player;
  engine::Vector2 direction;
};

struct EO_PlayerEndMove {
  engine::Ref<Player> player;
  bool isValidMove = false;  // the drag made a shot
};

struct EO_EndEatBubble {
  engine::Ref<Player> player;
  Bubbles bubbles;
  bool isFeverAtk = false;
  int32_t totalDamageToObstacle = 0, totalBrokenObstacleNum = 0;
};

struct EO_EnemyEatBubble {
  engine::Ref<Enemy> enemy;
  Bubbles bubbles;
};

}  // namespace GP
