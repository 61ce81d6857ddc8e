/*
 * Decides which connections may stay. Admit names the guest by his address, asks _HasRoomFor and
 * hands out a Place, whose destructor gives back the connection and its bytes. _taken and _places
 * change only under _mutex, which that destructor locks too, so no Place may be destroyed while
 * the mutex is held.
 */
#include "network/Guests.h"

#include <arpa/inet.h>
#include <sys/resource.h>
#include <sys/socket.h>

#include <algorithm>

namespace services {
namespace {

constexpr const char* loopback = "127.0.0.1";
constexpr rlim_t otherFiles = 100;  // the database, the log, bundles that are being read

// A connection needs a file descriptor, of which a shell often allows only a thousand.
size_t MostConnections() {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  // A limit of 1024 leaves 924. The min keeps the unsigned difference from wrapping when the limit
  // is below otherFiles; if getrlimit fails, the result is 0.
  return files.rlim_cur - std::min(files.rlim_cur, otherFiles);
}

}  // namespace

Guests::Guests(const std::string& host, const Settings& settings)
    : _host(host), _settings(settings), _mostConnections(MostConnections()) {}

std::string Guests::_GuestAt(int socket) const {
  sockaddr_in peer{};
  socklen_t size = sizeof peer;
  char text[INET_ADDRSTRLEN] = "?";
  if (getpeername(socket, reinterpret_cast<sockaddr*>(&peer), &size) == 0)
    inet_ntop(AF_INET, &peer.sin_addr, text, sizeof text);
  return text == _host || text == std::string(loopback) ? "" : text;
}

std::unique_ptr<Guests::Place> Guests::Admit(int socket) {
  std::string guest = _GuestAt(socket);
  const std::lock_guard lock(_mutex);
  if (!_HasRoomFor(guest)) return nullptr;
  ++_taken[guest].places;
  std::unique_ptr<Place> place(new Place(*this, std::move(guest), socket));
  _places.push_back(place.get());
  return place;
}

bool Guests::_HasRoomFor(const std::string& guest) {
  const auto limit = [&](const char* setting) { return static_cast<size_t>(_settings.Number(setting)); };
  const auto placesOf = [&](const std::string& who) {
    const auto taken = _taken.find(who);
    return taken == _taken.end() ? 0 : taken->second.places;
  };
  // With 924 connections and higher settings, the host's own games get 308, the guests 616
  // together and one guest 154.
  const size_t own = std::min(limit("own.connections"), _mostConnections / 3), ownNow = placesOf("");
  if (guest.empty())
    return ownNow < own ||
           _EndOldest([](const Place& place) { return place._guest.empty() && place._givesWay; });
  const size_t forGuests = std::min(limit("guests.connections"), _mostConnections - own);
  const size_t share = std::min(limit("guest.connections"), forGuests / 4);
  if (placesOf(guest) >= share) return false;
  if (_places.size() - ownNow < forGuests) return true;
  std::string greediest = guest;
  for (const auto& [who, taken] : _taken)
    if (!who.empty() && taken.places > placesOf(greediest)) greediest = who;
  // Taking from someone with just one more would only swap the two: 5 and 4 would become 4 and 5.
  // A guest who is himself the greediest is refused here as well.
  if (placesOf(greediest) <= placesOf(guest) + 1) return false;
  const auto isGreedy = [&](const Place& place) { return place._guest == greediest; };
  return _EndOldest([&](const Place& place) { return isGreedy(place) && place._givesWay; }) ||
         _EndOldest(isGreedy);
}

// Its service hears the end of the socket, and lets go of the place.
bool Guests::_EndOldest(const std::function<bool(const Place&)>& mayEnd) {
  // One that was told to end stays listed until its service lets go, and mustn't be picked again.
  const auto oldest =
      std::ranges::find_if(_places, [&](const Place* place) { return !place->_hasEnded && mayEnd(*place); });
  if (oldest == _places.end()) return false;
  (*oldest)->_hasEnded = true;
  // Only shuts the socket down; closing it is left to its service, so the descriptor can't pass to
  // another connection meanwhile.
  shutdown((*oldest)->_socket, SHUT_RDWR);
  return true;
}

Guests::Place::~Place() {
  const std::lock_guard lock(_guests._mutex);
  const auto taken = _guests._taken.find(_guest);
  taken->second.bytes -= _bytes;
  if (--taken->second.places == 0) _guests._taken.erase(taken);
  _guests._places.remove(this);
}

void Guests::Place::Prove() {
  const std::lock_guard lock(_guests._mutex);
  _givesWay = false;
}

bool Guests::Place::Holds(size_t bytes) {
  const std::lock_guard lock(_guests._mutex);
  Taken& taken = _guests._taken.at(_guest);
  // `bytes` is the new total, not an addition. Shrinking from 60 to 20 wraps the unsigned
  // difference, but the sum comes out right: 100 becomes 60.
  taken.bytes += bytes - _bytes;
  _bytes = bytes;
  return taken.bytes <=
         static_cast<size_t>(_guests._settings.Number(_guest.empty() ? "own.bytes" : "guest.bytes"));
}

}  // namespace services
