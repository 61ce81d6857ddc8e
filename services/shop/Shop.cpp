#include "shop/Shop.h"

#include "core/Calendar.h"
#include "core/Rewards.h"

namespace services {
namespace {

constexpr const char *shop = "1", *exchange = "2";
constexpr int offerHasChanged = 503;

// How many of an offer the player has bought since its limit began anew.
int64_t Bought(const Call& call, const Json& offer) {
  const Json sales = call.player.Kept("sales", offer["id"]);
  const int64_t period = PeriodOf(call.now, ToNumber(offer["reset"]));
  return sales.value("period", int64_t{-1}) == period ? sales["count"].get<int64_t>() : 0;
}

int64_t Remaining(const Call& call, const Json& offer) {
  return ToNumber(offer["limit"]) - Bought(call, offer);
}

void ListOffers(Call& call, const std::string& place) {
  Json& records = call.reply["data"]["shopItems"] = Json::array();
  for (Json offer : call.world.lists.Rows("shopItems")) {
    if (offer["#shop"] != place) continue;
    if (offer["limit"] != "0") offer["remaining"] = std::to_string(Remaining(call, offer));
    records.push_back(Record(offer, call.now));
  }
}

void Buy(Call& call, const std::string& place) {
  const int64_t quantity = ToNumber(call.Parameter("quantity"));
  const Json& offer = call.world.lists.Find("shopItems", "id", call.Parameter("shopItemId"));
  if (quantity < 1) throw Refusal{2, 0, "nothing to buy"};
  if (offer.empty() || offer["#shop"] != place || !IsOpen(offer, call.now) ||
      (offer["limit"] != "0" && Remaining(call, offer) < quantity)) {
    throw Refusal{0, offerHasChanged, "not on sale"};
  }
  Charge(call.player, Times(ReadReward(offer["price"]), quantity));
  const Reward item = Times(ReadReward(offer["item"]), quantity);
  Receive(call.player, item, call.world.master, call.now);
  call.player.data["sales"][offer["id"].get<std::string>()] = {
      {"period", PeriodOf(call.now, ToNumber(offer["reset"]))}, {"count", Bought(call, offer) + quantity}};

  call.reply = Belongings(call.player, call.world.settings, call.now);
  ListOffers(call, place);
  ListReward(call.reply["data"], call.player, item);
}

}  // namespace

void ListShop(Call& call) {
  ListOffers(call, shop);
}
void BuyInShop(Call& call) {
  Buy(call, shop);
}
void ListExchange(Call& call) {
  ListOffers(call, exchange);
}
void BuyInExchange(Call& call) {
  Buy(call, exchange);
}

}  // namespace services
