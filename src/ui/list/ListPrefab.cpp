/*
 * Adapts plain objects to the recycling list by giving them a row component that passes filling
 * and resizing back to its ListPrefab. Records travel as untyped values through _Records to the
 * rows and from there into the maker's action. The grid reuses this path with a different record:
 * a row holds the index of its first cell, and the cells look up their data in _gridData. Taps
 * find their record through the number in the object's name.
 */
#include "ui/list/ListPrefab.h"

#include <algorithm>

#include "ui/PsdUITools.h"

using engine::Ref;
using engine::SceneObject;
using engine::Value;

// Makes any object a row of the recycling list.
class ListPrefabRow : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  // A height of 0 leaves both the height and the offset to the base class, which measures; a fixed
  // height has no offset.
  float GetItemHeight() override { return height > 0 ? float(height) : SimpleOptionItem::GetItemHeight(); }
  int GetItemWidth() override { return width > 0 ? width : SimpleOptionItem::GetItemWidth(); }
  float GetItemOffsetY() override { return height > 0 ? 0 : SimpleOptionItem::GetItemOffsetY(); }
  void ItemCreate(const Value& data) override { list->_FillRow(Object(), data); }
  float ItemSizeUpdate(const Value& data) override {
    // The height is noted before the update runs, so that OnLateUpdate can tell whether it has
    // changed. The action is taken out of the list as it is called and therefore runs once.
    list->_resizing = this;
    list->_resizingHeight = GetItemHeight();
    if (list->_itemUpdate) height = 0;  // from now on it is measured
    std::exchange(list->_itemUpdate, {})(Object(), data);
    return 0;
  }

  Ref<ListPrefab> list;
  int width = 0, height = 0;
};

DESCRIBE(ListPrefabRow, SimpleOptionItem, {"list", &ListPrefabRow::list}, {"width", &ListPrefabRow::width},
         {"height", &ListPrefabRow::height})
DESCRIBE(ListPrefab, SimpleListPrefab)
DESCRIBE(GridPrefab, ListPrefab)

// ---- The list

SimpleListPrefab::Row ListPrefab::_AddRow(Item object, int width, int height) {
  Ref<ListPrefabRow> row = object->AddComponent<ListPrefabRow>();
  row->list = this;
  row->width = width;
  row->height = height;
  return row;
}

void ListPrefab::_SetUpWith(int listWidth, int listHeight, Item row, Values data, int itemWidth,
                            int itemHeight, int verticalPadding) {
  _SetUp(listWidth, listHeight, _AddRow(row, itemWidth, itemHeight), _Records(std::move(data)),
         itemHeight > 0, verticalPadding);
  // Goes last, because _SetUp is given the component that stands on this object.
  engine::Destroy(row);
}

void ListPrefab::_AddSetUIButton(Row sample) {
  if (_itemTap) _MakeClickable(sample, {this, &ListPrefab::OnClickButton});
  SimpleListPrefab::_AddSetUIButton(sample);
}

std::vector<ListPrefab::Item> ListPrefab::GetShowItems() const {
  std::vector<Item> items;
  for (const Row& row : SimpleListPrefab::GetShowItems()) items.push_back(row->Object());
  return items;
}

void ListPrefab::OnClickButton(Item button) {
  int index = _NumberIn(button, "listItem - ");
  if (index >= 0 && index < _EntryCount()) _itemTap(button, _Data(index));
}

void ListPrefab::_Resize(int index, AnyAction itemUpdate, bool isFocus) {
  _itemUpdate = std::move(itemUpdate);
  _resizingIndex = index;
  UpdateItemSize(index, isFocus);
  _itemUpdate = {};  // the row may be out of view
}

void ListPrefab::OnLateUpdate() {
  // _resizing is emptied before the call, so a row that reports again during it isn't lost. The
  // chain ends once the height has stayed the same.
  if (Row row = std::exchange(_resizing, {}); row && row->GetItemHeight() != _resizingHeight)
    UpdateItemSize(_resizingIndex, row->isFocus);
  SimpleListPrefab::OnLateUpdate();
}

// ---- The grid

static const std::string CellName = "gridItem - ";

void GridPrefab::_SetUpGrid(int listHeight, int listWidth, Item gridObject, Values data, int itemWidth,
                            int itemHeight, int horizontalPadding, int verticalPadding) {
  const int width = itemWidth > 0 ? itemWidth : PsdUITools::GetUnKnownObjectWidth(gridObject, true);
  const int height = itemHeight > 0 ? itemHeight : PsdUITools::GetUnKnownObjectHeight(gridObject, true);
  // The padding only decides how many cells fit; the real spacing shares out what is left. With a
  // list of 640, cells of 150 and a padding of 10, there are 640 / 160 = 4 cells with a spacing of
  // 10, at x = -240, -80, 80 and 240. The inner maximum prevents a division by zero, the outer one
  // guarantees a column.
  _numPerRow = std::max(listWidth / std::max(width + horizontalPadding, 1), 1);
  const int spacing = (listWidth - _numPerRow * width) / _numPerRow;
  Item row = _MakeObject("Row");
  for (int i = 0; i < _numPerRow; ++i) {
    Item cell = gridObject->Copy(row);
    cell->SetLocalScale({1, 1, 1});
    cell->SetLocalPosition({float(-(listWidth / 2) + spacing / 2 + width / 2 + i * (width + spacing)), 0});
    if (_itemTap) _MakeClickable(_AddRow(cell, width, height), {this, &GridPrefab::OnClickButton});
  }
  // _numPerRow must be set by now, since _Records uses it to split the data.
  _SetUpWith(listWidth, listHeight, row, std::move(data), listWidth, height, verticalPadding);
}

// A row shows the number of its first cell.
SimpleListPrefab::Values GridPrefab::_Records(Values data) {
  _gridData = std::move(data);
  Values firsts;
  // Ten records at four per row give the rows 0, 4 and 8.
  for (int first = 0; first < std::ssize(_gridData); first += _numPerRow) firsts.emplace_back(first);
  return firsts;
}

void GridPrefab::_FillRow(Item row, const Value& record) {
  auto index = size_t(*record.Get<int>());
  for (int i = 0; i < _numPerRow; ++i, ++index) {
    Item cell = row->Child(i);
    // Set both ways, because a recycled row may have hidden cells. In a last row that starts at 8
    // of 10 records, cells 8 and 9 show and the others are hidden.
    cell->SetActive(index < _gridData.size());
    if (index >= _gridData.size()) continue;
    // OnClickButton reads the index back from this name, so it has to change with each filling.
    cell->SetName(CellName + std::to_string(index));
    _itemCreate(cell, Value(_gridData[index]));
  }
}

void GridPrefab::OnClickButton(Item button) {
  int index = _NumberIn(button, CellName);
  if (index >= 0 && index < std::ssize(_gridData)) _itemTap(button, Value(_gridData[size_t(index)]));
}
