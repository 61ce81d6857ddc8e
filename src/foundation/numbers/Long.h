/*
 * Keeps a number as a 64-bit integer scaled by 10000 and does its arithmetic on that integer.
 * Plain numbers are scaled on the way in and cut back on the way out; the mixed operators convert
 * the plain side first and then use the operators on two `Long`s. Sums and products wrap on
 * overflow instead of being undefined, and digits beyond the fourth are cut toward zero. `Long2`
 * pairs two such numbers.
 */
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/math/Math.h"

namespace engine {
class ClassInfo;
class Value;
}  // namespace engine

// What a `Long` mixes with in sums and comparisons.
template <class N>
concept PlainNumber = std::is_arithmetic_v<N> && !std::same_as<N, bool>;

// The number of every battle and card quantity: decimal fixed point with four fraction digits. It is computed
// in 64-bit integers alone, so that every device gets the same results.
class Long {
 public:
  static constexpr int64_t precision = 10000;
  int64_t _val = 0;  // the number × precision

  constexpr Long() = default;
  template <PlainNumber N>
  constexpr Long(N number) {
    // Whole numbers are scaled in 64 bits, exact up to about 922 trillion; fractions go through
    // float, a double included, and are held to the range of 32 bits.
    if constexpr (std::is_integral_v<N>)
      _val = _Multiply(static_cast<int64_t>(number), precision);
    else
      _val = _FromFloat(static_cast<float>(number));
  }
  // Decimal text; throws std::invalid_argument for anything else.
  explicit Long(std::string_view text);
  // Takes a value that is already scaled: FromRaw(15000) is 1.5, while Long(15000) is fifteen
  // thousand.
  static constexpr Long FromRaw(int64_t raw) {
    Long number;
    number._val = raw;
    return number;
  }

  static const engine::ClassInfo& Class();

  // Whole numbers are cut toward zero.
  template <PlainNumber N>
  constexpr operator N() const {
    // A float holds 24 significant bits, so beyond 1677.7216 (raw 16777216) the last fraction
    // digits may be rounded.
    if constexpr (std::is_integral_v<N>)
      return static_cast<N>(_val / precision);
    else
      return static_cast<float>(_val) / 10000.0f;
  }
  operator std::vector<Long>() const { return {*this}; }

  friend constexpr Long operator+(Long a, Long b) {
    // Added as unsigned, because signed overflow is undefined while unsigned sums wrap the same
    // way everywhere.
    return FromRaw(static_cast<int64_t>(static_cast<uint64_t>(a._val) + static_cast<uint64_t>(b._val)));
  }
  friend constexpr Long operator-(Long a, Long b) {
    return FromRaw(static_cast<int64_t>(static_cast<uint64_t>(a._val) - static_cast<uint64_t>(b._val)));
  }
  // Both sides carry the factor 10000, so one is divided out again: 1.5 × 2 is 15000 × 20000 /
  // 10000 = 30000, or 3. The product wraps before that division once the result passes about 922
  // trillion / 10000.
  friend constexpr Long operator*(Long a, Long b) { return FromRaw(_Multiply(a._val, b._val) / precision); }
  friend constexpr Long operator/(Long a, Long b) {
    // Scaled up first so that the quotient keeps its fraction: 1 / 3 is 100000000 / 30000 = 3333,
    // or 0.3333. Dividing by zero gives zero.
    int64_t product = _Multiply(a._val, precision);
    // The lowest number divided by -1 would end the program.
    if (static_cast<uint64_t>(b._val) + 1 <= 1) return b._val == 0 ? Long() : -FromRaw(product);
    return FromRaw(product / b._val);
  }
  constexpr Long operator-() const { return Long() - *this; }
  friend constexpr bool operator==(Long, Long) = default;
  friend constexpr auto operator<=>(Long, Long) = default;

