#pragma once

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/objects/Singleton.h"

// The base of registries of master records: `class ItemInfoController : public InfoController<
// ItemInfoController, ItemInfo>`. Records have an `id()` and an `orderFlag()`.
template <class T1, class T2>
class InfoController : public Singleton<T1> {
 public:
  virtual ~InfoController() = default;

  // Throws std::invalid_argument for an id that is there.
  virtual void AddInfo(std::shared_ptr<T2> info) {
    if (!_infos.emplace(info->id(), info).second)
      throw std::invalid_argument("a second record with the id " + std::to_string(info->id()));
    _infoSortedList.push_back(std::move(info));
  }
  void SortInfos() {
    std::sort(_infoSortedList.begin(), _infoSortedList.end(),
              [](const auto& a, const auto& b) { return a->orderFlag() < b->orderFlag(); });
  }
  std::shared_ptr<T2> GetInfo(int32_t id) const {  // null without one
    auto found = _infos.find(id);
    return found == _infos.end() ? nullptr : found->second;
  }
  std::vector<std::shared_ptr<T2>>& GetInfoList() { return _infoSortedList; }

 private:
  std::unordered_map<int32_t, std::shared_ptr<T2>> _infos;
  std::vector<std::shared_ptr<T2>> _infoSortedList;
};
