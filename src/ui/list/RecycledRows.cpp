#include "ui/list/RecycledRows.h"

using engine::Ref;
using engine::SceneObject;

void RecycledRows::SetUp(Row sample, Ref<SceneObject> parent, Ref<SceneObject> bin) {
  _sample = sample;
  _parent = parent;
  _bin = bin;
}

RecycledRows::Row RecycledRows::Find(int entry) const {
  return entry >= _first && entry < End() ? _shown[static_cast<size_t>(entry - _first)] : Row();
}

std::optional<int> RecycledRows::Missing(int first, int last) const {
  if (first > last || !_sample) return std::nullopt;
  if (_shown.empty()) return first;
  if (_first > first) return _first - 1;
  return End() <= last ? std::optional(End()) : std::nullopt;
}

RecycledRows::Row RecycledRows::Show(int entry) {
  Row row;
  if (_idle.empty()) {
    row = _sample->Object()->Copy(_parent)->GetComponent<SimpleOptionItem>();
  } else {
    row = _idle.back();
    _idle.pop_back();
    row->Object()->SetParent(_parent, SceneObject::Keep::Local);
  }
  row->Object()->SetLocalScale({1, 1, 1});
  const bool isOnTop = _shown.empty() || entry < _first;
  _shown.insert(isOnTop ? _shown.begin() : _shown.end(), row);
  if (isOnTop) _first = entry;
  return row;
}

void RecycledRows::ParkAllBut(int first, int last) {
  while (!_shown.empty() && End() - 1 > last) _Park(_shown.size() - 1);
  for (; !_shown.empty() && _first < first; ++_first) _Park(0);
}

void RecycledRows::_Park(size_t place) {
  const Row row = _shown[place];
  _shown.erase(_shown.begin() + static_cast<ptrdiff_t>(place));
  row->Object()->SetParent(_bin, SceneObject::Keep::Local);
  row->isFocus = false;
  const bool isResizing = std::exchange(row->isResizing, false);
  if (isResizing) row->checkHeight = row->GetItemHeight();
  (isResizing ? _settling : _idle).push_back(row);
}

bool RecycledRows::Settle() {
  std::erase_if(_settling, [this](const Row& row) {
    if (!row) return true;
    const float before = std::exchange(row->checkHeight, row->GetItemHeight());
    const bool isStill = std::abs(before - row->checkHeight) < SimpleOptionItem::SameHeight;
    if (isStill) _idle.push_back(row);
    return isStill;
  });
  return !_settling.empty();
}

void RecycledRows::Destroy() {
  for (std::vector<Row>* rows : {&_shown, &_idle, &_settling})
    for (const Row& row : std::exchange(*rows, {})) {
      if (!row) continue;
      row->ItemClearUp();
      engine::Destroy(row->Object());
    }
}
