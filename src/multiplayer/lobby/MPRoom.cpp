/*
 * Keeps players, seats and battle members of one room in step. Beside the players stand three
 * lists of pids (the seats, the battle's players and those given up), so a pid can outlast its
 * player here. Joins and join times lead to UpdatePlayerIndex, which orders players and seats
 * alike; joins and departures also queue an event. Once SetRoomPrivate has listed the battle's
 * players, AddOrUpdatePlayer turns away whoever isn't among them. A shared_ptr must already own
 * the room when players come or go, as those calls use shared_from_this.
 */
#include "multiplayer/lobby/MPRoom.h"

#include <algorithm>
#include <sstream>
#include <tuple>

#include "multiplayer/MPCommon.h"
#include "multiplayer/lobby/MPLobbyLogic.h"

namespace MPGame {
namespace {

bool Has(const std::vector<std::string>& pids, std::string_view pid) {
  return std::find(pids.begin(), pids.end(), pid) != pids.end();
}

std::string LowerCased(std::string text) {
  for (char& letter : text) letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
  return text;
}

}  // namespace

void MPRoom::Setup(const MPRoomParams& roomParams) {
  std::vector<std::string>& seats = _playerPidWithPlayerIndex;
  // masterPid() still reads the old parameters here, so this must come before they are replaced.
  // With seats A, B and master A, a new master C gives C, B.
  if (!seats.empty() && seats.front() == masterPid()) seats.erase(seats.begin());
  seats.insert(seats.begin(), roomParams.masterPid);
  _params = roomParams;
}

void MPRoom::MarkAsDisabled() {
  if (!IsMaster()) return;
  // Changed here first: the next line sends this very value to the relay.
  _params.masterPid = DISABLE_MASTER_PID;
  MPLobbyLogic::GetInstance()->SetRoomProperty(RoomConst::MASTER_PID, masterPid());
}

void MPRoom::CleanUp() {
  // Only the given-up pids and the seats go; the players and the battle's list stay.
  _disconnectedPlayerPid.clear();
  _playerPidWithPlayerIndex.clear();
}

bool MPRoom::IsMaster() const {
  PlayerPtr local = GetLocalPlayer();
  return local && local->isMaster();
}

// ---- Who is there

template <class Condition>
PlayerPtr MPRoom::_Find(Condition condition) const {
  for (const PlayerPtr& player : _players)
    if (condition(*player)) return player;
  return nullptr;
}

PlayerPtr MPRoom::GetLocalPlayer() const {
  return _Find([](const MPPlayer& player) { return player.isLocal(); });
}

PlayerPtr MPRoom::GetMasterPlayer() const {
  return _Find([](const MPPlayer& player) { return player.isMaster(); });
}

PlayerPtr MPRoom::GetPlayerByUid(std::string_view uid) const {
  return _Find([=](const MPPlayer& player) { return player.uid() == uid; });
}

PlayerPtr MPRoom::GetPlayerByActorId(int32_t actorId) const {
  return _Find([=](const MPPlayer& player) { return player.actorId() == actorId; });
}

PlayerPtr MPRoom::GetPlayerByPid(std::string_view pid) const {
  if (PlayerPtr present = GetPlayerByUid(pid); present || pid != masterPid()) return present;
  MPPlayerParams master;
  master.pid = masterPid();
  master.name = _params.masterName;
  master.team = _params.masterTeam;
  master.isMaster = true;
  return std::make_shared<MPPlayer>(master);
}

bool MPRoom::IsPlayerRevisionSame() const {
  // Case doesn't count: "1A" and "1a" are the same. An empty room passes, but a first player with
  // "unknown" fails even if all the others say "unknown" too.
  const std::string first = _players.empty() ? "" : LowerCased(_players.front()->revision());
  return first != "unknown" &&
         !_Find([&](const MPPlayer& player) { return LowerCased(player.revision()) != first; });
}

bool MPRoom::AddOrUpdatePlayer(const MPPlayerParams& playerParams) {
  const std::string& pid = playerParams.pid;
  if (_isPrivateRoom) {
    // In a private room a pid must be on the battle's list and not given up. AddInGamePlayer has
    // to come first for somebody new.
    if (!Has(_inGamePlayerPid, pid)) return false;
    if (Common::IsTestingUser()) Common::Log("[Room] Someone reconnected. " + pid);
    if (IsPlayerDisconnected(pid)) {
      if (Common::IsTestingUser()) Common::Log("[Room] but he is confirmed as disconnected");
      return false;
    }
  }
  const RoomPtr self = shared_from_this();  // an observer may quit it
  PlayerPtr player = GetPlayerByUid(pid);
  if (player) {
    player->Setup(playerParams);
  } else {
    player = _players.emplace_back(std::make_shared<MPPlayer>(playerParams, self));
    // The master's seat exists since Setup, even before it joins, hence the check. The seat must
    // be added here because UpdatePlayerIndex leaves a lone player's seats as they are.
    if (!Has(_playerPidWithPlayerIndex, pid)) _playerPidWithPlayerIndex.push_back(pid);
  }
  // Must precede the sorting, which ranks by this time.
  player->UpdateJoinRoomTime();
  UpdatePlayerIndex();
  MPLobbyLogic::GetInstance()->QueueUpRoomEvent(self, RoomEvent::OnPlayerJoinedRoom, player);
  return true;
}

bool MPRoom::RemovePlayer(std::string_view pid) {
  PlayerPtr player = GetPlayerByUid(pid);
  if (!player) return false;
  // `player` keeps the object alive after this, which matters if `pid` is a view into its own
  // text, as in RemovePlayersNotInList.
  std::erase(_players, player);
  // An absent master keeps the first seat; anyone else's is freed.
  if (player->pid() != masterPid()) std::erase(_playerPidWithPlayerIndex, player->pid());
  MPLobbyLogic::GetInstance()->QueueUpRoomEvent(shared_from_this(), RoomEvent::OnPlayerLeftRoom, player);
  return true;
}

void MPRoom::RemovePlayersNotInList(const std::vector<std::string>& playerPids) {
  const RoomPtr self = shared_from_this();
  // Walks a copy, because RemovePlayer erases from _players and would invalidate the loop's
  // iterators.
  for (const PlayerPtr& player : std::vector(_players))
    if (!Has(playerPids, player->pid())) RemovePlayer(player->pid());
}

void MPRoom::UpdatePlayerJoinRoomTime(std::string_view pid, double time) {
  if (PlayerPtr player = GetPlayerByUid(pid)) player->SetJoinRoomTime(time);
  UpdatePlayerIndex();
}

void MPRoom::UpdatePlayerIndex() {
  if (_players.size() < 2) return;
  // Equal times are settled in the same way on every device.
  auto rank = [](const PlayerPtr& p) { return std::tuple(!p->isMaster(), p->joinRoomTime(), p->pid()); };
  // False sorts before true, so the master leads whatever its time. With master M at 500, and B
  // and C both at 300, the order is M, B, C.
  std::ranges::sort(_players, {}, rank);
  _playerPidWithPlayerIndex.clear();
  // If the master is away, its pid still takes the first seat, so seat numbers then run one ahead
  // of the places in _players.
  if (!_players.front()->isMaster()) _playerPidWithPlayerIndex.push_back(masterPid());
  for (const PlayerPtr& player : _players) _playerPidWithPlayerIndex.push_back(player->pid());
}

// ---- How far they are. Nobody waits for a player who was given up, even if he is still there.

PlayerStatus MPRoom::GetLowestStatusOfPlayers() const {
  // Also the answer if the room is empty or everybody in it was given up.
  PlayerStatus lowest = PlayerStatus::Started;
  for (const PlayerPtr& player : _players)
    if (!IsPlayerDisconnected(player->pid())) lowest = std::min(lowest, player->playerStatusDetails());
  return lowest;
}

// Goes by the battle's list, not by who is present: somebody missing but not yet given up makes it
// false. The status must be equal, so being further along doesn't count either. An empty list
// gives true.
bool MPRoom::IsAllPlayersOnGameStatus(PlayerGameStatus status, std::string_view exceptPid) const {
  return std::ranges::all_of(_inGamePlayerPid, [&](const std::string& pid) {
    PlayerPtr player = GetPlayerByUid(pid);
    return pid == exceptPid || IsPlayerDisconnected(pid) || (player && player->gameStatus() == status);
  });
}

void MPRoom::UpdatePlayerStatus(std::string_view pid, PlayerStatus status) {
  if (PlayerPtr player = GetPlayerByUid(pid)) player->SetPlayerStatusDetails(status);
}

void MPRoom::UpdateLocalPlayerStatus(PlayerStatus status) {
  if (PlayerPtr player = GetLocalPlayer()) player->SetPlayerStatusDetails(status);
}

void MPRoom::UpdatePlayerGameStatus(std::string_view pid, PlayerGameStatus status) {
  if (PlayerPtr player = GetPlayerByUid(pid)) player->SetGameStatus(status);
}

void MPRoom::UpdateLocalPlayerGameStatus(PlayerGameStatus status) {
  if (PlayerPtr player = GetLocalPlayer()) player->SetGameStatus(status);
}

// ---- The battle's players

void MPRoom::SetRoomPrivate(bool isPrivate) {
  _isPrivateRoom = isPrivate;
  if (isPrivate) {
    // Taken anew each time the room is made private. Opening the room leaves the list as it was.
    _inGamePlayerPid.clear();
    for (const PlayerPtr& player : _players) _inGamePlayerPid.push_back(player->pid());
  }
  // Every device keeps its own flag and list, but only the master's tells the relay.
  if (IsMaster()) MPLobbyLogic::GetInstance()->MakeRoomAsPrivate(isPrivate);
}

void MPRoom::AddInGamePlayer(const std::string& pid) {
  if (!Has(_inGamePlayerPid, pid)) _inGamePlayerPid.push_back(pid);
}

bool MPRoom::IsPlayerRoommate(std::string_view pid) const {
  return Has(_inGamePlayerPid, pid) && !IsPlayerDisconnected(pid);
}

bool MPRoom::IsPlayerDisconnected(std::string_view pid) const {
  return Has(_disconnectedPlayerPid, pid);
}

std::string MPRoom::GetDisconnectedPlayerJson() const {
  std::string text;
  for (const std::string& pid : _disconnectedPlayerPid) text += (text.empty() ? "" : "|") + pid;
  return text;
}

void MPRoom::SetPlayerDisconnected(const std::string& pid) {
  // A pid is listed once, yet the master passes the news on at each call, even for a pid it
  // already had.
  if (!IsPlayerDisconnected(pid)) _disconnectedPlayerPid.push_back(pid);
  const auto synchroniser = MPLobbyLogic::GetInstance()->synchroniser;
  if (IsMaster() && synchroniser) synchroniser.hears->SyncGame_DisconnectPlayer(shared_from_this());
}

void MPRoom::SetDisconnectedPlayer(std::string_view text) {
  // An empty text changes nothing, so the list can't be emptied this way. Any other text replaces
  // it whole: "7|9" leaves just 7 and 9.
  if (text.empty()) return;
  _disconnectedPlayerPid.clear();
  std::istringstream pids{std::string(text)};
  for (std::string pid; std::getline(pids, pid, '|');) _disconnectedPlayerPid.push_back(pid);
}

}  // namespace MPGame
