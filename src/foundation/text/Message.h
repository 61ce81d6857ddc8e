#pragma once

#include <cstdint>
#include <memory>
#include <string>

namespace Common {

// An error or a notice to show. They are used again: whoever is done with one returns it, once.
struct Message {
  bool isClient = false;  // found wrong on this device, not by the server
  int32_t code = 0, subCode = 0;
  std::string message, debugMessage;
  std::string title;  // empty: the dialog's own

  static std::shared_ptr<Message> Get(bool isClient);
  static void Return(std::shared_ptr<Message> msg);
};

}  // namespace Common
