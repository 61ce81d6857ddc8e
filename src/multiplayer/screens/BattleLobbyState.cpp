#include "multiplayer/screens/BattleLobbyState.h"

#include "app/state/GameStateController.h"
#include "multiplayer/lobby/MPLobbyLogic.h"

DESCRIBE(BattleLobbyState, CV::GameState)

void BattleLobbyState::Init() {
  canKeepConnectionAlive = true;
  AddPreloadResources({"AdventureMultiRoomView"});
}

bool BattleLobbyState::OnEnter() {
  CV::ViewController::GetInstance()->SwitchView("EmptyView", {}, {this, &BattleLobbyState::_ShowRoom});
  return false;
}

void BattleLobbyState::_ShowRoom() {
  if (!MPGame::MPLobbyLogic::GetInstance()->currentRoom())
    return controller->RunState(controller->rootState());
  CV::ViewOptions options;
  if (stateOptions.IsKeyExist("IS_EVENT")) options.Set("IS_EVENT", stateOptions["IS_EVENT"]);
  CV::ViewController::GetInstance()->SwitchView("AdventureMultiRoomView", options);
}
