/*
 * Checks a number type that stores ten-thousandths in a 64-bit integer, so 1 is kept as 10000. Raw
 * builds a number straight from the stored integer, which lets tests reach the smallest steps and
 * the extremes. What doesn't fit into four decimals is cut off toward zero, in arithmetic,
 * conversion and text alike.
 */
#include <gtest/gtest.h>

#include "engine/objects/Value.h"
#include "foundation/numbers/Long.h"

namespace {

Long Raw(int64_t raw) {
  return Long::FromRaw(raw);
}

// One third is 3333 and minus one third -3333, not -3334. Dividing by zero gives 0 instead of
// stopping the program.
TEST(Long, ArithmeticCutsTowardZero) {
  EXPECT_EQ(Long(7) / 2, Long(3.5f));
  EXPECT_EQ(Long(-7) / 2, Long(-3.5f));
  EXPECT_EQ((Long(1) / 3)._val, 3333);
  EXPECT_EQ((-Long(1) / 3)._val, -3333);
  EXPECT_EQ(Long(5) / 0, 0);
  EXPECT_EQ(Raw(3) * 0.5f, Raw(1));
  EXPECT_EQ(Raw(-3) * 0.5f, Raw(-1));
  Long half = 0.5f;
  EXPECT_EQ(++half, 1.5f);
  // Far outside the supported range: any number, but no end of the program.
  (void)(Raw(int64_t{1} << 59) / Raw(-1) * Raw(INT64_MIN) + Raw(INT64_MIN));
}

TEST(Long, MixesWithPlainNumbers) {
  Long hp = Raw(29999);
  int whole = hp;
  float exact = hp;
  EXPECT_EQ(whole, 2);
  EXPECT_FLOAT_EQ(exact, 2.9999f);
  EXPECT_EQ(static_cast<int>(Long(-1.5f)), -1);
  EXPECT_TRUE(hp < 3 && 2 < hp && hp != 2);
  EXPECT_EQ(Long(2.71828f)._val, 27182);
  EXPECT_EQ(Long(-0.00005f)._val, 0);
  // A float is held to the 32-bit range of the stored value, which is about 214748. A 64-bit
  // integer isn't: 90 billion is stored in full.
  EXPECT_EQ(Long(1e9f)._val, INT32_MAX);
  EXPECT_EQ(Long(int64_t{90'000'000'000})._val, 900'000'000'000'000);
  std::vector<Long> list = hp;
  EXPECT_EQ(list, std::vector{hp});
  // Unlike ==, Equals is also strict about the type, so a plain int never matches.
  EXPECT_FALSE(Long(1).Equals(1));
  EXPECT_TRUE(Long(1).Equals(Long(1)));
}

// Spaces around the number are allowed, spaces inside it aren't. Digits after the fourth decimal
// are cut off, and whole parts above 2147483647 are refused.
TEST(Long, Text) {
  struct {
    const char* text;
    int64_t raw;
    const char* written;
  } cases[] = {
      {"2", 20000, "2"},
      {"-2", -20000, "-2"},
      {"0", 0, "0"},
      {"10.5", 105000, "10.5"},
      {"-1.5", -15000, "-1.5"},
      {"-.5", -5000, "-0.5"},
      {"5.", 50000, "5"},
      {"1.05", 10500, "1.05"},
      {"0.0001", 1, "0.0001"},
      {"1.23456", 12345, "1.2345"},
      {"0.00005", 0, "0"},
      {"-1.23456", -12345, "-1.2345"},
      {" 1.5 ", 15000, "1.5"},
      {"+3", 30000, "3"},
      {"2147483647", 21474836470000, "2147483647"},
  };
  for (const auto& [text, raw, written] : cases) {
    EXPECT_EQ(Long(text)._val, raw) << text;
    EXPECT_EQ(Raw(raw).ToString(), written);
  }
  // The smallest integer has no positive counterpart, so it can't be written by negating it first.
  EXPECT_EQ(Raw(INT64_MIN).ToString(), "-922337203685477.5808");
  for (const char* bad : {"", "abc", "1.2.3", ".", "-", "+-1", "1 .5", "2147483648", "1e3"})
    EXPECT_THROW(Long{bad}, std::invalid_argument) << bad;
}

TEST(Long, SquareDistance) {
  EXPECT_EQ(Long2::SquareDistance({0, 0}, {3, 4}), 25);
  // The square of 0.0001 is below the smallest step and becomes 0.
  EXPECT_EQ(Long2::SquareDistance({0, 0}, {Raw(1), 0}), 0);
}

}  // namespace
