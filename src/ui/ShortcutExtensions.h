#pragma once

#include <cstdint>
#include <string>

namespace CV {

struct ShortcutExtensions {
  // 1234567 as "1,234,567".
  static std::string ToThousandsSeparators(int64_t x);
};

}  // namespace CV
