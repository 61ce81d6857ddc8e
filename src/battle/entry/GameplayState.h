#pragma once

#include "app/state/GameState.h"
#include "app/view/BaseView.h"
#include "battle/BattleEnums.h"
#include "data/game/GameEnums.h"

class FloorInfo;

// Hosts the battle that was entered, and leads back to where it came from. The battle's records are gone
// then, unless the server still owes the answer to a win or a paid revival: that battle can be resumed, as
// one that was running when the game ended.
class GameplayState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  bool OnEntry() override;
  bool OnPreload() override;
  bool WillEnter() override;
  bool OnEnter() override;
  bool WillExitDataRequest() override;
  bool OnExitDataRequest() override;
  bool OnExit() override;

 private:
  void _OnBattleEnd(GP::GPEndState endState);

  // What the way back needs: a defeat drops the records before it.
  IGameState::State _lastRootState = IGameState::State::Any;
  Game::ZoneType _currentZoneType{};
  int32_t _currentZoneId = 0;
  std::shared_ptr<FloorInfo> _floorInfo;
  bool _isResumed = false, _isRestored = false;  // from a stored record; from a turn in it
  bool _isMultiplay = false, _isMaster = false;
};

// The screen while a battle runs. It shows nothing, and hides the frame around the screens.
class GameplayView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;
  bool OnBackButtonEvent() override;  // opens the battle's menu
};
