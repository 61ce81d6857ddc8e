/*
 * Plans, builds and serves the pools of battle effects. `PreLoad` queues templates and `Init` then
 * fills a slot of `pools` for each row of the plan. `Get` takes a copy from the slot of its type,
 * or makes a single effect if that slot is empty, then sets its element and activates it on
 * request. After `Destroy` the slots are empty, so `Get` would make single effects again.
 */
#include "battle/presentation/effects/GPEffectHandler.h"

#include "app/resource/ResourceManager.h"
#include "engine/objects/EnumNames.h"
#include "foundation/objects/GPObjs.h"

using engine::Ref;
using enum GPEffectType;

namespace {

struct PoolPlan {
  GPEffectType type;
  // Copies in one pool, not per type: `enemyAtk` has elements, so its 5 is asked for by seven
  // pools, 35 copies together.
  int size;
  // Matters to `PreLoad` alone; `Init` builds pools for the other rows too.
  bool isPreloaded = true;
};
constexpr PoolPlan Plans[] = {
    {enemyBirth, 1},
    {enemyAtk, 5},
    {player0AtkA, 6},
    {player1AtkA, 6},
    {player2AtkA, 6},
    {player3AtkA, 6},
    {player0AtkB, 6, false},
    {player1AtkB, 6, false},
    {player2AtkB, 6, false},
    {player3AtkB, 6, false},
    {player0AtkC, 6, false},
    {player1AtkC, 6, false},
    {player2AtkC, 6, false},
    {player3AtkC, 6, false},
    {HP_recover_Player, 4},
    {HP_recover_Monster, 1},
    {Vedov_Appear_EDIT, 20, false},
    {Vedov_Idle_effect_EDIT, 45},
    {PlayerNormalEffect, 4},
    {PlayerNormalEffectB, 4},
    {PlayerNormalEffectC, 4},
    {PlayerElementIconEffect, 4},
    {Player_Icon_Alive, 4},
    {Skill_Fight_Effect, 4},
    {Player_Skill_Fire, 4},
    {Time_Effect, 1},
    {Death_Effect_V2, 1},
    {Vedov_Effect_blow, 15},
    {Boss_blackhole, 1},
    {FeverAttack, 10},
};

constexpr int ElementCount = 7;  // from none to heart
constexpr int FirstElement = 1, LastElement = 5;

// The types with one template per element. This choice decides the template's name, the number of
// pools and whether `Get` calls `SetElement`, so the three stay in step.
bool HasElements(GPEffectType type) {
  return type == enemyAtk || type == PlayerNormalEffect || type == PlayerElementIconEffect ||
         type == Vedov_Effect_blow || type == FeverAttack;
}

// For `enemyAtk` and element 3 this gives `enemyAtk_3`; for `enemyBirth` the element is ignored.
std::string TemplateName(GPEffectType type, int element) {
  std::string name = EnumName(type);
  return HasElements(type) ? name + "_" + std::to_string(element) : name;
}

GoPool& PoolOf(std::vector<GoPool>& pools, int element) {
  // A lone pool serves any element. Otherwise the element is the index, with -1 moved to pool 0; 7
  // or more makes `at` throw.
  return pools.size() == 1 ? pools.front() : pools.at(static_cast<size_t>(std::max(element, 0)));
}

Ref<GPEffect> MakeSingle(const std::string& name) {
  auto resources = CV::ResourceManager::GetInstance();
  // Looks in three places in turn: the effects folder, its subfolder for normal battle effects,
  // and at last the empty placeholder.
  auto effect = resources->TryLoad("GPEffects/" + name, true);
  if (!effect) effect = resources->Load("GPEffects/NormalBattleEffects/" + name, true);
  if (!effect) effect = resources->Load("GPEffects/DefaultEmptyObj", true);
  return effect->Make(GPObjs::myT())->GetComponent<GPEffect>();
}

}  // namespace

void GPEffectHandler::PreLoad() {
  for (const PoolPlan& plan : Plans)
    if (plan.isPreloaded) Preload(plan.type);
}

void GPEffectHandler::Preload(GPEffectType type) {
  // Queues elements 1 to 5, although pools exist for 0 to 6; the other two load when their pool is
  // made. A type without elements runs the loop once.
  for (int element = FirstElement; element <= (HasElements(type) ? LastElement : FirstElement); ++element)
    CV::ResourceManager::GetInstance()->Preload("GPEffects/" + TemplateName(type, element));
}

void GPEffectHandler::Init() {
  // Types without a row, such as `RetributeShield`, keep an empty slot.
  for (const PoolPlan& plan : Plans) _PoolsOf(plan.type) = CreatePool(plan.type, plan.size);
}

void GPEffectHandler::Destroy() {
  for (auto& ofType : pools) ofType.clear();
}

std::vector<GoPool> GPEffectHandler::CreatePool(GPEffectType type, int poolSize) const {
  std::vector<GoPool> made;
  for (int element = 0; element < (HasElements(type) ? ElementCount : 1); ++element)
    made.emplace_back(TemplateName(type, element), poolSize);
  return made;
}

void GPEffectHandler::AddPool(GPEffectType type, int element, int poolSize) {
  if (_PoolsOf(type).empty()) _PoolsOf(type) = CreatePool(type, poolSize);
  GoPool& pool = PoolOf(_PoolsOf(type), element);
  // `Resize` takes a total, so the present count is added: 6 copies and a `poolSize` of 4 ask for
  // 10.
  pool.Resize(pool.Count() + poolSize);
}

Ref<GPEffect> GPEffectHandler::Get(GPEffectType type, int element, engine::Identity, bool activateItem) {
  // A single effect isn't marked as pooled, so its deactivation destroys it.
  Ref<GPEffect> effect = _PoolsOf(type).empty() ? MakeSingle(TemplateName(type, element))
                                                : PoolOf(_PoolsOf(type), element).GetItem();
  // Types with elements carry theirs in the template. Others are told here, before activation, so
  // that they don't appear with an earlier element.
  if (!HasElements(type)) effect->SetElement(element);
  if (activateItem) effect->Activate();
  return effect;
}

Ref<GPEffect> GPEffectHandler::Get(GPEffectType type, int element, engine::Identity key, engine::Vector3 pos,
                                   engine::Quaternion rotation, bool activateItem) {
  Ref<GPEffect> effect = Get(type, element, key, activateItem);
  effect->myT()->SetPosition(pos);
  // A rotation of nothing but zeros stands for none.
  effect->myT()->SetRotation(rotation == engine::Quaternion{0, 0, 0, 0} ? engine::Quaternion() : rotation);
  return effect;
}
