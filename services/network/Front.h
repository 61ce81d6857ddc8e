#pragma once

#include <mutex>
#include <string>

#include "core/Dice.h"
#include "network/Api.h"
#include "network/WebServer.h"

namespace services {

// The web side, and the ways in which it misbehaves on request. The game speaks HTTPS. A browser doesn't know
// the server's authority, so the public pages have a port with plain HTTP as well.
class Front {
 public:
  Front(Ports& ports, int port, const Identity& identity, Settings& settings, Guests& guests);

  std::string Address() const { return "https://" + _forGames.address; }
  std::string PagesAddress() const { return "http://" + _forBrowsers.address; }
  void Start(Api& api, World& world);  // serves until the process ends

 private:
  WebReply _Answer(Api& api, World& world, const WebRequest& request);
  WebReply _Hand(const std::string& path, std::optional<Content::File> file);
  std::shared_ptr<const std::string> _Shared(const std::string& path, std::string bytes);
  Fault _TakeFault(const std::string& path);
  Fault _DrawFault(const std::string& oneInAndSeed);

  Settings& _settings;
  const Listener _forGames, _forBrowsers;
  WebServer _games, _browsers;
  std::mutex _mutex;
  std::map<std::string, std::weak_ptr<const std::string>> _beingSent;  // by path
  Dice _moods;                                                         // apart from the game's chance
};

}  // namespace services
