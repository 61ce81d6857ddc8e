#pragma once

#include "engine/objects/Owner.h"
#include "engine/objects/Value.h"

class SimpleListPrefab;
class SimpleOptionItem;
class SimpleGridPrefab;
class SimpleGridItem;

// Hear of the clicks on the items of a list or a grid. `data` is what the item shows.
class ListPrefabListener {
 public:
  virtual ~ListPrefabListener() = default;
  virtual void ListItemOnClick(engine::Ref<SimpleListPrefab> list, engine::Ref<SimpleOptionItem> item,
                               const engine::Value& data) = 0;
};

class GridPrefabListener {
 public:
  virtual ~GridPrefabListener() = default;
  virtual void GridItemOnClick(engine::Ref<SimpleGridPrefab> grid, engine::Ref<SimpleGridItem> item,
                               const engine::Value& data) = 0;
};
