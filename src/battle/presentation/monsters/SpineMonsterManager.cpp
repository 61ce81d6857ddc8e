/*
 * Keeps unused figures as children of one scene object and gives them out by image id. An acquire
 * looks there first and otherwise queues a load; the loader, driven from OnUpdate, delivers the
 * copies through OnLoadCompleted, and the acquire then looks again. A figure moves below
 * _loadedMonsterLocation when it is taken and comes back through ReleaseMonster, which also holds
 * the cache to its limit. Init creates both locations, so it must run before figures are loaded,
 * acquired or released.
 */
#include "battle/presentation/monsters/SpineMonsterManager.h"

#include "data/cards/Card.h"
#include "engine/drawing/Renderer.h"
#include "foundation/system/Debug.h"

using engine::SceneObject;
using SpineLoader::Helper;
using SpineLoader::Monster;

DESCRIBE(SpineMonsterManager, engine::Component)

void SpineMonsterManager::Init() {
  _cachedMonsterLocation = SceneObject::Create("CachedMonster", Object());
  _loadedMonsterLocation = SceneObject::Create("LoadedMonster", Object());
}

void SpineMonsterManager::LoadMonstersWithMonsterId(const std::vector<int>& monsterIds,
                                                    engine::Action<> onComplete) {
  std::vector<int> imageIds;
  for (int monsterId : monsterIds) imageIds.push_back(Helper::GetMonsterImageId(monsterId));
  _monsterLoader.AddRequest(imageIds, std::move(onComplete));
}

void SpineMonsterManager::LoadMonsterWithCard(const Card& card, engine::Action<> onComplete) {
  LoadMonsterWithMonsterImageId(card.imageId(), std::move(onComplete));
}

void SpineMonsterManager::LoadMonsterWithMonsterId(int monsterId, engine::Action<> onComplete) {
  LoadMonstersWithMonsterId({monsterId}, std::move(onComplete));
}

void SpineMonsterManager::LoadMonsterWithMonsterImageId(int imageId, engine::Action<> onComplete) {
  _monsterLoader.AddRequest({imageId}, std::move(onComplete));
}

void SpineMonsterManager::AcquireMonsterWithCard(const Card& card, Acquired onComplete) {
  AcquireMonsterWithMonsterImageId(card.imageId(), std::move(onComplete));
}

void SpineMonsterManager::AcquireMonsterWithMonsterId(int monsterId, Acquired onComplete) {
  AcquireMonsterWithMonsterImageId(Helper::GetMonsterImageId(monsterId), std::move(onComplete));
}

void SpineMonsterManager::AcquireMonsterWithMonsterImageId(int imageId, Acquired onComplete) {
  if (_TryHandOver(imageId, onComplete)) return;
  auto afterLoad = [this, imageId, onComplete] {
    // The loader puts the default figure in place of a missing one, and it is cached under the
    // default id, hence the second search.
    if (!_TryHandOver(imageId, onComplete) && !_TryHandOver(Helper::DefaultMonsterImageId, onComplete))
      onComplete(nullptr);
  };
  // The lambda uses this manager and is bound to its identity. The caller's own binding stays
  // inside onComplete, where _TryHandOver checks it.
  LoadMonsterWithMonsterImageId(imageId, {GetIdentity(), afterLoad});
}

bool SpineMonsterManager::_TryHandOver(int imageId, const Acquired& onComplete) {
  if (!onComplete) return true;  // whoever asked is gone, and the figure stays here
  Monster monster = GetMonsterWithImageId(imageId);
  if (!monster) return false;
  Helper::ApplyShader(monster);
  onComplete(monster);
  return true;
}

Monster SpineMonsterManager::GetMonsterWithImageId(int imageId) {
  Monster monster = _cachedMonsterLocation->Find(std::to_string(imageId));
  // Leaves the cache at once, so the same copy can't be found twice, nor be destroyed as the
  // oldest by a later release.
  if (monster) monster->SetParent(_loadedMonsterLocation, SceneObject::Keep::Local);
  return monster;
}

void SpineMonsterManager::OnLoadCompleted(const std::vector<Monster>& monsters) {
  for (const Monster& monster : monsters) ReleaseMonster(monster);
}

void SpineMonsterManager::ReleaseMonster(Monster monster) {
  if (!monster) return;
  // The empty path keeps the name, which is the image id that GetMonsterWithImageId searches for.
  Helper::SetupMonster(monster, "", _cachedMonsterLocation, false);
  // A screen has put it among its widgets, where the cameras of a battle wouldn't see it.
  monster->SetLayerOfTree(0);
  if (auto renderer = monster->GetComponent<engine::Renderer>()) renderer->sortingOrder = 0;
  // The new figure is already counted: with 16 in the cache, the next release makes 17 and the
  // first child goes. A request for 20 copies thus leaves the last 16.
  if (GetCachedMonsterCount() <= _MaxCacheMonsterCount) return;
  Monster oldest = _cachedMonsterLocation->Child(0);
  Debug::Log("SpineMonsterManager: cahced monster overflow, destroy : " + oldest->Name());
  engine::Destroy(oldest);
}

// Figures below _loadedMonsterLocation are untouched. The count is read anew each time, so the
// loop relies on a destroyed figure leaving its parent at once, and on Child(-1) giving none when
// the cache is empty.
void SpineMonsterManager::ClearAllMonsters() {
  while (Monster newest = _cachedMonsterLocation->Child(GetCachedMonsterCount() - 1)) engine::Destroy(newest);
}

bool SpineMonsterManager::IsMonsterCachedWithCard(const Card& card) const {
  return IsMonsterCachedWithMonsterImageId(card.imageId());
}

bool SpineMonsterManager::IsMonsterCachedWithMonsterId(int monsterId) const {
  return IsMonsterCachedWithMonsterImageId(Helper::GetMonsterImageId(monsterId));
}

bool SpineMonsterManager::IsMonsterCachedWithMonsterImageId(int imageId) const {
  return _cachedMonsterLocation->Find(std::to_string(imageId)) != nullptr;
}

std::string SpineMonsterManager::PrintMonsterInCache() const {
  std::string names;
  for (const SceneObject* monster : _cachedMonsterLocation->Children())
    names += (names.empty() ? "" : ", ") + monster->Name();
  return "[ Cached Monster: " + names + " ]";
}
