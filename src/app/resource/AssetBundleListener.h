#pragma once

#include <memory>
#include <string>

#include "app/resource/ResourceInfo.h"

// An asset out of a bundle, with its type; null when the bundle lacks it.
struct BundleAsset {
  const ResourceType* type = nullptr;
  std::shared_ptr<void> content;
};

// Hears of every download and every load of asset bundles, and picks out its own by name.
class AssetBundleListener {
 public:
  virtual ~AssetBundleListener() = default;

  virtual void AssetBundleLoaded(const std::string& assetBundleName, const std::string& assetName,
                                 const BundleAsset& asset) = 0;
  virtual void AssetBundleFailed(const std::string& assetBundleName, const std::string& assetName) = 0;
  virtual void AssetBundleDownloaded(const std::string& assetBundleName) = 0;
};
