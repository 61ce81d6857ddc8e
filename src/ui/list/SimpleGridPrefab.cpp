#include "ui/list/SimpleGridPrefab.h"

#include "engine/widgets/Button.h"

using engine::Ref;
using engine::SceneObject;

namespace {

const std::string GridCellName = "gridItem - ";

// The elements of one row, and the number of the first one.
struct GridRowData {
  std::vector<engine::Value> data;
  int first;
};

}  // namespace

// A row of cells.
class GridRowObject : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  float GetItemHeight() override {
    float height = 0;
    for (const auto& cell : cells) height = std::max(height, cell->GetItemHeight());
    return height > 0 ? height : SimpleOptionItem::GetItemHeight();
  }
  int GetItemWidth() override { return listWidth; }
  void ItemCreate(const engine::Value& data) override {
    const GridRowData& row = **data.Get<std::shared_ptr<GridRowData>>();
    for (size_t i = 0; i < cells.size(); ++i) {
      SceneObject& cell = *cells[i]->Object();
      cell.SetActive(i < row.data.size());
      if (i >= row.data.size()) continue;
      Fill(cells[i], row.data[i]);
      cell.SetName(GridCellName + std::to_string(row.first + static_cast<int>(i)));
    }
  }
  void ItemClearUp() override {
    for (const auto& cell : cells) cell->ItemClearUp();
  }

  std::vector<Ref<SimpleGridItem>> cells;
  int listWidth = 0;
};

DESCRIBE(SimpleGridItem, SimpleOptionItem)
DESCRIBE(SimpleGridPrefab, SimpleListPrefab)
DESCRIBE(GridRowObject, SimpleOptionItem, {"cells", &GridRowObject::cells},
         {"listWidth", &GridRowObject::listWidth})

void SimpleGridPrefab::_SetUpGrid(int listHeight, int listWidth, Cell gridObject, Values data,
                                  int horizontalPadding, int verticalPadding) {
  _gridData = std::move(data);
  Ref<SceneObject> row = _MakeObject("Row");
  Ref<GridRowObject> cells = row->AddComponent<GridRowObject>();
  cells->listWidth = listWidth;
  auto add = [&] {
    Ref<SceneObject> cell = gridObject->Object()->Copy(row);
    cell->SetActive(true);
    cell->SetLocalScale({1, 1, 1});
    cells->cells.push_back(cell->GetComponent<SimpleGridItem>());
  };
  add();
  int width = cells->cells[0]->GetItemWidth(), slot = std::max(width + horizontalPadding, 1);
  _numPerRow = std::max(listWidth / slot, 1);
  while (static_cast<int>(cells->cells.size()) < _numPerRow) add();
  int x = -(listWidth / 2) + horizontalPadding / 2 + width / 2;
  for (const Cell& cell : cells->cells) {
    cell->Object()->SetLocalPosition({static_cast<float>(x), 0});
    x += slot;
  }
  _SetUp(listWidth, listHeight, cells, _Rows(), true, verticalPadding);
  engine::Destroy(row);
}

void SimpleGridPrefab::_AddSetUIButton(Row sample) {
  if (_gridListener)
    for (const Cell& cell : sample.As<GridRowObject>()->cells)
      _MakeClickable(cell, {this, &SimpleGridPrefab::OnClickButton});
  SimpleListPrefab::_AddSetUIButton(sample);
}

SimpleListPrefab::Values SimpleGridPrefab::_Rows() const {
  Values rows;
  for (size_t i = 0; i < _gridData.size(); ++i) {
    auto row =
        i % static_cast<size_t>(_numPerRow) ? *rows.back().Get<std::shared_ptr<GridRowData>>() : nullptr;
    if (!row) {
      row = std::make_shared<GridRowData>(GridRowData{{}, static_cast<int>(i)});
      rows.emplace_back(row);
    }
    row->data.push_back(_gridData[i]);
  }
  return rows;
}

void SimpleGridPrefab::OnClickButton(Ref<SceneObject> button) {
  int index = _NumberIn(button, GridCellName);
  if (index >= 0 && index < static_cast<int>(_gridData.size()))
    _gridListener(this, button->GetComponent<SimpleGridItem>(),
                  engine::Value(_gridData[static_cast<size_t>(index)]));
}
