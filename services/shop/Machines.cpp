/*
 * Lets players draw cards from machines that come from the lists, while each player's own pool,
 * free time and count of draws are kept in Draws. An entry there begins as a copy of the machine's
 * row and from then on replaces its cells in replies. A draw checks the machine, the quantity and
 * the pool, then takes the payment, and then picks card after card: first a rarity by weight, then
 * an even choice among its cards. Rates and CardsOfRarity are shared with the rate page, so that
 * players read the chances that the draws use.
 */
#include "shop/Machines.h"

#include <algorithm>
#include <numeric>

#include "cards/Cards.h"
#include "core/Calendar.h"
#include "guilds/Air.h"
#include "missions/Deeds.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int64_t multiDraw = 1, coolDown = 3, pool = 4, friendDraw = 6;
constexpr int64_t cardsOfMultiDraw = 10, leastCardsPerDraw = 5;
constexpr int cannotPayDraw = 170, poolIsTooEmpty = 504, machineHasChanged = 505;

// What a player has done to the machines, as the cells of their rows.
struct Draws {
  // The name under which the player's record keeps this. The migration at the end of the feature
  // below writes to the same name.
  static constexpr const char* storedAs = "draws";

  struct OfMachine {
    std::string remain;  // the cards in a pool by their rarity, as "60,28,10,2"
    int64_t freeTime = 0, drawCount = 0;
    STORED(remain, freeTime, drawCount)
  };
  std::map<int64_t, OfMachine> machines;
  STORED(machines)
};

// The free draws are due tomorrow at the latest.
std::map<int64_t, Draws::OfMachine>& TouchedMachines(Call& call) {
  auto& machines = call.player().Own<Draws>().machines;
  const int64_t tomorrow = StartOf(DayOf(call.now) + 1);
  for (auto& [id, own] : machines) own.freeTime = std::min(own.freeTime, tomorrow);
  return machines;
}

Draws::OfMachine& OwnOf(Call& call, const Fields& machine) {
  // The starting values if the player has no entry yet, with a drawCount of 0. An existing entry
  // is left alone by try_emplace.
  const Draws::OfMachine untouched{machine.Text("remain"), machine.Number("freeTime")};
  // References into a std::map stay valid when other entries are added. Draw relies on this, as it
  // holds its entry while PayDraw looks it up again.
  return TouchedMachines(call).try_emplace(machine.Number("id"), untouched).first->second;
}

// The machine is taken by value, because the player's cells are written into it and the row in the
// lists belongs to everyone.
std::string MachineRecord(Call& call, Fields machine) {
  const auto& touched = TouchedMachines(call);
  if (const auto own = touched.find(machine.Number("id")); own != touched.end()) {
    machine.Set("remain", own->second.remain);
    machine.Set("freeTime", own->second.freeTime);
    machine.Set("drawCount", own->second.drawCount);
  }
  if (machine.Number("type") == coolDown) {
    if (const std::optional<AirRequest> request = OpenAirRequest(call, call.uid))
      machine.Set("airTime", request->end);
  }
  return RowRecord(machine, call.now);
}

const Fields& OpenMachine(const Call& call, int64_t machineId) {
  const Fields* machine = call.lists.Find("machines", "id", machineId);
  // An unknown machine, a closed one and one outside its time get the same refusal.
  if (!machine || machine->Number("isClosed") || !IsOpen(*machine, call.now)) {
    throw Refusal(machineHasChanged, "the machine is closed");
  }
  return *machine;
}

const Fields& AskedMachine(const Call& call) {
  return OpenMachine(call, call.parameters.Number("machineId"));
}

