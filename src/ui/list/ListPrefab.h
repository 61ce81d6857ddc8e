#pragma once

#include "ui/list/SimpleListPrefab.h"

// The older list. It recycles its rows as `SimpleListPrefab` does, but they are components of any class `T2`,
// and the maker gives two actions: one fills a row with its record `T`, one hears of taps.
class ListPrefab : public SimpleListPrefab {
 public:
  static const engine::ClassInfo& Class();
  using Item = engine::Ref<engine::SceneObject>;
  template <class T2, class T>
  using ItemAction = std::type_identity_t<engine::Action<engine::Ref<T2>, const T&>>;

  // A size of 0 is measured. Without `itemTap`, rows take no taps.
  template <class T2, class T>
  static engine::Ref<ListPrefab> CreatePrefab(int listWidth, int listHeight, Item itemPrefab,
                                              const std::vector<T>& data, ItemAction<T2, T> itemCreate,
                                              ItemAction<T2, T> itemTap, int itemWidth = 0,
                                              int itemHeight = 0, int verticalPadding = 10) {
    auto list = _MakeObject("ListPrefab")->AddComponent<ListPrefab>();
    list->_itemCreate = _ForAny<T2, T>(itemCreate);
    list->_itemTap = _ForAny<T2, T>(itemTap);
    list->_SetUpWith(listWidth, listHeight, itemPrefab->Copy(), ToValues(data), itemWidth, itemHeight,
                     verticalPadding);
    return list;
  }

  void RefreshList(bool toTop = true) { SimpleListPrefab::RefreshList(toTop); }
  template <class T>
  void RefreshListWithData(const std::vector<T>& data, bool toTop = true) {
    _SetUpListData(_Records(ToValues(data)));
    RefreshList(toTop);
  }
  using SimpleListPrefab::RefreshItem;
  // The list follows the row for as long as its height changes.
  template <class T2, class T>
  void RefreshItem(int index, ItemAction<T2, T> itemUpdate, bool isFocus = false) {
    _Resize(index, _ForAny<T2, T>(itemUpdate), isFocus);
  }
  template <class T>
  void AddDataToBot(const T& data, bool /*toBot*/ = true) {
    SimpleListPrefab::AddDataToBot(data);
  }
  void ShowListItem(int index, bool anim = false) { SimpleListPrefab::ShowListItem(index, anim); }
  void GoToBot(bool anim = true) { SimpleListPrefab::GoToBot(anim); }
  std::vector<Item> GetShowItems() const;

  void OnClickButton(Item button) override;
  void OnLateUpdate() override;

 protected:
  friend class ListPrefabRow;
  using AnyAction = engine::Action<Item, const engine::Value&>;
  template <class T2, class T>
  static AnyAction _ForAny(const ItemAction<T2, T>& action) {
    if (!action) return {};
    return [action](Item item, const engine::Value& data) {
      if (engine::Ref<T2> component = item->GetComponent<T2>()) action(component, *data.Get<T>());
    };
  }

  // Uses the row up.
  void _SetUpWith(int listWidth, int listHeight, Item row, Values data, int itemWidth, int itemHeight,
                  int verticalPadding);
  // What its rows show of the caller's records.
  virtual Values _Records(Values data) { return data; }
  virtual void _FillRow(Item row, const engine::Value& record) { _itemCreate(row, record); }
  void _AddSetUIButton(Row sample) override;
  // A row of this size, or of that of its widgets, for the object.
  Row _AddRow(Item object, int width, int height);

  AnyAction _itemCreate, _itemTap;

 private:
  void _Resize(int index, AnyAction itemUpdate, bool isFocus);

  AnyAction _itemUpdate;  // until the row has it
  Row _resizing;
  int _resizingIndex = 0;
  float _resizingHeight = 0;
};

// The older grid: a list whose rows hold cells, spread evenly.
class GridPrefab : public ListPrefab {
 public:
  static const engine::ClassInfo& Class();

  // The height comes first here.
  template <class T2, class T>
  static engine::Ref<GridPrefab> CreatePrefab(int listHeight, int listWidth, Item gridObject,
                                              const std::vector<T>& data, ItemAction<T2, T> itemCreate,
                                              ItemAction<T2, T> itemTap, int itemWidth = 0,
                                              int itemHeight = 0, int horizontalPadding = 10,
                                              int verticalPadding = 10) {
    auto grid = _MakeObject("GridPrefab")->AddComponent<GridPrefab>();
    grid->_itemCreate = _ForAny<T2, T>(itemCreate);
    grid->_itemTap = _ForAny<T2, T>(itemTap);
    grid->_SetUpGrid(listHeight, listWidth, gridObject, ToValues(data), itemWidth, itemHeight,
                     horizontalPadding, verticalPadding);
    return grid;
  }

  template <class T>
  void AddDataToBot(const T& data, bool /*toBot*/ = true) {
    _gridData.emplace_back(data);
    RefreshListWithData(_gridData, false);
    GoToBot();
  }
  void OnClickButton(Item button) override;

 protected:
  Values _Records(Values data) override;
  void _FillRow(Item row, const engine::Value& record) override;
  void _AddSetUIButton(Row sample) override { SimpleListPrefab::_AddSetUIButton(sample); }

 private:
  void _SetUpGrid(int listHeight, int listWidth, Item gridObject, Values data, int itemWidth, int itemHeight,
                  int horizontalPadding, int verticalPadding);

  Values _gridData;
  int _numPerRow = 1;
};
