#pragma once

#include <map>

#include "chat/SocketServer.h"
#include "core/World.h"

namespace services {

// The chat of all guilds. A connection logs in to one guild; from then on, each message asks the database
// anew whose session lasts and who is a member.
class Chat {
 public:
  // Serves until the process ends.
  Chat(SocketServer& sockets, World& world);

 private:
  using Id = SocketServer::Id;
  struct Seat {
    int64_t uid = 0, guildId = 0;
    int64_t session = 0;  // its number, not its secret
  };

  void _OnEvent(Id connection, const Packet& packet);
  void _LogIn(Id connection, const std::vector<Packet::Argument>& arguments);
  bool _Relay(Id connection, const Remark& remark);
  void _Dismiss(Id connection);

  SocketServer& _sockets;
  World& _world;
  std::map<Id, Seat> _seats;
};

}  // namespace services
