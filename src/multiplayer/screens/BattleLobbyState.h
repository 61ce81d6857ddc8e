#pragma once

#include "app/state/GameState.h"

// The players wait in their room. It keeps the connection that they came with, for the battle.
class BattleLobbyState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  bool OnEnter() override;

 private:
  void _ShowRoom();
  void _TellOfEnd();
  void _Leave();
};
