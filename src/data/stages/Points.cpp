/*
 * Reads a sum of points as a whole number where it can, and otherwise as a floating-point number
 * that is cut towards zero, so 12.9 gives 12.
 */
#include "data/stages/Points.h"

#include <stdexcept>

#include "foundation/numbers/NumberText.h"

int64_t ReadPoints(std::string_view text) {
  constexpr double Limit = 0x1p63;
  if (text.empty()) return 0;
  // Tried first because a double holds whole numbers exactly only up to 2^53, and larger sums
  // would be rounded.
  if (const auto whole = ReadNumber<int64_t>(text)) return *whole;
  const auto points = ReadNumber<double>(text);
  // 2^63 is the first value too large for int64_t, and casting it would be undefined.
  if (!points || std::abs(*points) >= Limit)
    throw std::invalid_argument("no sum of points: " + std::string(text));
  return static_cast<int64_t>(*points);
}
