#pragma once

#include "engine/objects/Action.h"
#include "engine/relay/RelayValues.h"
#include "engine/scene/Routine.h"
#include "foundation/objects/Singleton.h"
#include "multiplayer/lobby/MPObservers.h"

class UserTeam;

namespace MPGame {

struct RoomParams;

// What the local player brings into a room.
struct MPLobbyParams {
  struct MPPlayerParams {
    std::string revision;
    double joinRoomTime = 0;
    std::string name, session, uid, pid;
    std::shared_ptr<UserTeam> team;
    PlayerGameStatus gameStatus = PlayerGameStatus::Idle;
    bool isMaster = false;
  };
  struct MPMiscParams {
    std::string appId;
  };

  MPPlayerParams player;
  MPMiscParams misc;
};

// The game's one door to its room: it gets into one and out of it, writes and sends there, and tells its
// observers what happens.
class MPLobbyLogic : public Singleton<MPLobbyLogic>, public engine::Owner {
 public:
  using LobbyObserver = engine::Listener<IMPLobbyObserver>;
  using RoomObserver = engine::Listener<IMPRoomObserver>;
  using Properties = engine::Relay::Properties;
  using Value = engine::Relay::Value;

  bool isEnabled = true;
  bool isMarkedAsDisconnect = false;                           // the others have sent this player away
  PlayerStatus savedLocalPlayerStatus = PlayerStatus::NotSet;  // for after a reconnection

  // ---- In and out
  void Initialize(MPLobbyParams lobbyParams);
  void Reset();
  void CreateRoom(LobbyObserver lobbyObserver, const RoomParams& roomParams);
  void JoinRandomRoom(LobbyObserver lobbyObserver, const RoomParams& roomParams);
  void MakeRoomAsPrivate(bool isPrivate);
  // The connection ends a moment later, so that last words get out.
  void QuitRoom(bool isClearRoom = true);
  void QuitRoomAfterSecond(float delay);

  const MPLobbyParams& lobbyParams() const { return _lobbyParams; }
  RoomPtr currentRoom() const { return _currentRoom; }
  void SetCurrentRoom(RoomPtr room) { _currentRoom = std::move(room); }

  // ---- Writing and sending. A value that is there already isn't sent again; bytes always are.
  void SetRoomProperty(const std::string& key, Value value);
  void SetPlayerProperty(const std::string& key, Value value);
  // What the room holds now, such as after a return; empty outside it.
  Properties GetRoomProperties() const;
  // The content arrives as bytes: numbers in little-endian order, a text as its UTF-16 units.
  using Content =
      std::variant<std::monostate, int32_t, std::string, float, bool, uint8_t, engine::Relay::Bytes>;
  void SendMessage(Msg msgId, const Content& content, RoomTarget target = RoomTarget::Others,
                   std::vector<int32_t> targetList = {}, bool isReliable = true, bool addToRoomCache = false);

  // ---- From the connection layer
  void OnRoomPropertiesChanged(const Properties& properties, const std::string& senderPid);
  void OnPlayerPropertiesChanged(const std::string& pid, const Properties& properties);
  void OnEventHandler(uint8_t code, const Value& content, int32_t senderId);

  // ---- Observers. Screens hear only what the synchroniser passes on to them.
  engine::Listener<IMPSynchroniser> synchroniser;
  void AddRoomObserver(RoomObserver observer) { _roomObservers.AddOnce(observer); }
  void RemoveRoomObserver(RoomObserver observer) { _roomObservers.Remove(observer); }
  void AddViewRoomObserver(RoomObserver observer);
  void RemoveViewRoomObserver(RoomObserver observer) { _viewRoomObservers.Remove(observer); }
  int32_t GetViewRoomObserverCount() const { return static_cast<int32_t>(_viewRoomObservers.Count()); }
  // Both tell them inside the call.
  void QueueUpRoomEvent(RoomPtr room, RoomEvent event, RoomEventArgument argument);
  void QueueUpViewRoomEvent(RoomPtr room, RoomEvent event, RoomEventArgument argument);

 private:
  void _FinishQuitting();

  MPLobbyParams _lobbyParams;
  RoomPtr _currentRoom;
  engine::Listeners<IMPRoomObserver> _roomObservers, _viewRoomObservers;
  engine::Ref<engine::RunningRoutine> _disconnecting;
  bool _isTellingOfQuit = false;
};

}  // namespace MPGame
