/*
 * Plays the events of a run as stories and moves its machine on when they end. A command or an
 * event fills the controller's drama slot together with its participants, then the run is stored
 * and the story starts. Its end leads to a battle if the story asked for one, or else to the end
 * action and the next state. The run and the drama's variables carry what later states and a
 * resume need. Moves go through _fsm, which is set on entering a state.
 */
#include "growth/run/GrowthStateBase.h"

#include "foundation/numbers/RandLib.h"
#include "foundation/system/Watchdog.h"
#include "growth/GrowthInfoController.h"
#include "growth/events/GrowthEventSystem.h"
#include "story/DramaController.h"

namespace Growth {

namespace {

DramaController& Drama() {
  return *DramaController::GetInstance();
}

}  // namespace

GrowthStateBase::GrowthStateBase(State thisState, State nextState,
                                 std::shared_ptr<UserGrowthProgress> userProgress,
                                 GrowthController& controller)
    : FSMState(EnumName(thisState), EnumName(nextState)),
      _progress(std::move(userProgress)),
      _controller(controller),
      _state(thisState) {
  SetIsCompleted(false);
}

void GrowthStateBase::OnEnter(FSM& fsm) {
  _fsm = dynamic_cast<GrowthStateControl*>(&fsm);
  // GrowthEnd has no phase in the table and so keeps that of the state before it.
  _progress->currentPhase = GrowthStateControl::PhaseOf(_state).value_or(_progress->currentPhase);
}

std::shared_ptr<GrowthEventInfo> GrowthStateBase::_EventWithId(int32_t eventId) {
  return GrowthInfoController::GetInstance()->GetEvent(eventId);
}

GrowthStateBase::Participants GrowthStateBase::_LastParticipants() {
  // Without the variable this is an empty list, not a missing one: DoDramaUsingEventInfo then adds
  // nobody, where a missing list would bring in the event's own participants.
  return Drama().GetVariable(DramaController::EventTutors).Or(std::vector<int32_t>());
}

void GrowthStateBase::_ForgetBattle() {
  // A battle that stays set would make _OnDramaEnd lead the next story into it again.
  Drama().SetVariable(DramaController::TrainBattle, 0);
  Drama().SetVariable(DramaController::NextEvent, 0);
}

// --- Commands ---

bool GrowthStateBase::DoThinkDateDrama() {
  _progress->currentCommand = Command::DATING;
  const auto choice = _controller.eventSystem()->GetRandomCommandEvent(Command::DATING);
  // Variables count from 1, as the endings do: with three partners, ending 2 means the second
  // name, and _OnPartnerChosen takes partners[1]. Both calls must list them in the same order.
  for (int32_t variable = 1; const auto& partner : _progress->GetAllGirlFriends())
    Drama().SetVariable(variable++, partner->nameForGrowth());
  return DoDramaUsingEventInfo(choice, false, false, {this, &GrowthStateBase::_OnPartnerChosen});
}

// With five partners there are more endings than an event has results.
void GrowthStateBase::_OnPartnerChosen(int32_t /*eventId*/, int32_t resultId) {
  const Tutors partners = _progress->GetAllGirlFriends();
  // A choice event that is missing also arrives here, with result 0, and the run goes on without a
  // date.
  if (resultId < 1 || resultId > std::ssize(partners)) {
    Watchdog::LogError("A raising run has no partner " + std::to_string(resultId) + " for its date");
    return _ToNextState();
  }
  DoDramaUsingCommand(Command::DATING, false, partners[static_cast<size_t>(resultId - 1)]->monsterId(), true);
}

bool GrowthStateBase::DoDramaUsingCommand(Command cmd, bool canGetHurt, int32_t tutorId,
                                          bool canGoNextState) {
  _progress->currentCommand = cmd;
  const GrowthEventSystem& draw = *_controller.eventSystem();
  const auto info =
      tutorId < 1 ? draw.GetRandomCommandEvent(cmd) : draw.GetRandomTutorWithCommandEvent(tutorId, cmd);
  return DoDramaUsingEventInfo(info, canGetHurt, canGoNextState);
}

// --- Stories ---

bool GrowthStateBase::DoDramaUsingEventInfo(const std::shared_ptr<GrowthEventInfo>& info, bool canGetHurt,
                                            bool canGoNextState, const EndAction& endAction,
                                            const Participants& tutorIds) {
  if (!info) {
    Watchdog::LogError("A raising run lacks an event to play in " + name + ", round " +
                       std::to_string(_progress->GetCurrentRound()));
    _progress->currentEventId = 0;
    Drama().ClearRestoreVariable();
    _OnDramaEnd(0, 0, canGoNextState, endAction);
    return true;
  }
  const Slot slot = _controller.dramaGrowthEvent();
  slot->SetupWithEventInfo(info);
  // A given list replaces the event's own, and an id that is neither a tutor nor an NPC of the run
  // is left out.
  for (int32_t id : tutorIds ? *tutorIds : info->tutorIds) {
    if (auto tutor = _progress->GetTutor(id))
      slot->AddTutor(std::move(tutor));
    else if (auto npc = _progress->GetNPC(id))
      slot->AddNPC(std::move(npc));
  }
  return DoDrama(slot, canGetHurt, canGoNextState, endAction);
}

bool GrowthStateBase::DoDrama(const Slot& growthEvent, bool canGetHurt, bool canGoNextState,
                              const EndAction& endAction) {
  // Every story takes one number, so that a resumed run goes on with the same ones.
  const int32_t luck = RandLib::Range(0, 100, RandLib::Sequence::GrowthSystem);
  // A rate of 30 hurts for draws 0 to 29. The base's DoHurt plays its event with canGetHurt false,
  // so it doesn't end up here again.
  if (canGetHurt && luck < growthEvent->hurtRate()) {
    DoHurt();
    return false;
  }
  std::vector<int32_t> participants;
  for (const auto& tutor : growthEvent->currentTutors()) participants.push_back(tutor->monsterId());
  for (const auto& npc : growthEvent->currentNPCs()) participants.push_back(npc->monsterId());
  // Participants and event are set before the run is stored, so that a resume can play the same
  // event with the same people.
  Drama().SetVariable(DramaController::EventTutors, std::move(participants));
  _progress->currentEventId = growthEvent->eventId();
  _controller.SaveGrowthProgress(false);

  // The player may give up the run while its story still plays.
  auto onCompleted = [=, this](int32_t scriptId, int32_t resultId) {
    if (!_IsCurrent()) return;
    _controller.eventSystem()->OnEventCompleted(growthEvent->eventId(), resultId);
    // This comes last, as the end action may fill the same slot with the next event.
    _OnDramaEnd(scriptId, resultId, canGoNextState, endAction);
  };
  auto onGetResult = [=, this](int32_t /*scriptId*/, int32_t resultId) {
    if (!_IsCurrent()) return Gains();
    // Endings count from 1 and results from 0.
    growthEvent->ApplyEffectToHeroAndTutor(resultId - 1, *_progress);
    return growthEvent->GetResultInfos(resultId - 1, *_progress);
  };
  Drama().StartDrama(growthEvent->dramaId(), {this, onCompleted}, {this, onGetResult},
                     {this, [this] { _controller.SaveGrowthProgress(false); }}, false);
  return true;
}

void GrowthStateBase::_OnDramaEnd(int32_t eventId, int32_t resultId, bool canGoNextState,
                                  const EndAction& endAction) {
  if (Drama().GetNumber(DramaController::TrainBattle) >= 1) {
    // The end action and the move below are skipped here, and the run goes on from the states
    // after the battle. A state without a battle in the table drops the request and ends its story
    // as usual.
    if (const auto battle = GrowthStateControl::BattleOf(_state)) return _RunState(*battle);
    _ForgetBattle();
  }
  endAction(eventId, resultId);
  if (canGoNextState) _ToNextState();
}

}  // namespace Growth
