#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/state/GameState.h"
#include "foundation/objects/Singleton.h"

namespace CV {

// May replace a requested switch by one of its own.
class IGameStateControlDelegate {
 public:
  virtual ~IGameStateControlDelegate() = default;
  virtual bool ShouldInterrupt(IGameState::State currentState, IGameState::State nextState) = 0;
  virtual void DoInterrupt(IGameState::State currentState, IGameState::State nextState) = 0;
};

// Runs one top-level state at a time. A requested one starts once the running one has left, in the late part
// of a frame.
class GameStateController : public engine::Owner, public Singleton<GameStateController> {
 public:
  void SetDelegate(IGameStateControlDelegate* newDelegate) { _delegate = newDelegate; }

  // Ignored, with a line in the log, while another switch is pending; only the way to the title takes its
  // place. Throws for a state without a class.
  void RunState(IGameState::State state, const StateOptions& stateOptions = {}, bool add_history = true);
  bool CanChangeState(IGameState::State state, const StateOptions& stateOptions = {}) const;
  // It is the pending state, or else the running one: a switch may have been replaced by another.
  bool IsHeadingFor(IGameState::State state) const;
  void ToNextState();
  void LateUpdate(float dt);

  // The states that were asked for, the last one being the pending or the running one.
  const std::vector<IGameState::State>& getHistory() const { return _history; }
  // Steps back and returns the state to run, without adding it again; `Any` where there is no way back.
  IGameState::State getStateHistory();
  void removeLastStateHistory();

  const std::shared_ptr<GameState>& currentState() const { return _currentState; }
  const std::shared_ptr<GameState>& nextState() const { return _nextState; }
  const std::shared_ptr<GameState>& prevState() const { return _prevState; }
  IGameState::State rootState() const { return _rootState; }
  IGameState::State prevRootState() const { return _prevRootState; }

  // Input is off while states load and leave.
  void OnStateWillEnter(GameState& state, const std::string& stateName);

 private:
  std::shared_ptr<GameState> _currentState, _nextState, _prevState;
  IGameState::State _rootState = IGameState::State::Any, _prevRootState = IGameState::State::Any;
  IGameStateControlDelegate* _delegate = nullptr;
  std::vector<IGameState::State> _history;
};

}  // namespace CV
