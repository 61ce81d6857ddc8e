/*
 * Tells whether a hit is of a kind that a skill looks at, and applies a calculation that is chosen
 * by an enum value.
 */
#include "battle/EnumExtenstion.h"

namespace GPExtension {

bool EnumExtenstion::Contains(GP::CheckTakeDmgType type, GP::TakeDmgType takeDmgType) {
  using GP::CheckTakeDmgType;
  using GP::TakeDmgType;
  // DmgSelf and Status are neither normal nor special, so only a check for Any accepts them.
  bool special = takeDmgType == TakeDmgType::AtkSkill || takeDmgType == TakeDmgType::Retribute;
  switch (type) {
    case CheckTakeDmgType::Norm:
      return takeDmgType == TakeDmgType::Norm;
    case CheckTakeDmgType::NormAndSpecialAtk:
      return takeDmgType == TakeDmgType::Norm || special;
    case CheckTakeDmgType::SpecialAtk:
      return special;
    case CheckTakeDmgType::Any:
      return true;
  }
  return false;
}

Long EnumExtenstion::Calculate(CalculateMethod calculateMethod, Long a, Long b) {
  switch (calculateMethod) {
    case CalculateMethod::AddTo:
      return a + b;
    case CalculateMethod::MulTo:
      return a * b;
    case CalculateMethod::EqualTo:
      return b;
  }
  // A value outside the enum leaves the first operand unchanged.
  return a;
}

}  // namespace GPExtension
