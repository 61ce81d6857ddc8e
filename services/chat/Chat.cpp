#include "chat/Chat.h"

#include <algorithm>

#include "chat/History.h"
#include "core/Log.h"
#include "core/Sessions.h"

namespace services {
namespace {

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
  sockets.Start({.onEvent = [this](Id connection, const Packet& packet) { _OnEvent(connection, packet); },
                 .onClosed = [this](Id connection) { _seats.erase(connection); }});
}

void Chat::_OnEvent(Id connection, const Packet& packet) {
  try {
    if (packet.event == "login") return _LogIn(connection, packet.arguments);
    const std::optional<Remark> remark = Remark::Read(packet);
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
  _world.Run([&](Call& call) {
    Sessions sessions(call.database);
    if (sessions.OwnerOf(sessionId) != seat.uid || Guild(call, seat.guildId).RankOf(seat.uid) == Rank::None)
      return;
    seat.session = sessions.NumberOf(sessionId);
    history = History(call, seat.guildId).Newest();
  });
  if (history.empty()) return _Dismiss(connection);
  _seats[connection] = seat;
  _sockets.Emit({connection}, "buffer", history);
}

// Nobody hears of it before it is on the disk.
void Chat::_Relay(Id connection, const Remark& remark) {
  const Seat sender = _seats.at(connection);
  std::vector<int64_t> sessions, members;
  for (const auto& [id, seat] : _seats)
    if (seat.guildId == sender.guildId) sessions.push_back(seat.session);

  std::optional<std::string> message;
  _world.Run([&](Call& call) {
    sessions = Sessions(call.database).Lasting(sessions);
    members = Guild(call, sender.guildId).Members();
    if (Has(sessions, sender.session)) message = History(call, sender.guildId).Add(sender.uid, remark);
  });

  std::vector<Id> hearers, ended;
  for (const auto& [id, seat] : _seats) {
    if (seat.guildId != sender.guildId) continue;
    if (!Has(sessions, seat.session))
      ended.push_back(id);
    else if (Has(members, seat.uid) || IsFarewellOf(seat.uid, remark))
      hearers.push_back(id);
  }
  for (const Id id : ended) _Dismiss(id);
  if (message) _sockets.Emit(hearers, "send message", *message);
}

void Chat::_Dismiss(Id connection) {
  _seats.erase(connection);
  _sockets.Disconnect(connection);
}

}  // namespace services
