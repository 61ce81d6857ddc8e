#pragma once

#include "growth/run/GrowthStateBase.h"

// The states of a run, in the order in which it passes them. GrowthStateControl.cpp tells which follows
// which.
namespace Growth {

// The bonuses of the start, and the opening.
class GrowthBeginStory : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;

 private:
  void _CheckEventBonusAtStart();
  void _ReleaseMemoryAndJumpToNextState();
};

// Stores the run and draws the round's offers.
class GrowthBegin : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
  void ShuffleTutorsIntoEvents(const GrowthEventInfoGroup::Events& events);

 private:
  Tutors _TutorsWhoJoin(const GrowthEventInfo& event) const;
  NPCs _RivalsWhoJoin(ptrdiff_t freePlaces) const;
};

// Waits for the player's choice, and plays it.
class GrowthCommand : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
  bool DoEvent(const Slot& growthEvent) override { return DoDrama(growthEvent, true, true); }
  bool DoThinkDate() override { return DoThinkDateDrama(); }
  bool DoSleep() override { return DoDramaUsingCommand(Command::SLEEP, false, 0, true); }
  bool DoCure() override { return DoDramaUsingCommand(Command::CURE, false, 0, true); }

 private:
  void _RestoreDrama();
};

// Leaves for the battle that an event has asked for, and waits for its outcome.
class GrowthBattle : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
  bool DoBattleCompleted(bool success) override;
};

// Plays the event that follows a battle.
class GrowthEndBattle : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
};

// Plays every event that can happen in its phase, one after the other: at each of three steps of the story's
// end.
class GrowthPreEndStory : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;

 private:
  void _Play(int32_t eventId);
  void _PlayEndStoryEvent();
  void _ListEvents();
};

// The same after the round's choice.
class GrowthPostDrama : public GrowthPreEndStory {
 public:
  using GrowthPreEndStory::GrowthPreEndStory;
  void Run(FSM& fsm) override;
};

// Closes the round.
class GrowthEnd : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
};

// Waits for the choice of the next chapter. Where the story names none that is known, this one goes on.
class GrowthEndChapter : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;
  void SelectChapter(int32_t chapterId) override;
};

// The bonuses of the end, and the result.
class GrowthEndStory : public GrowthStateBase {
 public:
  using GrowthStateBase::GrowthStateBase;
  void Run(FSM& fsm) override;

 private:
  void _CheckEventBonusAtEnd();
};

}  // namespace Growth
