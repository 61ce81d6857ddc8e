#pragma once

#include "app/state/GameState.h"
#include "screens/adventure/lists/MainLineStageView.h"

struct CharaStoryListItemData;

// The stories of one tutor, which its option "LIST_DATA" holds.
class CharaScenarioState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  bool OnEnter() override;
};

// Lists them. A tap plays one, or tells the level that opens it.
class CharaScenarioMainView : public MainLineStageView {
 public:
  static const engine::ClassInfo& Class();

  class StoryItem : public MainLineItem {
   public:
    static const engine::ClassInfo& Class();
    void ItemCreate(const engine::Value& data) override;
    void OnClick() override;

    std::shared_ptr<CharaStoryListItemData> story;
  };

  void Init() override;
  void InitList() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnLeave() override {}
  void OnFocusIn() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing /*button*/) override {}
};
