/*
 * Enters the heroes' and the tutors' hub states, both of which switch to "EmptyView".
 * RunWithCharaTop runs its state first and then adds the character top.
 */
#include "screens/inventory/hubs/HubStates.h"

#include "app/state/GameStateController.h"
#include "engine/platform/Pending.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"

DESCRIBE(TeamMainState, CV::GameState)
DESCRIBE(TutorMainState, CV::GameState)

void TeamMainState::RunWithCharaTop() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::TeamMainState);
  // If the resource doesn't load, the state runs without the character top.
  if (auto top = CV::ResourceManager::GetInstance()->TryLoad("CharaTopView", true))
    KOVA_Manager::Instance()->InstanceView(top, false);
}

bool TeamMainState::OnEnter() {
  PENDING("the hub of the heroes tab");
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  return false;
}

bool TutorMainState::OnEnter() {
  PENDING("the tutors' hub");
  CV::ViewController::GetInstance()->SwitchView("EmptyView");
  return false;
}
