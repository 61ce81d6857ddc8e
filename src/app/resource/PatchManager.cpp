/*
 * Brings a queue of resources onto the device by downloading the bundles that hold them, one after
 * another. `StartDownloadAllResources` sets it going; after that the listener calls from
 * `AssetBundleManager` drive it, each leading back to `_DownloadNextResource` until the queue is
 * empty.
 */
#include "app/resource/PatchManager.h"

#include <algorithm>

#include "app/resource/AssetBundleManager.h"
#include "app/resource/ResourceManager.h"

void PatchManager::Predownload(const ResourceInfo& info) {
  if (std::ranges::find(_pendingToDownloadResources, info) == _pendingToDownloadResources.end())
    _pendingToDownloadResources.push_back(info);
}

void PatchManager::StartDownloadAllResources() {
  AssetBundleManager::GetInstance()->AddListener(this);
  _completedCount = 0;
  _totalResourceCount = int32_t(_pendingToDownloadResources.size());
  _DownloadNextResource();
}

std::string PatchManager::_BundleNameOf(const ResourceInfo& info) {
  return CV::ResourceManager::GetInstance()
      ->GetMatchedRule(info.fullPath, info.type)
      ->ToAssetBundleName(info.fullPath);
}

// The bundle manager also reports bundles that others asked for; only the one under way here may
// move the queue on.
bool PatchManager::_IsDownloading(const std::string& bundleName) const {
  return _downloadingResource && _BundleNameOf(*_downloadingResource) == bundleName;
}

void PatchManager::_DownloadNextResource() {
  auto bundles = AssetBundleManager::GetInstance();
  while (!_pendingToDownloadResources.empty()) {
    _downloadingResource = std::move(_pendingToDownloadResources.front());
    _pendingToDownloadResources.pop_front();
    std::string bundleName = _BundleNameOf(*_downloadingResource);
    if (bundles->IsDownloadNeeded(bundleName)) return bundles->DownloadAssetBundle(bundleName);
    // Nothing to fetch, so it counts as done under an empty name. This also covers a second
    // resource in a bundle that has just arrived.
    _OnDownloadCompleted("");
  }
  // Stops listening before the end is reported; the other way round, a new run started from that
  // report would lose its listener.
  bundles->RemoveListener(this);
  OnDownloadResourceCompleted(_completedCount, _totalResourceCount);
}

void PatchManager::_OnDownloadCompleted(const std::string& bundleName) {
  _downloadingResource.reset();
  ++_completedCount;
  OnDownloadResourceUpdate(_completedCount, _totalResourceCount, bundleName);
}

void PatchManager::AssetBundleDownloaded(const std::string& assetBundleName) {
  if (!_IsDownloading(assetBundleName)) return;
  _OnDownloadCompleted(assetBundleName);
  _DownloadNextResource();
}

void PatchManager::AssetBundleFailed(const std::string& assetBundleName, const std::string&) {
  if (!_IsDownloading(assetBundleName)) return;
  // The failed resource returns to the front and isn't counted, so it is the next one taken.
  _pendingToDownloadResources.push_front(*std::exchange(_downloadingResource, std::nullopt));
  OnDownloadResourceFailed(_completedCount, _totalResourceCount, assetBundleName);
  _DownloadNextResource();
}
