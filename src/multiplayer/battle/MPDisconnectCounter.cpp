/*
 * Keeps one countdown for each absent player, and an entry in the map under his pid is what counts
 * as being on countdown. A countdown ends by running out or by StopDisconnectCountDown, and both
 * ways meet in _OnDisconnectCountDownStopped, which removes the entry and tells the listeners
 * which of the two it was.
 */
#include "multiplayer/battle/MPDisconnectCounter.h"

#include "engine/scene/Routine.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/lobby/MPPlayer.h"

namespace MPGame {

void MPDisconnectCounter::SetCustomCountDownDuration(int32_t master, int32_t other) {
  _customMasterDuration = master;
  _customOtherDuration = other;
}

void MPDisconnectCounter::StartDisconnectCountDown(const PlayerPtr& player) {
  // The map holds one handle for each pid, so a second start would replace the one that
  // StopDisconnectCountDown needs.
  if (IsPlayerOnCountDown(player)) return;
  _playerDisconnectedCountDown[player->pid()] = engine::Routine::Start(_coroutineHelper, _CountDown(player));
}

// By the calendar: it goes on while the game is in the background.
engine::Routine MPDisconnectCounter::_CountDown(PlayerPtr player) {
  int32_t duration = player->isMaster() ? _customMasterDuration : _customOtherDuration;
  // Each role falls back by itself: with 0 for the master and 5000 for the others, only the master
  // gets the constant. Negative values fall back too.
  if (duration < 1)
    duration = player->isMaster() ? Const::MASTER_RECONNECT_DURATION : Const::RECONNECT_DURATION;
  const double end = Common::GetCurrentMilliseconds() + duration;
  while (Common::GetCurrentMilliseconds() < end) co_await engine::NextFrame();
  _OnDisconnectCountDownStopped(player, true);
}

void MPDisconnectCounter::StopDisconnectCountDown(const PlayerPtr& player) {
  auto running = _playerDisconnectedCountDown.find(player->pid());
  if (running == _playerDisconnectedCountDown.end()) return;
  // Left running, the routine would later report a player who is back as given up.
  if (running->second) running->second->Stop();
  _OnDisconnectCountDownStopped(player, false);
}

void MPDisconnectCounter::_OnDisconnectCountDownStopped(const PlayerPtr& player, bool isConfirmDisconnected) {
  Common::Log("[Core] _OnDisconnectCountDownStopped " + player->name() +
              ", isConfirmDisconnected : " + (isConfirmDisconnected ? "True" : "False"));
  // Erased before the listeners are told, so they no longer count this player and can start a new
  // countdown for him.
  _playerDisconnectedCountDown.erase(player->pid());
  _disconnectlistners.Tell(isConfirmDisconnected ? &IMPDisconnectListener::OnPlayerIsConfirmDisconnected
                                                 : &IMPDisconnectListener::OnPlayerReconnected,
                           player);
}

void MPDisconnectCounter::Clear() {
  // The map is emptied first, so whatever a Stop sets off can't disturb this loop.
  for (const auto& [pid, countDown] : std::exchange(_playerDisconnectedCountDown, {}))
    if (countDown) countDown->Stop();
}

bool MPDisconnectCounter::IsPlayerOnCountDown(const PlayerPtr& player) const {
  return IsPlayerOnCountDown(player->pid());
}

int32_t MPDisconnectCounter::GetCountDownPlayerCountExcept(const std::string& pid) const {
  // The bool counts as 1 or 0: of three on countdown, 2 remain if this pid is among them,
  // otherwise 3.
  return GetCountDownPlayerCount() - IsPlayerOnCountDown(pid);
}

}  // namespace MPGame
