/*
 * Passes what the room reports on to the battle and publishes what this device has to say. Room
 * properties are filtered by sender and handed to a receiver, while status changes are published
 * and then lead to a check whether the device may move on. The way into battle goes from ready
 * players through a private room and the master's enter data to the gameplay state, and play
 * starts once all are at WaitingToStart. Init registers with the lobby and has to come first,
 * Start clears everything for a new room, and Reset drops what belongs to one battle.
 */
#include "multiplayer/battle/MPCore.h"

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "engine/scene/Routine.h"
#include "foundation/numbers/RandLib.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "multiplayer/records/BattleMessages.h"
#include "multiplayer/voice/VoiceParleyController.h"

namespace MPGame {

using engine::Relay::Bytes;
using engine::Relay::Properties;

static constexpr double LongestDecision = 120;  // seconds

static void ConnectVoice() {
  VoiceParley::VoiceParleyController::CreateInstance();
  VoiceParley::VoiceParleyController::GetInstance()->Connect();
}

void MPCore::Init() {
  MPLobbyLogic::GetInstance()->AddRoomObserver(this);
  MPLobbyLogic::GetInstance()->synchroniser = this;
  _disconnectCounter.SetCoroutineHelper(this);
  _disconnectCounter.AddListener(this);
}

// Clears more than Reset does: who was given up, who had won and who ended the room can still be
// read after the battle and go only here. _hasEnterData also lasts until then, so one room leads
// into one battle.
void MPCore::Start() {
  Reset();
  _currentTurn = 0;
  _hasEnterData = false;
  _givenUp.clear();
  _winners.clear();
  _unannounced.clear();
  _roomEndedBy = nullptr;
  _startTurnData = {};
  _BeginTurn();
}

void MPCore::Reset() {
  gameLogic = nullptr;
  _disconnectCounter.Clear();
  // Stops the routines started with this object as owner, such as the countdowns; those of
  // Announce belong to the battle.
  engine::Routine::StopAllOf(this);
  _absent.clear();
  _isReconnecting = _gameovered = false;
}

bool MPCore::IsInGameplay() const {
  return static_cast<bool>(gameLogic);
}

RoomPtr MPCore::_Room() {
  return MPLobbyLogic::GetInstance()->currentRoom();
}

bool MPCore::_IsMaster() {
  return _Room() && _Room()->IsMaster();
}

bool MPCore::_IsRoomScreenOpen() {
  return MPLobbyLogic::GetInstance()->GetViewRoomObserverCount() > 0;
}

void MPCore::_Trace(const std::string& line) {
  if (Common::IsTestingUser()) Common::Log(line);
}

// ---- What the room says

void MPCore::OnRoomPropertiesChanged(const Properties& changed, const std::string& senderPid) {
  const RoomPtr room = _Room();
  if (!room) return;
  // False on the master itself, so its own records are not applied to it when they come back.
  const bool isFromMaster = !room->IsMaster() && senderPid == room->masterPid();
  // Actions are heard from the player whose turn it is, who need not be the master.
  const bool isFromActor = gameLogic && senderPid == gameLogic->ActivePid();
  const struct {
    const char* key;
    bool isHeard;
    void (MPCore::*receive)(const std::string&);
  } records[] = {{RoomConst::GAME_ENTER_DATA, isFromMaster, &MPCore::ReceiveLobby_GameEnterData},
                 {RoomConst::GAME_TURN, isFromMaster, &MPCore::ReceiveGame_CharacterTurn},
                 {RoomConst::GAME_ACTION, isFromActor, &MPCore::ReceiveGame_TurnAction},
                 {RoomConst::GAME_ENDACTION, isFromMaster, &MPCore::ReceiveGame_EndAction},
                 {RoomConst::GAME_VICTORY_DATA, isFromMaster, &MPCore::ReceiveGame_Victory},
                 {RoomConst::GAME_RETRY_STATUS, isFromMaster, &MPCore::ReceiveGame_RetryStatus}};
  // Goes by the order of the table, not of the change. If one change brings both a turn and an
  // action, the turn is handled first.
  for (const auto& [key, isHeard, receive] : records)
    if (const Bytes* bytes = changed.Get<Bytes>(key); bytes && isHeard) (this->*receive)(bytes->data);
  // Handled apart from the table because its value is a plain string, not Bytes.
  if (const auto* pids = changed.Get<std::string>(RoomConst::GAME_DISCONNECT_PLAYER); pids && isFromMaster)
    ReceiveGame_DisconnectPlayer(*pids);
}

void MPCore::OnPlayerPropertiesChanged(const std::string& pid, const Properties& changed) {
  const RoomPtr room = _Room();
  const PlayerPtr player = room ? room->GetPlayerByUid(Common::PidToUid(pid)) : nullptr;
  if (!player || player->isLocal()) return;
  // Numbers above NotSet, and below above Retry, are dropped before they reach the room. A status
  // added beyond these bounds would be dropped too until they are raised.
  if (const auto* status = changed.Get<uint8_t>(PlayerConst::STATUS);
      status && PlayerStatus{*status} <= PlayerStatus::NotSet)
    room->UpdatePlayerStatus(pid, PlayerStatus{*status});
  if (const auto* status = changed.Get<uint8_t>(PlayerConst::GAMESTATUS);
      status && PlayerGameStatus{*status} <= PlayerGameStatus::Retry)
    room->UpdatePlayerGameStatus(pid, PlayerGameStatus{*status});
  if (const auto* time = changed.Get<double>(PlayerConst::JOINROOMTIME))
    room->UpdatePlayerJoinRoomTime(pid, *time);
}

// ---- What this device says. Its own properties come back into the room with it, so they aren't kept.

void MPCore::OnPlayerStatusChanged(const RoomPtr& room, const PlayerPtr& player) {
  MPLobbyLogic* lobby = MPLobbyLogic::GetInstance();
  lobby->QueueUpViewRoomEvent(room, RoomEvent::OnPlayerStatusChanged, player);
  if (player->isLocal()) {
    const PlayerStatus status = lobby->savedLocalPlayerStatus = player->playerStatusDetails();
    lobby->SetPlayerProperty(PlayerConst::STATUS, static_cast<uint8_t>(status));
    if (status == PlayerStatus::WaitingFloorData) _MakeRoomPrivate();
    if (status == PlayerStatus::WaitingToStart) engine::Routine::Start(this, _CountDownStragglers());
  } else if (player->playerStatusDetails() == PlayerStatus::WaitingToStart) {
    // Whoever has reached WaitingToStart is no longer a straggler, so his countdown ends.
    _disconnectCounter.StopDisconnectCountDown(player);
  }
  _CheckStartGameFlow();
}

void MPCore::OnPlayerGameStatusChanged(const RoomPtr&, const PlayerPtr& player) {
  if (!player->isLocal()) {
    // Any progress in the battle shows that the player is there, so his countdown stops before the
    // steps are checked.
    _disconnectCounter.StopDisconnectCountDown(player);
    return _CheckGameFlow();
  }
  // Published before the check below, which may take the step at once and set the next status. The
  // other way round, the older status would go out last.
  MPLobbyLogic::GetInstance()->SetPlayerProperty(PlayerConst::GAMESTATUS,
                                                 static_cast<uint8_t>(player->gameStatus()));
  // Only a follower waits for the decision about a retry, and for 120 seconds at most before the
  // master is treated as absent.
  if (player->gameStatus() == PlayerGameStatus::WaitRetry && !player->isMaster())
    AwaitMaster(LongestDecision);
  _CheckGameFlow();
}

void MPCore::OnLobbyJoinedRoom(const RoomPtr& room, const PlayerPtr& player) {
  if (player->isLocal())
    MPLobbyLogic::GetInstance()->SetPlayerProperty(PlayerConst::JOINROOMTIME, player->joinRoomTime());
  room->UpdatePlayerIndex();
}

void MPCore::_EnqueueRoomPropertyMessage(const char* key, engine::Relay::Value value) {
  // The cache gets its copy first, since the next line moves the value away.
  _messageCache.AddMessage({key, value});
  MPLobbyLogic::GetInstance()->SetRoomProperty(key, std::move(value));
}

// Publishes the turn's messages once more. It calls the lobby directly, because
// _EnqueueRoomPropertyMessage would add to the very cache that is being walked.
void MPCore::_ProcessMessageInMessageCache() {
  for (const MPMessage& message : _messageCache.GetMessages())
    MPLobbyLogic::GetInstance()->SetRoomProperty(message.key, message.data);
}

// ---- Into the battle

// Those who are there now are the battle's players.
void MPCore::_MakeRoomPrivate() {
  // Can be reached both from a status change and from the enter data; a room that is already
  // private ends the second call. The loop walks a copy of the player list, since removing a
  // player may alter the list itself.
  const RoomPtr room = _Room();
  if (!room || room->isPrivateRoom()) return;
  // The master starts when all are ready. Who isn't has come a moment too late, and the master turns him
  // away.
  for (const PlayerPtr& player : std::vector(room->GetPlayerList()))
    if (!player->isLocal() && player->playerStatusDetails() == PlayerStatus::NotReady)
      room->RemovePlayer(player->pid());
  room->SetRoomPrivate(true);
  engine::Routine::Start(this, _CountDownAbsentAfterRoomScreen());
}

void MPCore::_CheckStartGameFlow() {
  const RoomPtr room = _Room();
  const PlayerPtr master = room ? room->GetMasterPlayer() : nullptr;
  // A ready follower takes over the master's WaitingFloorData. The master never matches, as its
  // own status can't be IsReady at the same time.
  if (master && master->playerStatusDetails() == PlayerStatus::WaitingFloorData && room->GetLocalPlayer() &&
      room->GetLocalPlayer()->playerStatusDetails() == PlayerStatus::IsReady)
    return room->UpdateLocalPlayerStatus(PlayerStatus::WaitingFloorData);
  _CheckGameFlow();
}

// Has no null tests of its own: _CheckGameFlow has made sure of battle, room and local player
// before it calls. If the lowest status is WaitingToStart, nobody lags behind.
bool MPCore::_StartWhenAllAreReady() {
  const RoomPtr room = _Room();
  if (room->GetLocalPlayer()->playerStatusDetails() != PlayerStatus::WaitingToStart ||
      room->GetLowestStatusOfPlayers() != PlayerStatus::WaitingToStart)
    return false;
  gameLogic->StartMultiplayGame();
  return true;
}

void MPCore::SyncLobby_GameEnterData() {
  if (_gameovered || !_IsMaster()) return;
  StartGameMessage start;
  start.gameEnterData = GameEnterLogic::GetInstance()->SerializeGameEnterData();
  start.coreInfo = _CreateCoreInfoMessage(nullptr, true);
  _EnqueueRoomPropertyMessage(RoomConst::GAME_ENTER_DATA, Bytes{StartGameMessage::ToArray(std::move(start))});
  ConnectVoice();
}

void MPCore::ReceiveLobby_GameEnterData(const std::string& data) {
  // The exchange stands last, so the flag goes up only when the record is really taken. A repeated
  // one is then ignored, even if the first couldn't be read.
  if (_gameovered || !_Room() || std::exchange(_hasEnterData, true)) return;
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  const std::optional<StartGameMessage> start = StartGameMessage::FromArray(data);
  if (!start || !entry->DeserializeGameEnterData(start->gameEnterData)) {
    Common::Log("[CoreR] The master's battle can't be read");
    return MPLobbyLogic::GetInstance()->QuitRoom(true);
  }
  // Who was away has missed the master's status, and others may be away still.
  _MakeRoomPrivate();
  for (const MPPlayerServerIdentifier& owner : entry->GetMultiplayPlayerIdentifier())
    _Room()->AddInGamePlayer(Common::UidToPid(owner.uid));
  // Cursors and the two flags are set before the gameplay state is entered, so the battle finds
  // them in place from its first moment.
  RandLib::SyncSeed(start->coreInfo.randomSeed, false);
  entry->SetIsMultiplay(true);
  entry->SetIsMaster(false);
  ConnectVoice();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::GameplayState);
}

}  // namespace MPGame
