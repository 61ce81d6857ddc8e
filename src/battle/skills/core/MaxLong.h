#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

namespace GP {

// The largest of the values that owners have added under their keys; the default while there is none.
class MaxLong {
 public:
  explicit MaxLong(Long defaultVal) : _defaultVal(defaultVal) {}

  void Add(Long val, engine::Identity key) { _entries.push_back({val, key}); }
  void Remove(engine::Identity key) {
    std::erase_if(_entries, [key](const Entry& entry) { return entry.key == key; });
  }

  Long GetVal() const {
    Long largest = _entries.empty() ? _defaultVal : Long(INT32_MIN);
    for (const Entry& entry : _entries) largest = std::max(largest, entry.val);
    return largest;
  }
  operator Long() const { return GetVal(); }
  std::string ToString() const { return GetVal().ToString(); }

 private:
  struct Entry {
    Long val;
    engine::Identity key;
  };

  Long _defaultVal;
  std::vector<Entry> _entries;
};

}  // namespace GP
