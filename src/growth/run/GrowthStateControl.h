#pragma once

#include "app/state/Fsm.h"
#include "growth/GrowthEnums.h"

namespace Growth {

class GrowthController;
class GrowthEvent;
class GrowthStateBase;
class UserGrowthProgress;

// The state machine of a run. A move runs on inside its call, until a state waits for a screen, a story or a
// battle.
class GrowthStateControl : public FSM {
 public:
  using State = Game::Growth::State;
  using Phase = Game::Growth::Phase;

  GrowthStateControl(const std::shared_ptr<UserGrowthProgress>& userProgress, GrowthController& controller);
  GrowthController& controller() const { return _controller; }

  void RunState(State state);
  void Resume(Phase phase);  // runs the state in which a stored run goes on
  // What is stored of a state; none for one that keeps the phase before it.
  static std::optional<Phase> PhaseOf(State state);
  static std::optional<State> BattleOf(State state);  // none for one whose events can't lead to a battle

  // For the current state.
  bool DoEvent(const std::shared_ptr<GrowthEvent>& growthEvent);
  bool DoThinkDate();
  bool DoSleep();
  bool DoDating(int32_t tutorId);
  bool DoHurt();
  bool DoCure();
  bool DoBattleCompleted(bool success);
  void SelectChapter(int32_t chapterId);

 private:
  GrowthStateBase* _Current() const;  // null before the first

  GrowthController& _controller;
};

}  // namespace Growth
