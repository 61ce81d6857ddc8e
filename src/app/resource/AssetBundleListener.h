#pragma once

#include <memory>
#include <string>

#include "app/resource/ResourceInfo.h"

// An asset out of a bundle, with its type; null when the bundle lacks it.
struct BundleAsset {
  const ResourceType* type = nullptr;
  std::shared_ptr<void> content;
};

// Hears of every download and every load of asset bundles, and picks out its own by name. One that was
// destroyed hears nothing more.
class AssetBundleListener {
 public:
  AssetBundleListener() = default;
  AssetBundleListener(const AssetBundleListener&) = delete;
  AssetBundleListener& operator=(const AssetBundleListener&) = delete;
  virtual ~AssetBundleListener();

  virtual void AssetBundleLoaded(const std::string& assetBundleName, const std::string& assetName,
                                 const BundleAsset& asset) = 0;
  virtual void AssetBundleFailed(const std::string& assetBundleName, const std::string& assetName) = 0;
  virtual void AssetBundleDownloaded(const std::string& assetBundleName) = 0;

 private:
  friend class AssetBundleManager;
  std::shared_ptr<AssetBundleListener*> _self =
      std::make_shared<AssetBundleListener*>(this);  // null at its end
};
