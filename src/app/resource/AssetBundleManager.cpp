#include "app/resource/AssetBundleManager.h"

#include <algorithm>

#include "engine/Pending.h"

DESCRIBE(AssetBundleManager, engine::Component)

AssetBundleListener::~AssetBundleListener() {
  if (auto manager = AssetBundleManager::GetExisting()) manager->RemoveListener(this);
}

void AssetBundleManager::AddListener(AssetBundleListener* listener) {
  if (std::ranges::find(_listeners, listener) == _listeners.end()) _listeners.push_back(listener);
}

void AssetBundleManager::RemoveListener(AssetBundleListener* listener) {
  std::erase(_listeners, listener);
}

bool AssetBundleManager::IsAssetBundleExist(const std::string&) const {
  return false;
}

std::shared_ptr<void> AssetBundleManager::LoadAssetBundle(const std::string&, const std::string&, bool,
                                                          const ResourceType*) {
  PENDING("asset bundles");
  return nullptr;
}

void AssetBundleManager::AsyncLoadAssetBundle(const std::string& assetBundleName,
                                              const std::string& assetName, bool, const ResourceType*) {
  PENDING("asset bundles");
  for (AssetBundleListener* listener : std::vector(_listeners))
    listener->AssetBundleFailed(assetBundleName, assetName);
}
