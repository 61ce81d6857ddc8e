#pragma once

#include <cstdint>

// Who is a hero, and who of them is a girl, by the number of the figure.
namespace HeroFigure {

// The two children whom players can choose.
inline constexpr int32_t Boy = 4001, Girl = 4003;

// 4001 and 4002 are boys, 4003 and 4004 girls.
constexpr bool IsHero(int32_t monsterId) {
  return monsterId >= Boy && monsterId <= 4004;
}
constexpr bool IsGirl(int32_t hero) {
  return hero >= Girl;
}

}  // namespace HeroFigure
