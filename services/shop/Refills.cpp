// Stamina and tickets come back with time, or at once for diamonds. These also buy room for cards.
#include <algorithm>

#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int isFull = 500, atTheLimit = 501;
constexpr int64_t slotsPerExtension = 5;

// Its members of the user record, and its settings.
struct Gauge {
  // The first three name members of the user record, the other two name settings. The span is the
  // time in which one point comes back.
  const char *current, *max, *since, *span, *price;
  int64_t sold = INT32_MAX;  // at once, as far as there is room
};
// Both gauges must stay objects at namespace scope, since Refill takes them by reference as
// template arguments.
constexpr Gauge stamina{"currentStamina", "maxStamina", "lastStaminaRecharge",
                        "settings.restoreStaminaTimespan", "settings.diamondRestoreStamina"};
constexpr Gauge tickets{"currentTicket",
                        "maxTicket",
                        "lastTicketRecharge",
                        "settings.restoreTicketTimespan",
                        "settings.diamondRestoreTicket",
                        1};

void StartGauges(Call& call, Player& player) {
  // The clock of both gauges starts with the player, so no time before that counts as recharging.
  for (const Gauge& gauge : {stamina, tickets}) player.user.Set(gauge.since, call.now);
}

void Recharge(Call& call) {
  Fields& user = call.player().user;
  for (const Gauge& gauge : {stamina, tickets}) {
    // At least 1, because it divides below.
    const int64_t span = std::max<int64_t>(1, call.settings.Number(gauge.span));
    // A reward may lift a gauge above its maximum. Then nothing is missing, and the surplus isn't
    // taken away.
    const int64_t missing = std::max<int64_t>(0, user.Number(gauge.max) - user.Number(gauge.current));
    // A start in the future counts as now, which keeps the elapsed time from being negative.
    const int64_t since = std::min(call.now, user.Number(gauge.since));
    const int64_t gained = std::clamp<int64_t>((call.now - since) / span, 0, missing);
    user.Raise(gauge.current, gained);
    // The unfinished part of a span is kept: with a span of 300, a start at 1000 and the time
    // 1700, 2 points are gained and the start moves to 1600. A full gauge starts over from now, so
    // time spent full isn't saved up.
    user.Set(gauge.since, gained == missing ? call.now : since + gained * span);
  }
}

template <const Gauge& gauge>
void Refill(Call& call) {
  Fields& user = call.player().user;
  if (user.Number(gauge.current) >= user.Number(gauge.max)) throw Refusal(isFull, "full");
  Charge(call.player(), {Reward::Diamonds, call.settings.Number(gauge.price)});
  // Stamina is filled to its maximum, as its sold is larger than any usual gap. A ticket purchase
  // adds one.
  user.Raise(gauge.current, std::min(gauge.sold, user.Number(gauge.max) - user.Number(gauge.current)));
  // If the purchase has filled the gauge, this sets its start to now.
  Recharge(call);
  call.ReplyUser();
}

// One extension makes room for heroes and for tutors, each up to its limit. False when both are there.
bool Extend(Call& call) {
  Fields& user = call.player().user;
  bool hasGrown = false;
  for (const std::string capacity : {"heroCapacity", "tutorCapacity"}) {
    const int64_t room = call.settings.Number("settings." + capacity) - user.Number(capacity);
    if (room <= 0) continue;
    // The last step may be smaller: at 97 with a limit of 100, it adds 3 for the full price.
    user.Raise(capacity, std::min(room, slotsPerExtension));
    hasGrown = true;
  }
  return hasGrown;
}

void ExtendInventory(Call& call) {
  const int64_t quantity = call.parameters.Number("qty");
  if (quantity < 1) throw Refusal(Respond::Error, "nothing to extend");
  for (int64_t i = 0; i < quantity; ++i) {
    // Each extension asked for must still enlarge something, otherwise the request is refused. It
    // is enough if one of the two capacities grows.
    if (!Extend(call)) throw Refusal(atTheLimit, "no larger inventory");
  }
  Charge(call.player(),
         {Reward::Diamonds, quantity * call.settings.Number("settings.diamondExtendInventory")});
  call.ReplyUser();
}

using enum Account;

const AddFeature refillsFeature({
    .name = "refills",
    .endpoints =
        {
            {"shop/purchase_stamina", First, "", Refill<stamina>},
            {"shop/purchase_ticket", First, "", Refill<tickets>},
            {"shop/purchase_inventory", First, "qty:int", ExtendInventory},
        },
    .onNewPlayer = StartGauges,
    .onRequest = Recharge,
});

}  // namespace
}  // namespace services
