#include "ui/ShortcutExtensions.h"

std::string CV::ShortcutExtensions::ToThousandsSeparators(int64_t x) {
  std::string text = std::to_string(x);
  size_t first = x < 0;
  for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, ",");
  return text;
}
