#pragma once

#include <filesystem>
#include <map>
#include <mutex>

#include "core/Fields.h"

namespace services {

// Named texts that decide how the server behaves, from the lines "name = value" of each feature's
// settings.txt. The command line, and the process that started the server, may change them. A name that no
// file has is an error. Any thread may use them.
class Settings {
 public:
  void Read(const std::filesystem::path& folder);  // all files of that name below it
  void Change(const std::string& line);
  void Set(const std::string& name, std::string value);

  // "@SERVER" in settings and tables stands for the address of this server; `Expand` replaces such marks.
  void DefineMark(const std::string& mark, std::string value);
  std::string Expand(std::string text) const;

  std::string Text(const std::string& name) const;
  int64_t Number(const std::string& name) const { return ToNumber(Text(name)); }
  // The settings whose names begin with `prefix`, without it.
  Fields Group(const std::string& prefix) const;

 private:
  mutable std::recursive_mutex _mutex;
  std::map<std::string, std::string> _values;
  std::map<std::string, std::string> _marks;
};

// The two sides of "name = value"; throws for another line.
std::pair<std::string, std::string> ReadAssignment(const std::string& line);

}  // namespace services
