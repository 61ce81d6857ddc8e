#include "engine/text/Localization.h"

#include <algorithm>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Log.h"

namespace engine {

namespace {

struct State {
  Localization::Table table;
  std::string language;
  size_t column = 0;

  void FindColumn() {
    auto found = std::find(table.languages.begin(), table.languages.end(), language);
    column = found == table.languages.end() ? 0 : static_cast<size_t>(found - table.languages.begin());
    if (found == table.languages.end() && !table.languages.empty() && !language.empty())
      Log::Warning("Language not found: " + language);
  }
};
Global<State> state;

}  // namespace

void Localization::SetTable(Table table) {
  state->table = std::move(table);
  state->FindColumn();
}

void Localization::SetLanguage(std::string name) {
  state->language = std::move(name);
  state->FindColumn();
}

const std::string& Localization::Language() {
  return state->language;
}

bool Localization::Has(const std::string& key) {
  return state->table.texts.contains(key);
}

bool Localization::LooksLikeKey(std::string_view text) {
  auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
  auto belongs = [&](char c) {
    return isCapital(c) || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
  };
  return text.find('_') != std::string_view::npos && isCapital(text[0]) && std::ranges::all_of(text, belongs);
}

std::string Localization::Get(const std::string& key) {
  auto found = state->table.texts.find(key);
  if (found == state->table.texts.end()) {
    if (LooksLikeKey(key) && !state->table.texts.empty()) Faults::Missing("text key", key);
    return key;
  }
  const std::vector<std::string>& texts = found->second;
  if (state->column < texts.size() && !texts[state->column].empty()) return texts[state->column];
  return texts.empty() ? std::string() : texts[0];
}

}  // namespace engine
