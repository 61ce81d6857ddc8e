/*
 * Binds a listening socket for a service and remembers its port in the table `ports`, so that the
 * next start can ask for the same one. The constructor tries the host once and creates the table,
 * which Open reads and writes. Open takes the wished port, or without a wish the stored one, or
 * failing that one which the kernel picks.
 */
#include "network/Ports.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

namespace services {
namespace {

// Port 0 stands for any free one. -1 if it can't be had.
int ListenAt(const std::string& host, int port) {
  const int opened = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int yes = 1;
  setsockopt(opened, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);  // a port that has just been left is free
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(static_cast<uint16_t>(port));
  const bool listens = inet_pton(AF_INET, host.c_str(), &place.sin_addr) == 1 &&
                       place.sin_addr.s_addr != INADDR_ANY &&
                       bind(opened, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0 &&
                       listen(opened, SOMAXCONN) == 0;
  if (listens) return opened;
  close(opened);
  return -1;
}

int PortOf(int socket) {
  sockaddr_in place{};
  socklen_t size = sizeof place;
  getsockname(socket, reinterpret_cast<sockaddr*>(&place), &size);
  return ntohs(place.sin_port);
}

}  // namespace

Ports::Ports(Database& database, std::string host) : _database(database), _host(std::move(host)) {
  const int trial = ListenAt(_host, 0);
  if (trial < 0)
    throw std::runtime_error(_host + " is no IPv4 address of this machine, so name one of \"hostname -I\"");
  close(trial);
  _database.Run("CREATE TABLE IF NOT EXISTS ports (service TEXT PRIMARY KEY, port INTEGER)");
}

Listener Ports::Open(const std::string& name, int wish) {
  int socket = wish != 0 ? ListenAt(_host, wish)
                         : ListenAt(_host, static_cast<int>(_database.Number(
                                               "SELECT port FROM ports WHERE service = ?", {name})));
  if (socket < 0 && wish != 0)
    throw std::runtime_error("the port " + std::to_string(wish) + " is taken, so name another");
  // Reached only without a wish, when the stored port couldn't be had. If 40001 was stored and the
  // kernel now gives 40517, that is stored below and tried first next time.
  if (socket < 0) socket = ListenAt(_host, 0);
  if (socket < 0) throw std::runtime_error("no port is free");
  const int port = PortOf(socket);
  _database.Run("REPLACE INTO ports VALUES (?, ?)", {name, port});
  return {socket, _host + ":" + std::to_string(port)};
}

}  // namespace services
