#pragma once

#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/objects/Singleton.h"

namespace CV {

// Small settings that stay over restarts, each behind a check value: one that was edited outside the game is
// dropped. Changes reach the disk with `Save`. Keys hold no ",".
class PlayerPrefsWrapper : public Singleton<PlayerPrefsWrapper> {
 public:
  void Init() { Load(); }

  static bool HasKey(const std::string& key);
  static std::string GetString(const std::string& key, const std::string& defaultValue = "");
  // These throw std::invalid_argument for a stored text that is no number.
  static int32_t GetInt(const std::string& key, int32_t defaultValue = 0);
  static float GetFloat(const std::string& key, float defaultValue = 0);
  static void SetString(const std::string& key, const std::string& value);
  static void SetInt(const std::string& key, int32_t value);
  static void SetFloat(const std::string& key, float value);
  static void DeleteKey(const std::string& key);
  static void DeleteAll();

  static void Save();
  static void Load();   // keeps unsaved changes instead
  static void Reset();  // forgets everything, and leaves what is stored

 private:
  std::unordered_map<std::string, std::string> _dataCaches;
  std::vector<std::string> _keys;          // in the order in which they were added
  std::vector<std::string> _keysToRemove;  // with the next `Save`
  bool _dataUpdated = false;
};

}  // namespace CV
