#pragma once

#include "core/Crypto.h"
#include "core/World.h"
#include "network/WebServer.h"

namespace services {

// How one reply goes wrong because a test asks for it.
struct Fault {
  std::string kind;
  std::string value;
};

// Answers the game's requests: opens and checks them, and has their handlers apply each one once.
class Api {
 public:
  Api(World& world, const Identity& identity)
      : _world(world), _cipher(identity), _checkText(identity.checkText) {}

  // The reply to the encrypted body, ready to be sent. `path` is the endpoint's.
  std::string Answer(const std::string& path, const WebRequest& request, const Fault& fault);

 private:
  World& _world;
  const TrafficCipher _cipher;
  const std::string _checkText;
};

}  // namespace services
