#include "core/Settings.h"

#include <cstdlib>
#include <fstream>
#include <stdexcept>

#include "core/Tables.h"

namespace services {
namespace {

std::string Trimmed(const std::string& text) {
  const auto first = text.find_first_not_of(" \t\r");
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

}  // namespace

void Settings::Read(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw std::runtime_error(path + " can't be read");
  for (std::string line; std::getline(file, line);) Set(line);
}

void Settings::Set(const std::string& line) {
  const std::string text = Trimmed(line);
  if (text.empty() || text[0] == '#') return;
  const auto sign = text.find('=');
  if (sign == std::string::npos) throw std::runtime_error("\"" + text + "\" is no line \"name = value\"");
  Set(Trimmed(text.substr(0, sign)), Trimmed(text.substr(sign + 1)));
}

void Settings::Set(const std::string& name, std::string value) {
  const std::lock_guard lock(_mutex);
  _values[name] = Replace(std::move(value), "@SERVER", _values["server"]);
}

std::string Settings::Text(const std::string& name) const {
  const std::lock_guard lock(_mutex);
  const auto found = _values.find(name);
  return found == _values.end() ? "" : found->second;
}

int Settings::Number(const std::string& name) const {
  return std::atoi(Text(name).c_str());
}

std::map<std::string, std::string> Settings::Group(const std::string& prefix) const {
  const std::lock_guard lock(_mutex);
  std::map<std::string, std::string> group;
  for (auto entry = _values.lower_bound(prefix); entry != _values.end() && entry->first.starts_with(prefix);
       ++entry) {
    group[entry->first.substr(prefix.size())] = entry->second;
  }
  return group;
}

}  // namespace services
