#include "battle/Battles.h"

namespace services {
namespace {

constexpr int unknownBattle = 805;

Spoils::Box DrawBox(Call& call, const std::string& name) {
  if (name.empty()) return {};
  const std::vector<Fields> drops = call.lists.Where("drops", "name", name);
  std::vector<int64_t> weights;
  for (const Fields& drop : drops) weights.push_back(drop.Number("weight"));
  const Fields& drawn = drops[call.dice.Weighted(weights)];
  return {drawn.Number("box"), ReadRewards(drawn.Text("rewards"))};
}

}  // namespace

Spoils Spoils::Draw(Call& call, const Fields& floor) {
  const Fields& worth = call.lists.Get("floorRewards", "floor", floor.Text("id"));
  Spoils spoils{worth.Number("coin"), worth.Number("exp"), worth.Number("heroExp"), {}};
  for (int64_t wave = 1; wave <= floor.Number("waves"); ++wave) {
    spoils.waves.push_back(DrawBox(call, worth.Text(wave == floor.Number("waves") ? "lastDrops" : "drops")));
  }
  return spoils;
}

Json Spoils::RewardBoxes(int64_t uid) const {
  Json boxes = Json::array();
  for (const Box& box : waves) {
    Json rewards = Json::array();
    for (const Reward& reward : box.rewards) {
      rewards.push_back(
          {{"assetType", Field(reward.type)}, {"id", reward.IdText()}, {"value", Field(reward.amount)}});
    }
    boxes.push_back({{"icon", box.icon == 0 ? "" : std::to_string(box.icon)}, {"rewards", rewards}});
  }
  return {{"uid", Field(uid)},
          {"coin", Field(coin)},
          {"exp", Field(exp)},
          {"heroExp", Field(heroExp)},
          {"waves", boxes}};
}

bool Battle::IsAsked(const Call& call) const {
  const Fields& asked = call.parameters;
  return asked.Text("floorHash") == hash && (!asked.Has("floorId") || asked.Number("floorId") == floorId) &&
         (!asked.Has("zoneId") || asked.Number("zoneId") == zoneId);
}

Battle& Battles::Asked(const Call& call) {
  if (!open || !open->IsAsked(call)) throw Refusal(unknownBattle, "no such battle");
  return *open;
}

const Fields& TutorialFloor(const Call& call) {
  return call.lists.Rows("tutorialFloor").at(0);
}

}  // namespace services
