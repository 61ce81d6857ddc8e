#pragma once

#include <deque>
#include <functional>
#include <memory>

#include "engine/objects/Action.h"
#include "engine/relay/RelayValues.h"

namespace engine {
class SceneObject;
}

namespace engine::Relay {

class Link;
class Reader;
class Writer;

// Why a connection ended, or never began.
enum class Cause : int32_t { Unreachable, Refused, Silence, Closed, BadMessage };

// Why the relay gives no room.
enum Refusal : int32_t {
  RoomDoesNotExist = 32758,
  NoMatch = 32760,
  TooManyRooms = 32762,
  RoomIsFull = 32765,
  NameIsTaken = 32766
};

// What the client reports: with the arrivals of a later frame, in the one order of the room.
class Callbacks {
 public:
  virtual ~Callbacks() = default;

  virtual void OnConnected() {}
  virtual void OnReady() {}  // rooms may be asked for
  virtual void OnFailedToConnect(Cause) {}
  virtual void OnConnectionFailed(Cause) {}  // `OnDisconnected` follows
  virtual void OnDisconnected() {}

  virtual void OnRoomCreated() {}  // `OnRoomJoined` follows
  virtual void OnCreateRefused(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnJoinRefused(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnRandomJoinRefused(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnRoomJoined() {}  // its properties, players, objects and cached events are there
  virtual void OnRoomLeft() {}

  // This device's own changes come back too, in their place in the order.
  virtual void OnRoomChanged(const Properties& /*changed*/, const Player& /*sender*/) {}
  virtual void OnPlayerChanged(const Player&, const Properties& /*changed*/) {}
  virtual void OnPlayerJoined(const Player&) {}
  virtual void OnPlayerLeft(const Player&) {}
  virtual void OnEldestChanged(const Player&) {}  // who has been in the room the longest
};

// Who connects.
struct Credentials {
  std::string appId, version, uid, session;
};

// This device at the relay that the setting "relay-address" names. No call waits or fails; what can't be done
// in the present state is dropped.
class Client {
 public:
  static Client& Get();
  Client();
  ~Client();

  Listener<Callbacks> callbacks;
  ActionList<uint8_t, const Value&, int32_t> onEvent;  // code, content, the sender's actor number
  std::vector<std::string> allowedObjects;             // the templates that the room's players can make

  void Connect(Credentials credentials);
  void Disconnect();
  bool IsConnected() const { return _state != State::Offline; }  // or about to be
  bool IsReady() const { return _state > State::Connecting; }
  bool IsInRoom() const { return _state == State::InRoom; }
  const Credentials& GetCredentials() const { return _credentials; }

  void CreateRoom(const std::string& name, const RoomOptions& options);
  void JoinRoom(const std::string& name);
  void JoinRandomRoom(const Properties& expected, uint8_t maxPlayers);
  void LeaveRoom();
  const Room* CurrentRoom() const { return IsInRoom() ? &_room : nullptr; }
  void SetRoomProperty(const std::string& key, Value value);
  void SetListedKeys(const std::vector<std::string>& keys);
  void RaiseEvent(uint8_t code, const Value& content, const EventOptions& options = {});

  // Its properties can be set at any time, and go with it into every room.
  const Player& LocalPlayer() const { return _local; }
  void SetPlayerProperty(const std::string& key, Value value);
  void ClearPlayerProperties();  // for the next room

  // A copy of the template on every device of the room, with a `SharedObject`; this device's is given. The
  // others have theirs while this device is in the room, also after its return.
  Ref<SceneObject> MakeObject(const std::string& path);
  void DestroyObject(Ref<SceneObject> object);

  // Takes a message of the relay. False if it makes no sense, which ends the connection.
  bool Receive(std::string_view message);
  void Service();  // the frame's part

 private:
  enum class State { Offline, Connecting, Outside, Entering, InRoom };
  struct Shared {
    int32_t maker, number;  // this device's objects have the maker 0
    std::string path;
    Ref<SceneObject> object;
  };

  void _Send(const Writer& message);
  void _AskForRoom(Writer message);
  void _Lose(Cause cause);
  void _ForgetRoom();
  template <class Method, class... Args>
  void _Tell(Method method, const Args&... args);

  bool _OnWelcome();
  bool _OnRefused(Reader& message);
  bool _OnJoined(Reader& message);
  bool _OnRoomMessage(uint8_t kind, Reader& message);
  bool _OnRoomChanged(int32_t sender, Reader& message);
  bool _OnPlayerChanged(int32_t sender, Reader& message);
  bool _OnPlayerLeft(int32_t sender);
  void _MakeCopy(int32_t maker, int32_t number, const std::string& path);
  void _DestroyCopies(const std::function<bool(const Shared&)>& which);

  State _state = State::Offline;
  Credentials _credentials;
  std::unique_ptr<Link> _link;
  std::deque<void (Callbacks::*)()> _reports;  // of what this device did itself

  Player _local;
  Room _room;
  std::map<std::string, int, std::less<>> _unansweredWrites;  // of the room's keys
  std::vector<Shared> _objects;
  int32_t _lastObject = 0;
};

// For a replaced clock: waits until the relay has all that was sent, and this device all that is due for it.
// False if that takes longer.
bool Wait(double seconds);

}  // namespace engine::Relay
