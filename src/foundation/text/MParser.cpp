/*
 * Reads numbers, flags, lists and key-value lines from text. The list forms split the text and
 * give each piece to the reader for single values, so pieces follow the same rules, and one
 * unreadable number or flag makes the whole list throw. Failures of the readers here go through
 * `_Fail`, except in `ToLong`.
 */
#include "foundation/text/MParser.h"

#include <algorithm>

namespace {

// Calls `take` with each piece; an empty text has none.
template <class Take>
void Split(std::string_view str, char separator, Take take) {
  // Without this, the last call below would hand over one empty piece.
  if (str.empty()) return;
  // Pieces are short: looking at each character beats a search that first has to be prepared.
  const char *start = str.data(), *end = start + str.size();
  // Neighbouring separators give an empty piece: "1,,3" has three, which `ToIntArray` reads as 1,
  // 0, 3.
  for (const char* at; (at = std::find(start, end, separator)) != end; start = at + 1) take({start, at});
  // What follows the last separator, which is empty when the text ends with one.
  take({start, end});
}

template <class T, class Read>
std::vector<T> ReadList(std::string_view str, char separator, std::vector<T> defaultValue, Read read) {
  if (str.empty()) return defaultValue;
  std::vector<T> list;
  // One piece more than there are separators, so the list is allocated once.
  list.reserve(static_cast<size_t>(std::count(str.begin(), str.end(), separator)) + 1);
  Split(str, separator, [&](std::string_view piece) { list.push_back(read(piece)); });
  return list;
}

// `lower` must already be in lower case. Only ASCII capitals are folded: 'T' is 84, and 84 + 32 is
// 't'. Texts of different lengths are never equal.
bool EqualsIgnoringCase(std::string_view text, std::string_view lower) {
  return std::equal(text.begin(), text.end(), lower.begin(), lower.end(),
                    [](char a, char b) { return a == b || (a >= 'A' && a <= 'Z' && a + 32 == b); });
}

}  // namespace

void MParser::_Fail(std::string_view str, std::string_view reader) {
  // Quotes the whole text and names the reader, so that the message shows which value was bad.
  throw std::invalid_argument("Unable parse [" + std::string(str) + "] " + std::string(reader));
}

uint32_t MParser::ToUInt(std::string_view str, uint32_t defaultValue) {
  if (str.empty()) return defaultValue;
  if (std::optional<uint32_t> number = ReadNumber<uint32_t>(str)) return *number;
  // `_Fail` is declared [[noreturn]], so no return has to follow it.
  _Fail(str, "toUInt");
}

int32_t MParser::ToInt(std::string_view str, int32_t defaultValue) {
  if (str.empty()) return defaultValue;
  if (std::optional<int32_t> number = ReadNumber<int32_t>(str)) return *number;
  _Fail(str, "toInt");
}

Long MParser::ToLong(std::string_view str, Long defaultValue) {
  // Text that isn't empty goes to the constructor of `Long`, which decides what it accepts.
  return str.empty() ? defaultValue : Long(str);
}

float MParser::ToFloat(std::string_view str, float defaultValue) {
  if (str.empty()) return defaultValue;
  if (std::optional<float> number = ReadNumber<float>(str)) return *number;
  _Fail(str, "toFloat");
}

bool MParser::ToBool(std::string_view str, bool defaultValue) {
  if (str.empty()) return defaultValue;
  // The short forms are compared before trimming and by exact case, the words after it and in any
  // case: " TRUE " is true, but " 1" and "y" throw.
  if (str == "1" || str == "Y") return true;
  if (str == "0" || str == "N") return false;
  std::string_view word = TrimSpace(str);
  if (EqualsIgnoringCase(word, "true")) return true;
  if (EqualsIgnoringCase(word, "false")) return false;
  _Fail(str, "toBool");
}

std::vector<std::string> MParser::ToStringArray(std::string_view str, char separator,
                                                std::vector<std::string> defaultValue) {
  // Each piece is copied, so the result doesn't depend on the life of `str`.
  return ReadList(str, separator, std::move(defaultValue),
                  [](std::string_view piece) { return std::string(piece); });
}

std::vector<uint32_t> MParser::ToUIntArray(std::string_view str, char separator,
                                           std::vector<uint32_t> defaultValue) {
  return ReadList(str, separator, std::move(defaultValue),
                  [](std::string_view piece) { return ToUInt(piece); });
}

std::vector<int32_t> MParser::ToIntArray(std::string_view str, char separator) {
  // Takes no default: an empty text gives an empty list.
  return ReadList(str, separator, std::vector<int32_t>(),
                  [](std::string_view piece) { return ToInt(piece); });
}

std::vector<Long> MParser::ToLongArray(std::string_view str, char separator) {
  return ReadList(str, separator, std::vector<Long>(), [](std::string_view piece) { return ToLong(piece); });
}

std::vector<float> MParser::ToFloatArray(std::string_view str, char separator,
                                         std::vector<float> defaultValue) {
  return ReadList(str, separator, std::move(defaultValue),
                  [](std::string_view piece) { return ToFloat(piece); });
}

std::vector<bool> MParser::ToBoolArray(std::string_view str, char separator, std::vector<bool> defaultValue) {
  return ReadList(str, separator, std::move(defaultValue),
                  [](std::string_view piece) { return ToBool(piece); });
}

CV::MHashtable<std::string> MParser::ToHashtable(std::string_view str) {
  CV::MHashtable<std::string> table;
  Split(str, '\n', [&](std::string_view line) {
    std::vector<std::string> pieces = ToStringArray(line, ':');
    // A line without a colon is skipped, and "key:" gives an empty value. Only the first two
    // pieces count: "a: b:c" stores "b" under "a".
    if (pieces.size() > 1) table.Item(TrimSpace(pieces[0]), std::string(TrimSpace(pieces[1])));
  });
  return table;
}
