#pragma once

#include "app/view/BaseView.h"
#include "data/game/GameEnums.h"
#include "screens/inventory/InventoryOptions.h"
#include "ui/layout/ScreenLayout.h"

// The base of the popups over a card grid. They get its "Filter" and its "Sorting", change one of them, and
// hand both to its "CallBack" on OK.
class InventoryPopup : public BaseView {
 public:
  using ListType = InventoryListType;
  using Chosen = engine::Action<uint64_t, Game::Order>;
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 protected:
  void _PSDLoading();  // builds `_layout` into the object that pops in
  void _Report() const;

  uint64_t _currentFilterMethod = ~uint64_t{0};
  Game::Order _currentSortingMethod{};
  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _popup, _bottomGo;
};

// One value that the list can be narrowed to.
class HeroInventoryFilterViewButton : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Nothing is marked in a group that lets everything pass.
  void Show(uint64_t mask) const { FilterSprite->SetActive((mask & group) != group && (mask & filter)); }
  uint64_t Pressed(uint64_t mask) const;  // the mask after a tap on it

  uint64_t filter = 0, group = 0;  // its bit, and those of all its group
  engine::Ref<engine::SceneObject> FilterSprite;
};

// Narrows a grid by element, rarity, gender and who can go on a date.
class HeroInventoryFilterView : public InventoryPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _SetupList(ListType type);
  void _RefreshButton();

  std::vector<engine::Ref<HeroInventoryFilterViewButton>> _buttons;
};

// Chooses what a grid is sorted by. The direction stays.
class HeroInventorySortView : public InventoryPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _Highlight(std::string_view key);

  bool _isAscending = false;
};
