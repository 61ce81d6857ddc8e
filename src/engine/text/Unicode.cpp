/*
 * Converts between UTF-8, single characters and UTF-16, and looks up categories. Reading UTF-8
 * goes through Next and writing it through Append, which keep the same limits: halves of pairs and
 * values above U+10FFFF become U+FFFD. Loops over Next end even on broken text, because each call
 * moves on by at least one byte.
 */
#include "engine/text/Unicode.h"

#include <algorithm>
#include <iterator>

namespace engine::Unicode {

namespace {

constexpr char32_t Unreadable = 0xfffd;
constexpr char32_t Last = 0x10ffff;

bool IsHalfOfPair(char32_t c) {
  return c >= 0xd800 && c < 0xe000;
}

// Where a run of characters of one category begins, times 8, plus the category's place in `Categories`.
constexpr char Categories[] = "LMNPSZC";
constexpr uint32_t Runs[] = {
#include "engine/text/UnicodeCategories.inc"
};

}  // namespace

char32_t Next(std::string_view text, size_t& position) {
  auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  unsigned char first = byte(position++);
  if (first < 0x80) return first;
  size_t following = first >= 0xf0 ? 3 : first >= 0xe0 ? 2 : 1;
  // Below 0xc2 are stray following bytes and the starts of needlessly long forms; the last check
  // keeps the loop within the text.
  if (first < 0xc2 || first > 0xf4 || text.size() - position < following) return Unreadable;
  char32_t character = first & (0x3fU >> following);
  for (size_t i = 0; i < following; ++i) {
    // `position` has passed only the first byte, so the next call reads the rest anew and a good
    // character after a broken start isn't lost.
    if ((byte(position + i) & 0xc0) != 0x80) return Unreadable;
    character = character << 6 | (byte(position + i) & 0x3f);
  }
  constexpr char32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
  if (character < Smallest[following] || character > Last || IsHalfOfPair(character)) return Unreadable;
  position += following;
  return character;
}

size_t Count(std::string_view text) {
  size_t count = 0;
  for (size_t position = 0; position < text.size(); ++count) Next(text, position);
  return count;
}

std::u32string Decode(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  for (size_t position = 0; position < text.size();) characters += Next(text, position);
  return characters;
}

void Append(std::string& text, char32_t character) {
  if (character > Last || IsHalfOfPair(character)) character = Unreadable;
  if (character < 0x80) {
    text += static_cast<char>(character);
    return;
  }
  int following = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
  // The shift leaves the length bits in the low byte, 0xc0, 0xe0 or 0xf0: U+20AC has two following
  // bytes and becomes e2 82 ac.
  text += static_cast<char>(0xff00 >> (following + 1) | character >> 6 * following);
  while (following-- > 0) text += static_cast<char>(0x80 | (character >> 6 * following & 0x3f));
}

std::string Encode(std::u32string_view characters) {
  std::string text;
  for (char32_t character : characters) Append(text, character);
  return text;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (size_t position = 0; position < text.size();) {
    char32_t character = Next(text, position);
    if (character >= 0x10000) {
      // 0xd7c0 is 0xd800 less 0x10000 >> 10: U+1F600 gives 0xd83d, then 0xde00.
      units += static_cast<char16_t>(0xd7c0 + (character >> 10));
      character = 0xdc00 | (character & 0x3ff);
    }
    units += static_cast<char16_t>(character);
  }
  return units;
}

std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t character = units[i];
    bool isPair = (character & 0xfc00) == 0xd800 && i + 1 < units.size() && (units[i + 1] & 0xfc00) == 0xdc00;
    if (isPair) character = 0x10000 + ((character & 0x3ff) << 10 | (units[++i] & 0x3ff));
    Append(text, character);
  }
  return text;
}

char Category(char32_t character) {
  if (character > Last) return 'C';
  // With 7 in the low bits, a run that begins right at the character counts as begun, whatever its
  // category. `Runs` must be sorted and start at character 0, or `prev` could step out of it.
  auto after = std::upper_bound(std::begin(Runs), std::end(Runs), static_cast<uint32_t>(character << 3 | 7));
  return Categories[*std::prev(after) & 7];
}

}  // namespace engine::Unicode
