#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/resource/AssetBundleListener.h"

// The bundles of resources that are downloaded from the content server and kept on the device.
class AssetBundleManager : public LogicComponent<AssetBundleManager> {
 public:
  static const engine::ClassInfo& Class();

  // From the server's configuration: the checksum of the manifest, and the addresses of the bundles, of which
  // the next one is tried when one fails.
  void SetServerAssetInfoHash(std::string hash) { _serverAssetInfoHash = std::move(hash); }
  void SetBundlePaths(std::vector<std::string> urls) { _bundlePaths = std::move(urls); }

  void AddListener(AssetBundleListener* listener);
  void RemoveListener(AssetBundleListener* listener);

  // Whether the bundle is on the device and up to date.
  bool IsAssetBundleExist(const std::string& assetBundleName) const;

  // Null where the bundle or the asset is missing; with `download` the bundle is then fetched.
  std::shared_ptr<void> LoadAssetBundle(const std::string& assetBundleName, const std::string& assetName,
                                        bool download, const ResourceType* type);
  // The same over several frames. The listeners hear how it ended.
  void AsyncLoadAssetBundle(const std::string& assetBundleName, const std::string& assetName, bool download,
                            const ResourceType* type);

 private:
  std::vector<AssetBundleListener*> _listeners;
  std::string _serverAssetInfoHash;
  std::vector<std::string> _bundlePaths;
};
