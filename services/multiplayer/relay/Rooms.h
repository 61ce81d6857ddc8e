#pragma once

#include <functional>
#include <list>
#include <vector>

#include "multiplayer/relay/Messages.h"

namespace services::relay {

// What the relay does with the messages of players whom it has let in. It knows neither sockets nor clocks:
// the order of the calls is the one order of each room.
class Rooms {
 public:
  using Uid = int64_t;
  using Send = std::function<void(Uid to, const Message&)>;  // must not call back

  Rooms(Send send, Send sendSound) : _send(std::move(send)), _sendSound(std::move(sendSound)) {}

  Keys allowedObjects;
  // Players of one address can't fill the relay with rooms. Those of the host's own machine have no address.
  std::function<std::string(Uid)> guestOf = [](Uid) { return ""; };
  size_t roomsOfGuest = 1000;

  // Both throw `BadPeer`, and have changed nothing then.
  void Receive(Uid uid, std::string_view bytes);
  void ReceiveSound(Uid uid, std::string_view bytes);
  void Leave(Uid uid);
  void SetTime(int64_t milliseconds);  // ends the rooms that have been empty for their keep time

  std::set<Uid> MatesOf(Uid uid) const;  // himself too; none outside a room
  bool IsMaster(Uid uid) const;          // of the room in which he is: he has made it

 private:
  struct Member {
    Uid uid;
    int32_t actor;
    Properties properties;
    std::map<int32_t, std::string> objects;
  };
  struct Room {
    std::string name;
    Uid maker = 0;
    std::string guest;  // from where it was made
    size_t maxPlayers = 0;
    int64_t keepTime = 0, emptySince = 0;
    Properties properties;
    Keys openKeys;
    Keys codeKeys, listedKeys;  // what it may list, and what it lists now
    bool hasMakerLeft = false;  // by his own word, so he doesn't come back
    std::vector<Member> members;
    std::vector<Message> cachedEvents;
    int32_t lastActor = 0;

    Member& MemberOf(Uid uid);
    bool Matches(const Properties& expected) const;
  };

  void _Create(Uid uid, MessageReader& message);
  bool _TakeCodes(const Room& room, const Properties& wanted);
  void _AddCode(Room& room, const std::string& key);
  void _RemoveCode(const Room& room, const std::string& key);
  void _LoseCodes(Room& room);
  void _End(std::list<Room>::iterator room);
  bool _MakeRoomFor(const Room& room);
  void _Join(Uid uid, MessageReader& message);
  void _JoinRandom(Uid uid, MessageReader& message);
  Properties _ReadNewcomer(Uid uid, MessageReader& message) const;
  void _Admit(Room& room, Uid uid, Properties properties, bool isNew);
  void _Refuse(Uid uid, Asked asked, int code, const char* reason);

  void _ReceiveInRoom(Room& room, Member& sender, Asked asked, MessageReader& message);
  void _RaiseEvent(Room& room, const Member& sender, MessageReader& message);
  void _MakeObject(Room& room, Member& sender, MessageReader& message);
  void _Tell(const Room& room, const Message& message, Uid except = 0);

  Send _send, _sendSound;
  std::list<Room> _rooms;  // the oldest first
  // By a key that the room may list, and its value. Both texts are the room's own.
  std::map<std::pair<std::string_view, std::string_view>, Room*> _roomOfCode;
  std::map<Uid, Room*> _roomOf;
  int64_t _now = 0;
};

}  // namespace services::relay
