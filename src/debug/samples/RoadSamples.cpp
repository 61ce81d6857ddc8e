/*
 * Enters the adventure part at two points: its main state without options, and the main line with
 * 1 as the argument.
 */
#include "app/state/GameStateController.h"
#include "debug/DirectToScreen.h"
#include "screens/adventure/AdventureState.h"

namespace {

const DirectToScreen::Sample worldTop("WorldTop", [] {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState);
});
const DirectToScreen::Sample stageSelection("MainStageSelectView", [] { AdventureState::RunMainLine(1); });

}  // namespace
