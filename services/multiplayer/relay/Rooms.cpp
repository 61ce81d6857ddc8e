/*
 * Keeps the rooms and decides who hears what in them. `Receive` handles the requests for a room
 * itself and leaves the rest to `_ReceiveInRoom`; answers go out through `_send`, sound through
 * `_sendSound`. `_rooms` owns the rooms, the oldest first, while `_roomOf` and `_roomOfCode` point
 * into it, so a room may be erased only when neither leads to it any more. Nonsense and broken
 * limits throw `BadPeer`, while a request that merely can't be met is answered by `_Refuse`. Time
 * stands still between calls of `SetTime`.
 */
#include "multiplayer/relay/Rooms.h"

#include <algorithm>

namespace services::relay {
namespace {

// With all of them reached, the message that tells a newcomer his room stays below the games' megabyte.
constexpr size_t roomBytesLimit = 256 << 10, playerBytesLimit = 64 << 10, cacheBytesLimit = 128 << 10;
// 256 KiB for the room, 8 * 64 for its players and 128 for the cached events make 896, which
// leaves 128 KiB of the megabyte for lengths, objects and the rest.
constexpr size_t playerLimit = 8, objectLimit = 4, soundLimit = 1275;
constexpr size_t roomLimit = 1000, roomsOfOneMaker = 8;
constexpr int64_t longestKeepTime = 300'000;

enum Code {
  noSuchRoom = 32758,
  noMatch = 32760,
  tooManyRooms = 32762,
  roomIsFull = 32765,
  nameIsTaken = 32766
};
// `named` has to stay the last: `_RaiseEvent` refuses whatever is above it.
enum Receivers : uint8_t { others, all, named };

size_t SizeOf(const Properties& properties) {
  size_t size = 0;
  for (const auto& [key, value] : properties) size += key.size() + value.size();
  return size;
}

// The key's old value makes way, so its bytes don't count: where "map" held 5 bytes and gets 9,
// the sum grows by 4. A value has at least its type byte, so `freed` is zero just for a new key,
// and only a new key can break `listLimit`.
void CheckRoomFor(const std::string& key, const Value& value, const Properties& properties,
                  size_t bytesLimit) {
  const auto old = properties.find(key);
  const size_t freed = old == properties.end() ? 0 : key.size() + old->second.size();
  if (SizeOf(properties) - freed + key.size() + value.size() > bytesLimit ||
      (freed == 0 && properties.size() >= MessageReader::listLimit)) {
    throw BadPeer("too much in the properties");
  }
}

Message ObjectMade(int32_t actor, int32_t number, const std::string& path) {
  return Message(Told::ObjectMade).Number(actor).Number(number).Text(path);
}

}  // namespace

// The uid has to be a member, as it is when the room was found through `_roomOf`.
Rooms::Member& Rooms::Room::MemberOf(Uid uid) {
  return *std::find_if(members.begin(), members.end(),
                       [=](const Member& member) { return member.uid == uid; });
}

// A room that lists nothing doesn't want to be found.
bool Rooms::Room::Matches(const Properties& expected) const {
  for (const auto& [key, value] : expected) {
    const auto own = properties.find(key);
    if (!listedKeys.contains(key) || own == properties.end() || own->second != value) return false;
  }
  return !listedKeys.empty();
}

// He himself is among them. Without a room the set is empty.
std::set<Rooms::Uid> Rooms::MatesOf(Uid uid) const {
  std::set<Uid> mates;
  if (const auto found = _roomOf.find(uid); found != _roomOf.end()) {
    for (const Member& member : found->second->members) mates.insert(member.uid);
  }
  return mates;
}

bool Rooms::IsMaster(Uid uid) const {
  const auto found = _roomOf.find(uid);
  return found != _roomOf.end() && found->second->maker == uid;
}

void Rooms::SetTime(int64_t milliseconds) {
  _now = milliseconds;
  for (auto next = _rooms.begin(); next != _rooms.end();) {
    // The iterator moves on first, because `_End` erases the room it has just left.
    const auto room = next++;
    if (room->members.empty() && _now - room->emptySince >= room->keepTime) _End(room);
  }
}

void Rooms::_End(std::list<Room>::iterator room) {
  // The codes point to the room, so they go before it does.
  _LoseCodes(*room);
  _rooms.erase(room);
}

void Rooms::_Tell(const Room& room, const Message& message, Uid except) {
  for (const Member& member : room.members) {
    if (member.uid != except) _send(member.uid, message);
  }
}

void Rooms::Receive(Uid uid, std::string_view bytes) {
  MessageReader message(bytes);
  const auto asked = static_cast<Asked>(message.Byte());
  if (asked == Asked::Create) return _Create(uid, message);
  if (asked == Asked::Join) return _Join(uid, message);
  if (asked == Asked::JoinRandom) return _JoinRandom(uid, message);
  if (asked == Asked::Leave) {
    // Noted just for a leave that was asked for. When a link breaks, the relay calls `Leave`
    // directly, and the room keeps its codes for the maker's return.
    if (IsMaster(uid)) _roomOf[uid]->hasMakerLeft = true;
    return Leave(uid);
  }
  // What a game sends while it waits for a room that it doesn't get goes nowhere.
  if (const auto found = _roomOf.find(uid); found != _roomOf.end()) {
    _ReceiveInRoom(*found->second, found->second->MemberOf(uid), asked, message);
  }
}

// ---- Coming and going

// Every request for a room ends with the player's own properties.
Properties Rooms::_ReadNewcomer(Uid uid, MessageReader& message) const {
  Properties properties = message.Table();
  message.End();
  if (SizeOf(properties) > playerBytesLimit) throw BadPeer("too much in the properties");
  if (_roomOf.contains(uid)) throw BadPeer("one room at a time");
  return properties;
}

void Rooms::_Refuse(Uid uid, Asked asked, int code, const char* reason) {
  _send(uid, Message(Told::Refused).Byte(static_cast<uint8_t>(asked)).Number(code).Text(reason));
}

void Rooms::_Create(Uid uid, MessageReader& message) {
  Room room;
  room.maker = uid;
  room.guest = guestOf(uid);
  room.name = message.Text();
  room.maxPlayers = message.Byte();
  room.keepTime = message.Number();
  room.properties = message.Table();
  // Both start out equal. `_ReceiveInRoom` may change `listedKeys` later, while `codeKeys` stays
  // whole until `_LoseCodes`.
  room.codeKeys = room.listedKeys = message.KeyList();
  room.openKeys = message.KeyList();
  // This reads the message to its end, so a malformed one throws before anything has changed.
  Properties properties = _ReadNewcomer(uid, message);
  if (room.name.empty() || room.maxPlayers < 1 || room.maxPlayers > playerLimit || room.keepTime < 0 ||
      room.keepTime > longestKeepTime) {
    throw BadPeer("no room can be like that");
  }
  if (std::ranges::count(_rooms, room.name, &Room::name) > 0) {
    return _Refuse(uid, Asked::Create, nameIsTaken, "the name is taken");
  }
  if (!_TakeCodes(room, room.properties)) {
    return _Refuse(uid, Asked::Create, nameIsTaken, "the code is taken");
  }
  if (!_MakeRoomFor(room)) return _Refuse(uid, Asked::Create, tooManyRooms, "there are too many rooms");
  Room& made = _rooms.emplace_back(std::move(room));
  // This has to wait until the room is in the list, because `_roomOfCode` keeps pointers: `room`
  // is a local that has been moved from, while a list leaves its elements where they are.
  for (const std::string& key : made.codeKeys) _AddCode(made, key);
  _Admit(made, uid, std::move(properties), true);
}

// Friends find each other by what a room may list, so no other room gets that as well: neither while the room
// lists nothing, nor while its maker is on his way back. When all have left it, or its own maker opens
// another one with that, it isn't found any more.
bool Rooms::_TakeCodes(const Room& room, const Properties& wanted) {
  for (const auto& code : wanted) {
    const auto found = _roomOfCode.find(code);
    if (!room.codeKeys.contains(code.first) || found == _roomOfCode.end() || found->second == &room) continue;
    Room& other = *found->second;
    // If the maker's link broke, `hasMakerLeft` is false, and another maker is refused though the
    // room stands empty.
    const bool isOver = other.members.empty() && other.hasMakerLeft;
    if (!isOver && other.maker != room.maker) return false;
    _LoseCodes(other);
  }
  return true;
}

// An empty text is no code.
void Rooms::_AddCode(Room& room, const std::string& key) {
  // The length is given because a string made from the literal alone would end at its first zero
  // byte.
  static const Value noCode("\5\0\0\0\0", 5);
  const auto code = room.properties.find(key);
  if (code != room.properties.end() && code->second != noCode) _roomOfCode[*code] = &room;
}

// It looks the code up by the value the property has now, so it has to run before that is
// overwritten.
void Rooms::_RemoveCode(const Room& room, const std::string& key) {
  const auto code = room.properties.find(key);
  if (code != room.properties.end()) _roomOfCode.erase(*code);
}

void Rooms::_LoseCodes(Room& room) {
  for (const std::string& key : room.codeKeys) _RemoveCode(room, key);
  // A random search passes the room by from now on, but `_Join` still finds it by its name.
  room.codeKeys = room.listedKeys = {};
}

// Where its maker, his address or all together have as many as they may, the oldest that stands empty gives
// way.
bool Rooms::_MakeRoomFor(const Room& room) {
  // Below the limit nothing has to go; otherwise the first empty room that counts ends, which is
  // the oldest since new ones go to the back. The room to be made isn't in the list yet: of a
  // maker's eight empty ones seven stay. If none stands empty, the request fails.
  const auto fits = [&](size_t limit, const auto& counts) {
    if (static_cast<size_t>(std::ranges::count_if(_rooms, counts)) < limit) return true;
    const auto empty =
        std::ranges::find_if(_rooms, [&](const Room& old) { return old.members.empty() && counts(old); });
    if (empty == _rooms.end()) return false;
    _End(empty);
    return true;
  };
  // For the maker only his empty rooms count. For an address and for the whole the occupied ones
  // count too, so there it can happen that none gives way.
  return fits(roomsOfOneMaker,
              [&](const Room& old) { return old.maker == room.maker && old.members.empty(); }) &&
         (room.guest.empty() ||
          fits(roomsOfGuest, [&](const Room& old) { return old.guest == room.guest; })) &&
         fits(roomLimit, [](const Room&) { return true; });
}

void Rooms::_Join(Uid uid, MessageReader& message) {
  const std::string name = message.Text();
  Properties properties = _ReadNewcomer(uid, message);
  const auto room = std::ranges::find(_rooms, name, &Room::name);
  if (room == _rooms.end()) return _Refuse(uid, Asked::Join, noSuchRoom, "there is no such room");
  if (room->members.size() >= room->maxPlayers)
    return _Refuse(uid, Asked::Join, roomIsFull, "the room is full");
  _Admit(*room, uid, std::move(properties), false);
}

void Rooms::_JoinRandom(Uid uid, MessageReader& message) {
  const Properties expected = message.Table();
  const size_t maxPlayers = message.Byte();
  Properties properties = _ReadNewcomer(uid, message);
  const auto fits = [&](const Room& room) {
    return room.maxPlayers == maxPlayers && room.members.size() < maxPlayers && room.Matches(expected);
  };
  Room* room = nullptr;
  if (expected.empty()) {
    const auto any = std::ranges::find_if(_rooms, fits);
    if (any != _rooms.end()) room = &*any;
  }
  // The pairs come in the order of their keys, and the first one that is some room's code decides.
  // If that room is full or doesn't match the rest, the request is refused.
  for (const auto& code : expected) {
    const auto found = _roomOfCode.find(code);
    if (found == _roomOfCode.end()) continue;
    if (fits(*found->second)) room = found->second;
    break;  // no other room has this one
  }
  if (!room) return _Refuse(uid, Asked::JoinRandom, noMatch, "no room matches");
  _Admit(*room, uid, std::move(properties), false);
}

void Rooms::_Admit(Room& room, Uid uid, Properties properties, bool isNew) {
  // The number only rises, so somebody who comes back gets a new one.
  const int32_t actor = ++room.lastActor;
  // This comes before he is in `members`, so he isn't told of himself, and before his properties
  // are moved away.
  _Tell(room, Message(Told::PlayerJoined).Number(actor).Text(std::to_string(uid)).Table(properties));
  room.members.push_back({uid, actor, std::move(properties), {}});
  _roomOf[uid] = &room;
  // The maker's return clears it; anybody else leaves it as it is.
  room.hasMakerLeft &= uid != room.maker;

  Message joined(Told::Joined);
  joined.Byte(isNew).Number(actor).Text(room.name).Table(room.properties).Number(std::ssize(room.members));
  // The newcomer gets the past as whole messages inside this one: first the cached events, then
  // the objects that stand. They are gathered beforehand because their count goes in front.
  std::vector<Message> earlier = room.cachedEvents;
  for (const Member& member : room.members) {
    joined.Number(member.actor).Text(std::to_string(member.uid)).Table(member.properties);
    for (const auto& [number, path] : member.objects)
      earlier.push_back(ObjectMade(member.actor, number, path));
  }
  joined.Number(std::ssize(earlier));
  for (const Message& message : earlier) joined.Text(message.Bytes());
  _send(uid, joined);
}

void Rooms::Leave(Uid uid) {
  // The entry is taken out first; for somebody without a room there is nothing more to do.
  const auto place = _roomOf.extract(uid);
  if (place.empty()) return;
  Room& room = *place.mapped();
  const int32_t actor = room.MemberOf(uid).actor;
  std::erase_if(room.members, [=](const Member& member) { return member.uid == uid; });
  room.emptySince = _now;
  _Tell(room, Message(Told::PlayerLeft).Number(actor));
  // A room with a `keepTime` of zero ends right here, so `room` must not be used after this line.
  if (room.members.empty()) SetTime(_now);
}

// ---- In a room

void Rooms::_ReceiveInRoom(Room& room, Member& sender, Asked asked, MessageReader& message) {
  switch (asked) {
    case Asked::SetRoomProperty:
    case Asked::SetPlayerProperty: {
      const std::string key = message.Text();
      const Value value = message.AnyValue();
      message.End();
      const bool isOwn = asked == Asked::SetPlayerProperty;
      // The change is ignored, and the sender keeps his link.
      if (!isOwn && sender.uid != room.maker && !room.openKeys.contains(key)) return;
      Properties& properties = isOwn ? sender.properties : room.properties;
      CheckRoomFor(key, value, properties, isOwn ? playerBytesLimit : roomBytesLimit);
      const bool isCode = !isOwn && room.codeKeys.contains(key);
      // The order matters. The new pair is claimed first, and if that fails the old value stays
      // and nobody is told. Then the old code goes while the property still holds it, and the new
      // one is entered after the change: from "AB" to "CD", the first is free again and the second
      // leads here.
      if (isCode && !_TakeCodes(room, {{key, value}})) return;
      if (isCode) _RemoveCode(room, key);
      properties[key] = value;
      if (isCode) _AddCode(room, key);
      return _Tell(room, Message(isOwn ? Told::PlayerChanged : Told::RoomChanged)
                             .Number(sender.actor)
                             .Text(key)
                             .AnyValue(value));
    }
    case Asked::SetListedKeys: {
      Keys keys = message.KeyList();
      message.End();
      if (sender.uid != room.maker) return;
      // Only keys named at the creation can be listed. `codeKeys` isn't touched, so a room that
      // lists nothing keeps its codes.
      std::erase_if(keys, [&](const std::string& key) { return !room.codeKeys.contains(key); });
      room.listedKeys = std::move(keys);
      return;
    }
    case Asked::Event:
      return _RaiseEvent(room, sender, message);
    case Asked::MakeObject:
      return _MakeObject(room, sender, message);
    case Asked::DestroyObject: {
      const int32_t number = message.Number();
      message.End();
      // The number is looked up among the sender's own objects, so he can't remove another
      // player's.
      if (sender.objects.erase(number) == 0) return;
      return _Tell(room, Message(Told::ObjectGone).Number(sender.actor).Number(number), sender.uid);
    }
    default:
      throw BadPeer("no such message");
  }
}

void Rooms::_RaiseEvent(Room& room, const Member& sender, MessageReader& message) {
  Message event(Told::Event);
  // In a chain each call is done before the next one's argument is read, so the byte comes off the
  // message before the value.
  event.Number(sender.actor).Byte(message.Byte()).AnyValue(message.AnyValue());
  const uint8_t receivers = message.Byte();
  const bool isCached = message.Byte() != 0;
  std::set<int32_t> actors;
  for (int32_t left = message.Count(); left > 0; --left) actors.insert(message.Number());
  message.End();
  if (receivers > named) throw BadPeer("no such receivers");

  // `_Admit` passes these on to later newcomers. The size counts the new event as well, so the sum
  // stays within the limit once it is added.
  if (isCached && receivers != named) {
    size_t size = event.Bytes().size();
    for (const Message& cached : room.cachedEvents) size += cached.Bytes().size();
    if (size > cacheBytesLimit || room.cachedEvents.size() >= MessageReader::listLimit) {
      throw BadPeer("too many cached events");
    }
    room.cachedEvents.push_back(event);
  }
  for (const Member& member : room.members) {
    // With the actors 1, 2 and 3 in the room and 2 sending, `others` reaches 1 and 3, `all`
    // reaches the three of them, and `named` with 2 and 7 reaches just 2.
    const bool isMeant =
        receivers == named ? actors.contains(member.actor) : receivers == all || &member != &sender;
    if (isMeant) _send(member.uid, event);
  }
}

void Rooms::_MakeObject(Room& room, Member& sender, MessageReader& message) {
  const int32_t number = message.Number();
  const std::string path = message.Text();
  message.End();
  // The sender chooses the number, and it has to be new among his own objects only; another player
  // may use the same one.
  if (!allowedObjects.contains(path) || sender.objects.size() >= objectLimit ||
      sender.objects.contains(number)) {
    throw BadPeer("that object can't be made");
  }
  sender.objects[number] = path;
  _Tell(room, ObjectMade(sender.actor, number, path), sender.uid);
}

void Rooms::ReceiveSound(Uid uid, std::string_view bytes) {
  MessageReader message(bytes);
  if (static_cast<Asked>(message.Byte()) != Asked::Sound) throw BadPeer("only sound goes this way");
  const int32_t time = message.Number();
  const std::string packet = message.Text(soundLimit);
  message.End();
  const auto found = _roomOf.find(uid);
  // The message was read to its end before this, so nonsense throws even without a room, while
  // proper sound from somebody without one just vanishes.
  if (found == _roomOf.end()) return;
  Room& room = *found->second;
  const Message sound = Message(Told::Sound).Number(room.MemberOf(uid).actor).Number(time).Text(packet);
  for (const Member& member : room.members) {
    if (member.uid != uid) _sendSound(member.uid, sound);
  }
}

}  // namespace services::relay
