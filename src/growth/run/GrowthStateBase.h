#pragma once

#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"

namespace Growth {

// What all states of a run share: they record their phase, ignore the commands that aren't theirs, and play
// events as stories.
class GrowthStateBase : public FSMState {
 public:
  using State = Game::Growth::State;
  using Command = Game::Growth::Command;
  using Slot = std::shared_ptr<GrowthEvent>;
  using EndAction = engine::Action<int32_t, int32_t>;        // gets the event and the number of its ending
  using Participants = std::optional<std::vector<int32_t>>;  // monster ids

  GrowthStateBase(State thisState, State nextState, std::shared_ptr<UserGrowthProgress> userProgress,
                  GrowthController& controller);
  UserGrowthProgress& userProgress() const { return *_progress; }
  GrowthController& controller() const { return _controller; }

  void OnEnter(FSM& fsm) override;

  virtual bool DoEvent(const Slot& /*growthEvent*/) { return true; }
  virtual bool DoThinkDate() { return true; }
  virtual bool DoSleep() { return true; }
  virtual bool DoDating(int32_t /*tutorId*/) { return true; }
  virtual bool DoHurt() { return DoDramaUsingCommand(Command::HURT, false, 0, true); }
  virtual bool DoCure() { return true; }
  virtual bool DoBattleCompleted(bool /*success*/) { return true; }
  virtual void SelectChapter(int32_t /*chapterId*/) {}

  // Each is false where the hero gets hurt instead. An event that is missing is reported, and counts as
  // played.
  bool DoThinkDateDrama();  // the choice of a partner, and then the date
  bool DoDramaUsingCommand(Command cmd, bool canGetHurt, int32_t tutorId, bool canGoNextState);
  bool DoDramaUsingEventInfo(const std::shared_ptr<GrowthEventInfo>& info, bool canGetHurt,
                             bool canGoNextState, const EndAction& endAction = {},
                             const Participants& tutorIds = {});
  bool DoDrama(const Slot& growthEvent, bool canGetHurt, bool canGoNextState,
               const EndAction& endAction = {});

 protected:
  bool _IsCurrent() const { return _fsm && _fsm->currentState().get() == this; }
  void _ToNextState() { _fsm->ToNextState(); }
  void _RunState(State state) { _fsm->RunState(state); }
  void _OnPartnerChosen(int32_t eventId, int32_t resultId);
  static std::shared_ptr<GrowthEventInfo> _EventWithId(int32_t eventId);
  static Participants _LastParticipants();
  static void _ForgetBattle();

 private:
  void _OnDramaEnd(int32_t eventId, int32_t resultId, bool canGoNextState, const EndAction& endAction);

  std::shared_ptr<UserGrowthProgress> _progress;
  GrowthController& _controller;
  engine::Ref<GrowthStateControl> _fsm;
  State _state;
};

}  // namespace Growth
