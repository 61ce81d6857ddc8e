#pragma once

#include <charconv>
#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Numbers as text, with "." as the decimal point whatever the device's language.

inline std::string_view TrimSpace(std::string_view text) {
  auto isSpace = [](char c) { return c == ' ' || (c >= '\t' && c <= '\r'); };
  while (!text.empty() && isSpace(text.front())) text.remove_prefix(1);
  while (!text.empty() && isSpace(text.back())) text.remove_suffix(1);
  return text;
}

// The number that the whole text gives; white space around it and one sign are allowed. None for anything
// else and for what the type can't hold.
template <class N>
std::optional<N> ReadNumber(std::string_view text) {
  text = TrimSpace(text);
  if (text.starts_with('+')) {
    text.remove_prefix(1);
    if (text.starts_with('-')) return std::nullopt;
  }
  const char* end = text.data() + text.size();
  N number{};
  if constexpr (std::is_floating_point_v<N>) {
    size_t first = text.starts_with('-');
    if (first == text.size() || (text[first] != '.' && (text[first] < '0' || text[first] > '9')))
      return std::nullopt;  // "inf" and "nan"
    auto [stop, error] = std::from_chars(text.data(), end, number);
    if (stop != end || error == std::errc::invalid_argument) return std::nullopt;
    if (error == std::errc::result_out_of_range) {
      double wide = 0;
      std::from_chars(text.data(), end, wide);
      if (std::fabs(wide) >= 1) return std::nullopt;
      number = static_cast<N>(wide);  // too small is no error
    }
  } else {
    auto [stop, error] = std::from_chars(text.data(), end, number);
    if (stop != end || error != std::errc()) {
      if (std::is_unsigned_v<N> && text.size() > 1 &&
          text.find_first_not_of('0', 1) == std::string_view::npos && text[0] == '-')
        return N{};  // "-0"
      return std::nullopt;
    }
  }
  return number;
}

// Up to seven significant digits.
inline std::string FloatText(float number) {
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, number, std::chars_format::general, 7).ptr};
}

// With zeros in front up to this many digits.
inline std::string ZeroPadded(int64_t number, size_t digits) {
  std::string text = std::to_string(number);
  size_t first = number < 0;
  if (text.size() - first < digits) text.insert(first, digits + first - text.size(), '0');
  return text;
}
