#pragma once

#include <optional>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "ui/list/SimpleOptionItem.h"

// As many copies of one row as are seen: for entries that follow each other. A row that leaves the view is
// parked, and comes back as that of another entry.
class RecycledRows {
 public:
  using Row = engine::Ref<SimpleOptionItem>;

  // Copies of the sample, below an object; what is parked lies in the bin.
  void SetUp(Row sample, engine::Ref<engine::SceneObject> parent, engine::Ref<engine::SceneObject> bin);

  const std::vector<Row>& Shown() const { return _shown; }
  int First() const { return _first; }  // the entry of the first shown row
  int End() const { return _first + static_cast<int>(_shown.size()); }
  Row Find(int entry) const;  // none for an entry that isn't shown

  // An entry without a row, next to those that have one.
  std::optional<int> Missing(int first, int last) const;
  Row Show(int entry);
  void ParkAllBut(int first, int last);
  void ParkAll() { ParkAllBut(0, -1); }

  // A row that was parked while it changed its size is used again once it is still. True while any isn't.
  bool Settle();
  void Destroy();

 private:
  void _Park(size_t place);

  Row _sample;
  engine::Ref<engine::SceneObject> _parent, _bin;
  int _first = 0;
  std::vector<Row> _shown, _idle, _settling;
};
