/*
 * Keeps sums, products and absolute values in three lists of keyed entries and folds them into one
 * float on each read. Adding under a known key changes its entry instead of making another, and
 * removal clears the key from all three lists.
 */
#include "battle/skills/core/ManagedValues.h"

#include "engine/objects/Type.h"

// The pointer is into the vector, so it holds only until the next insertion or removal.
ManagedFloat::Entry* ManagedFloat::_Find(std::vector<Entry>& entries, engine::Identity key,
                                         int32_t priority) {
  for (Entry& entry : entries)
    if (entry.key == key && entry.priority == priority) return &entry;
  return nullptr;
}

void ManagedFloat::Add(float addVal, engine::Identity key) {
  if (Entry* entry = _Find(_addVals, key))
    entry->val += addVal;
  else
    _addVals.push_back({key, 0, addVal});
  _addAction(this, key);
}

void ManagedFloat::Multiply(float multiplier, engine::Identity key) {
  if (Entry* entry = _Find(_mulVals, key))
    entry->val *= multiplier;
  else
    _mulVals.push_back({key, 0, multiplier});
  _addAction(this, key);
}

void ManagedFloat::SetAbs(float val, int32_t priority, engine::Identity key) {
  if (Entry* entry = _Find(_absVals, key, priority)) {
    // The key was told of when its entry was made, so replacing the value tells nobody.
    entry->val = val;
    return;
  }
  _absVals.push_back({key, priority, val});
  _addAction(this, key);
}

void ManagedFloat::Remove(engine::Identity key) {
  for (auto* entries : {&_addVals, &_mulVals, &_absVals})
    std::erase_if(*entries, [key](const Entry& entry) { return entry.key == key; });
  _removeAction(this, key);
}

void ManagedFloat::Reset() {
  for (auto* entries : {&_addVals, &_mulVals, &_absVals}) entries->clear();
}

void ManagedFloat::ReInit(float oriValue) {
  _oriValue = oriValue;
  Reset();
}

ManagedFloat::operator float() const {
  // An absolute value hides the sums and products; among equal priorities the first entry wins.
  if (!_absVals.empty()) return std::ranges::max_element(_absVals, {}, &Entry::priority)->val;
  float value = _oriValue;
  auto add = [&] {
    for (const Entry& entry : _addVals) value += entry.val;
  };
  // With base 10, a sum of 5 and a product of 2, adding first gives 30 and multiplying first 25.
  if (_isAddThenMul) add();
  for (const Entry& entry : _mulVals) value *= entry.val;
  if (!_isAddThenMul) add();
  return value;
}

std::string ManagedFloat::ToString() const {
  float value = *this;
  return engine::WriteText(engine::TypeOf<float>(), &value);
}
