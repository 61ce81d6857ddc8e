#pragma once

#include "screens/inventory/items/ItemInventoryView.h"

// All that the player has carried out of a dungeon. It only shows, and its button leads to the world.
class DungeonRewardView : public ItemInventoryView {
 public:
  using Rewards = ItemInventoryViewUnit::Items;
  static const engine::ClassInfo& Class();
  static void Open(int32_t zoneId, const Rewards& rewards);

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnFocusIn() override { titleBarOptions.showBackButton = false; }
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _UpdateCardList(bool toTop, bool /*fullList*/) override { _ShowItems(_rewardList, toTop); }

  engine::Ref<engine::SceneObject> _okBtn;
  Rewards _rewardList;
  int32_t _zoneId = -1;
};
