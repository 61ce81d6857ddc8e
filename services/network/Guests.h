#pragma once

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <string>

#include "core/Settings.h"

namespace services {

// Who is connected, by address. Each has a share of the server's connections and memory, so that no guest
// keeps the others out; when all places are taken, the address with the most loses its oldest to one that has
// fewer, and first those of which nobody has heard anything. Games on the host's own machine are no guests
// and have places of their own; when those are all taken, the oldest such silent connection gives way.
class Guests {
 public:
  Guests(const std::string& host, const Settings& settings);

  // What one connection holds. Let go of it before its socket is closed.
  class Place {
   public:
    ~Place();
    Place(const Place&) = delete;

    // The guest's address; empty for the host's own games.
    const std::string& Guest() const { return _guest; }
    // It has shown that somebody uses it.
    void Prove();
    // From now on it takes so many bytes of memory. False if its guest has more than his share then: it has
    // to end.
    bool Holds(size_t bytes);

   private:
    friend class Guests;
    Place(Guests& guests, std::string guest, int socket)
        : _guests(guests), _guest(std::move(guest)), _socket(socket) {}

    Guests& _guests;
    const std::string _guest;
    const int _socket;
    size_t _bytes = 0;
    bool _givesWay = true, _hasEnded = false;
  };
  // None for whoever has his share already: close the socket.
  std::unique_ptr<Place> Admit(int socket);

 private:
  struct Taken {
    size_t places = 0, bytes = 0;
  };

  std::string _GuestAt(int socket) const;
  bool _HasRoomFor(const std::string& guest);
  bool _EndOldest(const std::function<bool(const Place&)>& mayEnd);

  const std::string _host;
  const Settings& _settings;
  const size_t _mostConnections;
  std::mutex _mutex;
  std::list<Place*> _places;  // the oldest first
  std::map<std::string, Taken> _taken;
};

}  // namespace services