// What has been paid; nothing for a free draw.
std::optional<Reward> PayDraw(Call& call, const Fields& machine, bool isSingle) {
  int64_t& freeTime = OwnOf(call, machine).freeTime;
  // Just the single draw of a cooldown machine can be free. The time is a reference into the
  // player's entry, so setting it to the start of tomorrow uses up today's free draw.
  if (machine.Number("type") == coolDown && isSingle && freeTime <= call.now) {
    freeTime = StartOf(DayOf(call.now) + 1);
    return std::nullopt;
  }
  // The machine's regular price is tried first. Pay changes nothing when it fails, so the next
  // price can be tried without giving anything back.
  std::vector prices{ReadReward(machine.Text(isSingle ? "cost" : "multiCost"))};
  if (const std::string& fallback = machine.Text("fallbackCost"); !fallback.empty()) {
    // The cost and the multiCost are for the whole draw, but the fallback is a price per card:
    // "2,30," becomes 300 diamonds for ten cards.
    prices.push_back(ReadReward(fallback).Times(isSingle ? 1 : cardsOfMultiDraw));
  }
  for (const Reward& price : prices) {
    if (Pay(call.player(), price)) return price;
  }
  throw Refusal(cannotPayDraw, "the player can't pay the draw");
}

int64_t DrawCard(Call& call, int64_t rarity) {
  const std::vector<const Fields*> cards = CardsOfRarity(call, rarity);
  // Every card of the rarity is equally likely. A rarity with a weight above 0 needs at least one
  // collectable card, or there is nothing to pick.
  return cards[call.dice.Below(cards.size())]->Number("id");
}

// Always all of them: the game forgets those that a reply leaves out.
void ListMachines(Call& call) {
  Json& records = call.reply["data"]["machines"] = Json::array();
  for (const Fields& machine : call.lists.Rows("machines")) records.push_back(MachineRecord(call, machine));
}

void Draw(Call& call, bool fromPool) {
  const Fields& machine = AskedMachine(call);
  const int64_t type = machine.Number("type");
  const int64_t quantity = call.parameters.Number("quantity");
  const bool isSingle = quantity == machine.Number("minimum");
  const bool hasMultiDraw = type == multiDraw || type == pool || type == friendDraw;
  // The endpoint has to match the machine: pools are drawn from by one and other machines by the
  // other. The quantity is either the machine's minimum or, for the three types with a multi-draw,
  // ten.
  if (fromPool != HasPool(machine) || (!isSingle && !(hasMultiDraw && quantity == cardsOfMultiDraw))) {
    throw Refusal(Respond::Error, "the machine has no such draw");
  }

  Draws::OfMachine& own = OwnOf(call, machine);
  // The weights of a pool are the cards left in it. Those of other machines are fixed.
  std::vector<int64_t> rates = fromPool ? ToNumbers(own.remain) : Rates(call, machine);
  // A draw of 1 needs 5 cards in the pool and a draw of 10 needs 50. This also keeps the weights
  // from running out in the loop below.
  if (fromPool && std::accumulate(rates.begin(), rates.end(), int64_t{0}) < leastCardsPerDraw * quantity) {
    throw Refusal(poolIsTooEmpty, "too few cards left");
  }
  // Payment waits until the checks above have passed, so a draw they refuse costs nothing.
  const std::optional<Reward> paid = PayDraw(call, machine, isSingle);

  Json cards = Json::array();
  for (int64_t i = 0; i < quantity; ++i) {
    // The result is a position, which means the same in rates and in rarities.
    const size_t rarity = call.dice.Weighted(rates);
    const int64_t card = DrawCard(call, rarities[rarity]);
    AddTutor(call, call.player(), card, 1);
    CountDeed(call, call.player(), Deed::DrewCard, rarities[rarity]);
    cards.push_back({{"id", card}, {"tutorId", Field(card)}});
    // A drawn card leaves the pool at once and changes the odds of the next one in the same
    // request: after a card of rarity 30, "60,28,10,2" becomes "60,28,9,2".
    if (fromPool) --rates[rarity];
  }
  if (fromPool) own.remain = Join(rates, ',');
  ++own.drawCount;
  // Counts cards, not draws, and just when diamonds were what was really paid, be it as the cost
  // or as the fallback.
  if (paid && paid->type == Reward::Diamonds) call.player().portfolio.Raise("diamondLuckyDraw", quantity);
  ReplyBelongings(call);
  ListMachines(call);
  call.reply["data"]["packs"] = Json::array({{{"cardIds", cards}}});
}

