/*
 * Starts a routine on the state that waits until no request is busy and no dialog is open, then
 * calls the action if the state is still in the same hook.
 */
#include "app/state/Unanswered.h"

#include "app/state/GameState.h"
#include "server/MRequestController.h"
#include "ui/dialog/DialogOrder.h"

using engine::Ref;
using engine::Routine;

namespace {

Routine Wait(Ref<CV::GameState> state, engine::Action<> goOn) {
  // Holding the hook keeps its address from being reused, so the comparison below can't mistake a
  // new one for it.
  const std::shared_ptr<FSMState> hook = state->currentState();
  co_await engine::Until([] { return !MRequestController::GetInstance()->IsBusy() && !DialogOrder::Top(); });
  if (state->currentState() == hook) goOn();
}

}  // namespace

Ref<engine::RunningRoutine> WhenUnanswered(Ref<CV::GameState> state, engine::Action<> goOn) {
  return Routine::Start(state, Wait(state, std::move(goOn)));
}
