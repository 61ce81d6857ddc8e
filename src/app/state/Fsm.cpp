/*
 * Moves through named steps: `RunState` looks one up, and `_SwitchState` leaves the old step,
 * enters the new one, runs it and goes on to its successor while steps are completed. The walk
 * rests at a step that is not completed or has no registered successor.
 */
#include "app/state/Fsm.h"

#include <utility>

FSMState::FSMState(std::string name_, std::string nextStateName_, RunAction runAction_)
    : name(std::move(name_)), nextStateName(std::move(nextStateName_)), runAction(std::move(runAction_)) {}

void FSMState::Run(FSM&) {
  if (runAction) _isCompleted = runAction();
}

std::shared_ptr<FSMState> FSM::AddState(std::shared_ptr<FSMState> state) {
  bool added = _states.emplace(state->name, state).second;
  return added ? state : nullptr;
}

std::shared_ptr<FSMState> FSM::SetState(std::shared_ptr<FSMState> state) {
  if (!state) return nullptr;
  std::shared_ptr<FSMState>& registered = _states[state->name];
  if (registered) state->nextStateName = registered->nextStateName;
  return registered = state;
}

std::shared_ptr<FSMState> FSM::GetState(const std::string& name) const {
  auto found = _states.find(name);
  return found != _states.end() ? found->second : nullptr;
}

void FSM::RunState(const std::string& name) {
  _nextState = GetState(name);
  _SwitchState();
}

void FSM::ToNextState() {
  // An empty name marks a last step, which stays current.
  if (!_currentState || _currentState->nextStateName.empty()) return;
  RunState(_currentState->nextStateName);
}

void FSM::UpdateFSM(float) {
  if (_useUpdateLoop) _SwitchState();
}

// A run action may switch the machine itself; the walk then goes on from where that left it.
void FSM::_SwitchState() {
  for (;;) {
    if (_nextState) {
      if (auto left = _currentState) {
        OnStateWillExit(*left);
        left->OnExit(*this);
      }
      // `_nextState` is emptied before the hooks run, so a hook that calls `RunState` doesn't
      // enter this step again. The local pointer keeps the step alive while such a call replaces
      // `_currentState`.
      auto entered = _currentState = std::exchange(_nextState, nullptr);
      OnStateWillEnter(*entered);
      entered->OnEnter(*this);
      entered->Run(*this);
    }
    if (!_currentState || !_currentState->IsCompleted() || _currentState->nextStateName.empty()) return;
    _nextState = GetState(_currentState->nextStateName);
    if (!_nextState) return;
  }
}
