#pragma once

#include <condition_variable>
#include <memory>
#include <mutex>
#include <string>
#include <thread>

#include "core/Api.h"

namespace httplib {
class SSLServer;
struct Request;
struct Response;
}  // namespace httplib

namespace services {

// The HTTPS side on the loopback address, and the ways in which it misbehaves on request.
class Front {
 public:
  // Port 0 takes any free one.
  Front(const Identity& identity, Settings& settings, int port);
  ~Front();

  const std::string& Address() const { return _address; }
  void Start(Api& api, Content& content);
  void Stop();

 private:
  Fault _TakeFault(const std::string& path);
  void _Send(httplib::Response& response, int status, const std::string& type, std::string bytes,
             const Fault& fault);

  Settings& _settings;
  std::unique_ptr<httplib::SSLServer> _server;
  std::string _address;
  std::mutex _mutex;
  std::thread _thread;
  std::condition_variable _stopping;
  bool _stopped = false;
};

}  // namespace services
