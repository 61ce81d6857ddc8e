/*
 * Looks up named texts by going through them in order, which keeps that order for those who list
 * them.
 */
#include "core/Fields.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

namespace services {

bool Fields::Has(std::string_view name) const {
  return std::any_of(begin(), end(), [&](const auto& field) { return field.first == name; });
}

double Fields::Decimal(std::string_view name) const {
  // A text that doesn't begin with a number gives 0; what follows a number is ignored.
  return std::strtod(Text(name).c_str(), nullptr);
}

size_t Fields::_Index(std::string_view name) const {
  // `Add` doesn't look for duplicates, so of two fields with one name only the first can be read
  // or set.
  for (size_t i = 0; i < _fields.size(); ++i) {
    if (_fields[i].first == name) return i;
  }
  throw std::logic_error("no field \"" + std::string(name) + "\"");
}

}  // namespace services
