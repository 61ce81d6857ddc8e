/*
 * Keeps the shop's offers, one list for each shop type, and decides whether the player can buy
 * one. Server lists go into `ShopItemController`, which merges them into the items it has;
 * `ShopLogic` reads from there for screens and checks. A purchase updates the profile, the item
 * and then the list before the caller's action runs, so that action finds the new state. When a
 * purchase is refused because the offers are out of date, both lists are loaded again and a
 * notification tells the screens.
 */
#include "data/rewards/Shop.h"

#include "data/records/RecordList.h"
#include "data/rewards/ShopReplies.h"
#include "foundation/events/MNotificationController.h"
#include "server/API.h"
#include "server/logic/UserProfileLogic.h"
#include "ui/DialogController.h"

using Game::ContentType;
using Game::ShopType;
using Server::Json::ItemListJson;

std::shared_ptr<ShopItem> ShopItem::FromJson(std::string_view record) {
  if (record.empty()) return nullptr;
  auto item = std::make_shared<ShopItem>();
  item->UpdateBasic(record);
  return item;
}

// The record is read into a new item that replaces this one at the end. The type isn't among the
// nine fields, so it is carried over first; an empty record leaves the item as it was.
void ShopItem::UpdateBasic(std::string_view record) {
  if (record.empty()) return;
  ShopItem fresh;
  fresh.type = type;
  CV::Timestamp start, end;
  Record(record, 9)(fresh.id, fresh.itemToBuy, fresh.limit, fresh.remainCount, fresh.resetType,
                    fresh.currency, start, end, fresh.isDiscount, fresh.extraDescription);
  fresh.eventInterval = {start, end};
  // Screens may show the old ones.
  auto keepEqual = [](std::shared_ptr<Content>& now, const std::shared_ptr<Content>& old) {
    // With equal values the old object stays, so a screen that holds it still shares it with the
    // item. If either side is null, the new value is taken.
    if (now && old && now->IsSameValue(*old)) now = old;
  };
  keepEqual(fresh.itemToBuy, itemToBuy);
  keepEqual(fresh.currency, currency);
  *this = std::move(fresh);
}

std::string ShopItem::endTime() const {
  // One step before the end, so an offer that ends at midnight shows the day before, its last full
  // day.
  return hasEndTime() ? (eventInterval.endTime - 1).ToStringDate() : "--";
}

void ShopItemController::UpdateShopItemList(const Server::Json::TextList& records, ShopType shopType,
                                            bool noRemove) {
  auto& items = _shopItems[shopType];
  // A missing list is treated like an empty one here.
  MergeRecords(&items, records.value_or(std::vector<std::string>()), "shopItems", noRemove,
               &ShopItem::UpdateBasic);
  // The records don't carry the type, and a new item starts as `Normal`. `BuyItem` picks its
  // endpoint by this field, so it has to be set after every merge.
  for (const auto& item : items) item->type = shopType;
}
// The lists of all types are searched, so the id has to match together with the type.
std::shared_ptr<ShopItem> ShopItemController::GetShopItemById(int32_t id, ShopType shopType) const {
  for (const auto& item : GetShopItems())
    if (item->id == id && item->type == shopType) return item;
  return nullptr;
}
// The vector is a copy but the items are shared. `GetAvailableShopItems` can therefore erase from
// it without touching the controller's lists.
std::vector<std::shared_ptr<ShopItem>> ShopItemController::GetShopItems() const {
  std::vector<std::shared_ptr<ShopItem>> all;
  for (const auto& [type, items] : _shopItems) all.insert(all.end(), items.begin(), items.end());
  return all;
}

std::vector<std::shared_ptr<ShopItem>> ShopLogic::GetAvailableShopItems() const {
  auto items = ShopItemController::GetInstance()->GetShopItems();
  std::erase_if(items, [](const auto& item) { return !item->canDisplay(); });
  return items;
}

// The period is checked before the limit. With a limit of 3 and none remaining the result is
// `MeetLimit`; with a limit of 0 the remaining count doesn't matter.
static ShopLogic::Reason CheckOffer(const ShopItem& item) {
  using Reason = ShopLogic::Reason;
  if (!item.isAvailable()) return Reason::NotAvailable;
  return item.isLimited() && item.remainCount == 0 ? Reason::MeetLimit : Reason::None;
}

