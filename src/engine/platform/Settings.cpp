/*
 * Looks up named texts that can be changed from outside the code. Constructing a `Setting` enters
 * it in a table by name; `ReadArgument` and `ReadFile` accept a name if that table has it, and put
 * its value into one of two maps. `Get` goes through the sources anew at each call, so a value
 * that was read or set later shows at the next `Get`.
 */
#include "engine/platform/Settings.h"

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <map>
#include <sstream>
#include <vector>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/platform/Storage.h"

namespace engine {

namespace {

// The settings exist from the program's start to its end; only their values belong to a run.
std::map<std::string_view, const Setting*>& Known() {
  // Made at the first use, so that constants of other source files can enter themselves in
  // whatever order they are initialized. It isn't deleted, so it outlasts them.
  static auto* known = new std::map<std::string_view, const Setting*>;
  return *known;
}

struct Values {
  std::map<std::string, std::string, std::less<>> given, fromFile;
};
Global<Values> values;

std::string VariableOf(std::string name) {
  // `toupper` is undefined for negative values, hence the cast to unsigned.
  for (char& c : name) c = c == '-' ? '_' : static_cast<char>(std::toupper(static_cast<unsigned char>(c)));
  return "ORLUNDE_" + name;
}

std::string_view Trim(std::string_view text) {
  constexpr const char* Blanks = " \t\r";
  size_t first = text.find_first_not_of(Blanks);
  if (first == std::string_view::npos) return {};
  // For " ab " the first is 1 and the last 2, so 2 - 1 + 1 = 2 characters remain.
  return text.substr(first, text.find_last_not_of(Blanks) - first + 1);
}

}  // namespace

Setting::Setting(const char* name, const char* standard, const char* about)
    : _name(name), _standard(standard), _about(about) {
  // The key is a view of the name's own characters, so they must live as long as the table, as a
  // literal does.
  Known()[_name] = this;
}

std::string Setting::Get() const {
  if (auto given = values->given.find(_name); given != values->given.end()) return given->second;
  // A variable that is set but empty counts too, and hides the file's value.
  if (const char* variable = std::getenv(VariableOf(_name).c_str())) return variable;
  if (auto read = values->fromFile.find(_name); read != values->fromFile.end()) return read->second;
  return _standard;
}

void Setting::Set(std::string_view value) const {
  values->given[_name] = value;
}

bool Setting::ReadArgument(std::string_view argument) {
  size_t equals = argument.find('=');
  if (!argument.starts_with("--") || equals == std::string_view::npos) return false;
  // The dashes hold no "=", so `equals` is at least 2 here. The first "=" divides: "--a=b=c" gives
  // "a" the value "b=c".
  auto known = Known().find(argument.substr(2, equals - 2));
  if (known == Known().end()) return false;
  known->second->Set(argument.substr(equals + 1));
  return true;
}

bool Setting::ReadFile(const std::string& path) {
  auto content = Storage::Read(path);
  if (!content) return false;
  std::istringstream lines(*content);
  int number = 0;
  for (std::string read; std::getline(lines, read);) {
    ++number;
    std::string_view line = Trim(read);
    if (line.empty() || line[0] == '#') continue;
    size_t equals = line.find('=');
    // Without a "=" this takes the whole line, and the test below turns it down.
    std::string_view name = Trim(line.substr(0, equals));
    if (equals == std::string_view::npos || !Known().contains(name))
      Log::Warning(path + ":" + std::to_string(number) + ": no such setting");
    else
      values->fromFile[std::string(name)] = Trim(line.substr(equals + 1));
  }
  return true;
}

std::string Setting::Describe() {
  std::string text;
  for (const auto& [name, setting] : Known()) {
    text.append("--").append(name).append("=").append(setting->_standard).append("\n      ");
    text.append(setting->_about).append("\n");
  }
  return text;
}

}  // namespace engine
