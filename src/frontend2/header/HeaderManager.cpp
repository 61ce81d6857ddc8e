/*
 * Makes one header from its template and passes the calls for showing, hiding and refreshing on to
 * it.
 */
#include "frontend2/header/HeaderManager.h"

#include "app/state/GameStateController.h"
#include "frontend2/header/KOVAHeader.h"

DESCRIBE(HeaderManager, engine::Component, {"template", &HeaderManager::_template})

void HeaderManager::OnCreated() {
  SingletonDontDestory::OnCreated();
  // Only the instance that became the singleton makes a header, so a duplicate adds no second one.
  if (Instance() == this) header = _template->Make(Object())->GetComponent<KOVAHeader>();
}

void HeaderManager::ShowHeader() {
  header->Init();
}

void HeaderManager::HideHeader() {
  header->SetActive(false);
}

void HeaderManager::ShowAgain() {
  using State = IGameState::State;
  // It is enough to be on the way to one of these.
  for (State withoutHeader : {State::LaunchState, State::MainMenuState, State::GameplayState})
    if (CV::GameStateController::GetInstance()->IsHeadingFor(withoutHeader)) return;
  ShowHeader();
}

void HeaderManager::UpdateData() {
  header->CoinUpdate();
  header->DiamondUpdate();
}
