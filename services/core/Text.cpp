/*
 * Converts between values and the separated texts that requests, tables and settings are made of.
 * Bad input gives 0 or an empty list rather than an error, so callers that care have to check for
 * themselves.
 */
#include "core/Text.h"

#include <algorithm>
#include <charconv>

namespace services {

std::string Record(const std::vector<Field>& fields, char separator) {
  std::string record;
  for (const Field& field : fields) {
    if (&field != fields.data()) record += separator;
    record += field.text;
  }
  return record;
}

// Empty parts are kept: "1,500," has three, the last one empty. When no separator is left, `end`
// becomes `npos`, which takes the rest of the text and ends the loop.
std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  if (text.empty()) return parts;
  for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
    end = text.find(separator, start);
    parts.emplace_back(text.substr(start, end - start));
  }
  return parts;
}

// Spaces or a plus sign in front give 0, as does a number too large for 64 bits; "12ab" gives 12.
int64_t ToNumber(std::string_view text) {
  int64_t number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

std::vector<int64_t> ToNumbers(std::string_view text, char separator) {
  std::vector<int64_t> numbers;
  for (const std::string& part : Split(text, separator)) numbers.push_back(ToNumber(part));
  return numbers;
}

// The search goes on behind the inserted text, so a `to` that contains `from` can't loop forever.
// `from` mustn't be empty.
std::string Replace(std::string text, const std::string& from, const std::string& to) {
  for (size_t at = text.find(from); at != text.npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
  return text;
}

std::string DecimalText(int64_t units, int places) {
  std::string text = std::to_string(units);
  // Makes room for a digit before the point: (5, 2) becomes "005" and then "0.05".
  if (std::ssize(text) <= places) text.insert(0, places + 1 - text.size(), '0');
  return text.insert(text.size() - places, ".");
}

// Counts the bytes that begin a UTF-8 character by leaving out those of the form 10xxxxxx, so "ルル"
// with its six bytes has 2.
size_t Characters(std::string_view text) {
  return std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xc0) != 0x80; });
}

}  // namespace services
