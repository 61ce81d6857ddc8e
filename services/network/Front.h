#pragma once

#include <memory>
#include <mutex>
#include <string>

#include "core/Dice.h"
#include "network/Api.h"

namespace httplib {
class Server;
struct Response;
}  // namespace httplib

namespace services {

// The web side, and the ways in which it misbehaves on request. The game speaks
// HTTPS. A browser doesn't know the server's authority, so the public pages have a port with plain HTTP as
// well.
class Front {
 public:
  // Port 0 takes any free one.
  Front(const std::string& host, const Identity& identity, Settings& settings, int port);
  ~Front();

  std::string Address() const { return "https://" + _host + ":" + std::to_string(_port); }
  std::string PagesAddress() const { return "http://" + _host + ":" + std::to_string(_pagesPort); }
  void Start(Api& api, World& world);  // serves until the process ends

 private:
  Fault _TakeFault(const std::string& path);
  Fault _DrawFault(const std::string& oneInAndSeed);
  void _SendFile(httplib::Response& response, const std::string& path, std::optional<Content::File> file);
  void _Send(httplib::Response& response, int status, const std::string& type, std::string bytes,
             const Fault& fault);

  const std::string _host;
  Settings& _settings;
  std::unique_ptr<httplib::Server> _server, _pagesServer;
  int _port = 0, _pagesPort = 0;
  std::mutex _mutex;
  Dice _moods;  // apart from the game's chance
};

}  // namespace services
