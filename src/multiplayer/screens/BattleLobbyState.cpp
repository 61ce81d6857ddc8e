#include "multiplayer/screens/BattleLobbyState.h"

#include "app/state/GameStateController.h"
#include "engine/platform/Log.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"

DESCRIBE(BattleLobbyState, CV::GameState)

void BattleLobbyState::Init() {
  canKeepConnectionAlive = true;
  AddPreloadResources({"AdventureMultiRoomView"});
}

bool BattleLobbyState::OnEnter() {
  CV::ViewController::GetInstance()->SwitchView("EmptyView", {}, {this, &BattleLobbyState::_ShowRoom});
  return false;
}

// Without the canvas screen that it was run for, `KOVAState` would be an empty page.
void BattleLobbyState::_ShowRoom() {
  if (!MPGame::MPLobbyLogic::GetInstance()->currentRoom()) {
    const auto root = controller->rootState();
    return controller->RunState(root == IGameState::State::KOVAState ? IGameState::State::AdventureMainState
                                                                     : root);
  }
  engine::Log::Info("Waiting in the room " + MPGame::MPLobbyLogic::GetInstance()->currentRoom()->password());
  CV::ViewOptions options;
  if (stateOptions.IsKeyExist("IS_EVENT")) options.Set("IS_EVENT", stateOptions["IS_EVENT"]);
  CV::ViewController::GetInstance()->SwitchView("AdventureMultiRoomView", options);
}
