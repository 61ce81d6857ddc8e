#include "foundation/numbers/Long.h"

#include <stdexcept>

#include "engine/objects/ClassInfo.h"
#include "engine/objects/Value.h"
#include "foundation/numbers/NumberText.h"

DESCRIBE(Long, engine::NoBase, {"_val", &Long::_val})
DESCRIBE(Long2, engine::NoBase, {"x", &Long2::x}, {"y", &Long2::y})

Long::Long(std::string_view text) {
  if (std::optional<int32_t> whole = ReadNumber<int32_t>(text)) {
    _val = *whole * precision;
    return;
  }
  // Without its point the text is a whole number, which then loses a digit for each one behind the point.
  std::string digits(TrimSpace(text));
  size_t point = digits.find('.');
  if (point != std::string::npos) digits.erase(point, 1);
  std::optional<int32_t> number = ReadNumber<int32_t>(digits);
  if (!number) throw std::invalid_argument("Unable parse [" + std::string(text) + "] toLong");
  _val = *number * precision;
  for (size_t i = point; i < digits.size() && _val != 0; ++i) _val /= 10;
}

bool Long::Equals(const engine::Value& target) const {
  const Long* other = target.Get<Long>();
  return other && *other == *this;
}

std::string Long::ToString() const {
  // Room for the sign, 15 digits, the point and the fraction.
  char text[24];
  char* end = text;
  uint64_t raw = static_cast<uint64_t>(_val);
  if (_val < 0) {
    *end++ = '-';
    raw = -raw;
  }
  end = std::to_chars(end, text + sizeof text, raw / precision).ptr;
  if (uint64_t fraction = raw % precision) {
    *end++ = '.';
    for (uint64_t digit = precision / 10; fraction; digit /= 10) {
      *end++ = static_cast<char>('0' + fraction / digit);
      fraction %= digit;
    }
  }
  return {text, end};
}
