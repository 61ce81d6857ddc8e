#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/ClassInfo.h"

namespace engine {

// Reads a JSON text into a described value by member names. Members that the record doesn't know are passed
// over, missing ones and null keep their defaults: use std::optional where absent differs from empty. False,
// with what is wrong in `error`, for broken JSON and for a member of another type.
bool ReadJson(std::string_view text, const Type& type, void* value, std::string* error);

// The same; the record stays unchanged where it fails.
template <class T>
bool ReadJson(std::string_view text, T* record, std::string* error = nullptr) {
  T fresh;
  if (!ReadJson(text, TypeOf<T>(), &fresh, error)) return false;
  *record = std::move(fresh);
  return true;
}

// One object of text members, in the given order.
std::string WriteJson(const std::vector<std::pair<std::string, std::string>>& members);

// The items of a list, each as a JSON text, so that a bad one can be passed over. None for anything else.
std::optional<std::vector<std::string>> SplitJsonList(std::string_view text);
// A text as a JSON value.
std::string QuoteJson(std::string_view text);

}  // namespace engine
