#pragma once

#include "tutorial/TutorialBaseView.h"
#include "ui/ScreenParts.h"
#include "ui/list/SimpleGridPrefab.h"

class Content;
class ItemInventoryView;
class RewardIcon;

struct ItemInventoryViewUnitData {
  std::shared_ptr<Content> item;  // with the amount that the player has
};

// A cell of the item grid. The number that was chosen for use belongs to the cell, not to its item.
class ItemInventoryViewUnit : public SimpleGridItem {
 public:
  using Items = std::vector<std::shared_ptr<Content>>;
  static const engine::ClassInfo& Class();

  // Asks, and uses one of the item. `use_action` runs when the inventory has the new amounts.
  static void ItemUseDialog(std::shared_ptr<Content> item, engine::Action<> use_action, bool enable_ok);
  // What restores stamina: diamonds, where the player has any, and these items.
  static void ItemSelectDialog(const Items& itemList, engine::Action<> use_action, bool enable_ok);

  void ItemCreate(const engine::Value& data) override;
  int GetItemWidth() override { return cardWidth; }
  float GetItemHeight() override { return static_cast<float>(cardHeight); }
  float GetItemOffsetY() override { return 0; }
  void ItemClearUp() override;

  void ShowDetailPopup();

  // From 0 to what the player has. True where the number changed.
  bool SetSelectUseNum(int32_t num);
  bool SelectUseItem(int32_t count) { return SetSelectUseNum(use_num + count); }
  void InitSelectUseNum() { SetSelectUseNum(0); }
  bool IsSelect() const { return use_num != 0; }
  int32_t SelectNum() const { return use_num; }

  int cardWidth = 0, cardHeight = 0;
  engine::Ref<ItemInventoryView> inventory;
  engine::Ref<RewardIcon> cardIcon;
  ItemInventoryViewUnitData unitdata;

 private:
  int32_t use_num = 0;
};

// The player's items, as a grid. A tap tells what an item is, and offers to use a consumable one. Other lists
// of items derive from it and hand theirs to `_ShowItems`. Players meet their items in `ItemListView`.
class ItemInventoryView : public TutorialBaseView {
 public:
  enum class InventoryLayout : int32_t { ViewOnly, Reinforce };
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override { _ReturnCardIcon(); }
  void OnLeave() override;
  void OnExitDidFinish() override {}  // it is no overlay, which would hand the touch lock on
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void GridItemOnClick(engine::Ref<SimpleGridPrefab>, engine::Ref<SimpleGridItem> item,
                       const engine::Value&) override {
    OnClickButton(item->Object());
  }

  virtual void RefreshCardList(bool updateList, bool toTop, bool fullList);

 protected:
  virtual void _PSDLoading();
  virtual void _GridListInitialization() { _AddGrid(0); }
  virtual void _UpdateCardList(bool toTop, bool fullList);
  virtual void _UpdateCapacityLBL();
  virtual void _ReturnCardIcon();

  void _AddGrid(int extraRowGap);
  void _ShowItems(const ItemInventoryViewUnit::Items& items, bool toTop);
  std::vector<engine::Ref<ItemInventoryViewUnit>> _ShownUnits() const;  // in the grid's order
  void _CloseInventory();

  InventoryLayout _currentLayout = InventoryLayout::ViewOnly;
  std::vector<ItemInventoryViewUnitData> _unitData;
  ScreenLayout _layout;
  ScreenGroups _groups;
  engine::Ref<SimpleGridPrefab> _gridList;
  engine::Ref<engine::Label> _titleLbl, _hintLbl, _capacityLBL;
};