void DrawCards(Call& call) {
  Draw(call, false);
}
void DrawFromPool(Call& call) {
  Draw(call, true);
}

void ResetPool(Call& call) {
  const Fields& machine = AskedMachine(call);
  if (!HasPool(machine)) throw Refusal(Respond::Error, "the machine has no pool");
  // Refills the pool from the machine's row. The free time and the count of draws stay.
  OwnOf(call, machine).remain = machine.Text("remain");
  ListMachines(call);
}

// When the first of the free draws is due again.
void AddFreeDrawTime(Call& call, Json& user) {
  const auto& touched = TouchedMachines(call);
  std::optional<int64_t> first;
  for (const Fields& machine : call.lists.Where("machines", "type", coolDown)) {
    const auto own = touched.find(machine.Number("id"));
    // A machine the player hasn't touched counts as 0, which means its free draw is due already.
    // The earliest time wins.
    const int64_t time = own == touched.end() ? 0 : own->second.freeTime;
    first = std::min(time, first.value_or(time));
  }
  user["freeDrawCooldownTime"] = Field(first.value_or(0));
}

using enum Account;

// Step 401 moves the old "machines" of a player's record below "draws", where the struct Draws is
// stored. The value is read from the column as it was before the update, so removing the old key
// in the same statement does no harm.
const AddFeature machinesFeature({
    .name = "machines",
    .endpoints =
        {
            {"shop/list_luckydraw", First, "", ListMachines},
            {"shop/gacha", First, "machineId:int quantity:int", DrawFromPool},
            {"shop/draw_card", First, "machineId:int quantity:int", DrawCards},
            {"shop/reset_draw", First, "machineId:int", ResetPool},
        },
    .steps = {{401, R"(
      UPDATE accounts SET player = json_set(json_remove(player, '$.machines'),
        '$.draws', json_object('machines', player -> 'machines')))"}},
    .addToUser = AddFreeDrawTime,
});

}  // namespace

bool HasPool(const Fields& machine) {
  return machine.Number("type") == pool;
}

std::vector<int64_t> Rates(const Call& call, const Fields& machine) {
  if (HasPool(machine)) return machine.Numbers("remain");
  // A rarity without a row in the list keeps the weight 0 and is not drawn.
  std::vector<int64_t> rates(std::size(rarities));
  for (const Fields& rate : call.lists.Where("machineRates", "machine", machine.Text("id"))) {
    const auto* rarity = std::find(std::begin(rarities), std::end(rarities), rate.Number("rarity"));
    // For a rarity that isn't in the array, find returns its end. That gives the position 4, and
    // at() throws instead of writing past the rates.
    rates.at(rarity - rarities) = rate.Number("weight");
  }
  return rates;
}

std::vector<const Fields*> CardsOfRarity(const Call& call, int64_t rarity) {
  std::vector<const Fields*> cards;
  for (const Fields& card : call.master.Rows("tutors")) {
    // The pointers lead into the master data, so they are good only as long as its rows stay in
    // place.
    if (card.Number("rarity") == rarity && card.Number("isCollectable")) cards.push_back(&card);
  }
  return cards;
}

bool IsFreeDrawDue(Call& call, int64_t machineId) {
  const Fields& machine = OpenMachine(call, machineId);
  if (machine.Number("type") != coolDown) throw Refusal(machineHasChanged, "the machine has no free draw");
  // OwnOf also creates the player's entry if there is none, which BringFreeDrawNearer needs to
  // find.
  return OwnOf(call, machine).freeTime <= call.now;
}

void BringFreeDrawNearer(Player& player, int64_t machineId, int64_t seconds) {
  // Throws if the player has no entry for the machine. The time may fall below the present, which
  // simply means that the draw is due.
  player.Own<Draws>().machines.at(machineId).freeTime -= seconds;
}

}  // namespace services
