#pragma once

#include <memory>
#include <string>

#include "app/resource/AssetBundleListener.h"
#include "app/resource/ResourceRule.h"
#include "engine/scene/Routine.h"

namespace CV {

// One resource that is loaded or being loaded, from the built-in resources or from a bundle as its rule says.
class ResourceContainer : public engine::Owner,
                          public AssetBundleListener,
                          public std::enable_shared_from_this<ResourceContainer> {
 public:
  enum class Status { NotLoad, Loading, Loaded, Destroyed };
  using Completed = engine::Action<const ResourceInfo&, std::shared_ptr<void>>;

  explicit ResourceContainer(ResourceInfo info);

  const ResourceRule& LoadRule();

  // At once.
  std::shared_ptr<void> Load();
  // Spread over frames; they keep the container.
  engine::Routine Preload();
  engine::Routine AsyncLoad(Completed onAsyncLoadResourceCompleted);

  void AssetBundleLoaded(const std::string& assetBundleName, const std::string& assetName,
                         const BundleAsset& asset) override;
  void AssetBundleFailed(const std::string& assetBundleName, const std::string& assetName) override;
  void AssetBundleDownloaded(const std::string&) override {}

  const ResourceInfo info;
  Status status = Status::NotLoad;
  std::shared_ptr<void> content;  // of the type that `info` names
  bool storeInCache = true;
  bool isPreload = false;

 private:
  using Self = std::shared_ptr<ResourceContainer>;
  static engine::Routine _Preload(Self self);
  static engine::Routine _AsyncLoad(Self self, Completed completed);
  static engine::Routine _FindContent(Self self);
  static engine::Routine _LoadFromBundle(Self self);
  static engine::Routine _LoadBuiltIn(Self self);
  static engine::Routine _RunFunction(Self self);

  bool _IsOwnBundle(const std::string& assetBundleName);
  void _EndWaiting();

  std::shared_ptr<ResourceRule> _ruleCache;
  bool _asyncLoadCompleted = false;
};

}  // namespace CV
