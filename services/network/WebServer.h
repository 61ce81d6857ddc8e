#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

#include "core/Crypto.h"
#include "core/Fields.h"
#include "network/Guests.h"
#include "network/Ports.h"

namespace services {

struct WebRequest {
  bool isPost = false;
  std::string path;  // without its %-signs
  Fields query;      // in its order
  std::string body;
  std::string guest;  // see `Guests::Place`
};

struct WebReply {
  int status = 200;
  std::string type = {};
  std::shared_ptr<const std::string> bytes = {};

  // For tests: when it is sent, and whether the connection ends behind its head.
  std::chrono::milliseconds delay{0};
  bool isDropped = false;
};

// Speaks HTTP/1.1. One thread serves all connections, in turns by address; each request is answered on
// another, a few of a guest's at a time. Nobody may send more than a request can need, or take longer over
// it.
class WebServer {
 public:
  using Answer = std::function<WebReply(const WebRequest&)>;  // what it throws is answered with 500

  // Without an identity it speaks in the clear.
  WebServer(const Listener& listener, const Identity* identity, Guests& guests);
  ~WebServer();

  void Start(Answer answer);  // serves until the process ends

 private:
  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace services
