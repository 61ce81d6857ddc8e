/*
 * Looks after a player's open battle: what it is worth, whether a request means it, and where its
 * price is. The price can go back while the battle stays open; `isPriceBack` remembers that, and
 * `Battles::Asked` collects it again once a request names the battle. Giving up a battle returns
 * the price and then forgets it.
 */
#include "battle/Battles.h"

namespace services {
namespace {

constexpr int unknownBattle = 805;

// The player may need it for his next entry: the game sends none that he can't pay. The battle stays open, as
// it may still be fought on another device, or its report be on the way.
void GiveBackPrice(Call& call) {
  std::optional<Battle>& open = call.player().Own<Battles>().open;
  // The exchange comes last, so the flag is set only for an open battle that had a price. If it
  // was set already, the price is not given a second time.
  if (!open || !open->paid || std::exchange(open->isPriceBack, true)) return;
  Receive(call, call.player(), *open->paid);
}

// The game only refreshes a login at home, where it has no battle left to resume.
void OnHomeLogin(Call& call) {
  if (call.path == "user/login" && !call.parameters.Text("refresh").empty()) GiveBackPrice(call);
}

const AddFeature battlesFeature({.name = "open battles", .onRequest = OnHomeLogin});

}  // namespace

Spoils::Box Spoils::Box::Draw(Call& call, const std::string& name) {
  if (name.empty()) return {};
  const std::vector<Fields> drops = call.lists.Where("drops", "name", name);
  std::vector<int64_t> weights;
  for (const Fields& drop : drops) weights.push_back(drop.Number("weight"));
  // The weights stand in the order of the drops, so the drawn index fits both.
  const Fields& drawn = drops[call.dice.Weighted(weights)];
  return {drawn.Number("box"), ReadRewards(drawn.Text("rewards"))};
}

Spoils Spoils::Draw(Call& call, const Fields& floor) {
  const Fields& worth = call.lists.Get("floorRewards", "floor", floor.Text("id"));
  const int64_t percent = floor.Has("#worthPercent") ? floor.Number("#worthPercent") : 100;  // see Deal
  // Multiplies before dividing, and drops the fraction: 55 coins at 150 percent give 8250 / 100 =
  // 82.
  const auto amount = [&](const char* column) { return worth.Number(column) * percent / 100; };
  Spoils spoils{amount("coin"), amount("exp"), amount("heroExp"), {}};
  // Only the last wave uses "lastDrops": three waves draw from "drops", "drops", "lastDrops". A
  // floor with 0 waves gets no boxes.
  for (int64_t wave = 1; wave <= floor.Number("waves"); ++wave) {
    spoils.waves.push_back(
        Box::Draw(call, worth.Text(wave == floor.Number("waves") ? "lastDrops" : "drops")));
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
  // The hash must always match. Floor and zone are compared only if the request has them, as the
  // tutorial's report sends neither.
  return asked.Text("floorHash") == hash && (!asked.Has("floorId") || asked.Number("floorId") == floorId) &&
         (!asked.Has("zoneId") || asked.Number("zoneId") == zoneId);
}

Battle& Battles::Asked(Call& call) {
  if (!open || !open->IsAsked(call)) throw Refusal(unknownBattle, "no such battle");
  // `GiveBackPrice` sets the flag only where `paid` has a value, so it can be read here. Clearing
  // the flag keeps the next request from paying again.
  if (std::exchange(open->isPriceBack, false)) PayHeld(call.player(), *open->paid);
  return *open;
}

void GiveBackOpenBattle(Call& call) {
  // Must come before the reset, since it reads the price from the open battle.
  GiveBackPrice(call);
  call.player().Own<Battles>().open.reset();
}

void GiveBackBattleIn(Call& call, const Fields& zone) {
  const std::optional<Battle>& open = call.player().Own<Battles>().open;
  if (open && open->zoneId == zone.Number("id")) GiveBackOpenBattle(call);
}

const Fields& TutorialFloor(const Call& call) {
  return call.lists.Rows("tutorialFloor").at(0);
}

}  // namespace services
