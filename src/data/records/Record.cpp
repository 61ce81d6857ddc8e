/*
 * Walks through a separated text from front to back, cutting each field off the remaining view
 * without copying it.
 */
#include "data/records/Record.h"

#include <algorithm>

Record::Record(std::string_view text, char separator, int required)
    : _rest(text), _separator(separator), _more(!text.empty()) {
  if (required == 0) return;
  auto count = text.empty() ? 0 : 1 + std::count(text.begin(), text.end(), separator);
  if (count < required)
    throw std::invalid_argument(std::to_string(count) + " fields instead of " + std::to_string(required));
}

std::string_view Record::Next() {
  auto end = std::find(_rest.begin(), _rest.end(), _separator);
  std::string_view field(_rest.begin(), end);
  // A separator promises another field, even an empty one: "a|" gives "a", then "", and only then
  // is there no more.
  _more = end != _rest.end();
  _rest.remove_prefix(field.size() + _more);
  return field;
}

Record& Record::Skip(int count) {
  while (count-- > 0) Next();
  return *this;
}
