/*
 * Carries requests from the lobby to the relay and the relay's answers back. A request for a room
 * puts states into a queue; each state starts a relay operation when it becomes current, and a
 * callback later lets it move the queue on. Callbacks also update the lobby's room, so a state and
 * the room learn of the same change together. A lobby room that outlives the connection is what
 * marks a later join as a return. Because a state or an observer may change the queue while it is
 * being called, methods hold the current state in a local pointer first.
 */
#include "multiplayer/connection/MPConnectionLayer.h"

#include "data/account/UserAccountManager.h"
#include "engine/formats/Crypto.h"
#include "engine/scene/Time.h"
#include "foundation/system/Watchdog.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/connection/MPConnectionHelper.h"
#include "multiplayer/connection/MPConnectionStates.h"
#include "multiplayer/connection/MPParleyCallback.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/voice/VoiceParleyController.h"

namespace MPGame::Connection {

DESCRIBE(MPConnectionLayer, engine::Component)

namespace {

using Helper = MPConnectionHelper;
using VoiceParley::VoiceParleyController;

constexpr int64_t LongPause = 600'000;  // milliseconds

engine::Relay::Client& Relay() {
  return engine::Relay::Client::Get();
}

// A difference is only logged; the players stay in the room.
void CheckRevisions(const MPRoom& room) {
  if (!room.IsPlayerRevisionSame()) Watchdog::Log("[Room] Player's Revision is not same.");
}

}  // namespace

MPLobbyLogic& Lobby() {
  return *MPLobbyLogic::GetInstance();
}

void MPConnectionLayer::Init() {
  engine::SceneObject::Create("MPParleyCallback", Object())
      ->AddComponent<MPParleyCallback>()
      ->SetCallback(this);
  Relay().onEvent.Add({this, &MPConnectionLayer::OnEventReceived});
  Relay().allowedObjects = {VoiceParleyController::SpeakerName};
}

// ---- The queue of states

void MPConnectionLayer::ExecuteNextState() {
  // The member is emptied before OnExit runs, so a nested call can't end the same state twice,
  // while the local pointer keeps the state alive until OnExit returns.
  if (const StatePtr ended = std::exchange(_currentState, nullptr)) ended->OnExit();
  if (_stateQueues.empty()) return;
  // Execute may itself move the queue on, as the connecting state does when the relay is ready
  // already. The local pointer keeps this state alive through that, and the log below then names
  // whichever state is current by then.
  const StatePtr next = _currentState = _stateQueues.front();
  _stateQueues.pop_front();
  next->Execute();
  if (_currentState && Common::IsTestingUser())
    Common::Log(std::string("MPConnectionLayer: currentState = MPGame.Connection.") + _currentState->Name());
}

// An interrupted state gets OnInterrupted instead of OnExit, and nothing from the queue takes its
// place.
void MPConnectionLayer::_InterruptState() {
  if (const StatePtr ended = std::exchange(_currentState, nullptr)) ended->OnInterrupted();
}

void MPConnectionLayer::Reset() {
  // The queue is emptied first, so a state that reacts to the interruption by asking for the next
  // one finds none.
  _stateQueues.clear();
  _InterruptState();
}

// The relay reports it in a later frame, when no state is left to take it for a loss.
void MPConnectionLayer::Disconnect() {
  // Voice is disconnected while the relay is still connected; the reset comes last, after the
  // goodbye has been handed over.
  if (auto voice = VoiceParleyController::GetInstance()) voice->Disconnect();
  TovraDisconnect();
  Reset();
}

void MPConnectionLayer::CreateRoom(LobbyObserver observer, const RoomParams& roomParams) {
  // A current state that can't be interrupted wins over the new request, which is then dropped
  // without a word to its observer.
  if (_currentState && !_currentState->CanInterrupt()) return;
  _InterruptState();
  _Enter(observer, std::make_shared<MPCStateCreateRoom>(this, roomParams));
}

void MPConnectionLayer::JoinRandomRoom(LobbyObserver observer, const RoomParams& roomParams) {
  _Enter(observer, std::make_shared<MPCStateJoinRandomRoom>(this, roomParams));
}

void MPConnectionLayer::_Enter(LobbyObserver observer, StatePtr roomState) {
  // A relay that is still connecting, or has a room, takes no new request. One that is connected,
  // ready and outside a room skips the connecting state and goes straight to the room state.
  if (Relay().IsConnected() && (!Relay().IsReady() || Relay().IsInRoom())) return;
  if (!Relay().IsConnected()) AppendState(std::make_shared<MPCStateConnectToServer>(this));
  AppendState(std::move(roomState));
  // The connecting state needs the observer as well, or a failure before the room is reached would
  // go unheard.
  for (const StatePtr& state : _stateQueues) state->lobbyObserver = observer;
  ExecuteNextState();
}

void MPConnectionLayer::OnPaused(bool paused) {
  const int64_t now = engine::Time::UnixMilliseconds();
  // Resuming takes the stored time and clears it, so a second resume without a pause between does
  // nothing. Paused at 1,000,000, a resume at 1,599,999 keeps the connection and one at 1,600,000
  // ends it.
  const std::optional<int64_t> since = std::exchange(_pausedAt, paused ? std::optional(now) : std::nullopt);
  if (paused || !since || now - *since < LongPause) return;
  // The room is over, and whoever shows it has to hear that.
  const StatePtr state = _currentState;
  // The state was fetched beforehand because Disconnect clears the current one, and its observer
  // is still needed afterwards.
  if (Lobby().currentRoom()) Lobby().QuitRoom(true);
  Disconnect();
  if (state && state->lobbyObserver) state->lobbyObserver.hears->OnDisconnected();
}

// Nobody awaits a player who has closed his game.
void MPConnectionLayer::OnQuit() {
  constexpr double SecondsToSend = 1;
  if (!Relay().IsInRoom()) return;
  if (const RoomPtr room = Lobby().currentRoom()) room->MarkAsDisabled();
  Disconnect();
  // The goodbye and the leaving have only been handed to the relay's client so far; without this
  // wait the game could close before they are sent.
  engine::Relay::Wait(SecondsToSend);
}

// ---- The relay's operations

void MPConnectionLayer::TovraConnectToServer(const MPLobbyParams& lobbyParams,
                                             std::optional<Properties> table) {
  // An existing connection is kept as it is, and a given table is then ignored.
  if (Relay().IsConnected()) return;
  const MPLobbyParams::MPPlayerParams& player = lobbyParams.player;
  // A first connection builds its table from the lobby's parameters, while a reconnect brings one
  // made from the room's player. GAMESTATUS is left out here, so others read it as Idle.
  if (!table)
    table = Properties{{PlayerConst::NAME, player.name},
                       {PlayerConst::SESSION, player.session},
                       {PlayerConst::STATUS, static_cast<uint8_t>(PlayerStatus::NotReady)},
                       {PlayerConst::TEAM, Helper::TeamBytes(player.team)},
                       {PlayerConst::REVISION, player.revision},
                       {PlayerConst::JOINROOMTIME, player.joinRoomTime}};
  // Old properties are cleared first, since keys that the new table lacks would otherwise remain.
  // All are set before Connect, so they are in place by the time a room is entered.
  TovraRemovePlayerProperties();
  for (const auto& [key, value] : *table) Relay().SetPlayerProperty(key, value);
  const std::shared_ptr<UserAccount>& account = UserAccountManager::GetInstance()->localAccount();
  Relay().Connect({.appId = lobbyParams.misc.appId,
                   .version = Const::SERVER_VERSION,
                   .uid = player.pid,
                   .session = account ? account->sessionId : ""});
}

void MPConnectionLayer::TovraCreateRoom(const RoomParams& roomParams) {
  // ROOM_HASH is the one listed key because it is what TovraJoinRandomRoom asks for.
  engine::Relay::RoomOptions options{
      .maxPlayers = Const::MAXTEAMSIZE,
      .keepMilliseconds = Const::ROOMTTL,
      .properties = {{RoomConst::MASTER_PID, Relay().LocalPlayer().name},
                     {RoomConst::MASTER_NAME, roomParams.masterName},
                     {RoomConst::MASTER_TEAM, Helper::TeamBytes(roomParams.masterTeam)}},
      .listedKeys = {RoomConst::ROOM_HASH},
      .openKeys = {RoomConst::GAME_ACTION}};
  // Without a hash the event and floor properties are missing too, and a reader gets false and an
  // empty name for them.
  if (!roomParams.roomHash().empty()) {
    Common::Log("[Layer] OnCreateRoom - " + roomParams.roomHash());
    options.properties[RoomConst::ROOM_HASH] = roomParams.roomHash();
    options.properties[RoomConst::IS_EVENT_ZONE] = roomParams.isEventFloor;
    options.properties[RoomConst::FLOOR_NAME] = roomParams.floorName;
  }
  // The new GUID keeps the names of two rooms with the same prefix apart.
  Relay().CreateRoom(roomParams.roomNamePrefix + engine::Crypto::NewGuid(), options);
}

void MPConnectionLayer::TovraJoinRandomRoom(const RoomParams& roomParams) {
  // Without a hash this stays empty, so the search sets no condition on a room's properties.
  Properties expected;
  if (!roomParams.roomHash().empty()) {
    Common::Log("[Layer] OnJoinRandomRoom - " + roomParams.roomHash());
    expected[RoomConst::ROOM_HASH] = roomParams.roomHash();
  }
  Relay().JoinRandomRoom(expected, Const::MAXTEAMSIZE);
}

void MPConnectionLayer::TovraRejoinRoom(const RoomPtr& room) {
  if (room && !room->roomPid().empty()) Relay().JoinRoom(room->roomPid());
}

void MPConnectionLayer::TovraDisconnect() {
  // The goodbye has to go before LeaveRoom, as it can only reach the others from inside the room.
  // It isn't cached, so those who join later don't get it.
  TovraSendMessage(static_cast<uint8_t>(SysMsg::PLAYER_GOODBYE), {}, RoomTarget::Others, {}, true, false);
  Relay().LeaveRoom();
  Relay().Disconnect();
}

void MPConnectionLayer::TovraKickPlayer(const RelayPlayer& player) {
  Common::Log("[Layer] Kicked Player : " + player.name);
  // This only asks the receiver to go: his own layer handles the event and his current state does
  // the quitting.
  TovraSendMessage(static_cast<uint8_t>(SysMsg::PLAYER_QUIT), {}, RoomTarget::Restricted, {player.actor},
                   true, false);
}

void MPConnectionLayer::TovraSendMessage(uint8_t msgId, const Value& content, RoomTarget toTarget,
                                         std::vector<int32_t> targetList, bool /*isReliable*/,
                                         bool addToRoomCache) {
  using To = engine::Relay::EventOptions::To;
  // The master is looked up in the lobby's room at the time of sending, and his actor number
  // replaces the given list. Without a room or a known master the message is dropped.
  if (toTarget == RoomTarget::RoomMaster) {
    const PlayerPtr master = Lobby().currentRoom() ? Lobby().currentRoom()->GetMasterPlayer() : nullptr;
    if (!master) return;
    targetList = {master->actorId()};
  }
  // RoomMaster and Restricted both end here as a list of actors.
  const To to = toTarget == RoomTarget::Others ? To::Others
                : toTarget == RoomTarget::All  ? To::All
                                               : To::Actors;
  Relay().RaiseEvent(msgId, content, {to, std::move(targetList), addToRoomCache});
}

void MPConnectionLayer::TovraSetPlayerProperty(const std::string& key, Value value) {
  // A value that the player already has isn't sent again, so callers may set it repeatedly.
  if (!Relay().LocalPlayer().properties.Holds(key, value)) Relay().SetPlayerProperty(key, std::move(value));
}

void MPConnectionLayer::TovraSetRoomProperty(const std::string& key, Value value) {
  const engine::Relay::Room* room = Relay().CurrentRoom();
  // Outside a room this does nothing, and the value isn't kept for a later one.
  if (room && !room->properties.Holds(key, value)) Relay().SetRoomProperty(key, std::move(value));
}

void MPConnectionLayer::TovraRoomClose(bool isPrivate) {
  // The room isn't shut, its hash is just taken off the list, so a search by hash no longer
  // matches it; passing false lists it again.
  Relay().SetListedKeys(isPrivate ? std::vector<std::string>()
                                  : std::vector<std::string>{RoomConst::ROOM_HASH});
}

void MPConnectionLayer::TovraRemovePlayerProperties() {
  Relay().ClearPlayerProperties();
}

MPRoomParams MPConnectionLayer::TovraGetRoomParams() const {
  return Relay().IsInRoom() ? Helper::CreateMPRoomParams(*Relay().CurrentRoom()) : MPRoomParams();
}

// ---- The callbacks

void MPConnectionLayer::MPOnJoinedRoom() {
  const StatePtr state = _currentState;
  RoomPtr room = Lobby().currentRoom();
  // On a return the lobby's MPRoom is updated in place, so those who hold a pointer to it keep the
  // right one.
  const bool isReturn = room != nullptr;
  if (!isReturn && !(state && state->lobbyObserver)) return;  // nobody wants it any more
  if (isReturn)
    room->Setup(TovraGetRoomParams());
  else
    room = std::make_shared<MPRoom>(TovraGetRoomParams());
  if (room->IsDisabledRoom()) return _RefuseDisabledRoom();

  // This is a copy, so the loops below don't depend on the relay's own list staying unchanged.
  const std::vector<RelayPlayer> players = Relay().CurrentRoom()->players;
  Common::Log("[Layer] Joined Room as " + std::to_string(Relay().LocalPlayer().actor) + ", one of " +
              std::to_string(players.size()));
  // What the master said of it while away is lost.
  if (room->IsMaster()) TovraRoomClose(room->isPrivateRoom());
  // Players who left while this device was away sent no event that it could receive, so they are
  // found by comparing names, and removed before the others are added or updated.
  std::vector<std::string> pids;
  for (const RelayPlayer& player : players) pids.push_back(player.name);
  room->RemovePlayersNotInList(pids);
  for (const RelayPlayer& player : players)
    if (!room->AddOrUpdatePlayer(Helper::CreateMPPlayerParams(player, room->masterPid())) && room->IsMaster())
      TovraKickPlayer(player);
  CheckRevisions(*room);

  if (!isReturn) {
    // The room is set before the observer hears of it, so that he finds it in the lobby. On a
    // return he isn't told; the reconnecting state raises an event instead.
    Lobby().SetCurrentRoom(room);
    state->lobbyObserver.hears->OnLobbyJoinedRoom(room);
  }
  // Read afresh, since the observer may have moved the queue on or reset it.
  if (const StatePtr current = _currentState) current->OnJoinedRoom();
}

void MPConnectionLayer::_RefuseDisabledRoom() {
  Common::Log("[Layer] Joined Room, But the room is disabled....");
  // Who returns has no observer that waits for an answer, and has missed the closing.
  if (Lobby().currentRoom()) return Lobby().QuitRoom(true);
  // A newcomer is told the same as if no room had been found; the code 0 goes only to the state,
  // as the observer gets a fixed error.
  MPOnRandomJoinFailed(0, "Room is disabled");
}

void MPConnectionLayer::MPOnRandomJoinFailed(int32_t code, const std::string& message) {
  // Held in a local pointer because the state may end itself in OnRandomJoinFailed, while its
  // observer is still to be called.
  const StatePtr state = _currentState;
  if (!state) return;
  state->OnRandomJoinFailed(code, message);
  if (state->lobbyObserver)
    state->lobbyObserver.hears->OnLobbyJoinRandomRoomFailed(ErrorCode::RoomDoesNotExist);
}

void MPConnectionLayer::MPOnPlayerConnected(const RelayPlayer& player) {
  // The room is updated before the state hears of the player, so the state can already look him up
  // there.
  if (const RoomPtr room = Lobby().currentRoom()) {
    const MPPlayerParams params = Helper::CreateMPPlayerParams(player, room->masterPid());
    Common::Log(std::string("[Layer] MPOnPlayerConnected, islocal: ") + (params.isLocal ? "True" : "False") +
                ", isMaster: " + (params.isMaster ? "True" : "False"));
    if (!room->AddOrUpdatePlayer(params)) TovraKickPlayer(player);
    CheckRevisions(*room);
  }
  if (const StatePtr state = _currentState) state->OnPlayerConnected(player);
}

void MPConnectionLayer::MPOnPlayerDisconnected(const RelayPlayer& player) {
  // Removed first, so the state sees the room without him.
  if (const RoomPtr room = Lobby().currentRoom()) room->RemovePlayer(player.name);
  if (const StatePtr state = _currentState) state->OnPlayerDisconnected(player);
}

void MPConnectionLayer::MPOnPlayerPropertiesChanged(const RelayPlayer& player, const Properties& changed) {
  if (const StatePtr state = _currentState) state->OnPlayerPropertiesChanged(player, changed);
  Lobby().OnPlayerPropertiesChanged(player.name, changed);
}

void MPConnectionLayer::MPOnCustomRoomPropertiesChanged(const Properties& changed,
                                                        const RelayPlayer& sender) {
  if (const StatePtr state = _currentState) state->OnCustomRoomPropertiesChanged(changed);
  Lobby().OnRoomPropertiesChanged(changed, sender.name);
}

void MPConnectionLayer::OnEventReceived(uint8_t eventCode, const Value& content, int32_t senderId) {
  // Codes 1, 2 and 4 are dealt with here. Anything else goes to the lobby, and that includes
  // PLAYER_TIMEOUT and LAST, so the lobby's own codes must keep clear of the first three.
  switch (static_cast<SysMsg>(eventCode)) {
    case SysMsg::ACK:
      return;
    case SysMsg::PLAYER_QUIT:
      return _OnPlayerKicked(senderId);
    case SysMsg::PLAYER_GOODBYE:
      // Only a mark is set; the player stays in the room until the relay reports that he has
      // disconnected.
      if (const RoomPtr room = Lobby().currentRoom())
        if (const PlayerPtr sender = room->GetPlayerByActorId(senderId)) sender->hasSaidGoodbye = true;
      return;
    default:
      Lobby().OnEventHandler(eventCode, content, senderId);
  }
}

// All members refuse a newcomer at once, but only the master can send one of them away.
void MPConnectionLayer::_OnPlayerKicked(int32_t senderId) {
  if (const RoomPtr room = Lobby().currentRoom()) {
    const PlayerPtr sender = room->GetPlayerByActorId(senderId);
    // A sender who isn't in the room's list counts as one who isn't the master.
    if (!sender || !sender->isMaster()) return;
  }
  Common::Log("[Layer] _OnPlayerKicked");
  if (const StatePtr state = _currentState) state->OnPlayerBeKicked();
}

}  // namespace MPGame::Connection
