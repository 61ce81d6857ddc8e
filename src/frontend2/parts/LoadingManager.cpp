/*
 * Hides the loading overlay as soon as its manager is created.
 */
#include "frontend2/parts/LoadingManager.h"

DESCRIBE(LoadingManager, engine::Component, {"overlay", &LoadingManager::LoadingCanvas})

void LoadingManager::OnCreated() {
  SingletonDontDestory::OnCreated();
  SetLoading(false);
}
