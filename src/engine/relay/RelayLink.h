#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "engine/relay/RelayClient.h"

namespace engine::Relay {

class Line;

// One connection to the relay, as the frame sees it: messages in both directions, and the watch for silence.
// What was sent still gets out when it ends.
class Link {
 public:
  enum class For : uint8_t { Game, Voice };
  static constexpr double SilenceLimit = 5;  // seconds

  Link(const Credentials& credentials, For purpose);
  ~Link();
  Link(const Link&) = delete;

  void Send(const Writer& message);
  size_t Unsent() const;  // bytes

  // Once a frame: fetches what has arrived, and gives a sign of life.
  void Service();
  std::optional<std::string> Next();
  std::optional<Cause> Failure() const;  // none while there is a next message

 private:
  std::shared_ptr<Line> _line;
  std::deque<std::string> _arrived;
  std::optional<Cause> _failure;
  double _silence = 0, _sincePing = 0;
};

}  // namespace engine::Relay
