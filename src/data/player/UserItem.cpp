/*
 * Describes a stack of items to the engine and converts it to and from text. Type 3, item 25 and
 * amount 7 make "25|3|7", which FromJson reads back with its default separator.
 */
#include "data/player/UserItem.h"

#include "data/records/Record.h"

DESCRIBE(UserItem, engine::NoBase, {"itemType", &UserItem::_itemType}, {"itemId", &UserItem::_itemId},
         {"amount", &UserItem::amount})

std::shared_ptr<UserItem> UserItem::FromJson(std::string_view json, char separator) {
  if (json.empty()) return nullptr;
  auto item = std::make_shared<UserItem>();
  Record(json, separator, 3)(item->_itemId, item->_itemType, item->amount);
  return item;
}
std::string UserItem::ToJson() const {
  return std::to_string(_itemId) + "|" + std::to_string(int32_t(_itemType)) + "|" + std::to_string(amount);
}
