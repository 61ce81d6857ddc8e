/*
 * Answers requests from the cache or through a new container, which picks its source by the
 * matched rule and reports back to LoadResourceCompleted. That method files the result, lets the
 * processers see it and, for a preload, starts the next one. Preloading thus runs as a chain:
 * Preload fills the queue, StartPreloadAllResources starts it, and each completion moves it on
 * until the queue is empty and the event fires. Init must come before the first load, as the rule
 * lookup relies on the default rule being there.
 */
#include "app/resource/ResourceManager.h"

#include <algorithm>

#include "app/resource/AssetBundleManager.h"
#include "app/resource/PatchManager.h"
#include "engine/platform/Audio.h"
#include "engine/platform/Faults.h"
#include "engine/resources/Resources.h"

namespace CV {

DESCRIBE(ResourceManager, engine::Component)

namespace {

// Plain values only, so that the tables can be constexpr; Init makes a ResourceRule from each
// line.
struct RuleLine {
  ResourceRule::MatchRule matchRule;
  const char* key;
  ResourceRule::LoadPriority loadPriority;
};

using enum ResourceRule::MatchRule;
using enum ResourceRule::LoadPriority;

// In this order; the last line that fits a resource is its rule.
constexpr RuleLine BroadRules[] = {
    {Equal, "Localization", LoadFromBundleFirst},
    {Type, "engine.AudioClip", LoadFromBundleFirst},
    {Prefix, "UI/", LoadFromResourceOnly},
    {Prefix, "Monsters/", LoadFromBundleFirst},
    {Prefix, "Adventure/", LoadFromBundleFirst},
    {Prefix, "ICON/CardIcon/", LoadFromBundleFirst},
    {Prefix, "ICON/CardIconLong/", LoadFromBundleFirst},
    {PrefixNoTrim, "StoryIntro", LoadFromBundleFirst},
    {Prefix, "Bingo/", LoadFromBundleFirst},
    {Prefix, "School/", LoadFromBundleFirst},
    {Prefix, "StoryBG/", LoadFromBundleFirst},
    {Prefix, "StoryCG/", LoadFromBundleFirst},
    {PrefixWithMonsterId, "MonsterStand/", LoadFromBundleFirst},
    {Prefix, "MonsterStandPsd/", LoadFromBundleFirst},
};
constexpr RuleLine NarrowRules[] = {
    {Prefix, "GPScene/", LoadFromBundleFirst},
    {Equal, "GrowthEvent", LoadFromBundleFirst},
    {Equal, "LearningPassiveSkills", LoadFromBundleFirst},
    {Equal, "GrowthStatus", LoadFromBundleFirst},
    {Equal, "GrowthItem", LoadFromBundleFirst},
    {Equal, "LearningDiscounts", LoadFromBundleFirst},
    {Equal, "GrowthNPCList", LoadFromBundleFirst},
    {Equal, "CardLevelBonus", LoadFromBundleFirst},
    {Equal, "DefaultCardLevelBonus", LoadFromBundleFirst},
    {Equal, "CardFamilyBonus", LoadFromBundleFirst},
    {Equal, "IconSetting", LoadFromBundleFirst},
    {PrefixWithMonsterId, "ObstacleData/", LoadFromBundleFirst},
    {Prefix, "Story/", LoadFromBundleFirst},
    {PrefixWithMonsterId, "WorldBG/", LoadFromBundleFirst},
};

}  // namespace

void ResourceManager::Init() {
  auto addRules = [this](const auto& lines) {
    for (const RuleLine& line : lines)
      AddRule(std::make_shared<ResourceRule>(line.matchRule, line.key, line.loadPriority));
  };
  // Must be the first rule added: GetMatchedRule returns the front one without testing it when no
  // other fits.
  AddRule(ResourceRule::DefaultRule());
  addRules(BroadRules);
  // Must follow BroadRules, whose `Monsters/` line asks the bundle first. As the search runs
  // backwards, `Monsters/4000` stops here and stays built in, while `Monsters/4001` is refused
  // here and reaches the broad line.
  AddRule(std::make_shared<LocalMonsterResourceRule>(Prefix, "Monsters/", LoadFromResourceOnly));
  addRules(NarrowRules);
}

const std::shared_ptr<ResourceRule>& ResourceManager::GetMatchedRule(const std::string& resourceName,
                                                                     const ResourceType* type) const {
  // Runs from the last index down to 1. An audio clip at `UI/Click` fits both the type line and
  // the `UI/` line; the latter was added later, so it wins and the clip is taken from the built-in
  // resources only.
  for (size_t i = _resourceRules.size(); i-- > 1;)
    if (_resourceRules[i]->IsMatch(resourceName, type)) return _resourceRules[i];
  return _resourceRules.front();
}

std::shared_ptr<ResourceContainer> ResourceManager::_MakeContainer(const ResourceInfo& info,
                                                                   bool autoUnloadAndNoCache) const {
  auto container = std::make_shared<ResourceContainer>(info);
  container->storeInCache = !autoUnloadAndNoCache;
  return container;
}

std::shared_ptr<void> ResourceManager::_GetCached(const ResourceInfo& info, bool autoUnloadAndNoCache) {
  std::shared_ptr<void> content = Get(info);
  // The local pointer keeps the content alive after its cache entry is gone, so the caller still
  // receives it.
  if (content && autoUnloadAndNoCache) Unload(info);
  return content;
}

std::shared_ptr<void> ResourceManager::Load(const ResourceInfo& info, bool autoUnloadAndNoCache) {
  if (auto content = _GetCached(info, autoUnloadAndNoCache)) return content;
  return _MakeContainer(info, autoUnloadAndNoCache)->Load();
}

void ResourceManager::AsyncLoad(const ResourceInfo& info, ResourceContainer::Completed completed,
                                bool autoUnloadAndNoCache) {
  // For a cached resource the callback runs before AsyncLoad returns, so the caller must have its
  // state ready before the call.
  if (auto content = _GetCached(info, autoUnloadAndNoCache)) return completed(info, content);
  StartRoutine(_MakeContainer(info, autoUnloadAndNoCache)->AsyncLoad(std::move(completed)));
}

std::shared_ptr<void> ResourceManager::Get(const ResourceInfo& info) const {
  auto found = _loadedResources.find(info.key);
  return found == _loadedResources.end() ? nullptr : found->second->content;
}

bool ResourceManager::Unload(const ResourceInfo& info) {
  return _loadedResources.erase(info.key) > 0;
}

void ResourceManager::UnloadAll() {
  _loadedResources.clear();
  // Runs after the cache has let go, so that what only the cache was holding can count as unused.
  UnloadUnusedResources();
}

void ResourceManager::UnloadUnusedResources() {
  engine::Resources::UnloadUnused();
}

void ResourceManager::Preload(const ResourceInfo& info) {
  // Something already waiting or cached isn't queued again, and a single processer that says no
  // keeps a resource out.
  bool queued = std::ranges::any_of(_pendingToLoadResources,
                                    [&](const auto& container) { return container->info == info; });
  if (queued || Get(info)) return;
  for (IResourceProcesser* processer : _resourceProcessers)
    if (!processer->ShouldPreloadResource(info)) return;
  _pendingToLoadResources.push_back(_MakeContainer(info, false));
}

void ResourceManager::Preload(const std::vector<ResourceInfo>& infos) {
  for (const ResourceInfo& info : infos) Preload(info);
}

void ResourceManager::StartPreloadAllResources() {
  // A second start during a run would set off a parallel chain, so it is ignored. Starting with an
  // empty queue fires the completion event at once.
  if (_isPreloading || !_loadingResources.empty()) return;
  _isPreloading = true;
  _LoadNextPendingResource();
}

void ResourceManager::_LoadNextPendingResource() {
  while (!_pendingToLoadResources.empty()) {
    auto container = _pendingToLoadResources.front();
    _pendingToLoadResources.erase(_pendingToLoadResources.begin());
    // It may have been loaded by a direct request while it waited in the queue.
    if (Get(container->info)) continue;
    _loadingResources.push_back(container);
    container->status = ResourceContainer::Status::Loading;
    container->isPreload = true;
    StartRoutine(container->Preload());
    return;
  }
  // Cleared before the event, so that a handler can queue more and start another run.
  _isPreloading = false;
  PreloadAllResourcesCompletedEvent();
}

void ResourceManager::LoadResourceCompleted(const std::shared_ptr<ResourceContainer>& container) {
  std::erase(_loadingResources, container);
  const ResourceInfo& info = container->info;
  // Function resources are left out because they carry no content and their `type` is null, which
  // the message would dereference.
  if (!container->content && !info.isFunction && !info.mayBeMissing)
    engine::Faults::Missing("resource", info.fullPath + " (" + info.type->name + ")");
  if (container->content && container->storeInCache) {
    container->status = ResourceContainer::Status::Loaded;
    _loadedResources[container->info.key] = container;
  } else {
    std::erase(_pendingToLoadResources, container);
    // Nothing stays cached under this key after a failed load or one that isn't to be kept, even
    // if another request had stored it meanwhile.
    _loadedResources.erase(container->info.key);
  }
  // Goes through a copy of the list, since a processer may add or remove processers while it
  // handles the resource.
  if (container->content)
    for (IResourceProcesser* processer : std::vector(_resourceProcessers))
      processer->PostProcessLoadedResource(container);
  if (container->isPreload) _LoadNextPendingResource();
}

// Reads the queue without taking anything from it, so it belongs after the Preload calls and
// before StartPreloadAllResources, which starts removing entries. Only resources that ask their
// bundle first are considered.
void ResourceManager::SetupOnDemandPredownload() {
  for (const auto& container : _pendingToLoadResources) {
    const ResourceRule& rule = container->LoadRule();
    if (rule.loadPriority == LoadFromBundleFirst &&
        AssetBundleManager::GetInstance()->IsDownloadNeeded(rule.ToAssetBundleName(container->info.fullPath)))
      PatchManager::GetInstance()->Predownload(container->info);
  }
}

}  // namespace CV
