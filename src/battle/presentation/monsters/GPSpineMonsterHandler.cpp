/*
 * Gathers a battle's figures in advance and gives them out one by one. ReadyMonsters fills the
 * cache with one request, then takes each figure out of it through AddMonster into _ready, where
 * GetMonster looks them up by monster id. The answers are bound to the identity of _battle, so
 * replacing that object in Destroy cuts off those still awaited.
 */
#include "battle/presentation/monsters/GPSpineMonsterHandler.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "engine/animation/SkeletonAnimation.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"

using SpineLoader::Helper;
using SpineLoader::Monster;

namespace GP {
namespace {

Monster LoadNow(int monsterID) {
  auto resources = CV::ResourceManager::GetInstance();
  auto figure =
      resources->TryLoad(Helper::GetMonsterResourcesPath(Helper::GetMonsterImageId(monsterID)), true);
  if (!figure) figure = resources->Load(Helper::GetMonsterResourcesPath(Helper::DefaultMonsterImageId));
  Monster monster = figure->Make(GPObjs::myT());
  monster->SetPosition(SymbolicConstant::gpEnemySpawnPos);
  Helper::ApplyShader(monster);
  return monster;
}

}  // namespace

void GPSpineMonsterHandler::ReadyMonsters(const std::vector<int>& monsterIDs, engine::Action<> endAction) {
  Destroy();
  auto acquireAll = [this, monsterIDs, endAction] {
    // Without ids no AddMonster answer would come, so the end is reported here.
    if (monsterIDs.empty()) return endAction();
    for (int monsterID : monsterIDs)
      AddMonster(monsterID, [this, all = monsterIDs.size(), endAction] {
        if (_ready.size() == all) endAction();
      });
  };
  SpineMonsterManager::GetInstance()->LoadMonstersWithMonsterId(monsterIDs,
                                                                {_battle->GetIdentity(), acquireAll});
}

void GPSpineMonsterHandler::AddMonster(int monsterID, engine::Action<> endAction) {
  auto keep = [this, monsterID, endAction](Monster monster) {
    if (monster) monster->SetParent(GPObjs::myT());
    // An entry is added even without a figure, because ReadyMonsters counts entries: for three ids
    // the third answer runs endAction, even if one came back empty.
    _ready.push_back({monsterID, monster});
    endAction();
  };
  SpineMonsterManager::GetInstance()->AcquireMonsterWithMonsterId(monsterID, {_battle->GetIdentity(), keep});
}

Monster GPSpineMonsterHandler::GetMonster(int monsterID) {
  auto ready = std::ranges::find_if(
      _ready, [monsterID](const Ready& slot) { return slot.monsterID == monsterID && slot.monster; });
  // Taking a figure leaves its slot empty, so another call with the same id goes on to the next
  // slot, and Destroy no longer holds the taken figure.
  Monster monster = ready == _ready.end() ? LoadNow(monsterID) : std::exchange(ready->monster, nullptr);
  monster->SetActive(true);
  monster->GetComponent<engine::SkeletonAnimation>()->Set(0, "idle", true);
  return monster;
}

void GPSpineMonsterHandler::Destroy() {
  for (const Ready& slot : std::exchange(_ready, {})) engine::Destroy(slot.monster);
  _battle = std::make_unique<KeyObj>();
}

}  // namespace GP
