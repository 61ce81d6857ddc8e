/*
 * Keeps a list in a vector whose size is the capacity, while a separate count tells how many items
 * at its front are live. Adding fills the next slot and doubles the vector when it is full;
 * removing and clearing put empty values back into the slots they free. Searches, sorting and
 * loops run from begin() to end(), which stops at the count and not at the end of the vector.
 * Helpers for plain number arrays stand beside it.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "foundation/numbers/Long.h"

namespace CV {

// A growable array that keeps its storage when it is cleared.
template <class T>
class MArray {
 public:
  using value_type = T;
  using const_iterator = typename std::vector<T>::const_iterator;
  static constexpr int32_t NOT_FOUND = -1;

  MArray() : MArray(2) {}
  // At least one slot, since Add grows by doubling and twice nothing would stay nothing.
  explicit MArray(int32_t capacity) : _arr(static_cast<size_t>(std::max(capacity, 1))) {}

  // Taken by value, so an item of this same array can be added even when resizing moves the
  // storage.
  void Add(T obj) {
    if (_len == Capacity()) _arr.resize(_arr.size() * 2);
    _arr[static_cast<size_t>(_len++)] = std::move(obj);
  }
  void AddObject(T obj) { Add(std::move(obj)); }
  // Of equal objects the first goes. A missing one gives NOT_FOUND, which RemoveAt passes over.
  void Remove(const T& obj) { RemoveAt(IndexOfObject(obj)); }
  void RemoveObject(const T& obj) { Remove(obj); }
  void RemoveAt(int32_t index) {
    if (index < 0 || index >= _len) return;
    std::move(begin() + index + 1, end(), begin() + index);
    // Emptied so that the slot doesn't hold on to what the item owned, such as the object of a
    // shared pointer.
    _arr[static_cast<size_t>(--_len)] = T();
  }
  void RemoveObjectAtIndex(int32_t index) { RemoveAt(index); }
  // The last item takes its place.
  void FastRemoveObjectAtIndex(int32_t index) {
    if (index < 0 || index >= _len) return;
    // Removing index 1 of A B C D leaves A D C. If the index is the last one, nothing has to move.
    T last = std::exchange(_arr[static_cast<size_t>(--_len)], T());
    if (index < _len) Item(index) = std::move(last);
  }
  void SwapObjects(const T& objA, const T& objB) {
    SwapObjectsAtIndices(IndexOfObject(objA), IndexOfObject(objB));
  }
  void SwapObjectsAtIndices(int32_t a, int32_t b) {
    if (a >= 0 && b >= 0) std::swap(Item(a), Item(b));
  }

  int32_t IndexOfObject(const T& obj) const {
    auto found = std::find(begin(), end(), obj);
    return found == end() ? NOT_FOUND : static_cast<int32_t>(found - begin());
  }
  bool ContainObject(const T& obj) const { return IndexOfObject(obj) != NOT_FOUND; }
  T& Item(int32_t i) { return _arr[static_cast<size_t>(i)]; }
  const T& Item(int32_t i) const { return _arr[static_cast<size_t>(i)]; }
  T& operator[](int32_t i) { return Item(i); }
  const T& operator[](int32_t i) const { return Item(i); }
  int32_t Length() const { return _len; }
  int32_t Count() const { return _len; }
  int32_t Capacity() const { return static_cast<int32_t>(_arr.size()); }
  // The empty value without one.
  T FirstObject() const { return _len ? Item(0) : T(); }
  T LastObject() const { return _len ? Item(_len - 1) : T(); }

  void Clear() {
    // Must come before the count is reset, because end() depends on it.
    std::fill(begin(), end(), T());
    _len = 0;
  }
  template <class Less = std::less<>>
  void Sort(Less less = {}) {
    std::sort(begin(), end(), less);
  }

  auto begin() { return _arr.begin(); }
  auto end() { return _arr.begin() + _len; }
  auto begin() const { return _arr.begin(); }
  auto end() const { return _arr.begin() + _len; }

 private:
  std::vector<T> _arr;  // behind the live items: empty values
  int32_t _len = 0;
};

template <class T>
struct Arrays {
  static inline const std::vector<T> Empty;
};

struct IntArray {
  static void Add(std::span<int32_t> a, std::span<const int32_t> b);
  static void Subtract(std::span<int32_t> a, std::span<const int32_t> b);
  static std::string JoinToString(std::span<const int32_t> a, std::string_view separator);
};

struct LongArray {
  static void Add(std::span<Long> a, std::span<const Long> b);
  static void Subtract(std::span<Long> a, std::span<const Long> b);
};

struct ArrayExtensions {
  static std::string JoinToString(std::span<const uint32_t> a, std::string_view separator);
};

}  // namespace CV
