#pragma once

#include "ui/list/SimpleListPrefab.h"

// The base of the cells of a grid.
class SimpleGridItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
};

// A list whose rows hold as many cells as fit beside each other. All cells have the size of the first one.
class SimpleGridPrefab : public SimpleListPrefab {
 public:
  static const engine::ClassInfo& Class();
  using Cell = engine::Ref<SimpleGridItem>;

  // The height comes first here. Whoever listens is a `GridPrefabListener`, or null.
  template <class T, class Listener>
  static engine::Ref<SimpleGridPrefab> CreatePrefab(int listHeight, int listWidth, Cell gridObject,
                                                    const std::vector<T>& data, Listener listener,
                                                    int horizontalPadding = 10, int verticalPadding = 10) {
    auto grid = _MakeObject("SimpleGridPrefab")->AddComponent<SimpleGridPrefab>();
    if constexpr (!std::is_null_pointer_v<Listener>)
      grid->_gridListener = {listener, &GridPrefabListener::GridItemOnClick};
    grid->_SetUpGrid(listHeight, listWidth, gridObject, ToValues(data), horizontalPadding, verticalPadding);
    return grid;
  }

  template <class T>
  void RefreshListWithData(const std::vector<T>& data, bool toTop) {
    _gridData = ToValues(data);
    _SetUpListData(_Rows());
    RefreshList(toTop);
  }

  int numPerRow() const { return _numPerRow; }
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 protected:
  void _AddSetUIButton(Row sample) override;

 private:
  void _SetUpGrid(int listHeight, int listWidth, Cell gridObject, Values data, int horizontalPadding,
                  int verticalPadding);
  Values _Rows() const;

  Values _gridData;
  int _numPerRow = 1;
  engine::Action<engine::Ref<SimpleGridPrefab>, Cell, const engine::Value&> _gridListener;
};