  // `Long` converts from and to plain numbers, so without these exact matches a mixed expression
  // such as `a + 1` would be ambiguous.
  template <PlainNumber N>
  friend constexpr Long operator+(Long a, N b) {
    return a + Long(b);
  }
  template <PlainNumber N>
  friend constexpr Long operator+(N a, Long b) {
    return Long(a) + b;
  }
  template <PlainNumber N>
  friend constexpr Long operator-(Long a, N b) {
    return a - Long(b);
  }
  template <PlainNumber N>
  friend constexpr Long operator-(N a, Long b) {
    return Long(a) - b;
  }
  template <PlainNumber N>
  friend constexpr Long operator*(Long a, N b) {
    return a * Long(b);
  }
  template <PlainNumber N>
  friend constexpr Long operator*(N a, Long b) {
    return Long(a) * b;
  }
  template <PlainNumber N>
  friend constexpr Long operator/(Long a, N b) {
    return a / Long(b);
  }
  template <PlainNumber N>
  friend constexpr Long operator/(N a, Long b) {
    return Long(a) / b;
  }
  // C++20 also turns `1 == a` and `1 < a` around to these two, so none is needed with the plain
  // number first.
  template <PlainNumber N>
  friend constexpr bool operator==(Long a, N b) {
    return a == Long(b);
  }
  template <PlainNumber N>
  friend constexpr auto operator<=>(Long a, N b) {
    return a <=> Long(b);
  }

  constexpr Long& operator+=(Long b) { return *this = *this + b; }
  constexpr Long& operator-=(Long b) { return *this = *this - b; }
  constexpr Long& operator*=(Long b) { return *this = *this * b; }
  constexpr Long& operator/=(Long b) { return *this = *this / b; }
  constexpr Long& operator++() { return *this += 1; }
  constexpr Long& operator--() { return *this -= 1; }
  constexpr Long operator++(int) { return std::exchange(*this, *this + 1); }
  constexpr Long operator--(int) { return std::exchange(*this, *this - 1); }

  // Only another `Long` can be equal.
  bool Equals(const engine::Value& target) const;
  constexpr int32_t GetHashCode() const { return static_cast<int32_t>(_val ^ _val >> 32); }
  // The upper limit is tested first; with min above max, a value over max still becomes max.
  constexpr void ClampCurrentVal(int32_t min, int32_t max) {
    if (*this > max)
      *this = max;
    else if (*this < min)
      *this = min;
  }
  std::string ToString() const;

 private:
  static constexpr int64_t _Multiply(int64_t a, int64_t b) {
    return static_cast<int64_t>(static_cast<uint64_t>(a) * static_cast<uint64_t>(b));
  }
  static constexpr int64_t _FromFloat(float number) {
    // Out-of-range floats can't be cast to an integer, so they stop at the 32-bit limits:
    // 300000.0f becomes 214748.3647. NaN fails the comparison with itself and becomes 0.
    float raw = number * 10000.0f;
    if (raw >= 2147483648.0f) return INT32_MAX;
    if (raw <= -2147483648.0f) return INT32_MIN;
    return raw == raw ? static_cast<int32_t>(raw) : 0;
  }
};

template <>
struct std::hash<Long> {
  size_t operator()(Long number) const noexcept { return std::hash<int64_t>()(number._val); }
};

// A position on the bubble field.
struct Long2 {
  Long x, y;

  constexpr Long2() = default;
  constexpr Long2(Long x_, Long y_) : x(x_), y(y_) {}
  constexpr Long2(engine::Vector2 v) : x(v.x), y(v.y) {}

  static const engine::ClassInfo& Class();

  // No root is taken, so compare it with a squared radius. Each product is cut to four digits: a
  // difference of 0.0099 on one axis adds 99 × 99 / 10000 = 0.
  static constexpr Long SquareDistance(Long2 a, Long2 b) {
    return (a.x - b.x) * (a.x - b.x) + (a.y - b.y) * (a.y - b.y);
  }
  friend constexpr bool operator==(Long2, Long2) = default;
};
