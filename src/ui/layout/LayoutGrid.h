/*
 * Turns a group of layers into a grid in two steps: the constructor measures the layout and
 * prepares a cell, and Make hands that cell with the data to GridPrefab. The CreateGrid templates
 * that PsdUIBuilder declares are defined here on top of it, so code that calls them has to include
 * this header.
 */
#pragma once

#include "ui/layout/PsdUIBuilder.h"
#include "ui/list/ListPrefab.h"

// What a layout says of a grid: its cell, the gaps between "REF_", "REF_…_HORIZONTAL" and "REF_…_VERTICAL",
// and its area.
class LayoutGrid {
 public:
  // Takes the cell's widgets out of those that were built; without them, it builds them.
  LayoutGrid(PsdUIBuilder::Widgets* allWidgets, PsdUIInfoGroup& info, const std::string& name,
             const std::string& backgroundAreaName);

  template <class T, class U>
  engine::Ref<GridPrefab> Make(const std::vector<U>& data, PsdUIBuilder::CellAction<T, U> itemCreate,
                               PsdUIBuilder::CellAction<T, U> itemTap) {
    // The component goes on before the cell is handed over, as CreatePrefab is told to work with a
    // T.
    _cell->AddComponent<T>();
    // Whole units are passed on, so a gap of 7.9 becomes 7.
    return _Place(GridPrefab::CreatePrefab<T, U>(int(_area->height()), int(_area->width()), _cell, data,
                                                 itemCreate, itemTap, int(_size.x), int(_size.y), int(_gap.x),
                                                 int(_gap.y)));
  }

 private:
  engine::Ref<GridPrefab> _Place(engine::Ref<GridPrefab> grid);

  engine::Ref<engine::SceneObject> _cell, _parent;
  PsdUIInfoGroup::Info _area;
  engine::Vector2 _size, _gap;
};

// T can't be deduced from the actions, whose type is wrapped in std::type_identity_t, so a caller
// names it; U follows from the data.
template <class T, class U>
engine::Ref<GridPrefab> PsdUIBuilder::CreateGrid(Widgets& allWidgets, PsdUIInfoGroup& info,
                                                 const std::string& name,
                                                 const std::string& backgroundAreaName,
                                                 const std::vector<U>& data, CellAction<T, U> itemCreate,
                                                 CellAction<T, U> itemTap) {
  return LayoutGrid(&allWidgets, info, name, backgroundAreaName).Make<T, U>(data, itemCreate, itemTap);
}

// No table of widgets here, so the cell is built anew and the grid goes below the application's
// object.
template <class T, class U>
engine::Ref<GridPrefab> PsdUIBuilder::CreateGrid(PsdUIInfoGroup& info, const std::string& name,
                                                 const std::string& backgroundAreaName,
                                                 const std::vector<U>& data, CellAction<T, U> itemCreate,
                                                 CellAction<T, U> itemTap) {
  return LayoutGrid(nullptr, info, name, backgroundAreaName).Make<T, U>(data, itemCreate, itemTap);
}
