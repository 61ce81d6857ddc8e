/*
 * Passes the game's requests for its room on to the connection layer, and what the layer reports
 * on to the synchroniser. Quitting happens in two parts: the room is disabled and its observers
 * are told at once, but the connection is cut by a routine a moment later. That routine is kept in
 * _disconnecting, so that a new request for a room can finish the quit first. Room events are told
 * to one of two lists of observers, inside the call that raises them.
 */
#include "multiplayer/lobby/MPLobbyLogic.h"

#include "engine/text/Unicode.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/connection/MPConnectionLayer.h"
#include "multiplayer/connection/MPConnectionStates.h"
#include "multiplayer/lobby/MPRoom.h"

namespace MPGame {
namespace {

using Connection::MPConnectionLayer;
using engine::Relay::Bytes;

// CreateRoom and JoinRandomRoom don't wait for this to pass: _FinishQuitting cuts it short.
constexpr double LastWords = 0.2;  // seconds

// The action is taken by value, so the routine keeps its own copy through the wait and the
// caller's may go.
engine::Routine After(double realSeconds, engine::Action<> action) {
  co_await engine::RealSeconds(realSeconds);
  action();
}

// Picks the form by the type that the content holds. The numbers, bool among them, fall to the
// generic overload, since the exact ones win for the rest.
struct BodyOf {
  engine::Relay::Value operator()(std::monostate) const { return {}; }
  engine::Relay::Value operator()(const Bytes& bytes) const { return bytes; }
  engine::Relay::Value operator()(const std::string& text) const {
    // "Hi" has two units and becomes the bytes 48 00 69 00. A character beyond the 16-bit range
    // takes two units, so four bytes.
    ByteWriter writer;
    for (char16_t unit : engine::Unicode::ToUtf16(text)) writer.Write(unit);
    return Bytes{writer.bytes};
  }
  engine::Relay::Value operator()(auto number) const {
    // The width follows the type, so the receiver must read the same one: an int32_t of 1 goes out
    // as 01 00 00 00.
    ByteWriter writer;
    writer.Write(number);
    return Bytes{writer.bytes};
  }
};

// The event decides what the argument must hold: an ErrorCode for OnLocalConfirmDisconnect, a
// player for the others. std::get throws if it holds the other kind.
void Tell(const engine::Listeners<IMPRoomObserver>& observers, const RoomPtr& room, RoomEvent event,
          const RoomEventArgument& argument) {
  using Observer = IMPRoomObserver;
  if (event == RoomEvent::OnLocalConfirmDisconnect)
    return observers.Tell(&Observer::OnLocalConfirmDisconnect, room, std::get<ErrorCode>(argument));
  // A new event about a player needs a row here; one without a row is passed over silently.
  static constexpr std::pair<RoomEvent, void (Observer::*)(const RoomPtr&, const PlayerPtr&)> aboutPlayers[] =
      {{RoomEvent::OnPlayerJoinedRoom, &Observer::OnPlayerJoinedRoom},
       {RoomEvent::OnPlayerLeftRoom, &Observer::OnPlayerLeftRoom},
       {RoomEvent::OnPlayerStatusChanged, &Observer::OnPlayerStatusChanged},
       {RoomEvent::OnLocalDisconnected, &Observer::OnLocalDisconnected},
       {RoomEvent::OnLocalReconnected, &Observer::OnLocalReconnected},
       {RoomEvent::OnPlayerGameStatusChanged, &Observer::OnPlayerGameStatusChanged},
       {RoomEvent::OnLobbyJoinedRoom, &Observer::OnLobbyJoinedRoom}};
  for (const auto& [named, method] : aboutPlayers)
    if (named == event) observers.Tell(method, room, std::get<PlayerPtr>(argument));
}

}  // namespace

// ---- In and out

void MPLobbyLogic::Initialize(MPLobbyParams lobbyParams) {
  if (!isEnabled) return;
  _lobbyParams = std::move(lobbyParams);
  savedLocalPlayerStatus = PlayerStatus::NotSet;
  isMarkedAsDisconnect = false;
}

void MPLobbyLogic::Reset() {
  // GetExisting may give nothing, and then there are no properties to remove.
  if (auto layer = MPConnectionLayer::GetExisting()) layer->TovraRemovePlayerProperties();
  isMarkedAsDisconnect = false;
}

// A quit that is still under way would end the new connection, and nobody would get an answer.
void MPLobbyLogic::_FinishQuitting() {
  // StopAllOf stops every routine of this object, a waiting QuitRoomAfterSecond included. The
  // stopped one would have disconnected, so that is done here at once.
  if (!_disconnecting) return;
  engine::Routine::StopAllOf(this);
  MPConnectionLayer::GetInstance()->Disconnect();
}

void MPLobbyLogic::CreateRoom(LobbyObserver lobbyObserver, const RoomParams& roomParams) {
  if (!isEnabled) return;
  _FinishQuitting();
  MPConnectionLayer::GetInstance()->CreateRoom(lobbyObserver, roomParams);
}

void MPLobbyLogic::JoinRandomRoom(LobbyObserver lobbyObserver, const RoomParams& roomParams) {
  if (!isEnabled) return;
  _FinishQuitting();
  MPConnectionLayer::GetInstance()->JoinRandomRoom(lobbyObserver, roomParams);
}

void MPLobbyLogic::MakeRoomAsPrivate(bool isPrivate) {
  if (isEnabled) MPConnectionLayer::GetInstance()->TovraRoomClose(isPrivate);
}

void MPLobbyLogic::QuitRoom(bool isClearRoom) {
  auto layer = MPConnectionLayer::GetExisting();
  if (!isEnabled || !layer) return;
  // This copy keeps the room alive through the call, even after _currentRoom is cleared below or
  // by an observer.
  const RoomPtr room = _currentRoom;
  // Comes before the telling, so that observers already find the room disabled.
  if (room) room->MarkAsDisabled();
  if (auto state = layer->currentState(); state && state->HasRoom()) {
    if (state->CanInterrupt()) state->OnInterrupted();
    // An observer may answer by quitting.
    if (room && !std::exchange(_isTellingOfQuit, true)) {
      // A QuitRoom from inside this call finds the flag raised and skips the telling, but still
      // does its clean-up and schedules the disconnect. The outer call then lowers the flag.
      QueueUpRoomEvent(room, RoomEvent::OnLocalConfirmDisconnect, ErrorCode::Disconnected);
      _isTellingOfQuit = false;
    }
  } else {
    layer->Reset();  // a room that is still on its way would be given, and cut off a moment later
  }
  // With isClearRoom false the disabled room stays readable through currentRoom().
  if (room && isClearRoom) {
    room->CleanUp();
    _currentRoom = nullptr;
  }
  _disconnecting = engine::Routine::Start(this, After(LastWords, {layer, &MPConnectionLayer::Disconnect}));
}

// Always clears the room, and does so only when the delay is over; until then the room goes on as
// before.
void MPLobbyLogic::QuitRoomAfterSecond(float delay) {
  engine::Routine::Start(this, After(delay, {this, [this] { QuitRoom(true); }}));
}

// ---- Writing and sending

void MPLobbyLogic::SetRoomProperty(const std::string& key, Value value) {
  MPConnectionLayer::GetInstance()->TovraSetRoomProperty(key, std::move(value));
}

void MPLobbyLogic::SetPlayerProperty(const std::string& key, Value value) {
  MPConnectionLayer::GetInstance()->TovraSetPlayerProperty(key, std::move(value));
}

MPLobbyLogic::Properties MPLobbyLogic::GetRoomProperties() const {
  const engine::Relay::Room* room = engine::Relay::Client::Get().CurrentRoom();
  return room ? room->properties : Properties();
}

void MPLobbyLogic::SendMessage(Msg msgId, const Content& content, RoomTarget target,
                               std::vector<int32_t> targetList, bool isReliable, bool addToRoomCache) {
  // The event travels as its number: Game_SyncPlayerEmoji is the fourth after First, which is 10,
  // so it goes out as 14.
  MPConnectionLayer::GetInstance()->TovraSendMessage(static_cast<uint8_t>(msgId),
                                                     std::visit(BodyOf(), content), target,
                                                     std::move(targetList), isReliable, addToRoomCache);
}

// ---- From the connection layer

void MPLobbyLogic::OnRoomPropertiesChanged(const Properties& properties, const std::string& senderPid) {
  // Only these three keys set the room up anew; a change of GAME_WAVE alone goes straight to the
  // synchroniser.
  const bool hasMaster = properties.contains(RoomConst::MASTER_PID);
  if (_currentRoom && (hasMaster || properties.contains(RoomConst::ROOM_HASH) ||
                       properties.contains(RoomConst::IS_EVENT_ZONE))) {
    _currentRoom->Setup(MPConnectionLayer::GetInstance()->TovraGetRoomParams());
    if (hasMaster && Common::IsTestingUser()) Common::Log("[Lobby] OnRoomPropertiesChanged : True");
  }
  // Comes after Setup, so the check sees the new parameters. The master stays in a disabled room,
  // the others leave it, and the synchroniser may then hear of the change when currentRoom() is
  // already empty.
  if (_currentRoom && _currentRoom->IsDisabledRoom() && !_lobbyParams.player.isMaster) QuitRoom(true);
  if (synchroniser) synchroniser.hears->OnRoomPropertiesChanged(properties, senderPid);
}

void MPLobbyLogic::OnPlayerPropertiesChanged(const std::string& pid, const Properties& properties) {
  if (synchroniser) synchroniser.hears->OnPlayerPropertiesChanged(pid, properties);
}

void MPLobbyLogic::OnEventHandler(uint8_t code, const Value& content, int32_t senderId) {
  // Content that isn't bytes is dropped, as SendMessage packs numbers and texts into bytes.
  const auto* body = std::get_if<Bytes>(&content);
  if (synchroniser && body) synchroniser.hears->OnEventHandler(code, body->data, senderId);
}

// ---- Observers

void MPLobbyLogic::AddViewRoomObserver(RoomObserver observer) {
  // Removing the observer from a copy shows whether it is a room observer: with three in the list,
  // a copy of two means it is. It is then not added, or it would hear an event twice that is told
  // to both lists.
  engine::Listeners<IMPRoomObserver> others = _roomObservers;
  others.Remove(observer);
  if (others.Count() == _roomObservers.Count()) _viewRoomObservers.AddOnce(observer);
}

// Room and argument are taken by value, so both last through the telling even if an observer lets
// go of them.
void MPLobbyLogic::QueueUpRoomEvent(RoomPtr room, RoomEvent event, RoomEventArgument argument) {
  Tell(_roomObservers, room, event, argument);
}

void MPLobbyLogic::QueueUpViewRoomEvent(RoomPtr room, RoomEvent event, RoomEventArgument argument) {
  Tell(_viewRoomObservers, room, event, argument);
}

}  // namespace MPGame
