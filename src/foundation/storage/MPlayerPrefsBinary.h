#pragma once

#include "foundation/objects/Singleton.h"
#include "foundation/storage/PrefsTable.h"

namespace CV {

// The same kind of store as `MPlayerPrefs` in a binary file of its own, of at most 51,200 bytes. A value of
// another type reads as missing.
class MPlayerPrefsBinary : public Singleton<MPlayerPrefsBinary> {
 public:
  void Init();  // reads the file

  bool HasKey(std::string_view key) const { return _table.Find(key) != nullptr; }

  void SetString(std::string_view key, std::string_view value) { _table.Set(key, std::string(value)); }
  void SetInt(std::string_view key, int32_t value) { _table.Set(key, value); }
  void SetBool(std::string_view key, bool value) { _table.Set(key, value); }
  void SetFloat(std::string_view key, float value) { _table.Set(key, value); }
  void SetLong(std::string_view key, int64_t value) { _table.Set(key, value); }
  void SetByteArray(std::string_view key, std::string_view value) {
    _table.Set(key, ByteArray{std::string(value)});
  }

  std::string GetString(std::string_view key, std::string defaultValue = {}) const {
    return _Get(key, std::move(defaultValue));
  }
  int32_t GetInt(std::string_view key, int32_t defaultValue = 0) const { return _Get(key, defaultValue); }
  bool GetBool(std::string_view key, bool defaultValue = false) const { return _Get(key, defaultValue); }
  float GetFloat(std::string_view key, float defaultValue = 0) const { return _Get(key, defaultValue); }
  int64_t GetLong(std::string_view key, int64_t defaultValue = 0) const { return _Get(key, defaultValue); }
  std::string GetByteArray(std::string_view key) const { return _Get(key, ByteArray()).bytes; }

  void DeleteKey(std::string_view key) { _table.Remove(key); }
  void DeleteAll() { _table.clear(); }
  void ResetAll() { DeleteAll(); }

  bool Save() const;  // false, and the old file stays, for a table that is too large

 private:
  template <class T>
  T _Get(std::string_view key, T defaultValue) const {
    const PrefsTable::Value* value = _table.Find(key);
    const T* found = value ? std::get_if<T>(value) : nullptr;
    return found ? *found : defaultValue;
  }

  PrefsTable _table;
};

}  // namespace CV
