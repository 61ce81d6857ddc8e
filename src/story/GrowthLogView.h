#pragma once

#include "app/view/BaseView.h"
#include "story/DramaController.h"
#include "ui/layout/PsdUIBuilder.h"
#include "ui/list/SimpleOptionItem.h"

// All that was said in a raising run, over its screen; the newest at the bottom.
class GrowthLogView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  // A name, a line or a divider.
  class LogItem : public SimpleOptionItem {
   public:
    static const engine::ClassInfo& Class();
    void ItemCreate(const engine::Value& data) override;

    engine::Ref<engine::Label> nameLbl, contentL;
    engine::Ref<engine::SceneObject> dividingLine;
  };

  void OnLoad() override;
  void Init() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

  void RefreshListWithData(const std::vector<DramaController::LogItemData>& log);
  void SetPanelDepth(int depth);

 private:
  engine::Ref<SimpleListPrefab> _logListPrefab;
  engine::Ref<engine::SceneObject> _logGO;
};
