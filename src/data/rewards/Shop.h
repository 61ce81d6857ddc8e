#pragma once

#include <map>

#include "data/game/Content.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/time/Timestamp.h"
#include "server/TextList.h"

// An offer of the shop.
class ShopItem {
 public:
  static std::shared_ptr<ShopItem> FromJson(std::string_view record);
  void UpdateBasic(std::string_view record);

  int32_t id = 0;
  Game::ShopType type = Game::ShopType::Normal;
  std::shared_ptr<Content> itemToBuy, currency;  // what it gives and what it costs
  int32_t limit = 0;                             // purchases in a period; below 1 there is no limit
  int32_t remainCount = 0;                       // of those
  Game::Interval resetType = Game::Interval::None;
  CV::EventInterval eventInterval;
  bool isDiscount = false;
  bool isPurchasedOnly = false;  // only bought diamonds pay
  std::string extraDescription;

  int32_t coins() const { return currency ? currency->amount() : 0; }
  bool isLimited() const { return limit > 0; }
  bool hasEndTime() const { return !eventInterval.IsNoEndTime(); }
  bool canDisplay() const { return eventInterval.CanDisplay(); }
  bool isAvailable() const { return eventInterval.IsAvailable(); }
  std::string startTime() const { return eventInterval.eventStartTime.ToStringDate(); }
  std::string endTime() const;  // the last day; "--" without an end
  std::string GetDisplayEndTimeToData() const { return endTime(); }
  std::string remainTime() const { return eventInterval.GetRemainTimeString(); }
  void Bought(int32_t quantity) { remainCount = std::max(remainCount - quantity, 0); }
};

class ShopItemController : public Singleton<ShopItemController> {
 public:
  // A missing or empty list removes all items of its type, unless `noRemove` is set.
  void UpdateShopItemList(const Server::Json::TextList& records, Game::ShopType shopType,
                          bool noRemove = false);
  std::shared_ptr<ShopItem> GetShopItemById(int32_t id, Game::ShopType shopType) const;  // null without one
  std::vector<std::shared_ptr<ShopItem>> GetShopItems() const;                           // of all types

 private:
  std::map<Game::ShopType, std::vector<std::shared_ptr<ShopItem>>> _shopItems;
};

// Screens check first, then buy.
class ShopLogic : public Singleton<ShopLogic> {
 public:
  using Reason = Game::ShopPurchaseReasonType;
  using Contents = std::vector<std::shared_ptr<Content>>;

  std::vector<std::shared_ptr<ShopItem>> GetAvailableShopItems() const;  // those on display
  bool CanBuyItem(const ShopItem& item, Reason* reason) const;
  // For prices in exp rolls: soul rolls make up what is missing.
  bool CanBuyItemUsingExpRoll(const ShopItem& item, Reason* reason, int32_t* expRollNum,
                              int32_t* soulRollNum) const;

  // The actions run when the server has done it.
  void RequestItemList(engine::Action<> onComplete);
  void BuyItem(std::shared_ptr<ShopItem> item, engine::Action<const Contents&> onComplete) {
    BuyItem(std::move(item), 1, std::move(onComplete));
  }
  void BuyItem(std::shared_ptr<ShopItem> item, int32_t quantity, engine::Action<const Contents&> onComplete);
};
