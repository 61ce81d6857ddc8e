#pragma once

#include "engine/objects/Global.h"
#include "screens/adventure/explore/AdventureExploreView.h"
#include "ui/list/SimpleOptionItem.h"

// Lists the main-line floors of one world, one area and one difficulty; its arrows step through the areas.
class MainLineStageView : public AdventureExploreView {
 public:
  static const engine::ClassInfo& Class();
  using Floor = std::shared_ptr<FloorInfo>;
  using Floors = std::vector<Floor>;
  using Ids = std::vector<int32_t>;

  // The row of a floor.
  class MainLineItem : public SimpleOptionItem {
   public:
    static const engine::ClassInfo& Class();

    float GetItemHeight() override { return 145; }
    void ItemCreate(const engine::Value& data) override;
    void ItemClearUp() override;  // gives its icons back
    virtual void Setup(Floor floor, bool isCompleted);
    virtual void OnClick();

    engine::Ref<MainLineStageView> view;
    engine::Ref<StageWidget> stageWidget;
    engine::Ref<engine::Label> title, ap;
    Thing canGet;
    engine::Ref<CardIconDiamond> icon;
    Floor info;
    bool isComplete = false;

   protected:
    void _AddIcon();  // unless it has one
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  void OnEnter() override;
  void OnLeave() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnFocusIn() override;
  void OnClickButton(Thing button) override;

  virtual void InitList();
  virtual void OpenTutorIsFullDialog();

  // The lowest difficulty that has a floor left to complete, else the highest.
  static int32_t GetLargestStarNum(const Floors& list, const Ids& completed);
  static int32_t GetSmallestStarNum(const Floors& list);
  // Areas count from 0 here.
  int32_t GetMaxAreaNum() const;
  int32_t GetMinAreaNum() const;
  static Floors GetFloorListWithDifficulty(Floors list, int32_t difficulty);
  static int32_t GetProgressInCurrentLv(const Floors& list, const Ids& completed);
  static Floors GetDisplayFloorInSingleLv(Floors list, const Ids& completed);  // up to the first open one

 protected:
  static constexpr engine::Vector3 RowShift{0, -291, 0};  // from the layout's first row to a row's origin

  // Makes the hidden row of the layout the pattern of all rows, with this one of its two buttons.
  void _PrepareRow(engine::Ref<MainLineItem> row, const std::string& button, const std::string& otherButton);
  void _MakeList(engine::Ref<MainLineItem> row, int height, float y);

  engine::Ref<SimpleListPrefab> _listPrefab;

 private:
  void _BuildRows() override {}
  const Ids& _Completed() const;
  void _RefreshList(bool fade);
  void _ShowArrows() const;
  void _ChangeStarNum(bool isIncrease);
  engine::Routine _StageRefreshAnim();

  // They outlast the view.
  static inline engine::Global<int32_t> _world_id, _areaNum;
  int32_t _starNum = -1, _maxStarNum = 99;
  int32_t _minAreaNum = 0, _maxAreaNum = 0;
  engine::Ref<engine::RunningRoutine> _stepping;
};
