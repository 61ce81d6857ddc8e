// Stamina and tickets come back with time, or at once for diamonds. These also buy room for cards.
#include <algorithm>

#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int isFull = 500, atTheLimit = 501;
constexpr int64_t slotsPerExtension = 5;

// Its members of the user record, and its settings.
struct Gauge {
  const char *current, *max, *since, *span, *price;
};
constexpr Gauge stamina{"currentStamina", "maxStamina", "lastStaminaRecharge",
                        "settings.restoreStaminaTimespan", "settings.diamondRestoreStamina"};
constexpr Gauge tickets{"currentTicket", "maxTicket", "lastTicketRecharge", "settings.restoreTicketTimespan",
                        "settings.diamondRestoreTicket"};

void StartGauges(Call& call, Player& player) {
  for (const Gauge& gauge : {stamina, tickets}) player.user.Set(gauge.since, call.now);
}

void Recharge(Call& call) {
  Fields& user = call.player().user;
  for (const Gauge& gauge : {stamina, tickets}) {
    const int64_t span = std::max<int64_t>(1, call.settings.Number(gauge.span));
    const int64_t missing = std::max<int64_t>(0, user.Number(gauge.max) - user.Number(gauge.current));
    const int64_t since = user.Number(gauge.since);
    const int64_t gained = std::clamp<int64_t>((call.now - since) / span, 0, missing);
    user.Raise(gauge.current, gained);
    user.Set(gauge.since, gained == missing ? call.now : since + gained * span);
  }
}

template <const Gauge& gauge>
void Refill(Call& call) {
  Fields& user = call.player().user;
  if (user.Number(gauge.current) >= user.Number(gauge.max)) throw Refusal(isFull, "full");
  Charge(call.player(), {Reward::Diamonds, call.settings.Number(gauge.price)});
  user.Set(gauge.current, user.Number(gauge.max));
  user.Set(gauge.since, call.now);
  call.ReplyUser();
}

void ExtendInventory(Call& call) {
  Player& player = call.player();
  const int64_t quantity = call.parameters.Number("qty");
  if (quantity < 1) throw Refusal(Respond::Error, "nothing to extend");
  player.user.Raise("heroCapacity", quantity * slotsPerExtension);
  if (player.user.Number("heroCapacity") > call.settings.Number("settings.heroCapacity")) {
    throw Refusal(atTheLimit, "no larger inventory");
  }
  Charge(player, {Reward::Diamonds, quantity * call.settings.Number("settings.diamondExtendInventory")});
  call.ReplyUser();
}

using enum Account;

const AddFeature feature({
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
