#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace services {

// One value as the game reads it: everything travels as a text, a flag as "0" or "1".
struct Field {
  Field(std::string value) : text(std::move(value)) {}
  Field(const char* value) : text(value) {}
  template <class Number>
    requires std::is_integral_v<Number> || std::is_enum_v<Number>
  Field(Number value) : text(std::to_string(static_cast<int64_t>(value))) {}

  std::string text;
};

// Record({1, "ルル", true}) is "1|ルル|1".
std::string Record(const std::vector<Field>& fields, char separator = '|');
template <class List>
std::string Join(const List& list, char separator) {
  return Record(std::vector<Field>(list.begin(), list.end()), separator);
}

std::vector<std::string> Split(std::string_view text, char separator);  // an empty text has no parts
int64_t ToNumber(std::string_view text);  // the number that the text begins with, else 0
std::vector<int64_t> ToNumbers(std::string_view text, char separator = ',');
std::string Replace(std::string text, const std::string& from, const std::string& to);
std::string DecimalText(int64_t units, int places);  // (1205, 2) is "12.05"; not for negative numbers
size_t Characters(std::string_view text);

}  // namespace services
