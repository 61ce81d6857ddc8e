#pragma once

#include "screens/adventure/explore/AdventureExploreView.h"

class DungeonZoneInfo;

// A started dungeon: the floors of the level that the run has reached, of which one is fought or passed, and
// the keys and chests found so far. When the run moves on, the corridor scrolls to the new level.
class AdventureCorridorView : public AdventureExploreView {
 public:
  class CorridorItem;
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnEnterDidFinish() override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnFocusIn() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

  void Escape();

 private:
  void _FetchDungeon();
  bool _isAnyFloorClear() const;
  engine::Ref<RewardIcon> _BorrowIcon(const Thing& parent, const char* place, float scale, int depth);
  void SetupIcons();
  void _ReturnIcons();
  void _RefreshList();
  void _UpdateFinishLBL();
  void _PutStampOn(size_t row);

  void _OnFloorTapped(const std::shared_ptr<FloorInfo>& floor);
  void _Skip(const FloorInfo& floor);
  void _GiveUp();
  std::string _LossOfBonus(bool isLost) const;  // the end of a question

  void _CompleteFloor(size_t floorIndex);  // the stamp comes down on a row
  void _CompleteFloor2();                  // on by `steps` levels
  void _AddScrolling(int32_t distance, float direction);
  void _StopSequence();

  std::shared_ptr<DungeonZoneInfo> _dungeonInfo;
  std::array<engine::Ref<CorridorItem>, _STAGENUMMAX> _corridorList;
  Thing _panel, _floorPanel, _leaveBtn, _escapeBtn, _completeSpr, _bgSpr;
  engine::Ref<RewardIcon> _bonusIcon;
  std::vector<engine::Ref<RewardIcon>> _borrowedIcons;
  size_t _completeFloor = 0;  // the cleared row of a level that was left
  int32_t steps = 1;
  engine::Ref<engine::Sequence> _sequence;
};

// A row of the corridor: a battle, or a way to another level, with its price and what is found there.
class AdventureCorridorView::CorridorItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(engine::Ref<AdventureCorridorView> corridor, size_t row);
  void Setup(std::shared_ptr<FloorInfo> floor, bool isClear);
  void ChangeColor(engine::Color color, bool showEffect);
  void OnClick() { view->_OnFloorTapped(info); }

  std::shared_ptr<FloorInfo> info;
  engine::Ref<RewardIcon> rewardIcon;  // while the corridor has borrowed it
  Thing btn;

 private:
  void _ShowCost() const;

  engine::Ref<AdventureCorridorView> view;
  engine::Ref<CardIconDiamond> icon;
  Thing dungeonItem;
  std::vector<engine::Ref<engine::Widget>> _tinted;
};
