#pragma once

#include "app/state/GameStateController.h"

namespace CV {

// The running state has entered, and no other one is on its way: what is shown is meant to stay.
inline bool IsStateSettled() {
  const auto* states = GameStateController::GetInstance();
  const auto& state = states->currentState();
  return state && !states->nextState() && state->currentState()->name == GameState::CORE_STATE;
}

}  // namespace CV
