/*
 * Looks up texts by key in one shared table, in the column of the chosen language. Setting the
 * table and setting the language both search for the column again, so they may come in either
 * order.
 */
#include "engine/text/Localization.h"

#include <algorithm>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Log.h"

namespace engine {

namespace {

struct LocalizationState {
  Localization::Table table;
  std::string language;
  size_t column = 0;

  void FindColumn() {
    auto found = std::find(table.languages.begin(), table.languages.end(), language);
    column = found == table.languages.end() ? 0 : static_cast<size_t>(found - table.languages.begin());
    // Quiet while either the table or the language is still unset, since the other may follow.
    if (found == table.languages.end() && !table.languages.empty() && !language.empty())
      Log::Warning("Language not found: " + language);
  }
};
Global<LocalizationState> localizationState;

}  // namespace

void Localization::SetTable(Table table) {
  localizationState->table = std::move(table);
  localizationState->FindColumn();
}

void Localization::SetLanguage(std::string name) {
  localizationState->language = std::move(name);
  localizationState->FindColumn();
}

const std::string& Localization::Language() {
  return localizationState->language;
}

bool Localization::Has(const std::string& key) {
  return localizationState->table.texts.contains(key);
}

bool Localization::LooksLikeKey(std::string_view text) {
  auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
  auto belongs = [&](char c) {
    return isCapital(c) || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  };
  // The search for "_" comes first and fails on an empty text, so there is a first character to
  // look at.
  return text.find('_') != std::string_view::npos && isCapital(text[0]) && std::ranges::all_of(text, belongs);
}

std::string Localization::Get(const std::string& key) {
  auto found = localizationState->table.texts.find(key);
  if (found == localizationState->table.texts.end()) {
    // No fault before a table with texts is set, when every key would be missing.
    if (LooksLikeKey(key) && !localizationState->table.texts.empty()) Faults::Missing("text key", key);
    return key;
  }
  const std::vector<std::string>& texts = found->second;
  // A row may be shorter than the list of languages: with two texts, column 2 falls back to the
  // first, as an empty text does.
  if (localizationState->column < texts.size() && !texts[localizationState->column].empty())
    return texts[localizationState->column];
  return texts.empty() ? std::string() : texts[0];
}

}  // namespace engine
