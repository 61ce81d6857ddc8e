/*
 * Drives a run by one table, whose rows give a state its class, the state that follows, the phase
 * stored for it and the battle its events may lead to. The constructor makes a state from each
 * row, and resuming and the searches for a phase or a battle read the same rows. The player's
 * commands are handed to the current state; without one they count as done.
 */
#include "growth/run/GrowthStateControl.h"

#include <algorithm>

#include "growth/run/GrowthStates.h"

namespace Growth {

namespace {

using S = Game::Growth::State;
using P = Game::Growth::Phase;

// Gives all state classes one signature, so that the table can hold them as plain pointers and
// Resume can tell a battle by comparing them.
template <class Class>
std::shared_ptr<FSMState> Make(S state, S next, const std::shared_ptr<UserGrowthProgress>& run,
                               GrowthController& controller) {
  return std::make_shared<Class>(state, next, run, controller);
}

// clang-format off
constexpr struct Row {
  S state;
  decltype(&Make<GrowthEnd>) make;
  // The battles before the end story lead back to their own phase, which plays the rest of its
  // events. The battle of GrowthPostDrama leads on to GrowthEnd instead, and leaves the rest to
  // the next round.
  S next;
  // Two rows share PreCommand, and Resume handles that phase before it searches by phase.
  std::optional<P> phase;
  std::optional<S> battle = std::nullopt;  // to which its events may lead
} States[] = {
    {S::GrowthBeginStory,            Make<GrowthBeginStory>,  S::GrowthBegin,                 P::PreCommand},
    {S::GrowthBegin,                 Make<GrowthBegin>,       S::GrowthCommand,               P::PreCommand},
    {S::GrowthCommand,               Make<GrowthCommand>,     S::GrowthPostDrama,             P::Command,           S::GrowthBattle},
    {S::GrowthBattle,                Make<GrowthBattle>,      S::GrowthEndBattle,             P::Battle},
    {S::GrowthEndBattle,             Make<GrowthEndBattle>,   S::GrowthPostDrama,             P::EndBattle},
    {S::GrowthPostDramaBattle,       Make<GrowthBattle>,      S::GrowthPostDramaEndBattle,    P::PostDramaBattle},
    {S::GrowthPostDramaEndBattle,    Make<GrowthEndBattle>,   S::GrowthEnd,                   P::PostDramaEndBattle},
    {S::GrowthPostDrama,             Make<GrowthPostDrama>,   S::GrowthEnd,                   P::PostCommand,       S::GrowthPostDramaBattle},
    {S::GrowthEnd,                   Make<GrowthEnd>,         S::GrowthBegin,                 std::nullopt},
    {S::GrowthEndChapter,            Make<GrowthEndChapter>,  S::GrowthBegin,                 P::EndChapter},
    {S::GrowthPreEndStoryPhase1,     Make<GrowthPreEndStory>, S::GrowthPreEndStoryPhase2,     P::PreEndStoryPhase1, S::GrowthPreEndStoryBattle1},
    {S::GrowthPreEndStoryBattle1,    Make<GrowthBattle>,      S::GrowthPreEndStoryEndBattle1, P::PreEndStoryBattle1},
    {S::GrowthPreEndStoryEndBattle1, Make<GrowthEndBattle>,   S::GrowthPreEndStoryPhase1,     P::PreEndStoryEndBattle1},
    {S::GrowthPreEndStoryPhase2,     Make<GrowthPreEndStory>, S::GrowthPreEndStoryPhase3,     P::PreEndStoryPhase2, S::GrowthPreEndStoryBattle2},
    {S::GrowthPreEndStoryBattle2,    Make<GrowthBattle>,      S::GrowthPreEndStoryEndBattle2, P::PreEndStoryBattle2},
    {S::GrowthPreEndStoryEndBattle2, Make<GrowthEndBattle>,   S::GrowthPreEndStoryPhase2,     P::PreEndStoryEndBattle2},
    {S::GrowthPreEndStoryPhase3,     Make<GrowthPreEndStory>, S::GrowthEndStory,              P::PreEndStoryPhase3, S::GrowthPreEndStoryBattle3},
    {S::GrowthPreEndStoryBattle3,    Make<GrowthBattle>,      S::GrowthPreEndStoryEndBattle3, P::PreEndStoryBattle3},
    {S::GrowthPreEndStoryEndBattle3, Make<GrowthEndBattle>,   S::GrowthPreEndStoryPhase3,     P::PreEndStoryEndBattle3},
    {S::GrowthEndStory,              Make<GrowthEndStory>,    S::GrowthBegin,                 P::EndStory},
};
// clang-format on

}  // namespace

GrowthStateControl::GrowthStateControl(const std::shared_ptr<UserGrowthProgress>& userProgress,
                                       GrowthController& controller)
    : FSM(false), _controller(controller) {
  // The states keep this run, so another run needs another machine.
  for (const Row& row : States) AddState(row.make(row.state, row.next, userProgress, controller));
}

void GrowthStateControl::RunState(State state) {
  FSM::RunState(EnumName(state));
}

std::optional<P> GrowthStateControl::PhaseOf(State state) {
  // Each state must have its row, since the search result is read as it is.
  return std::ranges::find(States, state, &Row::state)->phase;
}

std::optional<S> GrowthStateControl::BattleOf(State state) {
  return std::ranges::find(States, state, &Row::state)->battle;
}

// A round is drawn again, with the same numbers. In a battle's phase a run is only stored with its outcome.
void GrowthStateControl::Resume(Phase phase) {
  // A resumed run has empty slots, so even one stored in the command's phase passes GrowthBegin
  // first. GrowthCommand then picks up the event that was under way.
  if (phase == P::PreCommand || phase == P::Command) return RunState(S::GrowthBegin);
  const Row* row = std::ranges::find(States, std::optional(phase), &Row::phase);
  // A run stored in PostDramaBattle goes on at GrowthPostDramaEndBattle, because its outcome is
  // known. A phase without a row runs nothing.
  if (row != std::end(States)) RunState(row->make == &Make<GrowthBattle> ? row->next : row->state);
}

GrowthStateBase* GrowthStateControl::_Current() const {
  return static_cast<GrowthStateBase*>(currentState().get());
}

bool GrowthStateControl::DoEvent(const std::shared_ptr<GrowthEvent>& growthEvent) {
  // Without a state this is true, as for an ignored command, so false still means that the hero
  // gets hurt.
  return !_Current() || _Current()->DoEvent(growthEvent);
}
bool GrowthStateControl::DoThinkDate() {
  return !_Current() || _Current()->DoThinkDate();
}
bool GrowthStateControl::DoSleep() {
  return !_Current() || _Current()->DoSleep();
}
bool GrowthStateControl::DoDating(int32_t tutorId) {
  return !_Current() || _Current()->DoDating(tutorId);
}
bool GrowthStateControl::DoHurt() {
  // The one command that GrowthStateBase doesn't ignore by default: it plays an event for getting
  // hurt.
  return !_Current() || _Current()->DoHurt();
}
bool GrowthStateControl::DoCure() {
  return !_Current() || _Current()->DoCure();
}
bool GrowthStateControl::DoBattleCompleted(bool success) {
  return !_Current() || _Current()->DoBattleCompleted(success);
}
void GrowthStateControl::SelectChapter(int32_t chapterId) {
  if (_Current()) _Current()->SelectChapter(chapterId);
}

}  // namespace Growth
