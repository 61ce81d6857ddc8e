#pragma once

#include "screens/adventure/lists/MainLineStageView.h"

// Lists the floors of every daily zone that is shown now, the zone that began last first.
class DailyStageView : public MainLineStageView {
 public:
  static const engine::ClassInfo& Class();

  // A row with the floor's reward of the day, and a mark once that is taken.
  class DailyItem : public MainLineItem {
   public:
    static const engine::ClassInfo& Class();

    void Setup(Floor floor, bool isCompleted) override;
    void OnClick() override;
    void ItemClearUp() override;

    Thing koPanel, difficulty;
    engine::Ref<engine::SpriteWidget> costSpr;
    engine::Ref<engine::Label> costLbl;
    engine::Vector3 rewardPos;
    int32_t rewardDepth = 0;
    engine::Ref<RewardIcon> rewardIcon;
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnFocusIn() override;
  void OnClickButton(Thing /*button*/) override {}
  void InitList() override;

 private:
  void _RefreshList();
};
