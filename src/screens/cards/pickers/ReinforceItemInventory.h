#pragma once

#include "screens/inventory/items/ItemInventoryView.h"

// Picks up to ten rolls of experience: each tap on one takes one more. "SelectCallBack" hears of each, and
// "CallBack" of the decision.
class ReinforceItemInventory : public ItemInventoryView {
 public:
  // An entry of "SelectItems": what is chosen from the start.
  struct ReinforceItem {
    int32_t item_type = 0, item_id = 0, num = 0;
  };
  using Units = std::vector<engine::Ref<ItemInventoryViewUnit>>;
  using Chosen = engine::Action<const Units&>;  // gets the cells of which any are taken
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void ResetSelectNum();
  void ApplyUseNum(const std::vector<ReinforceItem>& entries);

  bool is_tutotial = false;  // it shows the way: first to an item, then to the decision

 protected:
  void _PSDLoading() override;
  void _GridListInitialization() override { _AddGrid(20); }
  void _UpdateCardList(bool toTop, bool fullList) override;

 private:
  Units _SelectedUnits() const;
  void _TakeOne(engine::Ref<ItemInventoryViewUnit> unit);
  void _PointAt(engine::Vector2 hole, engine::Vector2 size, engine::Vector3 arrow);
  void _RemoveOverlay();

  Units undo_list;
  int32_t tutorial_step = 0;
  engine::Ref<engine::SceneObject> _tutorial_obj;
};
