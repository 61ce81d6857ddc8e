/*
 * Each step of a visit is an object of its own, and the layer holds one of them as its current
 * state. The relay's callbacks reach that object, and every handler does nothing by default, so a
 * state overrides just the events that matter to its step. Failures on the way in end in _GiveUp,
 * a successful join in _StayInRoom. MPLobbyLogic::QuitRoom reads HasRoom and CanInterrupt to
 * decide how to end the visit.
 */
#pragma once

#include "engine/relay/RelayClient.h"
#include "engine/scene/Routine.h"
#include "multiplayer/lobby/MPObservers.h"
#include "multiplayer/records/LobbyRecords.h"

// The steps of a visit to the relay: connect, create or join, stay in the room, and come back into it.
namespace MPGame::Connection {

class MPConnectionLayer;

// What the current state hears of the relay.
class IMPConnectionCallback {
 public:
  using Cause = engine::Relay::Cause;
  using Properties = engine::Relay::Properties;
  using RelayPlayer = engine::Relay::Player;

  virtual ~IMPConnectionCallback() = default;
  virtual void OnConnectedToParley() {}
  virtual void OnFailedToConnectToParley(Cause) {}
  virtual void OnConnectionFail(Cause) {}
  virtual void OnDisconnectedFromParley() {}
  virtual void OnConnectedToMaster() {}
  virtual void OnMasterClientSwitched(const RelayPlayer&) {}
  virtual void OnCreatedRoom() {}
  virtual void OnJoinedRoom() {}
  virtual void OnLeftRoom() {}
  virtual void OnCreateRoomFailed(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnJoinRoomFailed(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnRandomJoinFailed(int32_t /*code*/, const std::string& /*message*/) {}
  virtual void OnCustomRoomPropertiesChanged(const Properties&) {}
  virtual void OnPlayerConnected(const RelayPlayer&) {}
  virtual void OnPlayerDisconnected(const RelayPlayer&) {}
  virtual void OnPlayerPropertiesChanged(const RelayPlayer&, const Properties&) {}
  // Not a callback of the relay's client: MPParleyCallback has no handler that leads here
  // directly.
  virtual void OnPlayerBeKicked() {}
};

// A state may be replaced inside any of its calls, so who calls it holds it.
class MPConnectionState : public IMPConnectionCallback, public engine::Owner {
 public:
  explicit MPConnectionState(engine::Ref<MPConnectionLayer> layer) : _layer(layer) {}

  virtual void Execute() {}
  // QuitRoom calls this while the connection still stands; the disconnect follows a moment later.
  // It reaches only a state whose HasRoom and CanInterrupt are both true.
  virtual void OnInterrupted() {}
  virtual void OnExit() {}
  virtual bool CanInterrupt() const { return true; }
  // False makes QuitRoom reset the layer at once; true makes it interrupt the state and tell the
  // room's observers that the room is lost.
  virtual bool HasRoom() const { return false; }  // it is in one, or on the way back
  virtual const char* Name() const = 0;

  engine::Listener<IMPLobbyObserver> lobbyObserver;

 protected:
  // The common end of a failed connection and of a refused creation.
  void _GiveUp();
  void _StayInRoom();

  engine::Ref<MPConnectionLayer> _layer;
};

class MPCStateConnectToServer : public MPConnectionState {
 public:
  using MPConnectionState::MPConnectionState;

  void Execute() override;
  void OnConnectedToMaster() override;
  void OnFailedToConnectToParley(Cause) override { _GiveUp(); }
  // HasRoom is false here too, so QuitRoom resets the layer before it would ask this.
  bool CanInterrupt() const override { return false; }
  const char* Name() const override { return "MPCStateConnectToServer"; }
};

// What creating and joining share.
class MPCStateEnterRoom : public MPConnectionState {
 public:
  // The parameters are taken by value and moved in, so the state doesn't depend on the caller's
  // object while it waits for the relay.
  MPCStateEnterRoom(engine::Ref<MPConnectionLayer> layer, RoomParams roomParams)
      : MPConnectionState(layer), _roomParams(std::move(roomParams)) {}

  // Creating ends here as well: MPCStateCreateRoom leaves OnCreatedRoom alone and moves on only
  // once the room is joined.
  void OnJoinedRoom() override { _StayInRoom(); }
  void OnConnectionFail(Cause) override { _GiveUp(); }

 protected:
  RoomParams _roomParams;
};

class MPCStateCreateRoom : public MPCStateEnterRoom {
 public:
  using MPCStateEnterRoom::MPCStateEnterRoom;

  void Execute() override;
  void OnCreateRoomFailed(int32_t, const std::string&) override { _GiveUp(); }
  const char* Name() const override { return "MPCStateCreateRoom"; }
};

// A refused random join has no handler here, because MPParleyCallback gives it to the layer and
// not to the state.
class MPCStateJoinRandomRoom : public MPCStateEnterRoom {
 public:
  using MPCStateEnterRoom::MPCStateEnterRoom;

  void Execute() override;
  const char* Name() const override { return "MPCStateJoinRandomRoom"; }
};

class MPCStateOnRoom : public MPConnectionState {
 public:
  using MPConnectionState::MPConnectionState;

  void OnDisconnectedFromParley() override;
  void OnPlayerBeKicked() override;
  void OnInterrupted() override { _isQuitting = true; }
  bool HasRoom() const override { return true; }
  const char* Name() const override { return "MPCStateOnRoom"; }

 private:
  // Raised by OnInterrupted, so it is already true when the disconnect that QuitRoom has scheduled
  // arrives.
  bool _isQuitting = false;
};

// Tries again a second after every failure, until it is back or is interrupted.
class MPCStateReconnect : public MPConnectionState {
 public:
  using MPConnectionState::MPConnectionState;

  // Also the retry itself: a failed attempt and a lost connection both come back through here and
  // begin a new wait.
  void Execute() override { _Start(_ConnectServerAfterSecond()); }
  void OnFailedToConnectToParley(Cause) override { Execute(); }
  void OnDisconnectedFromParley() override { Execute(); }
  void OnConnectionFail(Cause) override;
  // Being connected again isn't being back: the room has to be joined in a second step, which
  // OnJoinedRoom or OnJoinRoomFailed answers.
  void OnConnectedToMaster() override { _Start(_JoinRoom()); }
  void OnJoinedRoom() override;
  void OnJoinRoomFailed(int32_t code, const std::string& message) override;
  void OnInterrupted() override;
  // True although the connection is down, so that quitting during a reconnection interrupts it and
  // still tells the observers.
  bool HasRoom() const override { return true; }
  const char* Name() const override { return "MPCStateReconnect"; }

 private:
  void _Start(engine::Routine routine);
  engine::Routine _ConnectServerAfterSecond();
  engine::Routine _JoinRoom();

  bool _isStopReconnect = false;
};

}  // namespace MPGame::Connection
