/*
 * Converts text between UTF-8, UTF-16 and single characters, in both directions where the input is
 * valid. Broken input must not fail or vanish but give replacement characters, and every number,
 * even one beyond the last character, must have a category.
 */
#include <gtest/gtest.h>

#include "engine/text/Unicode.h"

using namespace engine;

namespace {

TEST(Unicode, ReadsAndWritesEveryLengthOfCharacter) {
  // One character each of one, two, three and four bytes; the last also needs two units in UTF-16.
  const std::string text = "aé泡🫧";
  EXPECT_EQ(Unicode::Decode(text), U"aé泡🫧");
  EXPECT_EQ(Unicode::Encode(U"aé泡🫧"), text);
  EXPECT_EQ(Unicode::Count(text), 4u);
  EXPECT_EQ(Unicode::ToUtf16(text), u"aé泡🫧");
  EXPECT_EQ(Unicode::FromUtf16(u"aé泡🫧"), text);
  // The last and first characters of each length in bytes, and the neighbours of the range kept
  // for surrogates.
  for (char32_t edge : {0x7f, 0x80, 0x7ff, 0x800, 0xd7ff, 0xe000, 0xffff, 0x10000, 0x10ffff})
    EXPECT_EQ(Unicode::Decode(Unicode::Encode({&edge, 1})), std::u32string(1, edge))
        << static_cast<uint32_t>(edge);
}

TEST(Unicode, ReplacesWhatIsNoCharacter) {
  struct {
    std::string bytes;
    std::u32string read;
  } cases[] = {
      {"\x80z", U"\ufffdz"},                              // a following byte alone
      {"\xe6\xb3", U"\ufffd\ufffd"},                      // cut off
      {"\xe6z\xb3", U"\ufffdz\ufffd"},                    // interrupted
      {"\xc0\xaf", U"\ufffd\ufffd"},                      // '/' written too long
      {"\xe0\x80\xaf", U"\ufffd\ufffd\ufffd"},            // longer still
      {"\xed\xa0\x80", U"\ufffd\ufffd\ufffd"},            // half of a pair
      {"\xf4\x90\x80\x80", U"\ufffd\ufffd\ufffd\ufffd"},  // beyond the last character
      {"\xff", U"\ufffd"},
  };
  // Each byte that can't be read gives its own replacement, so three bad bytes give three.
  for (const auto& c : cases) EXPECT_EQ(Unicode::Decode(c.bytes), c.read);
  EXPECT_EQ(Unicode::FromUtf16(u"a\xd83d"), "a\ufffd");
  EXPECT_EQ(Unicode::FromUtf16(u"\xdc00\xd83d!"), "\ufffd\ufffd!");
}

TEST(Unicode, KnowsCategories) {
  std::string categories;
  // The loop also visits the zero that ends the literal, which accounts for the last C.
  for (char32_t c : U"aア漢\u3099７。＋♪ \u3000\u0007\ue000🫧") categories += Unicode::Category(c);
  EXPECT_EQ(categories, "LLLMNPSSZZCCSC");
  EXPECT_EQ(Unicode::Category(0xd83d), 'C');
  EXPECT_EQ(Unicode::Category(0x10ffff), 'C');
  EXPECT_EQ(Unicode::Category(0x110000), 'C');
}

}  // namespace
