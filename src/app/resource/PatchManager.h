#pragma once

#include <deque>
#include <optional>
#include <string>

#include "app/resource/AssetBundleListener.h"
#include "foundation/objects/Singleton.h"

// Downloads the bundles that the next screen needs before it starts, one at a time.
class PatchManager : public Singleton<PatchManager>, public engine::Owner, public AssetBundleListener {
 public:
  // Each resource once.
  void Predownload(const ResourceInfo& info);
  void Predownload(const std::string& fullPath,
                   const ResourceType* type = ResourceType::Of<engine::Template>()) {
    Predownload(ResourceInfo::Create(fullPath, type));
  }

  // Each call of the first two names a bundle and how many of the resources are ready; the name is empty
  // where there was nothing to download.
  engine::Action<int32_t, int32_t, const std::string&> OnDownloadResourceUpdate, OnDownloadResourceFailed;
  engine::Action<int32_t, int32_t> OnDownloadResourceCompleted;
  void StartDownloadAllResources();

  void AssetBundleLoaded(const std::string&, const std::string&, const BundleAsset&) override {}
  void AssetBundleFailed(const std::string& assetBundleName, const std::string& assetName) override;
  void AssetBundleDownloaded(const std::string& assetBundleName) override;

 private:
  static std::string _BundleNameOf(const ResourceInfo& info);
  bool _IsDownloading(const std::string& bundleName) const;
  void _DownloadNextResource();
  void _OnDownloadCompleted(const std::string& bundleName);

  std::deque<ResourceInfo> _pendingToDownloadResources;
  std::optional<ResourceInfo> _downloadingResource;
  int32_t _completedCount = 0, _totalResourceCount = 0;  // of the present run
};
