/*
 * Lays out a paged list screen together with its row. The view keeps the entries as shared
 * pointers, and a row has a pointer to one entry besides a reference to the view, so both can work
 * on the same object. The current page is a single value, with none until a page has been chosen.
 */
#pragma once

#include "app/view/BaseView.h"
#include "guild/friends/SocialFriendRow.h"
#include "ui/layout/ScreenLayout.h"

struct FacebookListViewUnitData {
  using Ptr = std::shared_ptr<FacebookListViewUnitData>;

  FacebookRequestFriend::Ptr data;
  // The tick belongs to the entry and not to the row object, so it doesn't depend on which row
  // shows the entry. A new entry starts without one.
  bool isTick = false;
};

// Friends of the social network on two pages: those who wait for a gift, and those who could be asked for
// one. No door leads there.
class FacebookListView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  using Thing = engine::Ref<engine::SceneObject>;
  // none is 0, and the pages count on from there: invite is 1, give 2 and request 3.
  enum class Page : int32_t { none, invite, give, request };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

  void RefreshList(bool getList, bool toTop);
  void SetRequestAllBtn();
  Page CurrentPage() const { return _currentPage; }

 private:
  using Button = engine::Ref<engine::Button>;

  void _BuildTabs();
  void _BuildList();
  Button _AddPageButton(const char* name, const char* label, const char* place);
  void _ChangeToPage(const Button& button);
  void _GetDataList();
  void _ShowFriends(const FacebookRequestController::Friends& friends);
  void _Give(const FacebookRequestController::Friends& friends);
  bool _AreAllTicked() const;

  ScreenLayout _layout;
  Thing _groupMid, _groupFadein;
  Button _pageInvite, _pageGive, _pageRequest, _allBtn, _sendBtn;
  engine::Vector3 _posBtnR, _posBtnC;
  Page _currentPage = Page::none;
  std::vector<FacebookListViewUnitData::Ptr> _dataList;
  engine::Ref<SimpleListPrefab> _listPrefab;
  int _loads = 0;  // only the answer to the last one is shown
  bool _isAnimating = false;
};

class FacebookListViewUnit : public SocialFriendRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;

  engine::Ref<FacebookListView> view;
  FacebookListViewUnitData::Ptr unitData;
  engine::Ref<engine::SceneObject> checkBoxBtn, checkBoxTick, giveBtn;
};
