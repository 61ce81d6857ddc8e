/*
 * Two containers of keyed changes over a base value. `ManagedFloat` combines its entries into a
 * number, while `ManagedData` picks one entry and hands it out whole. Both report keys through the
 * actions of `RecordedComp` and fall back to the base when no entry is left.
 */
#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "battle/skills/core/RecordedComp.h"

// A float with keyed modifiers. A key has one sum, one product, and one absolute value for each priority.
class ManagedFloat : public RecordedComp {
 public:
  ManagedFloat(KeyAction addAction, KeyAction removeAction, float oriValue, bool isAddThenMul)
      : RecordedComp(std::move(addAction), std::move(removeAction)),
        _oriValue(oriValue),
        _isAddThenMul(isAddThenMul) {}

  void Add(float addVal, engine::Identity key);
  void Multiply(float multiplier, engine::Identity key);
  void SetAbs(float val, int32_t priority, engine::Identity key);
  void Remove(engine::Identity key) override;
  void Reset() override;
  void ReInit(float oriValue);

  operator float() const;
  std::string ToString() const;

 private:
  struct Entry {
    engine::Identity key;
    // Stays 0 in sums and products; only absolute values use it.
    int32_t priority;
    float val;
  };
  static Entry* _Find(std::vector<Entry>& entries, engine::Identity key, int32_t priority = 0);

  float _oriValue;
  bool _isAddThenMul;
  std::vector<Entry> _addVals, _mulVals, _absVals;
};

// Any value: the one of the highest priority holds, and among equals the latest.
template <class T, class Priority>
class ManagedData : public RecordedComp {
 public:
  ManagedData(KeyAction addAction, KeyAction removeAction, T oriVal_)
      : RecordedComp(std::move(addAction), std::move(removeAction)), oriVal(std::move(oriVal_)) {}

  void Add(T val, Priority priority, engine::Identity key) {
    // Entries stay sorted from the lowest priority up. A new one goes before the first higher one
    // and so behind its equals: adding a 2 to 1, 2, 3 gives 1, 2, new 2, 3.
    auto higher = std::find_if(_entries.begin(), _entries.end(),
                               [&](const Entry& entry) { return priority < entry.priority; });
    _entries.insert(higher, {std::move(val), std::move(priority), key});
    _addAction(this, key);
  }
  void Remove(engine::Identity key) override {
    // Overridden values are kept, so removing the top entry brings back the one beneath it.
    std::erase_if(_entries, [key](const Entry& entry) { return entry.key == key; });
    _removeAction(this, key);
  }
  void Reset() override { _entries.clear(); }

  // The reference holds only until the entries or `oriVal` change.
  const T& currentVal() const { return _entries.empty() ? oriVal : _entries.back().val; }
  operator T() const { return currentVal(); }
  // From the lowest priority to the highest, without `oriVal`.
  std::vector<T> GetAllAddedVals() const {
    std::vector<T> vals;
    for (const Entry& entry : _entries) vals.push_back(entry.val);
    return vals;
  }

  T oriVal;

 private:
  struct Entry {
    T val;
    Priority priority;
    engine::Identity key;
  };

  std::vector<Entry> _entries;
};
