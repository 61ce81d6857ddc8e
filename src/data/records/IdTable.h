#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/platform/Log.h"

// Records by their id, in the order in which they were added.
template <class T>
class IdTable {
 public:
  // An id that is taken keeps its record, and the log tells.
  void Add(int32_t id, std::shared_ptr<T> record) {
    if (_byId.emplace(id, record).second)
      _list.push_back(std::move(record));
    else
      engine::Log::Error("a second record with the id " + std::to_string(id));
  }
  std::shared_ptr<T> Find(int32_t id) const {  // null without one
    auto found = _byId.find(id);
    return found == _byId.end() ? nullptr : found->second;
  }
  const std::vector<std::shared_ptr<T>>& List() const { return _list; }
  void Clear() { *this = {}; }

 private:
  std::unordered_map<int32_t, std::shared_ptr<T>> _byId;
  std::vector<std::shared_ptr<T>> _list;
};
