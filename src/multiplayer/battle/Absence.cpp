// Players who drop out of the room. While its screen is open, that hears of them. In a battle each is awaited
// for a while: who comes back gets again what was published in this turn, and who doesn't is given up.

#include <algorithm>

#include "engine/scene/Routine.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"

namespace MPGame {

using engine::Relay::Bytes;

static void TellScreens(const RoomPtr& room, RoomEvent event, const RoomEventArgument& argument) {
  MPLobbyLogic::GetInstance()->QueueUpViewRoomEvent(room, event, argument);
}

static void QuitRoom() {
  MPLobbyLogic::GetInstance()->QuitRoom(true);
}

// By the master, perhaps while this device was away.
static std::string PublishedAsDisconnected() {
  return MPLobbyLogic::GetInstance()->GetRoomProperties().Or<std::string>(RoomConst::GAME_DISCONNECT_PLAYER,
                                                                          "");
}

bool MPCore::_HasBattleEnded() const {
  return gameLogic && gameLogic->isGameEnded();
}

// ---- Another player

void MPCore::OnPlayerLeftRoom(const RoomPtr& room, const PlayerPtr& player) {
  const bool isRoommate = !player->isLocal() && room->IsPlayerRoommate(player->pid());
  if (isRoommate) _absent[player->pid()] = player;
  if (gameLogic && gameLogic->IsWon()) _winners.insert(player->pid());
  if (_IsRoomScreenOpen()) {
    if (player->isMaster() && !room->IsDisabledRoom())
      return _disconnectCounter.StartDisconnectCountDown(player);
    return TellScreens(room, RoomEvent::OnPlayerLeftRoom, player);
  }
  if (!isRoommate || _HasBattleEnded()) return;
  _Trace("[Core] OnPlayerLeftRoom " + player->name());
  if (gameLogic) gameLogic->OnPlayerAway(*player);
  _Await(player);
}

void MPCore::_Await(const PlayerPtr& player) {
  if (!player->hasSaidGoodbye) return _disconnectCounter.StartDisconnectCountDown(player);
  _disconnectCounter.StopDisconnectCountDown(player);  // one may run for a player who is there
  OnPlayerIsConfirmDisconnected(player);
}

engine::Routine MPCore::_CountDownAbsentAfterRoomScreen() {
  while (_IsRoomScreenOpen()) co_await engine::NextFrame();
  for (const auto& [pid, player] : std::map(_absent)) _Await(player);
}

// Who is there, but doesn't get into the battle, is awaited no longer than one who isn't. His game may show
// an error that he doesn't see. Each return into the room ends his count-down, and another begins.
engine::Routine MPCore::_CountDownStragglers() {
  constexpr double longestLoading = 180;  // seconds more than this device needed
  co_await engine::Seconds(longestLoading);
  for (;; co_await engine::NextFrame()) {
    const RoomPtr room = _Room();
    if (!room || !room->GetLocalPlayer() ||
        room->GetLocalPlayer()->playerStatusDetails() != PlayerStatus::WaitingToStart)
      co_return;
    for (const PlayerPtr& player : std::vector(room->GetPlayerList()))
      if (player->playerStatusDetails() < PlayerStatus::WaitingToStart &&
          !room->IsPlayerDisconnected(player->pid()))
        _disconnectCounter.StartDisconnectCountDown(player);
  }
}

// He is asked for a retry, or whether he reports the victory again, and may have left his device.
void MPCore::AwaitMaster(double seconds) {
  if (_waitsForMaster) _waitsForMaster->Stop();
  _waitsForMaster = engine::Routine::Start(this, _CountDownUndecidedMaster(seconds));
}
engine::Routine MPCore::_CountDownUndecidedMaster(double seconds) {
  co_await engine::Seconds(seconds);
  for (;; co_await engine::NextFrame()) {
    if (!_Room() || !gameLogic) co_return;
    const PlayerPtr master = _Room()->GetMasterPlayer();
    if (!gameLogic->AwaitsMaster()) {
      if (master) _disconnectCounter.StopDisconnectCountDown(master);
      co_return;
    }
    if (master) _disconnectCounter.StartDisconnectCountDown(master);
  }
}

void MPCore::OnPlayerJoinedRoom(const RoomPtr& room, const PlayerPtr& player) {
  const bool isMasterBack = player->isMaster() && _disconnectCounter.IsPlayerOnCountDown(player);
  if (!isMasterBack) TellScreens(room, RoomEvent::OnPlayerJoinedRoom, player);
  if (player->isLocal()) return;
  _absent.erase(player->pid());
  _disconnectCounter.StopDisconnectCountDown(player);
  if (_isReconnecting) return;  // it is this device that is on its way back in
  if (room->IsPlayerRoommate(player->pid())) {
    _Trace("[Core] OnPlayerJoinedRoom " + player->name());
    _ProcessMessageInMessageCache();
  }
  _CheckStartGameFlow();
}

// ---- This device

void MPCore::OnLocalDisconnected(const RoomPtr& room, const PlayerPtr& player) {
  _isReconnecting = true;
  TellScreens(room, RoomEvent::OnLocalDisconnected, player);
  if (!room || _HasBattleEnded()) return;
  if (gameLogic)  // it won't hear that they have stopped talking
    for (const PlayerPtr& other : room->GetPlayerList())
      if (!other->isLocal()) gameLogic->OnPlayerAway(*other);
  // Before the start the player can simply leave.
  if (player && room->isPrivateRoom()) _disconnectCounter.StartDisconnectCountDown(player);
}

void MPCore::OnLocalReconnected(const RoomPtr& room, const PlayerPtr& player) {
  if (!room || !player) return;
  _isReconnecting = false;
  _disconnectCounter.StopDisconnectCountDown(player);
  if (PlayerStatus saved = MPLobbyLogic::GetInstance()->savedLocalPlayerStatus; saved != PlayerStatus::NotSet)
    room->UpdateLocalPlayerStatus(saved);
  Common::Log("[Core] OnLocalReconnected: uid: " + player->uid() +
              " isMaster: " + (player->isMaster() ? "True" : "False"));
  TellScreens(room, RoomEvent::OnLocalReconnected, player);

  if (room->IsMaster()) {
    if (room->GetDisconnectedPlayerCount() > 0) SyncGame_DisconnectPlayer(room);
  } else {
    ReceiveGame_DisconnectPlayer(PublishedAsDisconnected());
  }
  _ProcessMessageInMessageCache();
  _CheckStartGameFlow();
}

void MPCore::OnLocalConfirmDisconnect(const RoomPtr& room, ErrorCode errorCode) {
  _disconnectCounter.Clear();
  _absent.clear();
  _isReconnecting = false;
  const MPLobbyParams::MPPlayerParams& local = MPLobbyLogic::GetInstance()->lobbyParams().player;
  const bool hasMasterClosed = room && room->IsDisabledRoom() && !local.isMaster;
  if (hasMasterClosed && !_roomEndedBy) {
    // Without company he goes on alone, so whom he has given up has only lost the link.
    room->SetDisconnectedPlayer(PublishedAsDisconnected());
    if (!room->IsPlayerDisconnected(local.pid)) _roomEndedBy = room->GetPlayerByPid(room->masterPid());
  }
  TellScreens(room, RoomEvent::OnLocalConfirmDisconnect, errorCode);
  if (!gameLogic || _HasBattleEnded()) return;
  if (hasMasterClosed) _TakeLastWords();
  gameLogic->OnRoomLost(_roomEndedBy);
}

// The master has closed the room, perhaps while this device was away.
void MPCore::_TakeLastWords() {
  const engine::Relay::Properties left = MPLobbyLogic::GetInstance()->GetRoomProperties();
  if (left.contains(RoomConst::GAME_VICTORY_DATA)) return gameLogic->OnMasterVictory();
  if (const Bytes* retry = left.Get<Bytes>(RoomConst::GAME_RETRY_STATUS))
    ReceiveGame_RetryStatus(retry->data);
}

// ---- Giving up

// Only the master gives another player up. A follower whose own link was dead may have missed his return.
void MPCore::OnPlayerIsConfirmDisconnected(const PlayerPtr& player) {
  const RoomPtr room = _Room();
  if (!room || _HasBattleEnded()) return;
  if (player->isLocal())
    player->isMaster() ? _OnLocalMasterPlayerConfirmDisconnected(room) : QuitRoom();
  else if (player->isMaster())
    _OnRemoteMasterPlayerConfirmDisconnected(room, player);
  else if (room->IsMaster() && !_IsRoomScreenOpen())
    _OnRemotePlayerConfirmDisconnected(room, player);
}

void MPCore::_OnLocalMasterPlayerConfirmDisconnected(const RoomPtr& room) {
  for (const std::string& pid : room->GetInGamePlayerPids())
    if (pid != room->masterPid()) room->SetPlayerDisconnected(pid);
  QuitRoom();
}

void MPCore::_OnRemoteMasterPlayerConfirmDisconnected(const RoomPtr& room, const PlayerPtr& master) {
  master->isSilent = room->GetMasterPlayer() != nullptr;
  TellScreens(room, RoomEvent::OnPlayerLeftRoom, master);
  _QuitRoomWithout(master);
}

void MPCore::_QuitRoomWithout(const PlayerPtr& player) {
  _roomEndedBy = player;
  QuitRoom();
}

void MPCore::QuitIncompleteRoom() {
  _QuitRoomWithout(_absent.empty() ? nullptr : _absent.begin()->second);
}

void MPCore::_OnRemotePlayerConfirmDisconnected(const RoomPtr& room, const PlayerPtr& player) {
  const bool wasActing = gameLogic && gameLogic->ActivePid() == player->pid();
  _absent.erase(player->pid());
  room->SetPlayerDisconnected(player->pid());
  if (room->IsMaster() && !_HasCompany(*room)) return _QuitRoomWithout(player);
  gameLogic ? gameLogic->OnPlayerDisconnected(player) : _unannounced.push_back(player);
  if (!room->IsMaster()) return;

  // The master answers for his turn now, also to those who were away at the same time.
  if (wasActing) {
    for (const TurnActionMessage& action : _actions.all())
      _EnqueueRoomPropertyMessage(RoomConst::GAME_ACTION, Bytes{TurnActionMessage::ToArray(action)});
  }
  _CheckStartGameFlow();
}

bool MPCore::_HasCompany(const MPRoom& room) const {
  return !_absent.empty() || std::ranges::any_of(room.GetPlayerList(), [&](const PlayerPtr& player) {
    return !player->isLocal() && !room.IsPlayerDisconnected(player->pid());
  });
}

void MPCore::SyncGame_DisconnectPlayer(const RoomPtr& room) {
  for (const std::string& pid : room->GetInGamePlayerPids())
    if (room->IsPlayerDisconnected(pid) && !_winners.contains(pid)) _givenUp.insert(pid);
  _EnqueueRoomPropertyMessage(RoomConst::GAME_DISCONNECT_PLAYER, room->GetDisconnectedPlayerJson());
}

void MPCore::ReceiveGame_DisconnectPlayer(const std::string& json) {
  const RoomPtr room = _Room();
  if (_gameovered || !room) return;
  std::map<std::string, PlayerPtr> others = _absent;
  for (const PlayerPtr& player : room->GetPlayerList()) others.emplace(player->pid(), player);
  std::erase_if(others, [&](const auto& other) { return room->IsPlayerDisconnected(other.first); });
  room->SetDisconnectedPlayer(json);
  if (PlayerPtr local = room->GetLocalPlayer(); local && room->IsPlayerDisconnected(local->pid()))
    return QuitRoom();
  for (const auto& [pid, player] : others) {
    if (!room->IsPlayerDisconnected(pid)) continue;
    _disconnectCounter.StopDisconnectCountDown(player);
    _OnRemotePlayerConfirmDisconnected(room, player);
  }
}

}  // namespace MPGame
