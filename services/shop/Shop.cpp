// The shop, and the exchange of level-up items.
#include "cards/Cards.h"
#include "core/Calendar.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

// The numbers are those in the "#shop" cell of an offer.
enum class Place { Shop = 1, Exchange = 2 };
constexpr int cannotPay = 170, offerHasChanged = 503;

struct Purchases {
  static constexpr const char* storedAs = "purchases";

  struct OfOffer {
    int64_t period = -1, count = 0;
    STORED(period, count)
  };
  std::map<int64_t, OfOffer> offers;
  STORED(offers)
};

// How many of an offer the player has bought since its limit began anew.
int64_t& Bought(Call& call, const Fields& offer) {
  // Creates the entry at the first look. The reference leads into the player's stored data, so Buy
  // can count by adding to the result.
  Purchases::OfOffer& bought = call.player().Own<Purchases>().offers[offer.Number("id")];
  const int64_t period = PeriodOf(call.now, offer.Number("reset"));
  // The count belongs to one period. Once the offer's reset has led to another period, it starts
  // again at 0 without any timed job.
  if (bought.period != period) bought = {period, 0};
  return bought.count;
}

bool IsLimited(const Fields& offer) {
  // A limit of 0 means that the offer can be bought without end.
  return offer.Number("limit") != 0;
}
int64_t Remaining(Call& call, const Fields& offer) {
  return offer.Number("limit") - Bought(call, offer);
}

template <Place place>
void ListOffers(Call& call) {
  // These are copies of the rows, so the player's remaining number doesn't get into the shared
  // lists.
  std::vector<Fields> offers = call.lists.Where("shopItems", "#shop", place);
  for (Fields& offer : offers) {
    if (IsLimited(offer)) offer.Set("remaining", Remaining(call, offer));
  }
  call.reply["data"]["shopItems"] = RowRecords(offers, call.now);
}

template <Place place>
void Buy(Call& call) {
  const int64_t quantity = call.parameters.Number("quantity");
  const Fields* offer = call.lists.Find("shopItems", "id", call.parameters.Number("shopItemId"));
  // A quantity below 1 would turn the price into nothing or into a gain.
  if (quantity < 1) throw Refusal(Respond::Error, "nothing to buy");
  // The place is compared too, so an offer of the exchange can't be bought through the shop's
  // endpoint, or the other way round.
  if (!offer || offer->Text("#shop") != Field(place).text || !IsOpen(*offer, call.now) ||
      (IsLimited(*offer) && Remaining(call, *offer) < quantity)) {
    throw Refusal(offerHasChanged, "not on sale");
  }
  // Both sides scale: three times "1,500," are 1500 coins.
  const Reward item = ReadReward(offer->Text("item")).Times(quantity);
  const Reward price = ReadReward(offer->Text("price")).Times(quantity);
  // For the usual refusal of diamonds, the game's shop has nothing to show.
  if (price.type != Reward::Diamonds) {
    Charge(call.player(), price);
  } else if (!Pay(call.player(), price)) {
    throw Refusal(cannotPay, "too few diamonds");
  }
  Receive(call, call.player(), item);
  // Counted after the payment and before ListOffers, so the reply shows the new remaining number.
  Bought(call, *offer) += quantity;

  ReplyBelongings(call);
  ListOffers<place>(call);
  ListReward(call.reply["data"], call.player(), item);
}

using enum Account;

// Step 400 moves the old "sales" of a player's record to "offers" below "purchases", the place
// where the struct Purchases is stored.
const AddFeature shopFeature({
    .name = "shop",
    .endpoints =
        {
            {"shop/list_item", First, "", ListOffers<Place::Shop>},
            {"shop/buy_item", First, "shopItemId:int quantity:int", Buy<Place::Shop>},
            {"v2/tutor/list_exchange", First, "", ListOffers<Place::Exchange>},
            {"v2/tutor/buy_item", First, "shopItemId:int quantity:int", Buy<Place::Exchange>},
        },
    .steps = {{400, R"(
      UPDATE accounts SET player = json_set(json_remove(player, '$.sales'),
        '$.purchases', json_object('offers', player -> 'sales')))"}},
});

}  // namespace
}  // namespace services
