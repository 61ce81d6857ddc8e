#pragma once

#include <memory>

#include "engine/math/Random.h"
#include "foundation/containers/MArray.h"

namespace CV {

// Objects that are made ahead, handed out and taken back.
template <class T>
class MObjectPool {
 public:
  // A derived class that makes its own objects fills the pool in its constructor instead.
  explicit MObjectPool(int32_t capacity, bool fillUpPoolInConstructor = false)
      : _freeList(capacity), _activeList(capacity) {
    if (fillUpPoolInConstructor) _FillUpPool();
  }
  virtual ~MObjectPool() = default;

  bool enableShuffle = false;  // hands out a random free object instead of the first
  bool autoResize = false;     // makes more when none is free
  float autoResizeFactor = 1;  // how many times as many there are then; always one more

  // Null when none is free.
  std::shared_ptr<T> AcquireObject() {
    if (_freeList.Length() == 0) {
      if (!autoResize) return nullptr;
      int32_t count = static_cast<int32_t>((autoResizeFactor - 1) * static_cast<float>(_activeList.Length()));
      _Make(count < 2 ? 1 : count);
    }
    int32_t index = enableShuffle ? engine::Random::Range(0, _freeList.Length()) : 0;
    std::shared_ptr<T> obj = _freeList[index];
    _activeList.Add(obj);
    _freeList.FastRemoveObjectAtIndex(index);
    return obj;
  }
  // Passes over what isn't handed out.
  void ReleaseObject(const std::shared_ptr<T>& obj) {
    int32_t index = _activeList.IndexOfObject(obj);
    if (index == MArray<std::shared_ptr<T>>::NOT_FOUND) return;
    std::shared_ptr<T> released = _activeList[index];
    _CleanUpObject(*released);
    _freeList.Add(released);
    _activeList.RemoveAt(index);
  }
  void ReleaseAllObjects() {
    while (_activeList.Length() > 0) ReleaseObject(_activeList.FirstObject());
  }
  virtual void CleanUp() {
    _freeList.Clear();
    _activeList.Clear();
  }
  virtual int32_t FreeCount() const { return _freeList.Length(); }

 protected:
  void _FillUpPool() { _Make(_freeList.Capacity()); }
  virtual std::shared_ptr<T> _CreateObject() { return std::make_shared<T>(); }
  virtual void _CleanUpObject(T&) {}

 private:
  void _Make(int32_t count) {
    for (; count > 0; --count) _freeList.Add(_CreateObject());
  }

  MArray<std::shared_ptr<T>> _freeList, _activeList;
};

}  // namespace CV
