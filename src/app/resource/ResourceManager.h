#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/resource/ResourceContainer.h"
#include "app/resource/ResourceProcesser.h"

namespace CV {

// Loads the game's resources by path, from the built-in ones or from bundles as a table of rules says, and
// keeps them until they are unloaded.
class ResourceManager : public LogicComponent<ResourceManager> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  // Null, and a fault, where there is none. With `autoUnloadAndNoCache` it isn't kept.
  template <class T = engine::Template>
  std::shared_ptr<T> Load(const std::string& fullPath, bool autoUnloadAndNoCache = false) {
    return std::static_pointer_cast<T>(Load(ResourceInfo::Create<T>(fullPath), autoUnloadAndNoCache));
  }
  std::shared_ptr<void> Load(const ResourceInfo& info, bool autoUnloadAndNoCache = false);
  // For a caller that has a fallback: just null where there is none.
  template <class T = engine::Template>
  std::shared_ptr<T> TryLoad(const std::string& fullPath, bool autoUnloadAndNoCache = false) {
    return std::static_pointer_cast<T>(Load(ResourceInfo::CreateOptional<T>(fullPath), autoUnloadAndNoCache));
  }

  // The same, spread over frames; at once for what is kept already. The answer always comes.
  template <class T = engine::Template>
  void AsyncLoad(const std::string& fullPath, engine::Action<std::shared_ptr<T>> completed,
                 bool autoUnloadAndNoCache = false) {
    AsyncLoad(
        ResourceInfo::Create<T>(fullPath),
        [completed](const ResourceInfo&, std::shared_ptr<void> content) {
          completed(std::static_pointer_cast<T>(content));
        },
        autoUnloadAndNoCache);
  }
  void AsyncLoad(const ResourceInfo& info, ResourceContainer::Completed completed,
                 bool autoUnloadAndNoCache = false);

  // What is kept, or null. Never loads.
  std::shared_ptr<void> Get(const ResourceInfo& info) const;
  // Lets go of it; it is freed once nobody else uses it. False when it isn't kept.
  bool Unload(const ResourceInfo& info);
  void UnloadAll();
  void UnloadUnusedResources();

  // The queue of what is loaded ahead, one at a time.
  void Preload(const ResourceInfo& info);
  template <class T = engine::Template>
  void Preload(const std::string& fullPath) {
    Preload(ResourceInfo::Create<T>(fullPath));
  }
  void Preload(const std::vector<ResourceInfo>& infos);
  void StartPreloadAllResources();
  int GetPendingToLoadResourceCount() const { return static_cast<int>(_pendingToLoadResources.size()); }
  int GetLoadingResourceCount() const { return static_cast<int>(_loadingResources.size()); }
  engine::ActionList<> PreloadAllResourcesCompletedEvent;

  // Hands those of the queue that lack their bundle to the patch manager.
  void SetupOnDemandPredownload();

  void AddProcesser(IResourceProcesser* processer) { _resourceProcessers.push_back(processer); }
  void RemoveProcesser(IResourceProcesser* processer) { std::erase(_resourceProcessers, processer); }
  void AddRule(std::shared_ptr<ResourceRule> rule) { _resourceRules.push_back(std::move(rule)); }
  const std::shared_ptr<ResourceRule>& GetMatchedRule(const std::string& resourceName,
                                                      const ResourceType* type) const;

  // Every load ends here.
  void LoadResourceCompleted(const std::shared_ptr<ResourceContainer>& container);

 private:
  std::shared_ptr<void> _GetCached(const ResourceInfo& info, bool autoUnloadAndNoCache);
  std::shared_ptr<ResourceContainer> _MakeContainer(const ResourceInfo& info,
                                                    bool autoUnloadAndNoCache) const;
  void _LoadNextPendingResource();

  std::unordered_map<std::string, std::shared_ptr<ResourceContainer>> _loadedResources;  // by key
  std::vector<std::shared_ptr<ResourceContainer>> _pendingToLoadResources, _loadingResources;
  std::vector<std::shared_ptr<ResourceRule>> _resourceRules;  // the last match wins
  std::vector<IResourceProcesser*> _resourceProcessers;
  bool _isPreloading = false;
};

}  // namespace CV
