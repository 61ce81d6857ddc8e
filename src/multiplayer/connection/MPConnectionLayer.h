#pragma once

#include <deque>
#include <optional>

#include "app/ApplicationControl.h"
#include "engine/relay/RelayClient.h"
#include "multiplayer/lobby/MPRoom.h"

namespace MPGame {
class MPLobbyLogic;
struct MPLobbyParams;
struct RoomParams;
}  // namespace MPGame

namespace MPGame::Connection {

MPLobbyLogic& Lobby();

class MPConnectionState;

// The only place where the game talks to the relay's client. It runs a queue of states, of which the current
// one decides what comes next; it holds all the relay's settings; and it keeps the lobby's room in step with
// the relay's.
class MPConnectionLayer : public LogicComponent<MPConnectionLayer> {
 public:
  using LobbyObserver = engine::Listener<IMPLobbyObserver>;
  using Properties = engine::Relay::Properties;
  using RelayPlayer = engine::Relay::Player;
  using StatePtr = std::shared_ptr<MPConnectionState>;
  using Value = engine::Relay::Value;

  // The event codes that are the layer's own. `PLAYER_QUIT` sends its receiver away, and with
  // `PLAYER_GOODBYE` a player leaves for good. The others are never sent.
  enum class SysMsg : uint8_t { ACK = 1, PLAYER_QUIT, PLAYER_TIMEOUT, PLAYER_GOODBYE, LAST = 10 };

  static const engine::ClassInfo& Class();
  void Init();

  // ---- The queue of states
  StatePtr currentState() const { return _currentState; }
  void AppendState(StatePtr state) { _stateQueues.push_back(std::move(state)); }
  void ExecuteNextState();
  void Reset();
  void Disconnect();  // and reset

  // Neither gives an answer while an earlier request still connects or has its room.
  void CreateRoom(LobbyObserver observer, const RoomParams& roomParams);
  void JoinRandomRoom(LobbyObserver observer, const RoomParams& roomParams);

  // ---- The relay's operations; it answers through the callbacks
  void TovraConnectToServer(const MPLobbyParams& lobbyParams, std::optional<Properties> table = std::nullopt);
  void TovraCreateRoom(const RoomParams& roomParams);
  void TovraJoinRandomRoom(const RoomParams& roomParams);
  void TovraRejoinRoom(const RoomPtr& room);
  void TovraDisconnect();
  void TovraKickPlayer(const RelayPlayer& player);
  // Every event is reliable.
  void TovraSendMessage(uint8_t msgId, const Value& content, RoomTarget toTarget,
                        std::vector<int32_t> targetList, bool isReliable, bool addToRoomCache);
  void TovraSetPlayerProperty(const std::string& key, Value value);
  void TovraSetRoomProperty(const std::string& key, Value value);
  void TovraRoomClose(bool isPrivate);
  void TovraRemovePlayerProperties();
  MPRoomParams TovraGetRoomParams() const;

  // ---- The callbacks that concern more than the current state
  void MPOnJoinedRoom();
  void MPOnRandomJoinFailed(int32_t code, const std::string& message);
  void MPOnPlayerConnected(const RelayPlayer& player);
  void MPOnPlayerDisconnected(const RelayPlayer& player);
  void MPOnPlayerPropertiesChanged(const RelayPlayer& player, const Properties& changed);
  void MPOnCustomRoomPropertiesChanged(const Properties& changed, const RelayPlayer& sender);
  void OnEventReceived(uint8_t eventCode, const Value& content, int32_t senderId);

  void OnPaused(bool paused) override;
  void OnQuit() override;

 private:
  void _Enter(LobbyObserver observer, StatePtr roomState);
  void _InterruptState();
  void _RefuseDisabledRoom();
  void _OnPlayerKicked(int32_t senderId);

  std::deque<StatePtr> _stateQueues;
  StatePtr _currentState;
  std::optional<int64_t> _pausedAt;  // Unix milliseconds
};

}  // namespace MPGame::Connection
