#pragma once

#include <memory>

#include "engine/animation/Tween.h"
#include "engine/widgets/ScrollView.h"
#include "ui/ListListeners.h"
#include "ui/list/RecycledRows.h"
#include "ui/list/RowPositions.h"
#include "ui/list/ScrollParts.h"
#include "ui/list/SimpleOptionItem.h"

// A list that scrolls. However long it is, it has only the rows that are seen: copies of one row, each filled
// with its element, that are filled again with others when they leave the view. Rows may differ in height;
// that of one which was never seen is measured when something depends on it.
//
//   list = SimpleListPrefab::CreatePrefab(600, 700, row, mails, this);
class SimpleListPrefab : public engine::Component, public ScrollParts {
 public:
  static const engine::ClassInfo& Class();
  using Values = std::vector<engine::Value>;
  using Row = engine::Ref<SimpleOptionItem>;

  // Stands in the middle of its object. Later the row isn't needed any more. Whoever listens is a
  // `ListPrefabListener`, or null.
  template <class T, class Listener>
  static engine::Ref<SimpleListPrefab> CreatePrefab(int listWidth, int listHeight, Row itemPrefab,
                                                    const std::vector<T>& data, Listener listener,
                                                    bool isFixedSize = false, int verticalPadding = 10) {
    auto list = _MakeObject("SimpleListPrefab")->AddComponent<SimpleListPrefab>();
    if constexpr (!std::is_null_pointer_v<Listener>)
      list->_listener = {listener, &ListPrefabListener::ListItemOnClick};
    list->_SetUp(listWidth, listHeight, itemPrefab, ToValues(data), isFixedSize, verticalPadding);
    return list;
  }

  template <class T>
  void RefreshListWithData(const std::vector<T>& data, bool toTop) {
    _SetUpListData(ToValues(data));
    RefreshList(toTop);
  }
  void RefreshList(bool toTop);
  // Fills the rows that are seen anew, without measuring or moving anything.
  void QuickRefreshList();
  void RefreshItem(int index);
  // Lets a row change its size as it likes, and follows it.
  void UpdateItemSize(int index, bool isFocus);
  template <class T>
  void AddDataToBot(const T& element) {
    _AddData(element);
    GoToBot(true);
  }

  // Only as far as needed to see the whole row.
  void ShowListItem(int index, bool anim);
  void ShowListItemAsTop(int index, bool anim);
  void GoToBot(bool anim);
  void InitScroll();

  void UpdateListSize(int listWidth, int listHeight);
  void SetPanelDepth(int depth);
  int GetPanelDepth() const { return scrollPanel->Depth(); }
  void SetTopPadding(int topPadding);  // an empty band that can be pulled into view
  void SetBottomPadding(int bottomPadding);
  void SetZPos(float z);
  bool isScrollable() const { return _listHeight < _positions.Total() + _topPadding; }
  std::vector<Row> GetShowItems() const { return _rows.Shown(); }
  void CleanUpItem() { _rows.Destroy(); }

  // What a click on a row calls.
  virtual void OnClickButton(engine::Ref<engine::SceneObject> button);

  void OnLateUpdate() override;

  engine::Ref<engine::SceneObject> recycleBinT;  // above the rows that are not seen

 protected:
  static engine::Ref<engine::SceneObject> _MakeObject(const char* name);
  template <class T>
  static Values ToValues(const std::vector<T>& data) {
    return Values(data.begin(), data.end());
  }

  void _SetUp(int listWidth, int listHeight, Row itemPrefab, Values data, bool isFixedSize,
              int verticalPadding);
  // Makes the buttons of the row that all others are copied from.
  virtual void _AddSetUIButton(Row sample);
  void _SetUpListData(Values data);
  // Gives an item a button and a touch area where it has none.
  static void _MakeClickable(const Row& item, engine::Action<engine::Ref<engine::SceneObject>> onClick);
  // The number behind a prefix in an object's name; −1 without one.
  static int _NumberIn(const engine::Ref<engine::SceneObject>& object, const std::string& prefix);
  // A copy: whoever gets it may refresh the list.
  engine::Value _Data(int index) const { return _listData[static_cast<size_t>(index)].data; }
  int _EntryCount() const { return static_cast<int>(_listData.size()); }

 private:
  struct ListData {
    engine::Value data;
    float offset = 0;          // of the middle of the row's widgets from its origin
    bool sizeChecked = false;  // its height is final
  };

  void _AddData(engine::Value element);

  engine::Vector3 _PlaceOf(int index) const;
  RowPositions::Range _Seen() const;

  float _Position() const { return scrollView->Object()->LocalPosition().y; }
  void _SetPosition(float position);
  void _StayWithinEnds();
  void _StopScrolling();
  void _Scroll(double position);
  int _LowestPosition() const { return std::max(0, _positions.Total() - _listHeight); }
  void _GoTo(float target, bool anim);
  void _ShowListItem(int index, bool anim);

  void _Fill();
  bool _ShowRow(int index);
  // True where the height of the row is another one now.
  bool _Measure(const Row& row, int index);
  // Those that were never seen, with the help of the sample.
  void _MeasureRows(int count);
  void _MeasureSeenRows();
  void _PlaceRows(bool anim);
  void _UpdateContent();

  int _listHeight = 1, _itemPadding = 10, _topPadding = 0;
  bool _isFixedSize = false;
  Row _sample;
  float _sampleHeight = 0, _sampleOffset = 0;
  std::vector<ListData> _listData;
  RowPositions _positions;
  RecycledRows _rows;
  engine::Action<engine::Ref<SimpleListPrefab>, Row, const engine::Value&> _listener;
  engine::Ref<engine::Tween> _scrolling;
  bool _filling = false, _itemUpdating = false;
  double _followUntil = 0;
  std::string _name;  // of a row, kept for its memory
};
