/*
 * Reads assignments from files into one map, which later changes may overwrite but not extend.
 * Marks are replaced when a value is stored, so they have to be defined before `Read` or `Set`; a
 * later mark leaves stored values alone. Public methods lock and also call each other, which is
 * why the mutex is recursive.
 */
#include "core/Settings.h"

#include <fstream>
#include <stdexcept>

namespace services {
namespace {

std::string Trimmed(const std::string& text) {
  const auto first = text.find_first_not_of(" \t\r");
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

// Only the first '=' divides, so a value may hold more of them: "a = b=c" gives "a" and "b=c".
std::pair<std::string, std::string> ReadAssignment(const std::string& line) {
  const auto sign = line.find('=');
  if (sign == std::string::npos) throw std::runtime_error("\"" + line + "\" is no line \"name = value\"");
  return {Trimmed(line.substr(0, sign)), Trimmed(line.substr(sign + 1))};
}

void Settings::Read(const std::filesystem::path& folder) {
  const std::lock_guard lock(_mutex);
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().filename() != "settings.txt") continue;
    std::ifstream file(entry.path());
    for (std::string line; std::getline(file, line);) {
      if (Trimmed(line).empty() || Trimmed(line)[0] == '#') continue;
      const auto [name, value] = ReadAssignment(line);
      // Folders are walked in no fixed order, so no file could reliably win over another; a name
      // that stands twice is an error instead. Reading the same folder again fails for the same
      // reason.
      if (!_values.emplace(name, Expand(value)).second) {
        throw std::runtime_error(entry.path().string() + ": the setting \"" + name + "\" stands twice");
      }
    }
  }
}

void Settings::Change(const std::string& line) {
  const auto [name, value] = ReadAssignment(line);
  Set(name, value);
}

void Settings::Set(const std::string& name, std::string value) {
  const std::lock_guard lock(_mutex);
  // Called only for its throw: the assignment below would otherwise create a setting that no file
  // has.
  Text(name);
  _values[name] = Expand(std::move(value));
}

void Settings::DefineMark(const std::string& mark, std::string value) {
  const std::lock_guard lock(_mutex);
  _marks[mark] = std::move(value);
}

std::string Settings::Expand(std::string text) const {
  const std::lock_guard lock(_mutex);
  // Marks are replaced in the order of their names, so one that begins with another whole mark
  // would be broken up by the shorter one.
  for (const auto& [mark, value] : _marks) text = Replace(std::move(text), mark, value);
  return text;
}

std::string Settings::Text(const std::string& name) const {
  const std::lock_guard lock(_mutex);
  const auto found = _values.find(name);
  if (found == _values.end()) throw std::runtime_error("no setting \"" + name + "\"");
  return found->second;
}

Fields Settings::Group(const std::string& prefix) const {
  const std::lock_guard lock(_mutex);
  Fields group;
  // The map is sorted, so names with the same prefix stand together and the loop may stop at the
  // first other one. For "user." a setting "user.coin" comes out as "coin".
  for (auto entry = _values.lower_bound(prefix); entry != _values.end() && entry->first.starts_with(prefix);
       ++entry) {
    group.Add(entry->first.substr(prefix.size()), entry->second);
  }
  return group;
}

}  // namespace services
