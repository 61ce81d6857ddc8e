/*
 * Cuts a text into fields one at a time, returning views into the caller's text, which must
 * outlive them.
 */
#include "data/Record.h"

#include <algorithm>

Record::Record(std::string_view text, char separator, int required)
    : _rest(text), _separator(separator), _more(!text.empty()) {
  if (required == 0) return;
  // With a comma as separator, "a,b," counts as three fields, the last one empty.
  auto count = text.empty() ? 0 : 1 + std::count(text.begin(), text.end(), separator);
  if (count < required)
    throw std::invalid_argument(std::to_string(count) + " fields instead of " + std::to_string(required));
}

std::string_view Record::Next() {
  size_t end = _rest.find(_separator);
  std::string_view field = _rest.substr(0, end);
  _more = end != std::string_view::npos;
  _rest.remove_prefix(_more ? end + 1 : _rest.size());
  return field;
}

Record& Record::Skip(int count) {
  while (count-- > 0) Next();
  return *this;
}
