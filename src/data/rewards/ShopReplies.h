/*
 * Holds the shapes of the server's replies, each a base reply extended by a nested `Data`. Lists
 * of game records stay as text here; the controllers that own the objects parse them, as
 * `ShopItemController` does with `shopItems`.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "data/game/ContentReply.h"
#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// The shop, the present box and the gacha.
namespace Server::Json {

struct ItemListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList shopItems;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MailBoxListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList rewards;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

// Also the reply to a purchase in the shop, which is why it can bring `shopItems` beside the
// changes to the player's profile and inventories.
struct MailBoxClaimJson : BaseJson {
  struct Data : ContentJson {
    static const engine::ClassInfo& Class();
    TextList shopItems, claimedReward, rewards;
  };
  static const engine::ClassInfo& Class();
  // Optional, so that a reply without a user differs from one with default values.
  std::optional<UserJson> user;
  Data data;
  TextList itemInventory, tutorInventory, heroInventory;
};

struct LuckyDrawListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList machines;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct DrawCardJson : GenericJson {
  struct CardData {
    static const engine::ClassInfo& Class();
    uint32_t id = 0;
    // Text here, while `DrawCardResult` holds the characters as numbers.
    std::string tutorId;
  };
  struct CardPack {
    static const engine::ClassInfo& Class();
    std::vector<DrawCardJson::CardData> cardIds;
  };
  struct Data {
    static const engine::ClassInfo& Class();
    TextList machines;
    std::vector<DrawCardJson::CardPack> packs;
    std::optional<ContentJson> bonus;
    TextList heroes;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
