#pragma once

#include <array>
#include <cstdint>

#include "engine/math/Math.h"
#include "foundation/numbers/Long.h"

// The elements of a battle, as plain numbers, and what they do to each other: water beats fire, fire grass,
// grass water; light and dark beat each other.
struct Element {
  static constexpr int32_t None = 0, Water = 1, Fire = 2, Grass = 3, Light = 4, Dark = 5, Heart = 6,
                           HorizontalBomb = 7, VerticalBomb = 8, HorizontalWholeBomb = 9,
                           VerticalWholeBomb = 10, SquareBomb = 11, CrossBomb = 12;

  // What particles start with; white where there is no element.
  static constexpr std::array<engine::Color, 13> ElementColor = {engine::Color(),
                                                                 engine::Color::FromBytes(64, 255, 255),
                                                                 engine::Color::FromBytes(255, 64, 64),
                                                                 engine::Color::FromBytes(64, 255, 62),
                                                                 engine::Color::FromBytes(255, 255, 64),
                                                                 engine::Color::FromBytes(255, 64, 255),
                                                                 engine::Color::FromBytes(255, 147, 191)};

  static constexpr bool IsBetterThan(int32_t attackingElement, int32_t defendingElement) {
    constexpr int32_t beaten[] = {None, Fire, Grass, Water, Dark, Light};
    return attackingElement >= Water && attackingElement <= Dark &&
           beaten[attackingElement] == defendingElement;
  }
  static constexpr bool IsWorseThan(int32_t attackingElement, int32_t defendingElement) {
    return IsBetterThan(defendingElement, attackingElement);
  }
  static constexpr Long CountElementEffectDamage(Long damage, int32_t attackingElement,
                                                 int32_t defendingElement) {
    if (IsBetterThan(attackingElement, defendingElement)) return _Percent(damage, 130);
    if (IsWorseThan(attackingElement, defendingElement)) return _Percent(damage, 70);
    return damage;
  }

 private:
  // In two parts, so that no product of a huge damage overflows.
  static constexpr Long _Percent(Long damage, int64_t percent) {
    return Long::FromRaw(static_cast<int64_t>(static_cast<uint64_t>(damage._val / 100) *
                                              static_cast<uint64_t>(percent))) +
           Long::FromRaw(damage._val % 100 * percent / 100);
  }
};
