#pragma once

#include <map>
#include <unordered_map>
#include <unordered_set>

#include "data/cards/FilterOrdering.h"
#include "data/records/RecordList.h"
#include "engine/objects/Owner.h"

// A player's collection: cards or items by their id, in the order in which they came.
template <class T>
class Inventory : public engine::Owner {
 public:
  using Item = std::shared_ptr<T>;

  int32_t ItemCount() const { return int32_t(_items.size()); }
  bool ContainsItem(uint32_t itemId) const { return _itemsById.contains(itemId); }
  Item GetItem(uint32_t itemId) const {  // null without one
    auto found = _itemsById.find(itemId);
    return found == _itemsById.end() ? nullptr : found->second;
  }
  const std::vector<Item>& GetAllItems() const { return _items; }
  bool IsFull(int32_t add_value = 0) const { return ItemCount() + add_value >= capacity; }

  // Takes the place of another one with its id.
  void AddItem(Item item) {
    Item& held = _itemsById[item->id()];
    if (held == item) return;
    item->SetOwner(this);
    if (held) {
      held->SetOwner({});
      *std::find(_items.begin(), _items.end(), held) = item;
    } else {
      _items.push_back(item);
    }
    held = std::move(item);
  }
  void RemoveItem(uint32_t itemId) {
    _RemoveIf([=](const T& item) { return item.id() == itemId; });
  }
  // This very one, which another with its id isn't.
  void RemoveItem(const Item& item) {
    if (item && GetItem(item->id()) == item) RemoveItem(item->id());
  }

  // Applies the records of a reply: a held item takes over what changed, others are added. With
  // `removeNotInList` the list is complete, and what it doesn't name goes. `each` sees what was read.
  template <class Each = decltype([](const T&) {})>
  void Merge(const std::vector<std::string>& records, std::string_view list, bool removeNotInList,
             Each each = {}) {
    std::unordered_set<uint32_t> named;
    bool all = EachRecord(records, list, [&](std::string_view json) {
      Item fresh = T::FromJson(json);
      each(*fresh);
      named.insert(fresh->id());
      if (Item held = GetItem(fresh->id()))
        held->UpdateBasic(*fresh);
      else
        AddItem(std::move(fresh));
    });
    if (all && removeNotInList) _RemoveIf([&](const T& item) { return !named.contains(item.id()); });
  }
  // The same with a complete list, whose order counts.
  void TakeList(const std::vector<std::string>& records, std::string_view list) {
    std::unordered_map<uint32_t, size_t> places;
    Merge(records, list, true, [&](const T& item) { places.emplace(item.id(), places.size()); });
    std::ranges::stable_sort(_items, {}, [&](const Item& item) {
      auto place = places.find(item->id());
      return place == places.end() ? places.size() : place->second;
    });
  }

  bool IsProtected(uint32_t itemId) const {
    return std::find(protectedItemIds.begin(), protectedItemIds.end(), itemId) != protectedItemIds.end();
  }
  void SetProtected(uint32_t itemId, bool isProtected) {
    if (!isProtected)
      std::erase(protectedItemIds, itemId);
    else if (!IsProtected(itemId))
      protectedItemIds.push_back(itemId);
  }
  void SetProtected(std::vector<uint32_t> itemIds) { protectedItemIds = std::move(itemIds); }
  Game::FavouriteIcon GetFavouriteIcon(uint32_t itemId) const {
    auto icon = favouriteIcons.find(itemId);
    return icon == favouriteIcons.end() ? Game::FavouriteIcon::none : icon->second;
  }
  void SetFavouriteIcon(uint32_t itemId, Game::FavouriteIcon icon) {
    if (icon == Game::FavouriteIcon::none)
      favouriteIcons.erase(itemId);
    else
      favouriteIcons[itemId] = icon;
  }
  void SetFavouriteIcon(std::map<uint32_t, Game::FavouriteIcon> list) { favouriteIcons = std::move(list); }

  std::vector<Item> GetFilteredItems(uint64_t filter) const {
    return FilterOrdering::GetFilteredItems(_items, filter);
  }
  std::vector<Item> GetSortedItems(Game::Order sortingType, uint64_t filter) const {
    return FilterOrdering::GetSortedItems(_items, sortingType, filter);
  }

  int32_t capacity = 0;
  std::vector<uint32_t> protectedItemIds;  // also of items that aren't held
  std::map<uint32_t, Game::FavouriteIcon> favouriteIcons;

 protected:
  // The items were read from stored bytes.
  void _AfterReading() {
    for (const Item& item : _items) {
      item->SetOwner(this);
      _itemsById.emplace(item->id(), item);
    }
  }

  std::vector<Item> _items;

 private:
  template <class Condition>
  void _RemoveIf(Condition condition) {
    std::erase_if(_items, [&](const Item& item) {
      if (!condition(*item)) return false;
      item->SetOwner({});
      _itemsById.erase(item->id());
      return true;
    });
  }

  std::unordered_map<uint32_t, Item> _itemsById;
};
