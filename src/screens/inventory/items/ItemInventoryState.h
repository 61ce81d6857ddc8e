#pragma once

#include "app/state/GameState.h"

// The item grid as a state of its own. Closing it leads to the root state before. No door leads here.
class ItemInventoryState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnter() override;
  IGameState::State previousState() const { return _previousState; }

 private:
  IGameState::State _previousState = IGameState::State::Any;
};
