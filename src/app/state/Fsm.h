#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/objects/Action.h"

class FSM;

// A sub-state of an `FSM`: its name, its successor's name, and what it does when it is entered.
class FSMState : public engine::Owner {
 public:
  using RunAction = engine::Func<bool>;  // true: done

  explicit FSMState(std::string name, std::string nextStateName = "", RunAction runAction = {});
  virtual ~FSMState() = default;

  virtual void OnEnter(FSM&) {}
  virtual void Run(FSM& fsm);
  virtual void OnExit(FSM&) {}
  virtual bool IsCompleted() const { return _isCompleted; }

  void MarkAsCompleted() { _isCompleted = true; }
  void SetIsCompleted(bool completed) { _isCompleted = completed; }

  std::string name, nextStateName;
  RunAction runAction;

 private:
  bool _isCompleted = true;
};

// A machine of named sub-states. A completed one is followed by its successor at once; one that is not
// completed holds the machine until its owner calls `ToNextState`, or until it is marked as completed and the
// next update passes.
class FSM : public engine::Owner {
 public:
  explicit FSM(bool useUpdateLoop) : _useUpdateLoop(useUpdateLoop) {}
  virtual ~FSM() = default;

  virtual void OnStateWillEnter(FSMState&) {}
  virtual void OnStateWillExit(FSMState&) {}

  // Null, and nothing changes, when the name is taken.
  std::shared_ptr<FSMState> AddState(std::shared_ptr<FSMState> state);
  // Replaces the sub-state of that name; the new one takes over its successor.
  std::shared_ptr<FSMState> SetState(std::shared_ptr<FSMState> state);
  std::shared_ptr<FSMState> GetState(const std::string& name) const;

  const std::shared_ptr<FSMState>& currentState() const { return _currentState; }
  int stateCount() const { return static_cast<int>(_states.size()); }

  void RunState(const std::string& name);
  void ToNextState();
  void UpdateFSM(float dt);

 private:
  void _SwitchState();

  std::map<std::string, std::shared_ptr<FSMState>> _states;
  std::shared_ptr<FSMState> _currentState, _nextState;
  bool _useUpdateLoop;
};
