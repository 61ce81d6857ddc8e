#pragma once

#include <string>
#include <string_view>

namespace engine {

// A named text that the machine or the start of the program may change: an address, a key, a folder. It
// stands as a constant beside the code that uses it:
//
//   const engine::Setting chatAddress("chat-address", "http://127.0.0.1:8082", "the guild chat service");
//
// The command line ("--chat-address=…") wins over the environment (ORLUNDE_CHAT_ADDRESS), that over a
// settings file (a line "chat-address = …"), and that over the default.
class Setting {
 public:
  Setting(const char* name, const char* standard, const char* about);
  Setting(const Setting&) = delete;

  std::string Get() const;
  void Set(std::string_view value) const;  // for this run, as the command line does

  // Takes one argument of the command line; false if it names no setting.
  static bool ReadArgument(std::string_view argument);
  // Lines "name = value"; empty ones and those that begin with "#" are skipped. False without the file.
  static bool ReadFile(const std::string& path);
  // All settings with their defaults, for a help text.
  static std::string Describe();

 private:
  const char* _name;
  const char* _standard;
  const char* _about;
};

}  // namespace engine
