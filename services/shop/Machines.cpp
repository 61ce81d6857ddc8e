#include <algorithm>
#include <numeric>
#include <random>

#include "core/Calendar.h"
#include "core/Rewards.h"
#include "shop/Shop.h"

namespace services {
namespace {

constexpr const char *multiDraw = "1", *coolDown = "3", *pool = "4", *friendDraw = "6";
constexpr const char* rarities[] = {"10", "20", "30", "40"};
constexpr int64_t cardsOfMultiDraw = 10, leastCardsPerDraw = 5;
constexpr int cannotPay = 170, poolIsTooEmpty = 504, machineHasChanged = 505;

// The machine with what the player has done to it.
Json OwnMachine(const Call& call, Json machine) {
  machine.update(call.player.Kept("machines", machine["id"]));
  return machine;
}
void KeepOwn(Call& call, const Json& machine) {
  Json& kept = call.player.data["machines"][machine["id"].get<std::string>()];
  for (const char* name : {"remain", "freeTime", "drawCount"}) kept[name] = machine[name];
}

Json FindMachine(const Call& call) {
  const Json& machine = call.world.lists.Find("machines", "id", call.Parameter("machineId"));
  if (machine.empty() || machine["isClosed"] == "1" || !IsOpen(machine, call.now))
    throw Refusal{0, machineHasChanged, "the machine is closed"};
  return OwnMachine(call, machine);
}

// Counts of cards by their rarity, as "60,28,10,2".
std::vector<int64_t> ReadCounts(const std::string& text) {
  std::vector<int64_t> counts;
  for (const std::string& count : Split(text, ',')) counts.push_back(ToNumber(count));
  return counts;
}
std::string WriteCounts(const std::vector<int64_t>& counts) {
  std::string text;
  for (const int64_t count : counts) text += (text.empty() ? "" : ",") + std::to_string(count);
  return text;
}

void PayDraw(Call& call, Json& machine, bool isSingle) {
  if (machine["type"] == coolDown && isSingle && ToNumber(machine["freeTime"]) <= call.now) {
    machine["freeTime"] = std::to_string(StartOf(DayOf(call.now) + 1));
    return;
  }
  const std::string fallback = machine["fallbackCost"];
  if (Pay(call.player, ReadReward(machine[isSingle ? "cost" : "multiCost"]))) return;
  if (fallback.empty() || !Pay(call.player, Times(ReadReward(fallback), isSingle ? 1 : cardsOfMultiDraw)))
    throw Refusal{0, cannotPay, "the player can't pay the draw"};
}

// How often each rarity comes.
std::vector<int64_t> Rates(const Call& call, const Json& machine) {
  std::vector<int64_t> rates(std::size(rarities));
  for (const Json& rate : call.world.lists.Rows("machineRates")) {
    const auto* rarity = std::find(std::begin(rarities), std::end(rarities), rate["rarity"]);
    if (rate["machine"] == machine["id"]) rates.at(rarity - rarities) = ToNumber(rate["weight"]);
  }
  return rates;
}

std::mt19937& Dice() {
  static std::mt19937 dice{std::random_device{}()};
  return dice;
}

std::string DrawCard(const Call& call, const std::string& rarity) {
  std::vector<std::string> cards;
  for (const Json& card : call.world.master.Rows("tutors")) {
    if (card["rarity"] == rarity && card["isCollectable"] == "1") cards.push_back(card["id"]);
  }
  return cards.at(std::uniform_int_distribution<size_t>(0, cards.size() - 1)(Dice()));
}

void Draw(Call& call, bool fromPool) {
  Json machine = FindMachine(call);
  const std::string type = machine["type"];
  const int64_t quantity = ToNumber(call.Parameter("quantity"));
  const bool isSingle = quantity == ToNumber(machine["minimum"]);
  const bool hasMultiDraw = type == multiDraw || type == pool || type == friendDraw;
  if (fromPool != (type == pool) || (!isSingle && !(hasMultiDraw && quantity == cardsOfMultiDraw)))
    throw Refusal{2, 0, "the machine has no such draw"};

  std::vector<int64_t> rates = fromPool ? ReadCounts(machine["remain"]) : Rates(call, machine);
  if (fromPool && std::accumulate(rates.begin(), rates.end(), int64_t{0}) < leastCardsPerDraw * quantity)
    throw Refusal{0, poolIsTooEmpty, "too few cards left"};
  PayDraw(call, machine, isSingle);

  Json cards = Json::array();
  for (int64_t i = 0; i < quantity; ++i) {
    const size_t rarity = std::discrete_distribution<size_t>(rates.begin(), rates.end())(Dice());
    const std::string card = DrawCard(call, rarities[rarity]);
    Receive(call.player, {Tutor, 1, card}, call.world.master, call.now);
    cards.push_back({{"id", ToNumber(card)}, {"tutorId", card}});
    if (fromPool) --rates[rarity];
  }
  if (fromPool) machine["remain"] = WriteCounts(rates);
  machine["drawCount"] = std::to_string(ToNumber(machine["drawCount"]) + 1);
  KeepOwn(call, machine);
  call.reply = Belongings(call.player, call.world.settings, call.now);
  call.reply["data"]["machines"] = Json::array({Record(machine, call.now)});
  call.reply["data"]["packs"] = Json::array({{{"cardIds", cards}}});
}

}  // namespace

void ListMachines(Call& call) {
  Json& records = call.reply["data"]["machines"] = Json::array();
  for (const Json& machine : call.world.lists.Rows("machines"))
    records.push_back(Record(OwnMachine(call, machine), call.now));
}

void DrawCards(Call& call) {
  Draw(call, false);
}
void DrawFromPool(Call& call) {
  Draw(call, true);
}

void ResetPool(Call& call) {
  Json machine = FindMachine(call);
  if (machine["type"] != pool) throw Refusal{2, 0, "the machine has no pool"};
  machine["remain"] = call.world.lists.Find("machines", "id", machine["id"])["remain"];
  KeepOwn(call, machine);
  call.reply["data"]["machines"] = Json::array({Record(machine, call.now)});
}

}  // namespace services
