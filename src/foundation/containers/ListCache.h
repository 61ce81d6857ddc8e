#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/objects/Global.h"

// Room for arrays that are needed for a moment in every frame, without allocating it anew. Nobody may keep
// one while it calls what could ask for the same.

// One array for each length up to a limit; longer ones are new each time.
template <class T>
class TmpArrayCache {
 public:
  using Array = std::shared_ptr<std::vector<T>>;

  // It holds what its last user left in it.
  static Array GetNotResetedArray(size_t length) {
    if (length >= _cache->size()) return std::make_shared<std::vector<T>>(length);
    Array& array = (*_cache)[length];
    if (!array) array = std::make_shared<std::vector<T>>(length);
    return array;
  }
  static void IncreaseMaxCacheSizeTo(size_t num) {
    if (num >= _cache->size()) _cache->resize(num + 1);
  }

 private:
  struct Cache : std::vector<Array> {
    Cache() : std::vector<Array>(9) {}
  };
  static inline engine::Global<Cache> _cache;
};

// One list, empty at each call.
template <class T, int Number = 1>
struct TmpListCache {
  static std::vector<T>& Get() {
    _cache->clear();
    return *_cache;
  }

 private:
  static inline engine::Global<std::vector<T>> _cache;
};
// Another one for a caller of someone who uses the first.
template <class T>
using TmpListCache2 = TmpListCache<T, 2>;

namespace Common {

// Lists that are lent and given back, up to twenty of a type.
template <class T>
struct ListCache {
  static std::vector<T> Get(size_t targetCapacity = 0) {
    std::vector<T> list;
    if (_listPool->empty()) {
      list.reserve(targetCapacity);
    } else {
      list = std::move(_listPool->back());
      _listPool->pop_back();
    }
    return list;
  }
  static void Return(std::vector<T>&& list) {
    list.clear();
    if (_listPool->size() < 20) _listPool->push_back(std::move(list));
  }

 private:
  static inline engine::Global<std::vector<std::vector<T>>> _listPool;
};

}  // namespace Common
