#pragma once

#include <concepts>
#include <span>
#include <string>
#include <string_view>

#include "data/game/GameEnums.h"
#include "engine/text/Localization.h"
#include "foundation/containers/MHashtable.h"
#include "foundation/numbers/Long.h"
#include "foundation/numbers/NumberText.h"

namespace CV {
class MCSVFile;
}

namespace Common {

// The texts that the game shows, by key, from the table "Localization". A key without a text gives itself.
class Locale {
 public:
  // Loads the table. Without one, the old texts stay.
  static void Setup(const std::string& language);
  // The table alone, in place of what the dictionary held. False where the game has none.
  static bool LoadTranslationTable(engine::Localization::Table* dictionary);
  // Adds the rows of a table, whose first one names the languages.
  static void FillTranslationTableToDict(const CV::MCSVFile& table, engine::Localization::Table* dictionary);

  static std::string Get(const std::string& key);
  // Then puts each value in place of its placeholder: Get("TIME_DD", "@DD", 3). Later pairs also change what
  // earlier ones put in; without its last value it gives the key.
  template <class... Args>
    requires(sizeof...(Args) > 0)
  static std::string Get(const std::string& key, const Args&... args) {
    return _Fill(key, std::initializer_list<std::string>{_TextOf(args)...});
  }
  static std::string Get(const std::string& key, const CV::MHashtable<std::string>& map);
  // Puts a value in place of its placeholder, wherever the text has it.
  static void ReplaceAll(std::string* text, std::string_view placeholder, std::string_view value);

  // "a, b and c".
  static std::string AndJoin(std::span<const std::string> tokens) { return _Join(tokens, "JOIN_AND"); }
  static std::string OrJoin(std::span<const std::string> tokens) { return _Join(tokens, "JOIN_OR"); }

  static std::string GetWord(Game::Element element);
  static std::string GetWord(Game::PvpClass pvpClass);
  static std::string GetWord(int32_t number);  // up to 99

  static bool IsEndPunctuationMark(char32_t ch);

 private:
  template <class T>
  static std::string _TextOf(const T& value) {
    if constexpr (std::convertible_to<const T&, std::string_view>)
      return std::string(std::string_view(value));
    else if constexpr (std::same_as<T, Long>)
      return value.ToString();
    else if constexpr (std::floating_point<T>)
      return FloatText(static_cast<float>(value));
    else
      return std::to_string(value);
  }
  static std::string _Fill(const std::string& key, std::span<const std::string> pairs);
  static std::string _Join(std::span<const std::string> tokens, const char* lastJoin);
};

}  // namespace Common
