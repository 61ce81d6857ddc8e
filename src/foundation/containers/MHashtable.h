/*
 * Finds entries by the hash of their key while keeping them in a plain list in the order of
 * adding. _entries and _hashes run in parallel, and _places leads from a hash to an index in both.
 * Up to eight entries are searched one by one and _places stays empty; beyond that it is filled
 * and kept at most half full. Whatever shifts the indices has to call _Rebuild.
 */
#pragma once

#include <bit>
#include <initializer_list>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/objects/Value.h"

namespace CV {

// A map with keys of any type, `CV::MHashtable<>` also with values of any type. Reading a missing key gives
// the empty value. It is walked in the order in which the keys were added.
template <class T = engine::Value>
class MHashtable {
 public:
  struct Entry {
    engine::Value key;
    T value;
  };

  MHashtable() = default;
  explicit MHashtable(int capacity) { _entries.reserve(static_cast<size_t>(capacity)); }
  MHashtable(std::initializer_list<Entry> entries) {
    // A repeated key keeps its first position and takes the last value.
    for (const Entry& entry : entries) Item(entry.key, entry.value);
  }

  // The result refers into the entries, so it holds until the next adding or removing.
  const T& Item(const engine::Value& key) const {
    static const T empty{};
    size_t at = _Find(key, key.Hash());
    return at == _entries.size() ? empty : _entries[at].value;
  }
  void Item(const engine::Value& key, T value) {
    // For a missing key this is _entries.size(), the very index that the new entry gets below.
    size_t hash = key.Hash(), at = _Find(key, hash);
    if (at < _entries.size()) {
      _entries[at].value = std::move(value);
      return;
    }
    _entries.push_back({key, std::move(value)});
    _hashes.push_back(hash);
    // The ninth entry gives 18 > 0 and builds 64 places. They last up to 32 entries; the 33rd
    // gives 66 > 64 and leads to 256.
    if (_entries.size() * 2 > _places.size())
      _Rebuild();
    else
      _Place(at);
  }

  bool ContainsKey(const engine::Value& key) const { return _Find(key, key.Hash()) < _entries.size(); }
  bool Remove(const engine::Value& key) {
    size_t at = _Find(key, key.Hash());
    if (at == _entries.size()) return false;
    _entries.erase(_entries.begin() + static_cast<ptrdiff_t>(at));
    _hashes.erase(_hashes.begin() + static_cast<ptrdiff_t>(at));
    // The entries behind the erased one have moved up by one, so their places would point to the
    // wrong index.
    _Rebuild();
    return true;
  }
  void Clear() { *this = MHashtable(); }
  int Count() const { return static_cast<int>(_entries.size()); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

  std::unordered_map<engine::Value, T> Clone() const {
    std::unordered_map<engine::Value, T> copy;
    for (const Entry& entry : _entries) copy.emplace(entry.key, entry.value);
    return copy;
  }
  // The value of the first key that is a text and contains this one.
  T FindObjectWithKeyContains(std::string_view key) const {
    for (const Entry& entry : _entries)
      if (const std::string* text = entry.key.template Get<std::string>();
          text && text->find(key) != std::string::npos)
        return entry.value;
    return {};
  }
  std::vector<T> ToArray() const {
    std::vector<T> values;
    values.reserve(_entries.size());
    for (const Entry& entry : _entries) values.push_back(entry.value);
    return values;
  }

 private:
  // Few entries are compared one by one.
  static constexpr size_t Few = 8;

  size_t _Find(const engine::Value& key, size_t hash) const {
    if (_places.empty()) {
      for (size_t i = 0; i < _entries.size(); ++i)
        if (_hashes[i] == hash && _entries[i].key == key) return i;
      return _entries.size();
    }
    for (size_t place = _Start(hash);; place = (place + 1) & (_places.size() - 1)) {
      // A free place ends the search. There is one because the table is at most half full.
      if (!_places[place]) return _entries.size();
      size_t i = _places[place] - 1;
      if (_hashes[i] == hash && _entries[i].key == key) return i;
    }
  }
  size_t _Start(size_t hash) const {
    // Takes the top bits of the product: with 64 places the shift is 58, which leaves 0 to 63.
    // This and the wrapping mask need a power of two.
    return (hash * 0x9E3779B97F4A7C15u) >> (64 - std::countr_zero(_places.size()));
  }
  void _Place(size_t entry) {
    size_t place = _Start(_hashes[entry]);
    while (_places[place]) place = (place + 1) & (_places.size() - 1);
    _places[place] = static_cast<uint32_t>(entry + 1);
  }
  void _Rebuild() {
    _places.clear();
    if (_entries.size() <= Few) return;
    _places.resize(std::bit_ceil(_entries.size() * 4));
    for (size_t i = 0; i < _entries.size(); ++i) _Place(i);
  }

  std::vector<Entry> _entries;
  std::vector<size_t> _hashes;
  std::vector<uint32_t> _places;  // open addressing: 0 is free, else the entry's index + 1
};

}  // namespace CV