bool ShopLogic::CanBuyItem(const ShopItem& item, Reason* reason) const {
  int32_t expRolls = 0, soulRolls = 0;
  // Exp rolls have their own check because soul rolls can fill the gap. The two counts it yields
  // aren't needed here.
  if (item.currency && item.currency->rewardType() == ContentType::ExpRoll)
    return CanBuyItemUsingExpRoll(item, reason, &expRolls, &soulRolls);
  *reason = CheckOffer(item);
  // The player's assets are looked at last, so an offer that has ended or run out gives that
  // reason and not `LackAsset`.
  if (*reason == Reason::None &&
      !UserProfileLogic::GetInstance()->IsUserContentAvailable(item.currency, item.isPurchasedOnly))
    *reason = Reason::LackAsset;
  return *reason == Reason::None;
}

bool ShopLogic::CanBuyItemUsingExpRoll(const ShopItem& item, Reason* reason, int32_t* expRollNum,
                                       int32_t* soulRollNum) const {
  *expRollNum = *soulRollNum = 0;
  bool isPrice = item.currency && item.currency->rewardType() == ContentType::ExpRoll;
  *reason = isPrice ? CheckOffer(item) : Reason::WrongRequest;
  // For a price that isn't in exp rolls the reason is already `WrongRequest`, so a null currency
  // isn't read here. The id of an exp roll currency is its element.
  if (*reason == Reason::None &&
      !UserProfileLogic::GetInstance()->IsExpRollPlusSoulRollAvailable(
          item.currency->amount(), Game::Element(item.currency->id()), expRollNum, soulRollNum))
    *reason = Reason::LackAsset;
  return *reason == Reason::None;
}

// Takes one of the two lists, then goes on.
static API::OnSuccess<ItemListJson> TakeList(ShopType type, engine::Action<> then) {
  return [=](const ItemListJson& reply) {
    // A refusal ends the chain: the old list stays and `then` doesn't run.
    if (reply.respond == 0) return DialogController::APIError::ErrorDialog(reply, API::Request());
    ShopItemController::GetInstance()->UpdateShopItemList(reply.data.shopItems, type);
    then();
  };
}
// The second list is requested once the first is stored, so `onComplete` runs with both in place.
void ShopLogic::RequestItemList(engine::Action<> onComplete) {
  API::ShopListItem(TakeList(ShopType::Normal,
                             [=] { API::TutorListExchange(TakeList(ShopType::LevelUpItem, onComplete)); }));
}

static void TellOfNewLists() {
  CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::ShopEvent_Updated);
}

void ShopLogic::BuyItem(std::shared_ptr<ShopItem> item, int32_t quantity,
                        engine::Action<const Contents&> onComplete) {
  // Taken before the request, so the endpoint and the list that the reply updates belong to the
  // same type.
  ShopType type = item->type;
  const auto& endpoint = type == ShopType::LevelUpItem ? API::TutorBuyItem : API::ShopBuyItem;
  endpoint(item->id, quantity, {[=](const Server::Json::MailBoxClaimJson& reply) {
             if (reply.respond == 1) {
               Contents gained = UserProfileLogic::GetInstance()->UpdateProfile(reply);
               // Counted down here because the reply may come without a list: 5 remaining and 2
               // bought leave 3. A list that does come is merged afterwards.
               item->Bought(quantity);
               // Without this check a reply that has no list would remove all items of the type.
               if (reply.data.shopItems)
                 ShopItemController::GetInstance()->UpdateShopItemList(reply.data.shopItems, type);
               onComplete(gained);
               return;
             }
             // Too few coins or another currency, or the offer has changed: the lists are out of date.
             int32_t reason = reply.errorDetail.subcode;
             if (reason == 170 || reason == 172 || reason == 503)
               DialogController::APIError::ErrorDialog(
                   reply, engine::Action<>([] { GetInstance()->RequestItemList(&TellOfNewLists); }));
           }});
}
