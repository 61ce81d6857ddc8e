#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/ClassInfo.h"
#include "foundation/system/Debug.h"

// What a pool hands out. Whoever has taken one gives it back by setting `isFree`; the pool does the rest.
class PoolItem {
 public:
  virtual ~PoolItem() = default;
  void Get() { isFree = false; }
  virtual void Destroy() {}

  bool isFree = false;

 protected:
  virtual void _Init() {}  // once, when the pool makes it
  void _InitFree() {
    isFree = true;
    _Init();
  }
};

// All objects of a pool can share an argument, such as their owner: `PoolObj<Character*>`.
template <class Arg = void>
class PoolObj : public PoolItem {
 public:
  void Init(Arg arg) {
    _arg = std::move(arg);
    _InitFree();
  }

 protected:
  Arg _arg{};
};

template <>
class PoolObj<void> : public PoolItem {
 public:
  void InitPool() { _InitFree(); }
};

class GPPoolObj : public PoolObj<> {
 public:
  void Init() { isFree = true; }
};

// Items in a ring: the search for a free one goes on from the last that was handed out, and when all are
// taken there are soon more. They never leave it.
template <class Item>
class PoolRing {
 public:
  int Count() const { return static_cast<int>(_items.size()); }

 protected:
  ~PoolRing() = default;

  template <class Make>
  Item& _Next(Make make) {
    int n = Count();
    for (int i = 0; i < n; ++i) {
      _counter = _counter + 1 < n ? _counter + 1 : 0;
      Item& item = _items[static_cast<size_t>(_counter)];
      if (item->isFree) return item;
    }
    make(static_cast<int>(static_cast<float>(n) * 1.4f) + 1);
    return _items[static_cast<size_t>(n)];
  }

  std::vector<Item> _items;
  int _counter = -1;
};

// The pools of plain objects. `Derived` makes the items.
template <class Derived, class T>
class ObjectPool : public PoolRing<std::unique_ptr<T>> {
 public:
  T& operator[](int index) const { return *this->_items[static_cast<size_t>(index)]; }
  T* GetItem() {
    T* item = this->_Next([this](int newSize) { Resize(newSize); }).get();
    item->isFree = false;
    return item;
  }
  void Resize(int newSize) {
    if (_made)
      GPErrorHandle::Warn(GPErrorHandle::GPItemPoolResized,
                          " for  " + engine::FullName(typeid(T)) +
                              "  may consider different poolsize for better performance, oldSize: " +
                              std::to_string(this->Count()));
    _made = true;
    this->_items.reserve(static_cast<size_t>(newSize));
    while (this->Count() < newSize) {
      this->_items.push_back(std::make_unique<T>());
      static_cast<Derived*>(this)->_InitItem(*this->_items.back());
    }
  }

 private:
  bool _made = false;
};

template <class T, class Arg = void>
class Pool : public ObjectPool<Pool<T, Arg>, T> {
 public:
  Pool(Arg arg, int poolSize) : _arg(std::move(arg)) { this->Resize(poolSize); }

  // Those that are free.
  std::vector<T*> GetUsedItems() const {
    std::vector<T*> found;
    for (const auto& item : this->_items)
      if (item->isFree) found.push_back(item.get());
    return found;
  }
  void Destroy() {
    for (const auto& item : this->_items) item->Destroy();
  }

 private:
  friend class ObjectPool<Pool, T>;
  void _InitItem(T& item) { item.Init(_arg); }
  Arg _arg;
};

template <class T>
class Pool<T, void> : public ObjectPool<Pool<T, void>, T> {
 public:
  explicit Pool(int poolSize) { this->Resize(poolSize); }
  void Destroy() {
    for (const auto& item : this->_items) item->Destroy();
  }

 private:
  friend class ObjectPool<Pool, T>;
  void _InitItem(T& item) { item.InitPool(); }
};

// Its items come as their constructor leaves them.
template <class T>
class GPPool : public ObjectPool<GPPool<T>, T> {
 public:
  explicit GPPool(int poolSize) { this->Resize(poolSize); }

 private:
  friend class ObjectPool<GPPool, T>;
  void _InitItem(T&) {}
};
