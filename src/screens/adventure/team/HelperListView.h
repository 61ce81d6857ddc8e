#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"
#include "ui/list/SimpleOptionItem.h"

class CardIcon;
class HelperCardItem;
class HelperListView;

// One offer: the card, who lends it, and what borrowing it brings.
class HelperListItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;

  float GetItemHeight() override { return static_cast<float>(height); }
  void ItemCreate(const engine::Value& data) override;
  void ItemClearUp() override;   // gives its icon back
  virtual void ExtentionInit();  // the lines below the name

  engine::Ref<HelperListView> view;
  std::shared_ptr<HelperCardItem> unitData;
  engine::Ref<engine::Button> frame, _inBtn1, _inBtn2;  // the small ones are for derived rows
  engine::Ref<engine::Label> nameLBL, priceLBL, limitLBL, friendPointLBL, endTimeLBL;
  Thing currencyIcon, buyGo, mask;  // hidden
  engine::Ref<CardIcon> icon;
  engine::Vector3 iconPos;
  int32_t height = 0;

 private:
  bool _isNewUnit = true;
};

// Lists the cards that other players lend, and hands the chosen one to the option "CallBack". Derived views
// list players of other kinds, on several pages.
class HelperListView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;
  using OnChosen = engine::Action<std::shared_ptr<HelperCardItem>>;
  enum class Page : int32_t { none, coin, item, soulRoll, BlackList, Serch };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override { _ReturnCardIcon(); }
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

  virtual void OnClickMember(std::shared_ptr<HelperCardItem> card);
  bool IsTutorial() const { return is_tutorial; }
  Page CurrentPage() const { return _currentPage; }
  void AddUnitInView(engine::Ref<HelperListItem> row) { _unitList.push_back(row); }

 protected:
  virtual void _PSDLoading();
  virtual void InitListUnitPrefab();
  virtual void RefreshList(bool getList, bool toTop);
  virtual void _GetDataList();
  virtual void _ReturnCardIcon();
  virtual void _ChangeToPageExtend(engine::Ref<engine::Button> /*button*/) {}
  virtual void _ChangeToPage(engine::Ref<engine::Button> button);

  void _SetUpRow(engine::Ref<HelperListItem> row);  // makes it the pattern of all rows
  void _ListPrefabInitialization();
  void _ShowPage(Page page);
  engine::NewTween _SlideOut() const;
  void _LeaveEmptyPage();  // its list hasn't come

  ScreenLayout _layout;
  Thing _groupMid, _groupFadein;  // the list, and the page buttons above it
  engine::Ref<engine::Button> _pageCoin, _pageItem, _pageSoulRoll;
  engine::Ref<engine::Label> _left_label, _center_label, _right_label;
  Thing _rollGroup;  // hidden
  std::vector<engine::Ref<engine::Label>> _rollNumLbl;
  engine::Ref<HelperListItem> _unitPrefab;
  engine::Ref<SimpleListPrefab> _listPrefab;
  std::vector<std::shared_ptr<HelperCardItem>> _helperList;
  std::vector<engine::Ref<HelperListItem>> _unitList;
  Page _currentPage = Page::none;
  bool _isAnimating = false, is_tutorial = false;

 private:
  void _BuildRollPanel();
  void _GoOnAlone();  // nobody lends a card, and the tutorial has to lead on
};
