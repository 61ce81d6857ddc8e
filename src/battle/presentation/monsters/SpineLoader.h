#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Template.h"

struct ResourceInfo;

// How the figures of monsters are found and loaded. A figure's object is named by its image id.
namespace SpineLoader {

using Monster = engine::Ref<engine::SceneObject>;

struct Helper {
  static constexpr int DefaultMonsterImageId = 1;
  static constexpr float ParkScale = 0.003309235f;

  static int GetMonsterImageId(int monsterId);  // the id itself without a master record
  static std::string GetMonsterResourcesPath(int imageId);
  static ResourceInfo GetMonsterResourceInfo(int imageId);
  static int GetMonsterIdFromPath(const std::string& path);

  // Under a parent, at its origin and in its size.
  static void ChangeHierarchy(Monster source, Monster destination);
  // Names it after a path, moves it and parks it. Path and location may be empty.
  static void SetupMonster(Monster monster, const std::string& path, Monster location, bool applyShader);
  static void ApplyShader(Monster monster);  // the one that can flash
};

// Where the loader finds copies and leaves them.
class ISpineMonsterCache {
 public:
  virtual Monster GetLoadCacheTransform() const = 0;
  virtual Monster GetMonsterWithImageId(int imageId) = 0;  // takes it out; none without one
  virtual void OnLoadCompleted(const std::vector<Monster>& monsters) = 0;

 protected:
  ~ISpineMonsterCache() = default;
};

// Fills a cache with the copies that were asked for: one request at a time, behind the loading overlay if
// anything has to be loaded.
class SpineMonsterLoader : public engine::Owner {
 public:
  explicit SpineMonsterLoader(ISpineMonsterCache& monsterCache) : _monsterCache(monsterCache) {}

  // One copy for each entry. The answer never comes inside the call.
  void AddRequest(const std::vector<int>& imageIds, engine::Action<> onLoadComplete);
  void Update();

 private:
  struct Wanted {
    int imageId, count;
  };
  struct Request {
    std::vector<Wanted> wanted;
    engine::Action<> onLoadComplete;
    std::vector<Monster> gathered{};
  };

  void _TakeCached();
  void _LoadNext();
  void _OnLoaded(const ResourceInfo& info, std::shared_ptr<void> resource);
  void _Finish();

  ISpineMonsterCache& _monsterCache;
  std::deque<Request> _requests;
  std::optional<Request> _currentRequest;
  bool _isOpenedLoadingDialog = false;
};

}  // namespace SpineLoader
