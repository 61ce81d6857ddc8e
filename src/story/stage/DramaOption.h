#pragma once

#include <string>
#include <vector>

#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "ui/ListListeners.h"
#include "ui/list/SimpleOptionItem.h"

class PsdUIRectInfo;

// One answer of a choice. Its index is its place in the script, wherever it is shown.
struct DramaOptionInfo {
  int32_t index = 0;
  std::string content;
};

class DramaOptionItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;

  DramaOptionInfo info;
  engine::Ref<engine::Label> contentL;
};

// The list of answers over a story.
class DramaOption : public engine::Component, public ListPrefabListener {
 public:
  static const engine::ClassInfo& Class();

  void Init(engine::Ref<DramaOptionItem> row, const PsdUIRectInfo& area);
  void SetupOptions(const std::vector<DramaOptionInfo>& options, engine::Action<int32_t> choose);
  void ListItemOnClick(engine::Ref<SimpleListPrefab> list, engine::Ref<SimpleOptionItem> item,
                       const engine::Value& data) override;

  engine::Ref<SimpleListPrefab> listPrefab;
  engine::Ref<engine::Panel> panel;
  engine::Action<int32_t> onChoose;
};
