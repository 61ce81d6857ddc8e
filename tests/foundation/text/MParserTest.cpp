/*
 * Fixes the rules by which MParser turns text into numbers, flags, enum values, lists and tables.
 * Empty text gives the default, while text that cannot be read throws std::invalid_argument with
 * the text quoted. Enums are stricter, as empty text throws there too. The overloads that take a
 * record and an index give the default when the record is too short.
 */
#include <gmock/gmock.h>

#include "foundation/text/MParser.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Has a negative value, gaps and an alias; Quince follows Prune, which equals Plum, and so is
// 1001.
NAMED_ENUM(Fruit, None = -1, Apple, Pear = 3, Plum = 1000, Prune = Plum, Quince);

// Gives the message of the error, or "none" if nothing was thrown. Exceptions of other types pass
// through and fail the test.
template <class Read>
std::string ErrorOf(Read read) {
  try {
    read();
  } catch (const std::invalid_argument& error) {
    return error.what();
  }
  return "none";
}

TEST(MParser, SingleValues) {
  EXPECT_EQ(MParser::ToInt("", 7), 7);
  EXPECT_EQ(MParser::ToInt(" 42 "), 42);
  EXPECT_EQ(MParser::ToInt("+5"), 5);
  EXPECT_EQ(MParser::ToUInt("4294967295"), 4294967295u);
  // The fraction is kept, not cut to 1.
  EXPECT_EQ(MParser::ToLong("1.5"), 1.5f);
  EXPECT_EQ(MParser::ToFloat(" -1.25e2 "), -125);
  // Too small a number becomes 0, but too large a one, such as 1e99 below, is an error.
  EXPECT_EQ(MParser::ToFloat("1e-60"), 0);
  EXPECT_TRUE(MParser::ToBool("Y"));
  EXPECT_TRUE(MParser::ToBool(" TRUE "));
  EXPECT_FALSE(MParser::ToBool("0", true));
  EXPECT_EQ(MParser::ToEnum<Fruit>(" Pear "), Fruit::Pear);
  EXPECT_EQ(MParser::ToEnum<Fruit>("1000"), Fruit::Plum);
  EXPECT_EQ(EnumName(Fruit::Pear), "Pear");
  // Two names share 1000, and the first one declared is given back. A value without a name prints
  // as its number.
  EXPECT_EQ(EnumName(Fruit::Prune), "Plum");
  EXPECT_EQ(EnumName(Fruit(7)), "7");
  for (auto [name, fruit] : {std::pair("None", Fruit::None),
                             {"Apple", Fruit::Apple},
                             {"Plum", Fruit::Plum},
                             {"Prune", Fruit::Plum},
                             {"Quince", Fruit::Quince}})
    EXPECT_EQ(MParser::ToEnum<Fruit>(name), fruit) << name;
}

TEST(MParser, UnreadableTextIsAnErrorThatQuotesIt) {
  EXPECT_EQ(ErrorOf([] { MParser::ToInt("4.2"); }), "Unable parse [4.2] toInt");
  // One more than the largest int32_t: overflow is an error and does not wrap.
  EXPECT_EQ(ErrorOf([] { MParser::ToInt("2147483648"); }), "Unable parse [2147483648] toInt");
  EXPECT_EQ(ErrorOf([] { MParser::ToUInt("-1"); }), "Unable parse [-1] toUInt");
  EXPECT_EQ(ErrorOf([] { MParser::ToBool("n"); }), "Unable parse [n] toBool");
  EXPECT_EQ(ErrorOf([] { MParser::ToIntArray("1,x", ','); }), "Unable parse [x] toInt");
  for (const char* bad : {"nan", "-inf", "1e99", "1,5", "0x10", ".", "1 2"})
    EXPECT_EQ(ErrorOf([&] { MParser::ToFloat(bad); }), "Unable parse [" + std::string(bad) + "] toFloat");
  EXPECT_NE(ErrorOf([] { MParser::ToEnum<Fruit>("pear"); }), "none");
  EXPECT_NE(ErrorOf([] { MParser::ToEnum<Fruit>(""); }), "none");
}

TEST(MParser, Lists) {
  // An empty entry takes the element's default, 0 here, and a trailing separator adds one more
  // empty entry.
  EXPECT_THAT(MParser::ToIntArray("1,,3", ','), ElementsAre(1, 0, 3));
  EXPECT_THAT(MParser::ToStringArray("a|b|", '|'), ElementsAre("a", "b", ""));
  EXPECT_THAT(MParser::ToBoolArray("1,,N", ','), ElementsAre(true, false, false));
  EXPECT_THAT(MParser::ToFloatArray("", ',', {2}), ElementsAre(2));
}

TEST(MParser, FieldsOfRecords) {
  std::vector<std::string> record{"5", "", "Pear"};
  EXPECT_EQ(MParser::ToInt(record, 0), 5);
  EXPECT_EQ(MParser::ToInt(record, 5, 9), 9);
  EXPECT_THAT(MParser::ToIntArray(record, 5, ',', {1}), ElementsAre(1));
  // Field 1 exists but is empty, which gives an empty list; the default list serves only for a
  // missing field.
  EXPECT_THAT(MParser::ToIntArray(record, 1, ',', {1}), IsEmpty());
  EXPECT_EQ(MParser::ToEnum(record, 2, Fruit::Apple), Fruit::Pear);
  EXPECT_EQ(MParser::ToEnum(record, 4, Fruit::Plum), Fruit::Plum);
}

TEST(MParser, Hashtable) {
  // Splits lines at colons and trims both parts. The second "a" replaces the first, "12:30" loses
  // what follows its colon, and the line without a colon is skipped, which leaves three entries.
  auto table = MParser::ToHashtable("a: 1\r\nb :2\ntime: 12:30\nnothing\na:3\n");
  EXPECT_EQ(table.Count(), 3);
  EXPECT_EQ(table.Item("a"), "3");
  EXPECT_EQ(table.Item("b"), "2");
  EXPECT_EQ(table.Item("time"), "12");
}

}  // namespace
