/*
 * Represents one kind of item with its amount, in the form that Inventory needs: an id, an update
 * from a newer record and an owner, which it ignores.
 */
#pragma once

#include "data/cards/Card.h"

// A stack of equal items.
class UserItem final : public CV::IItem {
 public:
  static const engine::ClassInfo& Class();

  UserItem() = default;
  UserItem(Game::ItemType itemType, int32_t itemId, int32_t amount_)
      : amount(amount_), _itemType(itemType), _itemId(itemId) {}
  // Item id, type and amount.
  static std::shared_ptr<UserItem> FromJson(std::string_view json, char separator = '|');
  std::string ToJson() const;
  void UpdateBasic(const UserItem& newer) { amount = newer.amount; }

  // Makes one id of both parts: type 3 with item 25 gives 30025. Ids of different types stay apart
  // as long as item ids lie between 0 and 9999.
  static uint32_t ToUniqueId(Game::ItemType itemType, int32_t itemId) {
    return uint32_t(itemId) + uint32_t(itemType) * 10000;
  }
  uint32_t id() const override { return ToUniqueId(_itemType, _itemId); }
  Game::ItemType itemType() const { return _itemType; }
  int32_t itemId() const { return _itemId; }  // within its type

  uint64_t filterFlags() const override { return Game::Filter::All; }
  int64_t orderFlag() const override { return 0; }
  void SetOwner(engine::Identity) override {}

  int32_t amount = 0;

 private:
  Game::ItemType _itemType{};
  int32_t _itemId = 0;
};
