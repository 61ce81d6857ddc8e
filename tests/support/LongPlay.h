#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <string>

// How many seeds, kills or visits a long play has: `small` in every `./check`, `full` in `./check --long`,
// which finds such tests and benches by the word "LongPlay" in their names.
//
//   TEST(BattleLongPlay, NoSeedHangs) {
//     for (int seed = 1; seed <= PlaySize(2, 200); ++seed) …
inline int PlaySize(int small, int full) {
  if (const testing::TestInfo* test = testing::UnitTest::GetInstance()->current_test_info()) {
    const std::string name = std::string(test->test_suite_name()) + "." + test->name();
    EXPECT_NE(name.find("LongPlay"), std::string::npos) << name << " would never run at its full size";
  }
  return std::getenv("ORLUNDE_LONG_PLAYS") ? full : small;
}
