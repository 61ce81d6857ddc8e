#pragma once

#include "app/view/BaseView.h"
#include "data/game/GameEnums.h"
#include "screens/adventure/AdventureLayout.h"

class DungeonZoneInfo;

// The three doors into a dungeon, one for each difficulty. A tap starts the run.
class AdventureDiffView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;  // "ZONE_ID"
  void OnFocusIn() override;
  void OnEnterDidFinish() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _StartDungeon(Game::Difficulty difficulty);
  void _EnterCorridor() const;

  AdventureLayout _layout;
  int32_t _zoneID = 0;
  std::shared_ptr<DungeonZoneInfo> _dungeonInfo;
};
