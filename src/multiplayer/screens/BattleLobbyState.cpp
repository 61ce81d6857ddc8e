/*
 * Brings the player from an empty view into the room's screen, or out again if the room has gone
 * meanwhile. Each step that runs later, after a view change or a dialog, first asks whether the
 * app is still heading for this state, so that it does not override a newer choice.
 */
#include "multiplayer/screens/BattleLobbyState.h"

#include "app/state/GameStateController.h"
#include "engine/platform/Log.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "ui/DialogController.h"

DESCRIBE(BattleLobbyState, CV::GameState)

void BattleLobbyState::Init() {
  canKeepConnectionAlive = true;
  AddPreloadResources({"AdventureMultiRoomView"});
}

bool BattleLobbyState::OnEnter() {
  CV::ViewController::GetInstance()->SwitchView("EmptyView", {}, {this, &BattleLobbyState::_ShowRoom});
  return false;
}

// The room has ended before its screen could hear of it.
void BattleLobbyState::_TellOfEnd() {
  const auto info = DialogInfo::OfMessage("UI_D04_14", "UI_D04_15");
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  info->dismissCallback = {this, &BattleLobbyState::_Leave};
  DialogController::Show(info);
}

// Without the canvas screen that it was run for, `KOVAState` would be an empty page.
void BattleLobbyState::_Leave() {
  if (!controller->IsHeadingFor(state)) return;
  const auto root = controller->rootState();
  controller->RunState(root == IGameState::State::KOVAState ? IGameState::State::AdventureMainState : root);
}

// Runs once the empty view is in place. The room is checked only now, as it may have ended during
// the switch.
void BattleLobbyState::_ShowRoom() {
  if (!controller->IsHeadingFor(state)) return;
  if (!MPGame::MPLobbyLogic::GetInstance()->currentRoom()) return _TellOfEnd();
  engine::Log::Info("Waiting in the room " + MPGame::MPLobbyLogic::GetInstance()->currentRoom()->password());
  CV::ViewOptions options;
  // Passed on only if given; otherwise the screen asks the room itself.
  if (stateOptions.IsKeyExist("IS_EVENT")) options.Set("IS_EVENT", stateOptions["IS_EVENT"]);
  CV::ViewController::GetInstance()->SwitchView("AdventureMultiRoomView", options);
}
