/*
 * Draws numbers from the shared generator, seeding it first where the outcome must repeat, and
 * checks their spread and the ends of their ranges.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <climits>

#include "engine/math/Random.h"

using namespace engine;

namespace {

TEST(Random, RepeatsAfterTheSameSeed) {
  auto draw = [] {
    Random::Seed(7);
    std::array<int, 8> drawn;
    for (int& n : drawn) n = Random::Range(0, 1'000'000);
    return drawn;
  };
  EXPECT_EQ(draw(), draw());
}

TEST(Random, IsEvenWithinItsRange) {
  Random::Seed(1);
  std::array<int, 6> counts{};
  // The upper end is excluded: -2 to 3 become indices 0 to 5, and at() throws for others.
  for (int i = 0; i < 60'000; ++i) ++counts.at(static_cast<size_t>(Random::Range(-2, 4) + 2));
  auto [least, most] = std::minmax_element(counts.begin(), counts.end());
  EXPECT_GT(*least, 9'500);
  EXPECT_LT(*most, 10'500);
  for (int i = 0; i < 10'000; ++i) {
    // Floats here are 2 apart, so rounding up would return the excluded end.
    float n = Random::Range(16'777'216.0F, 16'777'218.0F);
    ASSERT_TRUE(n >= 16'777'216.0F && n < 16'777'218.0F) << n;
  }
  EXPECT_EQ(Random::Range(3, 3), 3);
  EXPECT_EQ(Random::Range(3, -3), 3);
  EXPECT_NE(Random::Range(INT_MIN, INT_MAX), Random::Range(INT_MIN, INT_MAX));
}

}  // namespace
