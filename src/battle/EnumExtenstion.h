/*
 * Small stateless helpers that turn enum values into decisions: whether a value belongs to a
 * group, how two values compare and how they combine. The group tests rest on the numeric order of
 * the enums.
 */
#pragma once

#include "battle/BattleEnums.h"
#include "foundation/numbers/Long.h"

namespace GPExtension {

struct EnumExtenstion {
  static bool Contains(GP::CheckTakeDmgType type, GP::TakeDmgType takeDmgType);
  // Takes in Split, ChangeDirection, Net, Heal, DmgX2 and ReduceDmg. The value named Special lies
  // outside the range, and a new one put between the ends would count as special.
  static bool IsSpecial(GP::BubbleType bubbleType) {
    return bubbleType >= GP::BubbleType::Split && bubbleType <= GP::BubbleType::ReduceDmg;
  }
  static bool IsEndingGame(GP::GPEndState state) {
    return state >= GP::GPEndState::GameOver && state <= GP::GPEndState::QuitGame;
  }

  // `a` is the left side: Larger with 5 and 3 is true. A method outside the enum gives false.
  template <class T>
  static bool Compare(CompareMethod compareMethod, const T& a, const T& b) {
    switch (compareMethod) {
      case CompareMethod::Equal:
        return a == b;
      case CompareMethod::Larger:
        return a > b;
      case CompareMethod::Smaller:
        return a < b;
      case CompareMethod::LargerEqual:
        return a >= b;
      case CompareMethod::SmallerEqual:
        return a <= b;
    }
    return false;
  }
  static Long Calculate(CalculateMethod calculateMethod, Long a, Long b);
};

}  // namespace GPExtension
