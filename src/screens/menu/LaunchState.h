#pragma once

#include "app/state/GameState.h"

// The first state after the start. It only leads on to the title.
class LaunchState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  bool OnEnter() override;
};

// The title: fetches the server's configuration and shows the screen from which the player logs in.
class MainMenuState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  void Init() override;
  bool WillEnterDataRequest() override;
  bool OnEnterDataRequest() override;
  bool OnEnter() override;
  bool OnExit() override;

 private:
  bool _ShowEmptyView();
  static engine::Routine _GoOnWhenRefused(engine::Ref<MainMenuState> self);

  engine::Ref<engine::RunningRoutine> _waitingForRefusal;
};

// The home of a player who has logged in.
class MyPageMainState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  void Init() override { isRootState = true; }
  bool OnEnter() override;
};
