#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace GP {

// The configuration of the debug battle: lines of a key and its numbers. A key may have a wave in front, and
// behind it a character's index and "_" with a second index; the most exact one that is there counts.
// "1enemyHP0" is the first enemy of wave 1, "enemyHP" every enemy. Whatever is not found leaves `v` as it is.
struct GPTesting {
  static void ReadConfigFile();
  static void ReadConfig(std::string_view text);
  static std::map<std::string, std::vector<int32_t>>& data();

  // The first number.
  static bool GetVal(const std::string& key, int32_t& v) { return GetVal(key, -1, -1, v); }
  static bool GetVal(const std::string& key, int32_t index, int32_t& v) { return GetVal(key, -1, index, v); }
  static bool GetVal(const std::string& key, int32_t wave, int32_t index, int32_t& v);
  // All of them.
  static bool GetVal(const std::string& key, int32_t index, std::vector<int32_t>& v, int32_t index2) {
    return GetVal(key, -1, index, v, index2);
  }
  static bool GetVal(const std::string& key, int32_t wave, int32_t index, std::vector<int32_t>& v,
                     int32_t index2);
};

}  // namespace GP
