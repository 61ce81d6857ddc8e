#pragma once

#include "app/state/GameState.h"

// The first state after the start, and every way back to the title: it clears the page and leads on.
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
};
