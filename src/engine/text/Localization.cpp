#include "engine/text/Localization.h"

#include <algorithm>

#include "engine/objects/Global.h"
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

std::string Localization::Get(const std::string& key) {
  auto found = state->table.texts.find(key);
  if (found == state->table.texts.end()) return key;
  const std::vector<std::string>& texts = found->second;
  if (state->column < texts.size() && !texts[state->column].empty()) return texts[state->column];
  return texts.empty() ? std::string() : texts[0];
}

}  // namespace engine
