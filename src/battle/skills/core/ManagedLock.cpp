/*
 * Reports only the edges of a set of distinct keys: when the first one comes or the last one goes.
 */
#include "battle/skills/core/ManagedLock.h"

#include <algorithm>

void KeyHolders::_Hold(engine::Identity key) {
  if (std::find(_keys.begin(), _keys.end(), key) != _keys.end()) return;
  // Listed before anybody is told, so listeners already see the new state.
  _keys.push_back(key);
  _addAction(this, key);
  if (_keys.size() == 1) _OnStateChange();
}

void KeyHolders::Remove(engine::Identity key) {
  if (std::erase(_keys, key) == 0) return;
  _removeAction(this, key);
  if (_keys.empty()) _OnStateChange();
}

void KeyHolders::Reset() {
  if (_keys.empty()) return;
  _keys.clear();
  _OnStateChange();
}

void ManagedLock::_OnStateChange() {
  stateChangeCallOnceEvent.InvokeOnce();
}
