#pragma once

#include "app/ApplicationControl.h"
#include "battle/presentation/monsters/SpineLoader.h"

class Card;

// Loads the figures of monsters for battles and screens, and keeps the last few that nobody uses. A figure
// that is missing is replaced by the default one.
class SpineMonsterManager : public LogicComponent<SpineMonsterManager>, SpineLoader::ISpineMonsterCache {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  using Monster = SpineLoader::Monster;
  using Acquired = engine::Action<Monster>;

  // Fill the cache, with one copy for each entry. The answer comes in a later frame.
  void LoadMonstersWithMonsterId(const std::vector<int>& monsterIds, engine::Action<> onComplete);
  void LoadMonsterWithCard(const Card& card, engine::Action<> onComplete);
  void LoadMonsterWithMonsterId(int monsterId, engine::Action<> onComplete);
  void LoadMonsterWithMonsterImageId(int imageId, engine::Action<> onComplete);

  // Hand over an inactive figure, inside the call if the cache has one. It is the caller's, to release or to
  // destroy; none comes only where even the default one is missing.
  void AcquireMonsterWithCard(const Card& card, Acquired onComplete);
  void AcquireMonsterWithMonsterId(int monsterId, Acquired onComplete);
  void AcquireMonsterWithMonsterImageId(int imageId, Acquired onComplete);
  void ReleaseMonster(Monster monster);
  void ClearAllMonsters();

  bool IsMonsterCachedWithCard(const Card& card) const;
  bool IsMonsterCachedWithMonsterId(int monsterId) const;
  bool IsMonsterCachedWithMonsterImageId(int imageId) const;
  int GetCachedMonsterCount() const { return _cachedMonsterLocation->ChildCount(); }
  std::string PrintMonsterInCache() const;

  void OnUpdate() override { _monsterLoader.Update(); }

 private:
  static constexpr int _MaxCacheMonsterCount = 16;

  Monster GetLoadCacheTransform() const override { return _loadedMonsterLocation; }
  Monster GetMonsterWithImageId(int imageId) override;
  void OnLoadCompleted(const std::vector<Monster>& monsters) override;
  bool _TryHandOver(int imageId, const Acquired& onComplete);

  // The cache is the children of the first, the oldest first. What is on its way waits below the second.
  Monster _cachedMonsterLocation, _loadedMonsterLocation;
  SpineLoader::SpineMonsterLoader _monsterLoader{*this};
};
