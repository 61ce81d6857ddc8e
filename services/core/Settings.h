#pragma once

#include <map>
#include <mutex>
#include <string>

namespace services {

// Named texts that decide how the server behaves: lines "name = value" of a file, of the command line and,
// while the server runs, of the process that started it. "@SERVER" in a value stands for the setting
// "server".
class Settings {
 public:
  void Read(const std::string& path);
  void Set(const std::string& line);
  void Set(const std::string& name, std::string value);

  std::string Text(const std::string& name) const;
  int Number(const std::string& name) const;  // 0 when absent
  // The settings whose names begin with `prefix`, without it.
  std::map<std::string, std::string> Group(const std::string& prefix) const;

 private:
  mutable std::mutex _mutex;
  std::map<std::string, std::string> _values;
};

}  // namespace services
