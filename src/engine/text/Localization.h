#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

// The texts of every language by key, and which language is shown.
class Localization {
 public:
  struct Table {
    std::vector<std::string> languages;
    std::unordered_map<std::string, std::vector<std::string>> texts;  // one for each language, in their order
  };

  // Replaces the whole table.
  static void SetTable(Table table);
  // By name. The first one, and a line in the log, where the table has no such language.
  static void SetLanguage(std::string name);
  static const std::string& Language();

  static bool Has(const std::string& key);
  // "UI_B01_5": one word that begins with a capital and has a "_".
  static bool LooksLikeKey(std::string_view text);
  // Where the language has no text: the first language's. What the table doesn't have gives itself, so that
  // plain texts pass; if it looks like a key, that is a fault.
  static std::string Get(const std::string& key);
};

}  // namespace engine
