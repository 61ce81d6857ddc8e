// Selling and buying cards, and using up items.
#include "cards/GivingAway.h"
#include "rewards/Rewards.h"

namespace services {
namespace {

constexpr int nothingToTrade = 170, noRoomToGain = 500, notOnOffer = 522;

// Takes an id and not a card, so that it can be asked once the card has left the inventory, as
// SellTutors and TradeTutorIn do.
const Fields& MasterOf(const Call& call, int64_t tutorId) {
  return call.master.Get("tutors", "id", tutorId);
}

std::vector<int64_t> CardsToSell(const Call& call, const char* parameter) {
  std::vector<int64_t> ids = call.parameters.Numbers(parameter);
  // An empty list would pass all checks on the cards and sell nothing, so it is refused here.
  if (ids.empty()) throw Refusal(nothingToTrade, "nothing to sell");
  return ids;
}

// The cells of its row are type, id and amount; one without an id counts for nothing.
std::vector<Reward> WorthOf(const Call& call, const Fields& tutor) {
  std::vector<Reward> worth;
  for (const Fields& row : call.master.Where("tutorSellSettings", "rarity", tutor.Number("rarity"))) {
    if (row.Number("type") != tutor.Number("sellType")) continue;
    worth.push_back({Reward::Coins, row.Number("coin")});
    // Goes through all columns and picks the cells that hold exactly three numbers; plain ones
    // such as the coins don't match. A cell 3,12,5 is type 3, id 12 and amount 5, and the last two
    // change places because Reward takes the amount first.
    for (const auto& [column, cell] : row) {
      const std::vector<int64_t> item = ToNumbers(cell);
      if (item.size() == 3 && item[0] != 0 && item[1] != 0)
        worth.push_back({static_cast<Reward::Type>(item[0]), item[2], item[1]});
    }
    // Only the first row of the right type counts.
    break;
  }
  return worth;
}

void SellTutors(Call& call) {
  const std::vector<int64_t> ids = CardsToSell(call, "tutorIds");
  // Gives the cards away first, so nothing is received for a list that is refused. Ids can't
  // repeat, so each stands for one copy sold.
  GiveAwayTutors(call, ids);
  for (const int64_t id : ids) {
    for (const Reward& reward : WorthOf(call, MasterOf(call, id))) Receive(call, call.player(), reward);
  }
  call.player().portfolio.Raise("totalTutorSell", std::ssize(ids));
  ReplyBelongings(call);
}

void SellHeroes(Call& call) {
  Json& sold = call.reply["data"]["heroes"] = Json::array();
  // The heroes are out of the inventory by now, so their coins and ids come from the returned
  // list.
  for (const Hero& hero : GiveAwayHeroes(call, CardsToSell(call, "heroIds"))) {
    Receive(call, call.player(), {Reward::Coins, hero.coins});
    call.player().portfolio.Raise("totalHeroSell", 1);
    sold.push_back(Field(hero.id));
  }
  ReplyBelongings(call);
}

void TradeTutorIn(Call& call) {
  const int64_t id = call.parameters.Number("tutorId"), quantity = call.parameters.Number("quantity");
  if (quantity < 1) throw Refusal(nothingToTrade, "nothing to sell");
  // One at a time, because a list with the same id twice would be refused. With 2 spare copies, a
  // quantity of 3 takes both and then the card itself; a quantity of 4 is refused in the fourth
  // pass, when the tutor is no longer owned.
  for (int64_t i = 0; i < quantity; ++i) GiveAwayTutors(call, {id});
  Receive(call, call.player(), {Reward::SoulRolls, quantity * MasterOf(call, id).Number("sellCost")});
  Receive(call, call.player(), {Reward::Fragments, quantity * MasterOf(call, id).Number("sellFragments")});
  call.player().portfolio.Raise("totalTutorSell", quantity);
  ReplyBelongings(call);
}

void BuyTutor(Call& call) {
  const Reward cards{Reward::TutorCard, call.parameters.Number("quantity"),
                     call.parameters.Number("tutorId")};
  const Fields* master = call.master.Find("tutors", "id", cards.id);
  // The null check has to come first, since the next condition reads the master. The amount must
  // be from 1 to the limit in the settings.
  if (!master || !master->Number("isBuyable") || cards.amount < 1 ||
      cards.amount > call.settings.Number("settings.buyTutorLimit"))
    throw Refusal(notOnOffer, "not on offer");
  // Asked before the rolls are charged and the cards added.
  if (!HasRoomFor(call.player(), cards)) throw Refusal(noRoomToGain, "no room for the tutor");
  Charge(call.player(), {Reward::SoulRolls, cards.amount * master->Number("buyCost")});
  call.reply["data"]["tutor"] = TutorRecord(AddTutor(call, call.player(), cards.id, cards.amount));
  ReplyBelongings(call);
}

// Stamina may rise above its maximum.
void Consume(Call& call) {
  const Reward items{Reward::Consumable, call.parameters.Number("amount"), call.parameters.Number("itemId")};
  const Fields* item = call.lists.Find("consumables", "id", items.id);
  if (!item || items.amount < 1) throw Refusal(nothingToTrade, "nothing to use");
  Charge(call.player(), items);
  // All items count at once: 3 of them with 20 stamina each give 60.
  const Reward stamina{Reward::Stamina, items.amount * item->Number("stamina")};
  if (!HasRoomFor(call.player(), stamina)) throw Refusal(noRoomToGain, "stamina is full");
  Receive(call, call.player(), stamina);
  ReplyBelongings(call);
}

using enum Account;

const AddFeature tradingFeature({
    .name = "trading",
    .endpoints =
        {
            {"v2/tutor/batch_sell", First, "tutorIds:ids", SellTutors},
            {"hero/sell", First, "heroIds:ids", SellHeroes},
            {"v2/tutor/sell", First, "tutorId:id quantity:int", TradeTutorIn},
            {"tutor/buy", First, "tutorId:id quantity:int", BuyTutor},
            {"user/item_consume", First, "itemId:int amount:int", Consume},
        },
    .steps = {{210, R"(
      UPDATE accounts SET player = replace(replace(player, '"12:1":{"id":1,', '"12:5601":{"id":5601,'),
        '"12:2":{"id":2,', '"12:5602":{"id":5602,'))"}},
});

}  // namespace
}  // namespace services
