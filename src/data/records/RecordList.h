#pragma once

#include <algorithm>
#include <memory>

#include "data/records/Record.h"
#include "server/TextList.h"

// What a reply's list does to what the game holds. Each list says on purpose whether an absent or empty one
// keeps, clears or replaces; these are the common steps.

// Runs one step of applying a reply. What can't be read is reported, and the other steps go on; false then.
template <class Step>
bool Attempt(const std::string& what, Step step) {
  try {
    step();
    return true;
  } catch (const std::exception& error) {
    engine::Log::Error("bad " + what + ": " + error.what());
    return false;
  }
}

// Calls `apply` with each record that isn't empty, in a step of its own. False if any couldn't be read.
template <class Apply>
bool EachRecord(const std::vector<std::string>& records, std::string_view list, Apply apply) {
  bool all = true;
  for (size_t i = 0; i < records.size(); ++i) {
    if (records[i].empty()) continue;
    try {
      apply(std::string_view(records[i]));
    } catch (const std::exception& error) {
      all = false;
      engine::Log::Error("bad record " + std::to_string(i) + " of " + std::string(list) + ": " +
                         error.what());
    }
  }
  return all;
}
template <class Apply>
bool EachRecord(const Server::Json::TextList& records, std::string_view list, Apply apply) {
  return !records || EachRecord(*records, list, std::move(apply));
}

// One object for each record.
template <class T>
std::vector<std::shared_ptr<T>> ReadRecords(const Server::Json::TextList& records, std::string_view list) {
  std::vector<std::shared_ptr<T>> read;
  if (records) read.reserve(records->size());
  EachRecord(records, list, [&](std::string_view json) {
    if (std::shared_ptr<T> record = T::FromJson(json)) read.push_back(std::move(record));
  });
  return read;
}

// The record of a known id changes what is held under it, in its place; others are added. What no record
// names goes, unless `keepOthers` is set or a record couldn't be read. The first field is the id.
template <class T>
void MergeRecords(std::vector<std::shared_ptr<T>>* held, const std::vector<std::string>& records,
                  std::string_view list, bool keepOthers,
                  void (std::type_identity_t<T>::*update)(std::string_view)) {
  std::vector<const T*> named;
  bool all = EachRecord(records, list, [&](std::string_view json) {
    decltype(T::id) id{};
    Record{json}(id);
    auto known = std::find_if(held->begin(), held->end(), [&](const auto& item) { return item->id == id; });
    if (known == held->end()) {
      held->push_back(T::FromJson(json));
      named.push_back(held->back().get());
    } else {
      named.push_back(known->get());
      ((**known).*update)(json);
    }
  });
  if (all && !keepOthers)
    std::erase_if(*held, [&](const auto& item) {
      return std::find(named.begin(), named.end(), item.get()) == named.end();
    });
}
