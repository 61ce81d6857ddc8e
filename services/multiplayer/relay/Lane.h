#pragma once

#include <cstdint>
#include <deque>
#include <optional>
#include <string>

namespace services::relay {

// How the links of one player go wrong, for tests.
struct LinkFault {
  enum Kind {
    None,
    Delay,    // each way
    Stall,    // everything is held until the fault ends
    Swallow,  // a link that has lost one message stays dead
    Close,    // and no new link is let in
  };
  // "delay:MILLISECONDS", "stall", "swallow", "close" or nothing.
  static LinkFault Read(const std::string& text);

  Kind kind = None;
  int64_t delay = 0;
};

// One direction of a link: messages in their order, each with the time at which it gets through.
class Lane {
 public:
  void Put(std::string message, int64_t due);
  std::optional<std::string> Take(int64_t now);
  size_t Bytes() const { return _bytes; }

 private:
  std::deque<std::pair<int64_t, std::string>> _messages;
  size_t _bytes = 0;
};

}  // namespace services::relay
