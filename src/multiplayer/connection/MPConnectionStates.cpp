/*
 * Decides, state by state, how a player gets into a room, stays there and comes back after a loss.
 * Each state starts an operation of the layer and waits for the callback that answers it, then
 * appends a successor if needed and calls ExecuteNextState. From the room a loss leads to the
 * reconnecting state, and a successful join leads back to the room.
 */
#include "multiplayer/connection/MPConnectionStates.h"

#include "multiplayer/connection/MPConnectionHelper.h"
#include "multiplayer/connection/MPConnectionLayer.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/voice/VoiceParleyController.h"

namespace MPGame::Connection {
namespace {

void RaiseForLocalPlayer(RoomEvent event) {
  const RoomPtr room = Lobby().currentRoom();
  // Without a room or a local player in it the event is dropped.
  if (room && room->GetLocalPlayer()) Lobby().QueueUpRoomEvent(room, event, room->GetLocalPlayer());
}

}  // namespace

// The observer hears of it last, so that it may ask again.
void MPConnectionState::_GiveUp() {
  _layer->Disconnect();
  if (lobbyObserver) lobbyObserver.hears->OnDisconnected();
}

void MPConnectionState::_StayInRoom() {
  _layer->AppendState(std::make_shared<MPCStateOnRoom>(_layer));
  _layer->ExecuteNextState();
}

// ---- The way in

void MPCStateConnectToServer::Execute() {
  // A relay that is ready already would send no new OnConnectedToMaster, so the queue has to move
  // on here.
  if (engine::Relay::Client::Get().IsReady()) return _layer->ExecuteNextState();
  _layer->TovraConnectToServer(Lobby().lobbyParams());
}

void MPCStateConnectToServer::OnConnectedToMaster() {
  _layer->ExecuteNextState();
}

void MPCStateCreateRoom::Execute() {
  _layer->TovraCreateRoom(_roomParams);
}

void MPCStateJoinRandomRoom::Execute() {
  _layer->TovraJoinRandomRoom(_roomParams);
}

// ---- In the room

void MPCStateOnRoom::OnDisconnectedFromParley() {
  if (_isQuitting) return;
  // The reconnecting state is current before the event is queued, so attempts don't wait for
  // anyone to handle it.
  _layer->AppendState(std::make_shared<MPCStateReconnect>(_layer));
  _layer->ExecuteNextState();
  RaiseForLocalPlayer(RoomEvent::OnLocalDisconnected);
}

void MPCStateOnRoom::OnPlayerBeKicked() {
  if (_isQuitting) return;  // each of the others sends it
  Lobby().isMarkedAsDisconnect = true;
  // Queued before QuitRoom, while the lobby still has the room that the event names.
  Lobby().QueueUpRoomEvent(Lobby().currentRoom(), RoomEvent::OnLocalConfirmDisconnect, ErrorCode::BeKicked);
  Lobby().QuitRoom(true);
}

// ---- The way back

void MPCStateReconnect::_Start(engine::Routine routine) {
  // Stopping the earlier routine first leaves one attempt at a time; after an interruption or a
  // hopeless answer none is started.
  engine::Routine::StopAllOf(this);
  if (!_isStopReconnect) engine::Routine::Start(this, std::move(routine));
}

void MPCStateReconnect::OnInterrupted() {
  _isStopReconnect = true;
  engine::Routine::StopAllOf(this);
}

engine::Routine MPCStateReconnect::_ConnectServerAfterSecond() {
  co_await engine::Seconds(1);
  const RoomPtr room = Lobby().currentRoom();
  std::optional<Properties> table;
  // Built after the pause, so the table carries the player's status as it is now, and he returns
  // with it instead of as NotReady.
  if (room && room->GetLocalPlayer())
    table = MPConnectionHelper::CreatePlayerCustomPropertiesHashtable(*room->GetLocalPlayer());
  _layer->TovraConnectToServer(Lobby().lobbyParams(), std::move(table));
}

engine::Routine MPCStateReconnect::_JoinRoom() {
  co_await engine::NextFrame();
  if (Lobby().currentRoom())
    _layer->TovraRejoinRoom(Lobby().currentRoom());
  else
    OnJoinRoomFailed(0, "");
}

void MPCStateReconnect::OnConnectionFail(Cause) {
  // The layer's own Disconnect would also reset the queue, and so interrupt this state and end the
  // attempts.
  _layer->TovraDisconnect();
}

void MPCStateReconnect::OnJoinedRoom() {
  if (_isStopReconnect) return;
  // This ends the current state, so the lines after it use none of its members.
  _StayInRoom();
  RaiseForLocalPlayer(RoomEvent::OnLocalReconnected);
  if (auto voice = VoiceParley::VoiceParleyController::GetInstance()) voice->Reconnect();
}

// On the room's screen no count-down would end the attempts.
void MPCStateReconnect::OnJoinRoomFailed(int32_t code, const std::string&) {
  const bool isHopeless = code == engine::Relay::RoomDoesNotExist || code == engine::Relay::RoomIsFull;
  // Only a room that is gone or full ends the attempts, and only while someone views the room;
  // otherwise the connection is dropped and this state stays current.
  if (!isHopeless || Lobby().GetViewRoomObserverCount() == 0) return _layer->TovraDisconnect();
  _isStopReconnect = true;
  Lobby().QueueUpRoomEvent(nullptr, RoomEvent::OnLocalConfirmDisconnect, ErrorCode::Disconnected);
}

}  // namespace MPGame::Connection
