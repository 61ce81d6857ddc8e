/*
 * Reads a grid's cell, gaps and area out of a layout and sets the finished grid in place. The
 * constructor gathers the cell's widgets below one object, which serves as the pattern until
 * _Place destroys it.
 */
#include "ui/layout/LayoutGrid.h"

#include "app/ApplicationControl.h"
#include "ui/PsdUITools.h"

LayoutGrid::LayoutGrid(PsdUIBuilder::Widgets* allWidgets, PsdUIInfoGroup& info, const std::string& name,
                       const std::string& backgroundAreaName)
    : _area(info.GetUIInfo(backgroundAreaName)) {
  std::vector<PsdUIBuilder::Widget> widgets;
  std::vector<const IUIInfo*> layers;
  for (const PsdUIInfoGroup::Info& layer : info.GetUIInfosStartsWith(name)) {
    layers.push_back(layer.get());
    if (!allWidgets || !allWidgets->Item(layer->objectName())) continue;
    // Read before _SetParent moves the widgets below the cell.
    _parent = widgets.emplace_back(allWidgets->Item(layer->objectName()))->Object()->Parent();
    allWidgets->Remove(layer->objectName());
  }
  if (allWidgets) {
    _cell = PsdUITools::CreateUIGameObject(name);
    PsdUIBuilder::_SetParent(_cell, widgets);
  } else {
    _cell = PsdUIBuilder::CreateWidgetGroups(info, name, &widgets)->Object();
    _parent = ApplicationControl::GetInstance()->Object();
  }
  RectInfo around = IUIItemUtil::GetRectInfo(layers);
  _size = {around.width(), around.height()};
  // A gap is the step less the cell's size: with x at 10 and 130 and a cell 100 wide, it is 20.
  // Vertically the terms are swapped, since y grows upwards.
  PsdUIInfoGroup::Info first = info.GetUIInfo("REF_" + name);
  _gap = {info.GetUIInfo("REF_" + name + "_HORIZONTAL")->x - first->x - _size.x,
          first->y - info.GetUIInfo("REF_" + name + "_VERTICAL")->y - _size.y};
}

engine::Ref<GridPrefab> LayoutGrid::_Place(engine::Ref<GridPrefab> grid) {
  // The grid has been made from the cell by now, so Make works once for each LayoutGrid.
  engine::Destroy(_cell);
  grid->Object()->SetParent(_parent);
  grid->Object()->SetPosition(_area->GetPos(0));
  return grid;
}
