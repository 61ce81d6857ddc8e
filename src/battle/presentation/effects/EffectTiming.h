#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Numbers for tuning effects, by key, from a text of lines like "PlayerAtkDelay = 120, 80;". It may have
// comments as code has them; what follows the first "**" isn't read.
struct EffectTiming {
  static void ReadConfigFile();
  static void Read(std::string_view text);
  static std::string LoadText(const std::string& path);  // "1" without one
  static std::string RemoveComment(std::string_view text);
  static void AddOverrideSetting(const std::string& label, std::vector<int32_t> val);

  static int32_t GetInt(const std::string& key, int32_t defaultVal);
  static float GetFloat(const std::string& key, float defaultVal);  // seconds, from milliseconds

  // The values of the key that has most of the numbers around it: "2Hit3_1", "2Hit3", "2Hit", "Hit3_1",
  // "Hit3", "Hit". Null without any.
  static const std::vector<int32_t>* _GetVal(const std::string& key, int prefixIndex = -1,
                                             int surffixIndex = -1, int suffixIndex2 = -1);
};
