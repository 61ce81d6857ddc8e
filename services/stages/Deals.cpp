/*
 * Gives a player up to five floors of a zone, all at one difficulty, and swaps them for others on
 * request. Deals are stored with the player by zone and reached through DealOf, which starts one
 * afresh when the period or the zone's floors have changed, so it has to run before a stored deal
 * is read. Shuffle draws the floors, Deal::Floors turns their ids into rows scaled to the
 * difficulty, and Deal::Clear notes wins and may raise the player's highest difficulty.
 */
#include "stages/Deals.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "battle/Battles.h"

namespace services {
namespace {

constexpr int zoneIsOver = 801;
constexpr size_t dealSize = 5;

struct Deals {
  static constexpr const char* storedAs = "deals";

  std::map<int64_t, Deal> byZone;
  STORED(byZone)
};

// What the game offers: those of the zone up to the player's highest, but at least one. A normal zone has
// all.
std::vector<int64_t> Difficulties(const Player& player, const Fields& zone) {
  const int64_t highest = std::max<int64_t>(player.user.Number("maxPvpDifficulty"), 1);
  std::vector<int64_t> offered = zone.Numbers("difficulties");
  if (TypeOf(zone) == ZoneType::Normal) {
    // A normal zone ignores its own list: with a highest of 3 it offers 1, 2 and 3.
    offered.resize(highest);
    std::iota(offered.begin(), offered.end(), 1);
  }
  if (offered.empty()) offered = {2, 6, 8, 11};
  // The first entry stays even when it is above the player's highest, so the result isn't empty
  // and DealOf can take front(). With 2, 6, 8, 11 and a highest of 1 the limit is 2, which leaves
  // just 2.
  const int64_t limit = std::max(highest, offered.front());
  std::erase_if(offered, [limit](int64_t difficulty) { return difficulty > limit; });
  return offered;
}

std::vector<int64_t> FloorIds(const Call& call, const Fields& zone) {
  std::vector<int64_t> ids;
  for (const Fields& floor : call.master.Where("floors", "zone", zone.Text("id")))
    ids.push_back(floor.Number("id"));
  return ids;
}

// Returns a reference into the player's stored data, so what callers change in it is kept. Takes
// the player as an argument for ClearFirstFloors, which works on the one it is handed.
Deal& DealOf(const Call& call, Player& player, const Fields& zone) {
  Deal& deal = player.Own<Deals>().byZone[zone.Number("id")];
  // A floor that the zone no longer has would make Deal::Floors fail on its id, so one such floor
  // ends the whole deal.
  const bool isGone =
      std::ranges::any_of(deal.floors, [&](int64_t id) { return !FindFloor(call, zone, id); });
  if (deal.floors.empty() || isGone || deal.period != ZonePeriod(call, zone)) {
    // Drops the cleared floors and the claim too. The time becomes 0, so the first shuffle of a
    // period falls outside the paid span.
    deal = {};
    deal.period = ZonePeriod(call, zone);
    deal.difficulty = Difficulties(player, zone).front();
    deal.floors = FloorIds(call, zone);
    deal.floors.resize(std::min(deal.floors.size(), dealSize));
  }
  // A stored time ahead of the clock would stretch the span in which Shuffle charges stamina.
  deal.time = std::min(deal.time, call.now);
  return deal;
}

// "1.2,1.1,1", the factors of HP, attack and speed, for so many difficulties more.
std::string HarderFactors(const Call& call, const std::string& factors, int64_t steps) {
  std::vector<std::string> parts = Split(factors, ',');
  for (size_t i = 0; const char* setting : {"deal.hpPercent", "deal.atkPercent"}) {
    // The product is in hundredths: 1.2 at two steps of 10 percent is 1.2 * 120 = 144, or 1.44. It
    // is rounded since a binary product can fall just short, as 1.15 * 100 does. The third factor,
    // speed, stays as it was.
    const double percent =
        std::stod(parts.at(i)) * static_cast<double>(100 + steps * call.settings.Number(setting));
    parts[i++] = DecimalText(std::llround(percent), 2);
  }
  return Join(parts, ',');
}

void Shuffle(Call& call) {
  const Fields* zone = call.master.Find("zones", "id", call.parameters.Number("zoneId"));
  if (!zone || !IsDealt(*zone) || !IsOpen(*zone, call.now, "eventStart", "eventEnd"))
    throw Refusal(zoneIsOver, "the zone deals no floors");
  const int64_t difficulty = call.parameters.Number("difficulty");
  if (std::ranges::count(Difficulties(call.player(), *zone), difficulty) == 0)
    throw Refusal(cannotEnter, "the difficulty isn't offered");

  // Done while the old deal still stands, since the floors are replaced below.
  GiveBackBattleIn(call, *zone);
  Deal& deal = DealOf(call, *zone);
  // Within the span after the last shuffle another costs stamina. The charge comes before the dice
  // and the new deal, so that an exception from it leaves the old floors in place.
  if (call.now < deal.time + call.settings.Number("settings.pvpShuffleSpan"))
    Charge(call.player(), {Reward::Stamina, call.settings.Number("settings.pvpShuffleConsumeStamina")});
  // Floors are struck out at random until five remain, which keeps the table's order among them. A
  // zone with five or fewer deals them all.
  std::vector<int64_t> ids = FloorIds(call, *zone);
  while (ids.size() > dealSize) ids.erase(ids.begin() + static_cast<ptrdiff_t>(call.dice.Below(ids.size())));
  // Keeps the period, or the next DealOf would throw the new floors away. Nothing in it is cleared
  // or claimed yet.
  deal = {deal.period, difficulty, call.now, ids, {}, false};

  call.ReplyUser();
  ListZone(call, *zone, call.reply["data"]);
  call.reply["data"]["lastRefreshTime"] = Field(deal.time);
}

void ClearFirstFloors(Call& call, Player& player) {
  for (const int64_t id : ToNumbers(call.settings.Text("newPlayer.cleared"), ' ')) {
    const Fields* floor = call.master.Find("floors", "id", id);
    const Fields* zone = floor ? call.master.Find("zones", "id", floor->Text("zone")) : nullptr;
    if (!zone || !IsDealt(*zone)) continue;
    Deal& deal = DealOf(call, player, *zone);
    // Inserts directly instead of calling Deal::Clear, which works on call.player() and could
    // raise the highest difficulty. An id outside the zone's first five is passed over.
    if (std::ranges::count(deal.floors, id) > 0) deal.cleared.insert(id);
  }
}

const AddFeature dealsFeature({
    .name = "deals",
    .endpoints = {{"pvp/shuffle", Account::First, "zoneId:int difficulty:int", Shuffle}},
    .onNewPlayer = ClearFirstFloors,
});

}  // namespace

// A row tells a floor at its own difficulty; each one more makes it harder and worth more.
std::vector<Fields> Deal::Floors(const Call& call) const {
  std::vector<Fields> dealt;
  for (const int64_t id : floors) {
    // A copy, so the changes below don't reach the shared table.
    Fields& floor = dealt.emplace_back(call.master.Get("floors", "id", id));
    // Has to be read before the row's difficulty is overwritten below. A deal easier than the row
    // counts as 0 steps and doesn't weaken the floor.
    const int64_t steps = std::max<int64_t>(difficulty - floor.Number("difficulty"), 0);
    if (steps > 0) floor.Set("factors", HarderFactors(call, floor.Text("factors"), steps));
    // Three steps at a setting of 20 make it worth 160 percent.
    floor.Add("#worthPercent", std::to_string(100 + steps * call.settings.Number("deal.worthPercent")));
    floor.Set("difficulty", difficulty);
    floor.Set("isCleared", cleared.contains(id));
  }
  return dealt;
}

void Deal::Clear(Call& call, int64_t floorId) {
  // The order matters: a floor outside the deal is never inserted, and one cleared before stops
  // here. So a deal gets past this line just once, with its last floor.
  if (std::ranges::count(floors, floorId) == 0 || !cleared.insert(floorId).second || !IsComplete()) return;
  Fields& user = call.player().user;
  const int64_t highest = user.Number("maxPvpDifficulty");
  // With a highest of 4, completing a deal at 4 opens 5, and one at 3 opens nothing. A deal may
  // lie above the highest, as when a zone's lowest does; that too adds one.
  if (difficulty >= highest && highest < call.settings.Number("deal.topDifficulty"))
    user.Raise("maxPvpDifficulty", 1);
}

void Deal::ShowIn(Fields& zone) const {
  zone.Set("lastRefresh", time);
  zone.Set("isClaimed", isRewarded);
}

bool IsDealt(const Fields& zone) {
  const ZoneType type = TypeOf(zone);
  return type == ZoneType::Normal || type == ZoneType::Event || type == ZoneType::Boss ||
         type == ZoneType::Other;
}

Deal& DealOf(Call& call, const Fields& zone) {
  return DealOf(call, call.player(), zone);
}

}  // namespace services
