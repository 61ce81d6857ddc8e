#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "chat/Packet.h"
#include "core/Crypto.h"
#include "core/Settings.h"
#include "network/Guests.h"
#include "network/Ports.h"

namespace services {

// Speaks socket.io by WebSocket over TLS, at the path "/socket.io/" and in the root namespace. One thread
// serves all connections, and calls the hearer. An event that asks for it is acknowledged when he has
// heard it.
class SocketServer {
 public:
  using Id = uint64_t;  // of a connection
  struct Hearer {
    std::function<void(Id, const Packet&)> onEvent;
    std::function<void(Id)> onClosed;  // never within a call of the hearer's own
  };

  SocketServer(const Listener& listener, const Identity& identity, const Settings& settings, Guests& guests);
  ~SocketServer();

  std::string Address() const;
  void Start(Hearer hearer);  // serves until the process ends

  // For the hearer. The argument is a JSON text.
  void Emit(const std::vector<Id>& connections, const std::string& event, const std::string& argument);
  void Disconnect(Id connection);

  // For tests, from any thread; it holds when the call returns. "drop" cuts every connection, also new ones;
  // with "stall" they hear nothing more, and are cut when that is over; "" is the end of both.
  void SetFault(const std::string& fault);

 private:
  struct Parts;
  class Connection;
  std::unique_ptr<Parts> _parts;
};

}  // namespace services
