/*
 * Turns the server's entries into a table of names and values, and answers from it which names are
 * set and which ids a value lists. Each setup replaces the whole table. The id lists are parsed
 * from it on demand and kept until the next setup, so a returned list mustn't be held across one.
 */
#include "app/SystemControl.h"

#include <stdexcept>

#include "app/ApplicationControl.h"
#include "engine/platform/Log.h"
#include "foundation/text/MParser.h"
#include "foundation/text/Separator.h"
#include "foundation/text/Utils.h"

void SystemControl::SetupDefineSymbolTable(const std::vector<std::string>& abTests) {
  // The lists derive from the symbols and would be stale without this.
  _ids.clear();
  _definedSymbols.clear();
  for (const std::string& entry : abTests) {
    std::vector<std::string> fields = MParser::ToStringArray(entry, Common::Separator::First);
    if (fields.size() < 2) continue;
    if (fields.size() > 2 && !fields[2].empty() &&
        Common::Utils::VersionCompareTo(fields[2], ApplicationControl::GetInstance()->Version()) != 0)
      continue;
    engine::Log::Info("Add Define Symbol: " + entry);
    // Of two entries with one name, the later wins.
    _definedSymbols[fields[0]] = fields[1];
  }
}

std::string SystemControl::GetDefinedValue(const std::string& name) const {
  auto found = _definedSymbols.find(name);
  return found == _definedSymbols.end() ? "" : found->second;
}

const std::vector<int32_t>& SystemControl::_GetIds(const std::string& name) {
  auto [found, isNew] = _ids.try_emplace(name);
  // An undefined name, or a list that can't be parsed, leaves the new entry empty and isn't tried
  // again before the next setup.
  if (isNew && IsDefined(name)) {
    try {
      found->second = MParser::ToIntArray(GetDefinedValue(name), ',');
    } catch (const std::invalid_argument& error) {
      engine::Log::Error(name + ": " + error.what());
    }
  }
  return found->second;
}
