#include "frontend2/header/HeaderManager.h"

#include "frontend2/header/KOVAHeader.h"

DESCRIBE(HeaderManager, engine::Component, {"template", &HeaderManager::_template})

void HeaderManager::OnCreated() {
  SingletonDontDestory::OnCreated();
  if (Instance() == this) header = _template->Make(Object())->GetComponent<KOVAHeader>();
}

void HeaderManager::ShowHeader() {
  header->Init();
}

void HeaderManager::HideHeader() {
  header->SetActive(false);
}

void HeaderManager::UpdateData() {
  header->CoinUpdate();
  header->DiamondUpdate();
}
