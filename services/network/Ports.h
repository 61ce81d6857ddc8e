#pragma once

#include <string>

#include "core/Database.h"

namespace services {

// A socket at which a service waits for connections.
struct Listener {
  int socket = -1;      // doesn't block
  std::string address;  // "HOST:PORT"
};

// Opens the ports of the server, all at one IPv4 address. Each is the same at every start if it is free, so
// that games which are still running find the server again.
class Ports {
 public:
  // Throws unless the host is an address of this machine.
  Ports(Database& database, std::string host);

  // `name` is the service's. A `wish` other than 0 is the only port that it may get.
  Listener Open(const std::string& name, int wish = 0);

 private:
  Database& _database;
  const std::string _host;
};

}  // namespace services
