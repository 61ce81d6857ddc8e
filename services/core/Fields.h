#pragma once

#include <utility>

#include "core/Text.h"

namespace services {

// Named texts in their order: a row of a table, the parameters of a request, a player's user record.
// Reading or writing a name that isn't among them throws.
class Fields {
 public:
  void Add(std::string name, std::string text) { _fields.emplace_back(std::move(name), std::move(text)); }
  bool Has(std::string_view name) const;

  const std::string& Text(std::string_view name) const { return _fields[_Index(name)].second; }
  int64_t Number(std::string_view name) const { return ToNumber(Text(name)); }
  std::vector<int64_t> Numbers(std::string_view name) const { return ToNumbers(Text(name)); }  // "1,2,3"
  double Decimal(std::string_view name) const;

  void Set(std::string_view name, Field value) { _fields[_Index(name)].second = std::move(value.text); }
  void Raise(std::string_view name, int64_t amount) { Set(name, Number(name) + amount); }

  size_t size() const { return _fields.size(); }
  auto begin() const { return _fields.begin(); }
  auto end() const { return _fields.end(); }
  bool operator==(const Fields&) const = default;

 private:
  size_t _Index(std::string_view name) const;

  std::vector<std::pair<std::string, std::string>> _fields;
};

}  // namespace services
