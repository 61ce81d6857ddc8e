/*
 * Passes remarks between the connections of a guild and keeps a seat for each one that has logged
 * in. Login checks the session and answers with the guild's history; later packets go through
 * _Relay, which asks the database again before it stores and sends anything. Messages are gathered
 * inside World's Run and sent after it. Connections whose session has ended are dropped on the
 * way.
 */
#include "chat/Chat.h"

#include <algorithm>

#include "chat/History.h"
#include "core/Log.h"
#include "core/Sessions.h"

namespace services {
namespace {

// An argument that is missing or of another type becomes 0 or an empty text, so the callers
// needn't check the packet's shape.
template <class T>
T ArgumentAt(const std::vector<Packet::Argument>& arguments, size_t index) {
  const T* value = index < arguments.size() ? std::get_if<T>(&arguments[index]) : nullptr;
  return value ? *value : T();
}

bool Has(const std::vector<int64_t>& numbers, int64_t number) {
  return std::ranges::find(numbers, number) != numbers.end();
}

}  // namespace

Chat::Chat(SocketServer& sockets, World& world) : _sockets(sockets), _world(world) {
  // The callbacks hold this, so the Chat must stay in place for as long as the sockets call them.
  sockets.Start({.onEvent = [this](Id connection, const Packet& packet) { _OnEvent(connection, packet); },
                 .onClosed = [this](Id connection) { _seats.erase(connection); }});
}

void Chat::_OnEvent(Id connection, const Packet& packet) {
  try {
    if (packet.event == "login") return _LogIn(connection, packet.arguments);
    const std::optional<Remark> remark = Remark::Read(packet);
    // Remarks from a connection without a seat are ignored, and _Relay can count on finding one.
    if (remark && _seats.contains(connection)) _Relay(connection, *remark);
  } catch (const std::exception& error) {
    Log(std::string("chat: ") + error.what());
    _Dismiss(connection);
  }
}

// With the uid, the session id and the guild's id.
void Chat::_LogIn(Id connection, const std::vector<Packet::Argument>& arguments) {
  Seat seat{.uid = ArgumentAt<int64_t>(arguments, 0), .guildId = ArgumentAt<int64_t>(arguments, 2)};
  const auto sessionId = ArgumentAt<std::string>(arguments, 1);
  std::string history;
  std::optional<std::string> farewell;
  _world.Run([&](Call& call) {
    Sessions sessions(call.database);
    // Leaves the session at 0 and the history empty, so that the code below goes straight to
    // _Dismiss.
    if (sessions.OwnerOf(sessionId) != seat.uid) return;
    seat.session = sessions.NumberOf(sessionId);
    const History guild(call, seat.guildId);
    if (Guild(call, seat.guildId).RankOf(seat.uid) == Rank::None)
      farewell = guild.FarewellOf(seat.uid);
    else
      history = guild.Newest();
  });
  if (!history.empty()) {
    _seats[connection] = seat;
    return _sockets.Emit({connection}, "buffer", history);
  }
  // He was removed while he was away, and his game doesn't know it yet.
  if (seat.session) {
    // _Relay looks the sender up by his seat, so he needs one even for this single farewell. If it
    // adds nothing new, he gets the one read above, and then the connection ends.
    _seats[connection] = seat;
    if (!_Relay(connection, Farewell(seat.uid)) && farewell)
      _sockets.Emit({connection}, "send message", *farewell);
  }
  _Dismiss(connection);
}

// Nobody hears of it before it is on the disk. False if it isn't passed on.
bool Chat::_Relay(Id connection, const Remark& remark) {
  // A copy, because _Dismiss may erase this very seat below, while the guild's id is still needed.
  const Seat sender = _seats.at(connection);
  std::vector<int64_t> sessions, members;
  for (const auto& [id, seat] : _seats)
    if (seat.guildId == sender.guildId) sessions.push_back(seat.session);

  std::vector<std::pair<Remark, std::string>> messages;
  bool isPassedOn = false;
  _world.Run([&](Call& call) {
    const Guild guild(call, sender.guildId);
    sessions = Sessions(call.database).Lasting(sessions);
    members = guild.Members();
    const auto add = [&, history = History(call, guild.id)](int64_t uid, const Remark& what) {
      const auto message = history.Add(uid, what);
      if (message) messages.emplace_back(what, *message);
      return message.has_value();
    };
    // The session is checked first, so a sender whose session has ended leaves nothing in the
    // history.
    isPassedOn = Has(sessions, sender.session) && add(sender.uid, remark);
    if (!guild.IsOfResidents()) return;  // the game of whoever has removed a member tells of it
    for (const auto& [id, seat] : _seats)
      if (seat.guildId == guild.id && !Has(members, seat.uid)) add(seat.uid, Farewell(seat.uid));
  });

  // Gathered first, as _Dismiss erases from _seats and would break a loop over it. It happens
  // before sending, so ended sessions hear nothing more.
  std::vector<Id> ended;
  for (const auto& [id, seat] : _seats)
    if (seat.guildId == sender.guildId && !Has(sessions, seat.session)) ended.push_back(id);
  for (const Id id : ended) _Dismiss(id);
  for (const auto& [what, message] : messages) {
    std::vector<Id> hearers;
    // Members hear everything; somebody who has been removed hears only his own farewell.
    for (const auto& [id, seat] : _seats)
      if (seat.guildId == sender.guildId && (Has(members, seat.uid) || IsFarewellOf(seat.uid, what)))
        hearers.push_back(id);
    _sockets.Emit(hearers, "send message", message);
  }
  return isPassedOn;
}

void Chat::_Dismiss(Id connection) {
  // If closing the connection calls onClosed, erasing the seat again does nothing.
  _seats.erase(connection);
  _sockets.Disconnect(connection);
}

}  // namespace services
