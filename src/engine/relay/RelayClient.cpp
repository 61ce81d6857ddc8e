/*
 * Keeps this device's view of a relay room: the connection's state, the players, the properties
 * and the shared objects. Requests change the state at once and send a message through the link;
 * Service, run in each frame's arrivals phase, first delivers the reports of what this device did
 * itself, then passes each message from the link to Receive, which updates the room and tells the
 * callbacks. A message that makes no sense closes the connection through _Lose. Callbacks may call
 * back into the client, even to leave or disconnect, so the state is brought up to date before
 * them and checked again after them.
 */
#include "engine/relay/RelayClient.h"

#include <algorithm>

#include "engine/objects/Global.h"
#include "engine/relay/RelayLink.h"
#include "engine/relay/RelayMessages.h"
#include "engine/relay/SharedObject.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Template.h"

namespace engine::Relay {

DESCRIBE(SharedObject, Component)

namespace {

// Limits the copies made for other players. This device's own objects count towards it but are not
// held back by it.
constexpr size_t ObjectLimit = 64;

Global<Client> client;

FrameStep serveRooms(Phase::Arrivals, [] {
  // Asking first keeps this step from creating a client in a program that never uses one.
  if (client.Exists()) client->Service();
});

// The template's root is switched off before the copy is made, and the copy is switched on only
// when its SharedObject knows the maker. Components that start with activation can therefore rely
// on it.
Ref<SceneObject> MakeShared(const std::string& path, int32_t maker) {
  std::shared_ptr<Template> source = Resources::Load<Template>(path);
  if (!source) return {};
  source->Root()->SetActive(false);
  Ref<SceneObject> object = source->Make();
  object->AddComponent<SharedObject>()->maker = maker;
  object->SetActive(true);
  return object;
}

}  // namespace

const Player* Room::Find(int32_t actor) const {
  auto found =
      std::find_if(players.begin(), players.end(), [=](const Player& p) { return p.actor == actor; });
  return found == players.end() ? nullptr : &*found;
}

Client& Client::Get() {
  return *client;
}
Client::Client() = default;
Client::~Client() = default;

// An exception from a callback is reported against the callbacks' owner and goes no further, so
// the message being handled is still carried through.
template <class Method, class... Args>
void Client::_Tell(Method method, const Args&... args) {
  try {
    if (callbacks) (callbacks.hears->*method)(args...);
  } catch (...) {
    ReportError(callbacks.owner);
  }
}

void Client::_Send(const Writer& message) {
  if (_link) _link->Send(message);
}

// ---- The connection

void Client::Connect(Credentials credentials) {
  if (IsConnected()) return;
  _credentials = std::move(credentials);
  _local.name = _credentials.uid;
  _link = std::make_unique<Link>(_credentials, Link::For::Game);
  _state = State::Connecting;
}

void Client::Disconnect() {
  if (!IsConnected()) return;
  _ForgetRoom();
  _link.reset();
  _state = State::Offline;
  // Queued rather than told here, so that the caller of Disconnect is not called back in the
  // middle of its own code. The next Service delivers it.
  _reports.push_back(&Callbacks::OnDisconnected);
}

void Client::_Lose(Cause cause) {
  // Read before the state changes, as it decides which callbacks fit: a connection that never
  // became ready has failed to connect, and was not disconnected.
  const bool wasReady = IsReady();
  _ForgetRoom();
  _link.reset();
  _state = State::Offline;
  if (!wasReady) return _Tell(&Callbacks::OnFailedToConnect, cause);
  _Tell(&Callbacks::OnConnectionFailed, cause);
  _Tell(&Callbacks::OnDisconnected);
}

void Client::Service() {
  if (_link) _link->Service();
  // The queue is emptied first, so a report that a callback adds waits for the next frame instead
  // of changing the list being walked.
  for (auto report : std::exchange(_reports, {})) _Tell(report);
  // A callback may end the link, or begin another, which has no messages yet.
  while (_link) {
    const std::optional<std::string> message = _link->Next();
    if (!message) break;
    if (!Receive(*message)) return _Lose(Cause::BadMessage);
  }
  // Looked at only when the messages are used up, so that what arrived before the connection broke
  // still counts.
  if (_link && _link->Failure()) _Lose(*_link->Failure());
}

// ---- Into a room and out of it

void Client::_AskForRoom(Writer message) {
  // Only one request can be open: the state is Entering until the answer comes, and a second
  // request meanwhile is dropped.
  if (_state != State::Outside) return;
  _state = State::Entering;
  // All three kinds of request end with the player's own properties, so the relay has them from
  // the moment of entry.
  _Send(message.Table(_local.properties));
}

void Client::CreateRoom(const std::string& name, const RoomOptions& options) {
  _AskForRoom(Writer(ToRelay::Create)
                  .Text(name)
                  .Byte(options.maxPlayers)
                  .Number(options.keepMilliseconds)
                  .Table(options.properties)
                  .Texts(options.listedKeys)
                  .Texts(options.openKeys));
}

void Client::JoinRoom(const std::string& name) {
  _AskForRoom(Writer(ToRelay::Join).Text(name));
}

void Client::JoinRandomRoom(const Properties& expected, uint8_t maxPlayers) {
  _AskForRoom(Writer(ToRelay::JoinRandom).Table(expected).Byte(maxPlayers));
}

// Takes effect without waiting for an answer. Unlike a lost connection, leaving on purpose also
// destroys this device's own objects.
void Client::LeaveRoom() {
  if (!IsInRoom()) return;
  _Send(Writer(ToRelay::Leave));
  _ForgetRoom();
  _DestroyCopies([](const Shared&) { return true; });
  _state = State::Outside;
  _reports.push_back(&Callbacks::OnRoomLeft);
}

// Its name stays, and so do this device's objects, for a return.
void Client::_ForgetRoom() {
  _room.properties.clear();
  _room.players.clear();
  _unansweredWrites.clear();
  // 0 stands for no actor number while outside a room.
  _local.actor = 0;
  _DestroyCopies([](const Shared& shared) { return shared.maker != 0; });
}

// ---- In the room

void Client::SetRoomProperty(const std::string& key, Value value) {
  if (!IsInRoom()) return;
  _Send(Writer(ToRelay::SetRoomProperty).Text(key).Any(value));
  // Stored at once, so the caller reads its own value back before the relay has answered. The
  // count of unanswered writes lets _OnRoomChanged tell outdated answers from the latest.
  _room.properties[key] = std::move(value);
  ++_unansweredWrites[key];
}

void Client::SetListedKeys(const std::vector<std::string>& keys) {
  if (IsInRoom()) _Send(Writer(ToRelay::SetListedKeys).Texts(keys));
}

void Client::SetPlayerProperty(const std::string& key, Value value) {
  // While entering, the request has already gone out with the older properties, so a change must
  // follow it. Before that nothing is sent, since the next request carries them all.
  if (_state >= State::Entering) _Send(Writer(ToRelay::SetPlayerProperty).Text(key).Any(value));
  for (Player& player : _room.players)
    if (player.actor == _local.actor) player.properties[key] = value;
  _local.properties[key] = std::move(value);
}

void Client::ClearPlayerProperties() {
  _local.properties.clear();
}

void Client::RaiseEvent(uint8_t code, const Value& content, const EventOptions& options) {
  if (!IsInRoom()) return;
  Writer message(ToRelay::Event);
  message.Byte(code).Any(content).Byte(static_cast<uint8_t>(options.to)).Byte(options.isCached);
  // The number of actors goes first, so the reader knows how many follow.
  message.Number(static_cast<int32_t>(options.actors.size()));
  for (int32_t actor : options.actors) message.Number(actor);
  _Send(message);
}

// ---- Objects

Ref<SceneObject> Client::MakeObject(const std::string& path) {
  if (std::ranges::count(allowedObjects, path) == 0) return {};
  Ref<SceneObject> object = MakeShared(path, 0);
  if (!object) return {};
  // An object made outside a room is kept and numbered too, and _OnJoined announces it if the room
  // entered has the same name as the last one. The numbers go on rising from room to room.
  _objects.push_back({0, ++_lastObject, path, object});
  if (IsInRoom()) _Send(Writer(ToRelay::MakeObject).Number(_lastObject).Text(path));
  return object;
}

// Only this device's own objects match. A copy that belongs to another player is left alone.
void Client::DestroyObject(Ref<SceneObject> object) {
  auto isIt = [=](const Shared& shared) {
    return shared.maker == 0 && shared.object.GetIdentity() == object.GetIdentity();
  };
  for (const Shared& shared : _objects)
    if (isIt(shared) && IsInRoom()) _Send(Writer(ToRelay::DestroyObject).Number(shared.number));
  _DestroyCopies(isIt);
}

// A copy that is not wanted is passed over without ending the connection: a path that is not
// allowed, more than the limit, an object of this device itself, or a maker who is not in the
// room.
void Client::_MakeCopy(int32_t maker, int32_t number, const std::string& path) {
  const bool isAllowed = std::ranges::count(allowedObjects, path) > 0 && _objects.size() < ObjectLimit;
  if (!isAllowed || maker == _local.actor || !_room.Find(maker)) return;
  Ref<SceneObject> object = MakeShared(path, maker);
  _objects.push_back({maker, number, path, object});
}

// Takes the whole list out and puts back what stays, in the same order.
void Client::_DestroyCopies(const std::function<bool(const Shared&)>& which) {
  for (const Shared& shared : std::exchange(_objects, {})) {
    if (which(shared))
      Destroy(shared.object);
    else
      _objects.push_back(shared);
  }
}

// ---- What the relay says

bool Client::Receive(std::string_view bytes) {
  Reader message(bytes);
  const uint8_t kind = message.Byte();
  switch (static_cast<FromRelay>(kind)) {
    case FromRelay::Welcome:
      return _OnWelcome();
    case FromRelay::Rejected:
      if (IsConnected()) _Lose(Cause::Refused);
      // True although the connection is over: _Lose has dealt with it, and false would make
      // Service lose it a second time.
      return true;
    case FromRelay::Refused:
      return _OnRefused(message);
    case FromRelay::Joined:
      return _OnJoined(message);
    default:
      // What was on its way when this device left the room is of no interest.
      return IsInRoom() ? _OnRoomMessage(kind, message) : IsReady();
  }
}

bool Client::_OnWelcome() {
  if (_state != State::Connecting) return false;
  _state = State::Outside;
  _Tell(&Callbacks::OnConnected);
  // OnConnected may have disconnected again, and then nothing is ready.
  if (IsReady()) _Tell(&Callbacks::OnReady);
  return true;
}

bool Client::_OnRefused(Reader& message) {
  const auto asked = static_cast<ToRelay>(message.Byte());
  const int32_t code = message.Number();
  const std::string reason = message.Text();
  if (!message.IsComplete() || _state != State::Entering) return false;
  // Set before the callback, so that it can ask for another room straight away.
  _state = State::Outside;
  _Tell(asked == ToRelay::Create ? &Callbacks::OnCreateRefused
        : asked == ToRelay::Join ? &Callbacks::OnJoinRefused
                                 : &Callbacks::OnRandomJoinRefused,
        code, reason);
  return true;
}

// Reads the whole message before it touches the room, so a broken one leaves the old state as it
// was. The room must list this device's own actor number, which the handling of later messages
// relies on.
bool Client::_OnJoined(Reader& message) {
  const bool isNew = message.Byte();
  const int32_t actor = message.Number();
  // The members of a braced list are evaluated in order, so the name is read before the
  // properties, as they stand in the message.
  Room room{.name = message.Text(), .properties = message.Table(), .players = {}};
  // Stopping at a failed read keeps a huge count in a short message from running on.
  for (int32_t left = message.Count(); left > 0 && !message.Failed(); --left)
    room.players.push_back(message.Member());
  std::vector<std::string> earlier;  // cached events and objects
  for (int32_t left = message.Count(); left > 0 && !message.Failed(); --left)
    earlier.push_back(message.Text());
  if (!message.IsComplete() || _state != State::Entering || !room.Find(actor)) return false;

  // Back in a room of the same name after a lost connection, this device's objects live on and are
  // announced again below. In any other room they are destroyed.
  if (room.name != _room.name) _DestroyCopies([](const Shared&) { return true; });
  _room = std::move(room);
  _state = State::InRoom;
  _local.actor = actor;
  for (Player& player : _room.players)
    if (player.actor == actor) player = _local;  // with what was set on the way
  for (const Shared& own : _objects) _Send(Writer(ToRelay::MakeObject).Number(own.number).Text(own.path));

  for (const std::string& bytes : earlier) {
    Reader old(bytes);
    // Each earlier entry is a complete message of its own and goes the same way as a live one. An
    // event handler among them may leave the room, which ends the replay.
    if (IsInRoom() && !_OnRoomMessage(old.Byte(), old)) return false;
  }
  if (isNew && IsInRoom()) _Tell(&Callbacks::OnRoomCreated);
  if (IsInRoom()) _Tell(&Callbacks::OnRoomJoined);
  return true;
}

bool Client::_OnRoomMessage(uint8_t kind, Reader& message) {
  // Handled apart because it starts with the new player's data, where the other kinds start with
  // the sender's number.
  if (static_cast<FromRelay>(kind) == FromRelay::PlayerJoined) {
    const Player player = message.Member();
    if (!message.IsComplete() || _room.Find(player.actor) || _room.players.size() >= UINT8_MAX) return false;
    _room.players.push_back(player);
    _Tell(&Callbacks::OnPlayerJoined, player);
    return true;
  }
  const int32_t sender = message.Number();
  switch (static_cast<FromRelay>(kind)) {
    case FromRelay::RoomChanged:
      return _OnRoomChanged(sender, message);
    case FromRelay::PlayerChanged:
      return _OnPlayerChanged(sender, message);
    case FromRelay::PlayerLeft:
      return message.IsComplete() && _OnPlayerLeft(sender);
    case FromRelay::Event: {
      const uint8_t code = message.Byte();
      const Value content = message.Any();
      if (message.IsComplete()) onEvent(code, content, sender);
      break;
    }
    case FromRelay::ObjectMade: {
      const int32_t number = message.Number();
      const std::string path = message.Text();
      if (message.IsComplete()) _MakeCopy(sender, number, path);
      break;
    }
    case FromRelay::ObjectGone: {
      const int32_t number = message.Number();
      // This device's own objects are kept under the maker 0, so a sender of 0 would otherwise
      // destroy them.
      if (sender < 1) return false;
      _DestroyCopies([=](const Shared& shared) { return shared.maker == sender && shared.number == number; });
      break;
    }
    default:
      return false;
  }
  return message.IsComplete();
}

bool Client::_OnRoomChanged(int32_t sender, Reader& message) {
  const std::string key = message.Text();
  const Value value = message.Any();
  if (!message.IsComplete() || !_room.Find(sender)) return false;
  // After writing 1 and then 2 to a key, the count is 2. The answer to the first lowers it to 1,
  // so the newer 2 stays; the answer to the second lowers it to 0 and is stored. Another player's
  // write is stored at once, and this device's answer, if it comes later in the order, replaces
  // it.
  const bool isOvertaken = sender == _local.actor && --_unansweredWrites[key] > 0;
  if (!isOvertaken) _room.properties[key] = value;
  // Told even if overtaken, so the callbacks see every change in order. The player is copied
  // because a callback that leaves the room clears the list it came from.
  _Tell(&Callbacks::OnRoomChanged, Properties{{key, value}}, Player(*_room.Find(sender)));
  return true;
}

bool Client::_OnPlayerChanged(int32_t sender, Reader& message) {
  const std::string key = message.Text();
  const Value value = message.Any();
  if (!message.IsComplete() || !_room.Find(sender)) return false;
  for (Player& player : _room.players)
    if (player.actor == sender && sender != _local.actor) player.properties[key] = value;
  _Tell(&Callbacks::OnPlayerChanged, Player(*_room.Find(sender)), Properties{{key, value}});
  return true;
}

bool Client::_OnPlayerLeft(int32_t sender) {
  if (!_room.Find(sender) || sender == _local.actor) return false;
  // Copied before the erasure, since the callback still needs the player.
  const Player leaver = *_room.Find(sender);
  const bool wasEldest = _room.players.front().actor == sender;
  std::erase_if(_room.players, [=](const Player& player) { return player.actor == sender; });
  _DestroyCopies([=](const Shared& shared) { return shared.maker == sender; });
  _Tell(&Callbacks::OnPlayerLeft, leaver);
  // New players are added at the end, so the front has been there longest. If 3, 5 and 8 are
  // present and 3 leaves, 5 is reported; if 5 leaves, nobody is. The list can't be empty here,
  // because this device is still in it.
  if (wasEldest && IsInRoom()) _Tell(&Callbacks::OnEldestChanged, Player(_room.players.front()));
  return true;
}

}  // namespace engine::Relay
