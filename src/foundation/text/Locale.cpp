/*
 * Loads the table of texts into the engine's localization and builds the shown texts from it.
 * `Setup` fills a fresh dictionary and hands it over whole; the reloader calls it again when
 * bundles are updated. `_Fill`, `_Join` and `GetWord` all look their texts up through the plain
 * `Get`.
 */
#include "foundation/text/Locale.h"

#include "app/resource/ResourceManager.h"
#include "engine/resources/TextAsset.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/formats/MCSVFile.h"
#include "foundation/system/Debug.h"

namespace Common {

namespace {

constexpr const char* TableName = "Localization";

// New bundles may bring a new table.
struct Reloader final : engine::Owner, CV::IMNotificationObserver {
  Reloader() {
    CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                                 CV::MNotificationIndex::AssetBundle_Updated);
  }
  void HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) override {
    // The language is fixed here, not taken over from an earlier `Setup`.
    Locale::Setup("JA");
  }
};
engine::Global<Reloader> reloader;

}  // namespace

void Locale::Setup(const std::string& language) {
  *reloader;
  engine::Localization::Table dictionary;
  // The dictionary is still local, so leaving here keeps the language in use as well as the texts.
  if (!LoadTranslationTable(&dictionary)) return;
  Debug::Log("Load Localization : Language = " + language);
  engine::Localization::SetLanguage(language);
  engine::Localization::SetTable(std::move(dictionary));
}

bool Locale::LoadTranslationTable(engine::Localization::Table* dictionary) {
  *dictionary = {};
  auto asset = CV::ResourceManager::GetInstance()->Load<engine::TextAsset>(TableName, true);
  if (!asset) return false;
  if (auto table = CV::MCSVFile::LoadEncryptedStream(asset->text, TableName))
    FillTranslationTableToDict(*table, dictionary);
  return true;
}

void Locale::FillTranslationTableToDict(const CV::MCSVFile& table, engine::Localization::Table* dictionary) {
  // Column 0 holds the keys, so a table needs a second column to have a language at all.
  if (table.NumColOfRow(0) < 2) return;
  dictionary->languages.clear();
  for (int32_t column = 1; column < table.NumColOfRow(0); ++column)
    dictionary->languages.push_back(table.GetString(0, column));
  // Starts at the row of names, so its first cell becomes a key too, with the language names as
  // its texts.
  for (int32_t row = 0; row < table.NumRow(); ++row) {
    std::vector<std::string> texts;
    // Keeps texts and languages in step: for a first row "KEY,JA,EN", `texts[1]` comes from column
    // 2 and belongs to EN.
    for (size_t i = 0; i < dictionary->languages.size(); ++i)
      texts.push_back(table.GetString(row, static_cast<int32_t>(i) + 1));
    std::string key = table.GetString(row, 0);
    // The last row with a key wins; false means that the key was there already.
    if (!dictionary->texts.insert_or_assign(key, std::move(texts)).second)
      Debug::Log(" Duplicate Key: " + key);
  }
}

std::string Locale::Get(const std::string& key) {
  return key.empty() ? "" : engine::Localization::Get(key);
}

std::string Locale::Get(const std::string& key, const CV::MHashtable<std::string>& map) {
  // Flattened to placeholder, value, placeholder, value, as `_Fill` expects.
  std::vector<std::string> pairs;
  for (const auto& [placeholder, value] : map) {
    pairs.push_back(placeholder.Or<std::string>(""));
    pairs.push_back(value);
  }
  return _Fill(key, pairs);
}

void Locale::ReplaceAll(std::string* text, std::string_view placeholder, std::string_view value) {
  // An empty placeholder is found at every position, and the loop would not end.
  if (placeholder.empty()) return;
  // Going on behind the inserted value ends the loop even where the value contains the
  // placeholder, as in "a" to "aa".
  for (size_t at = 0; (at = text->find(placeholder, at)) != std::string::npos; at += value.size())
    text->replace(at, placeholder.size(), value);
}

std::string Locale::_Fill(const std::string& key, std::span<const std::string> pairs) {
  if (pairs.size() % 2 != 0) return key;
  std::string text = Get(key);
  for (size_t i = 0; i < pairs.size(); i += 2) ReplaceAll(&text, pairs[i], pairs[i + 1]);
  return text;
}

std::string Locale::_Join(std::span<const std::string> tokens, const char* lastJoin) {
  std::string text;
  for (size_t i = 0; i < tokens.size(); ++i) {
    // Three tokens get the comma text, then `lastJoin`; two get `lastJoin` only, and one gets
    // neither.
    if (i > 0) text += Get(i + 1 < tokens.size() ? "JOIN_COMMA" : lastJoin);
    text += tokens[i];
  }
  return text;
}

std::string Locale::GetWord(Game::Element element) {
  // The table's keys depend on the enum's numbers, so renumbering its members would change the
  // words.
  return Get("ELEMENT_" + std::to_string(static_cast<int32_t>(element)));
}

std::string Locale::GetWord(Game::PvpClass pvpClass) {
  // Counts down: the member with value 1 gives "7".
  return std::to_string(8 - static_cast<int32_t>(pvpClass));
}

std::string Locale::GetWord(int32_t number) {
  auto word = [](int32_t digit) { return Get("NUM_" + std::to_string(digit)); };
  if (number <= 10) return word(number);
  if (number > 99) return "Unknown";
  int32_t tens = number / 10, units = number % 10;
  // Builds larger numbers from the words for 1 to 10: 42 is 4, 10, 2; 20 is 2, 10; and 15 is 10,
  // 5, without a leading 1.
  return (tens > 1 ? word(tens) : "") + word(10) + (units > 0 ? word(units) : "");
}

bool Locale::IsEndPunctuationMark(char32_t ch) {
  return std::u32string_view(U"。》」！，？…").find(ch) != std::u32string_view::npos;
}

}  // namespace Common
