/*
 * Builds the list of answers once in Init, fills it anew for each choice in SetupOptions, and
 * passes the index of the tapped answer to the action given with that choice.
 */
#include "story/stage/DramaOption.h"

#include <cmath>

#include "ui/layout/PsdUIInfo.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;

DESCRIBE(DramaOptionItem, SimpleOptionItem, {"contentL", &DramaOptionItem::contentL})
DESCRIBE(DramaOption, engine::Component)

void DramaOptionItem::ItemCreate(const engine::Value& data) {
  info = data.Or(DramaOptionInfo());
  contentL->SetText(info.content);
  Object()->SetActive(true);
}

void DramaOption::Init(Ref<DramaOptionItem> row, const PsdUIRectInfo& area) {
  listPrefab = SimpleListPrefab::CreatePrefab(static_cast<int>(std::lround(area.width())),
                                              static_cast<int>(std::lround(area.height())), row,
                                              std::vector<DramaOptionInfo>(), this, true, 10);
  listPrefab->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
  listPrefab->Object()->SetLocalPosition(area.GetPos(0));
  listPrefab->SetPanelDepth(panel->Depth());
  // The row is the pattern for the list and stays hidden itself. ItemCreate switches on a row that
  // gets data.
  row->Object()->SetActive(false);
}

void DramaOption::SetupOptions(const std::vector<DramaOptionInfo>& options, engine::Action<int32_t> choose) {
  onChoose = std::move(choose);
  listPrefab->RefreshListWithData(options, true);
  listPrefab->SetPanelDepth(panel->Depth());
}

// One choice for each list, however fast the finger is.
void DramaOption::ListItemOnClick(Ref<SimpleListPrefab>, Ref<SimpleOptionItem>, const engine::Value& data) {
  // The action is taken out before it is called. A second tap finds an empty one, and an action
  // that sets up the next choice doesn't lose the new one.
  std::exchange(onChoose, {})(data.Or(DramaOptionInfo()).index);
}
