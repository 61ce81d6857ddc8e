/*
 * Finds the content of one resource, at once through Load or over frames through the routines, and
 * reports it to the ResourceManager. The rule's priority decides the order: the built-in copy, the
 * bundle, or one after the other while `content` is still null. Bundle answers arrive through the
 * listener methods, which set `content` and then the flag that the waiting routine polls. The
 * public methods use shared_from_this, so a container must be owned by a shared_ptr before one of
 * them is called.
 */
#include "app/resource/ResourceContainer.h"

#include "app/resource/AssetBundleManager.h"
#include "app/resource/ResourceManager.h"
#include "engine/objects/Value.h"
#include "engine/platform/Log.h"

namespace CV {

using engine::Routine;
using Priority = ResourceRule::LoadPriority;

namespace {

bool AsksBundleFirst(Priority priority) {
  return priority == Priority::LoadFromBundleFirst || priority == Priority::LoadFromBundleOnly;
}

}  // namespace

ResourceContainer::ResourceContainer(ResourceInfo info_) : info(std::move(info_)) {}

// Looked up once and then held, because each bundle notice asks for it again through _IsOwnBundle.
// The shared pointer also keeps the returned reference valid for as long as the container lives.
const ResourceRule& ResourceContainer::LoadRule() {
  if (!_ruleCache) _ruleCache = ResourceManager::GetInstance()->GetMatchedRule(info.fullPath, info.type);
  return *_ruleCache;
}

std::shared_ptr<void> ResourceContainer::Load() {
  // A function resource has to be waited for, so here it gives null, but its completion is still
  // reported.
  if (!info.isFunction) {
    const ResourceRule& rule = LoadRule();
    auto fromBundle = [&] {
      return AssetBundleManager::GetInstance()->LoadAssetBundle(
          rule.ToAssetBundleName(info.fullPath), rule.ToAssetName(info.fullPath), false, info.type);
    };
    if (AsksBundleFirst(rule.loadPriority)) content = fromBundle();
    if (!content && rule.loadPriority != Priority::LoadFromBundleOnly)
      content = info.type->load(info.fullPath);
    if (!content && rule.loadPriority == Priority::LoadFromResourceFirst) content = fromBundle();
  }
  ResourceManager::GetInstance()->LoadResourceCompleted(shared_from_this());
  return content;
}

Routine ResourceContainer::Preload() {
  // The routines are static and take the owning pointer as a parameter, so their frames keep the
  // container alive across waits; a bare `this` wouldn't.
  return _Preload(shared_from_this());
}

Routine ResourceContainer::AsyncLoad(Completed onAsyncLoadResourceCompleted) {
  return _AsyncLoad(shared_from_this(), std::move(onAsyncLoadResourceCompleted));
}

Routine ResourceContainer::_Preload(Self self) {
  co_await (self->info.isFunction ? _RunFunction(self) : _FindContent(self));
  if (!self->content)
    engine::Log::Warning("[ResourceContainer::AsyncLoad] Unable to load resource (" + self->info.fullPath +
                         ")");
  // Puts a frame boundary between this resource and the next one, which LoadResourceCompleted
  // starts.
  co_await engine::EndOfFrame();
  ResourceManager::GetInstance()->LoadResourceCompleted(self);
}

Routine ResourceContainer::_AsyncLoad(Self self, Completed completed) {
  if (!self->info.isFunction) co_await _FindContent(self);
  // Comes before the callback, so a resource that is to be cached can already be found by Get when
  // the caller is told.
  ResourceManager::GetInstance()->LoadResourceCompleted(self);
  completed(self->info, self->content);
}

Routine ResourceContainer::_FindContent(Self self) {
  Priority priority = self->LoadRule().loadPriority;
  if (AsksBundleFirst(priority)) co_await _LoadFromBundle(self);
  // With LoadFromBundleFirst this is the fallback after a failed bundle; with
  // LoadFromResourceFirst it is the first attempt and the bundle follows.
  if (!self->content && priority != Priority::LoadFromBundleOnly) co_await _LoadBuiltIn(self);
  if (!self->content && priority == Priority::LoadFromResourceFirst) co_await _LoadFromBundle(self);
}

Routine ResourceContainer::_LoadFromBundle(Self self) {
  self->_asyncLoadCompleted = false;
  auto bundles = AssetBundleManager::GetInstance();
  // Has to precede the request: an answer given during the call would otherwise be missed, and the
  // wait below would not end.
  bundles->AddListener(self.get());
  const ResourceRule& rule = self->LoadRule();
  const std::string& path = self->info.fullPath;
  bundles->AsyncLoadAssetBundle(rule.ToAssetBundleName(path), rule.ToAssetName(path), false, self->info.type);
  if (!self->_asyncLoadCompleted) co_await engine::Until([self] { return self->_asyncLoadCompleted; });
}

Routine ResourceContainer::_LoadBuiltIn(Self self) {
  auto done = std::make_shared<bool>(false);
  self->info.type->loadLater(self->info.fullPath, [self, done](std::shared_ptr<void> resource) {
    self->content = std::move(resource);
    *done = true;
  });
  co_await engine::Until([done] { return *done; });
}

Routine ResourceContainer::_RunFunction(Self self) {
  const ResourceInfo& info = self->info;
  if (!info.component) co_return;
  auto done = std::make_shared<bool>(false);
  const engine::Value whenDone = engine::Action<>([done] { *done = true; });
  // `Build@Clear` calls `Build`. Without an `@`, find gives npos and the whole path is the
  // method's name.
  std::string method = info.fullPath.substr(0, info.fullPath.find('@'));
  // Waits only if the call was accepted, and stops waiting when the component goes away, since
  // `done` might then never be set.
  if (info.component->GetClass().Call(info.component.Get(), method, &whenDone))
    co_await engine::Until([done, component = info.component] { return *done || !component; });
}

bool ResourceContainer::_IsOwnBundle(const std::string& assetBundleName) {
  return assetBundleName == LoadRule().ToAssetBundleName(info.fullPath);
}

// Both outcomes end here. The manager was given a raw pointer, so it is withdrawn before the
// routine can finish and release the container.
void ResourceContainer::_EndWaiting() {
  _asyncLoadCompleted = true;
  AssetBundleManager::GetInstance()->RemoveListener(this);
}

// Another container may be loading an asset of another type from the same bundle.
void ResourceContainer::AssetBundleLoaded(const std::string& assetBundleName, const std::string&,
                                          const BundleAsset& asset) {
  if (!_IsOwnBundle(assetBundleName) || asset.type != info.type) return;
  content = asset.content;
  _EndWaiting();
}

void ResourceContainer::AssetBundleFailed(const std::string& assetBundleName, const std::string&) {
  // `content` stays null, which lets _FindContent go on to the built-in copy where the priority
  // allows it.
  if (_IsOwnBundle(assetBundleName)) _EndWaiting();
}

}  // namespace CV
