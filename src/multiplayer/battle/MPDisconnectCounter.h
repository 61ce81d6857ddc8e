#pragma once

#include <map>

#include "engine/objects/Action.h"
#include "multiplayer/lobby/MPObservers.h"

namespace engine {
class Routine;
class RunningRoutine;
}  // namespace engine

namespace MPGame {

class IMPDisconnectListener {
 public:
  virtual ~IMPDisconnectListener() = default;
  virtual void OnPlayerReconnected(const PlayerPtr& /*player*/) {}
  virtual void OnPlayerIsConfirmDisconnected(const PlayerPtr& player) = 0;
};

// Gives each absent player a time in which to come back, the master a longer one.
class MPDisconnectCounter {
 public:
  using Listener = engine::Listener<IMPDisconnectListener>;

  ~MPDisconnectCounter() { Clear(); }
  void SetCoroutineHelper(engine::Identity host) { _coroutineHelper = host; }
  void AddListener(Listener listener) { _disconnectlistners.AddOnce(listener); }
  void RemoveListener(Listener listener) { _disconnectlistners.Remove(listener); }
  void SetCustomCountDownDuration(int32_t master, int32_t other);  // milliseconds; 0 is the usual time

  void StartDisconnectCountDown(const PlayerPtr& player);  // one that runs keeps its end
  void StopDisconnectCountDown(const PlayerPtr& player);
  void Clear();  // nobody is told

  bool IsPlayerOnCountDown(const PlayerPtr& player) const;
  bool IsPlayerOnCountDown(const std::string& pid) const {
    return _playerDisconnectedCountDown.contains(pid);
  }
  int32_t GetCountDownPlayerCount() const {
    return static_cast<int32_t>(_playerDisconnectedCountDown.size());
  }
  int32_t GetCountDownPlayerCountExcept(const std::string& pid) const;

 private:
  engine::Routine _CountDown(PlayerPtr player);
  void _OnDisconnectCountDownStopped(const PlayerPtr& player, bool isConfirmDisconnected);

  engine::Listeners<IMPDisconnectListener> _disconnectlistners;
  std::map<std::string, engine::Ref<engine::RunningRoutine>> _playerDisconnectedCountDown;  // by pid
  engine::Identity _coroutineHelper;
  int32_t _customMasterDuration = 0, _customOtherDuration = 0;
};

}  // namespace MPGame
