#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "data/game/GameEnums.h"

// The order that was chosen last; the sort keys of all cards and items follow it.
struct Ordering {
  static Game::Order& lastOrderType();
};

// Filters and sorts any list of cards or items.
class FilterOrdering {
 public:
  template <class T>
  static std::vector<std::shared_ptr<T>> GetFilteredItems(const std::vector<std::shared_ptr<T>>& items,
                                                          uint64_t filter) {
    filter = Normalized(filter);
    if (filter == ~uint64_t{0}) return items;
    std::vector<std::shared_ptr<T>> passed;
    passed.reserve(items.size());
    for (const auto& item : items)
      if (Passes(item->filterFlags(), filter)) passed.push_back(item);
    return passed;
  }

  template <class T>
  static std::vector<std::shared_ptr<T>> GetSortedItems(const std::vector<std::shared_ptr<T>>& items,
                                                        Game::Order order, uint64_t filter) {
    Ordering::lastOrderType() = order;
    std::vector<std::shared_ptr<T>> passed = GetFilteredItems(items, filter);
    std::vector<std::pair<int64_t, size_t>> places;
    places.reserve(passed.size());
    for (const auto& item : passed) places.emplace_back(item->orderFlag(), places.size());
    std::sort(places.begin(), places.end());
    std::vector<std::shared_ptr<T>> sorted;
    sorted.reserve(passed.size());
    for (const auto& [key, place] : places) sorted.push_back(std::move(passed[place]));
    return sorted;
  }

  // A group without any bit in the filter lets everything pass.
  static uint64_t Normalized(uint64_t filter);
  static bool Passes(uint64_t flags, uint64_t filter);
};
