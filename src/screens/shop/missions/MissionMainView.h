#pragma once

#include "app/view/BaseView.h"
#include "data/game/GameEnums.h"
#include "ui/layout/ScreenLayout.h"

class Content;
class MissionInfoGroup;
namespace engine {
class ScrollView;
}

// A tab of the hub, with the number of missions that wait to be claimed.
class MissionTypeItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Setup(std::shared_ptr<MissionInfoGroup> group, bool selected);
  void Revert() { _ShowSelected(false); }
  void OnClick() { _ShowSelected(true); }
  void UpdateNoti();
  const std::shared_ptr<MissionInfoGroup>& GetMissionInfoGroup() const { return _info; }
  Game::MissionGroupType GetMissionGroupType() const;

  int32_t index = 0;

 private:
  void _ShowSelected(bool selected);

  std::shared_ptr<MissionInfoGroup> _info;
};

// The missions' hub: a tab for each group, and below them the page of the chosen one, which is a view of its
// own. Whoever opens it has fetched the mission list. Options: "BACK", the view to return to; "GROUPTYPE"
// with "GROUPID", or "BINGO_NEW_COMPLETED", for the tab to begin with.
class MissionMainView : public BaseView {
 public:
  using Thing = engine::Ref<engine::SceneObject>;

  using MissionTypeItem = ::MissionTypeItem;
  using Tab = engine::Ref<MissionTypeItem>;

  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;
  void OnUpdate() override;

  // For its pages.
  void ChangeView(int32_t groupId, Game::MissionGroupType type, const CV::ViewOptions& options = {});
  void ChangeView(Tab tab, const CV::ViewOptions& options = {});
  void UpdatePageNoti();
  void TransitionIn() { StartRoutine(OnTransitionIn()); }
  void TransitionOut() { StartRoutine(OnTransitionOut()); }
  // A page's picture lies among the hub's own layers, and stays while the page slides.
  void PutBackground(Thing bg);
  void ReturnBackground(Thing parent);

 private:
  void _BuildTabRow();
  void _UpdateTabs();
  Tab _TabOf(const std::shared_ptr<MissionInfoGroup>& group) const;  // none for one that isn't shown
  size_t _FirstTabBeside(size_t chosen) const;
  void _ScrollTo(const Tab& tab, bool isFirst);
  void _MarkHiddenTabs();
  void _TurnTabs(float direction);  // 1 shows those to the left
  void _OpenPage();
  void _ClaimAll();
  void _ShowClaimed(const std::vector<std::shared_ptr<Content>>& received);

  ScreenLayout _layout;
  Thing _tabTemplate, _leftArrow, _rightArrow, _leftBadge, _rightBadge, _lentBackground;
  engine::Ref<engine::ScrollView> _tabRow;
  engine::Ref<engine::Button> _claimAllButton;
  float _tabSpacing = 0;

  std::vector<Tab> _tabs;  // those beyond the groups are hidden
  size_t _groupCount = 0;
  Tab _currentTab;
  engine::Ref<BaseView> _currentView;
  CV::ViewOptions _pageOptions;
  bool _isPageLeaving = false;
};
