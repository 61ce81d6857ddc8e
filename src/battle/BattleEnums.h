#pragma once

#include <cstdint>

// The enumerations that battle tables, skills and screens share.
namespace GP {

enum class BubbleType : int32_t {
  None,
  Norm,
  Split,
  ChangeDirection,
  Net,
  Heal,
  DmgX2,
  ReduceDmg,
  Any,
  Special
};
enum class BubbleSize : int32_t { Small, Large, Any };

// What kind of attack a character was hit by, and which kinds a skill looks at.
enum class TakeDmgType : int32_t { Norm, AtkSkill, Retribute, DmgSelf, Status, Any };
enum class CheckTakeDmgType : int32_t { Norm, NormAndSpecialAtk, SpecialAtk, Any };

// How a hit is shown.
enum class DmgEffectType : int32_t { None, Normal, ActiveSkill };
enum class DmgTextType : int32_t { None, Normal, ActiveSkill };

// How a modifier changes a value. `MulToOri` adds a share of the base value, `MulToCurr` multiplies the sum.
enum class ModifyAttrType : int32_t { Substract, Add, SetAbs, MulToOri, MulToCurr };

// The moments at which the parts of a skill act. "Self" is the skill's owner; "Norm" turns leave out the use
// of an active skill and the extra turn after it.
enum class UpdateFrequency : int32_t {
  Never,
  Everytime,
  TimeChange,
  TimePerSecondChange,
  SelfStartTurnBeforeSpawnBubbleEvent,
  SelfStartNormTurn,
  SelfEndNormTurn,
  SelfStartTurn,
  SelfEndTurn,
  SelfHPChange,
  SelfMPChange,
  SelfTakeDmg,
  SelfNormAtked,
  PlayerDie,
  SelfTakeNormDmg,
  PlayerStartNormTurn,
  PlayerStartTurn,
  PlayerEndEatGem,
  PlayerSelfEndEatGem,
  PlayerEndTurn,
  PlayerAddStatus,
  EnemyStartNormTurn,
  EnemyStartTurn,
  EnemyEndTurn,
  EnemyAddStatus,
  StartTurn,
  StartNormTurn,
  EndNormTurn,
  EndTurn,
  SelfActiveSkillUsed
};

// How a battle ended.
enum class GPEndState : int32_t { GameOver = 2, Victory = 3, QuitGame = 4 };

}  // namespace GP

enum class CompareMethod : int32_t { Equal, Larger, Smaller, LargerEqual, SmallerEqual };
enum class CalculateMethod : int32_t { AddTo, MulTo, EqualTo };
