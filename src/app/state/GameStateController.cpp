/*
 * Switches between top-level states in two stages. `RunState` records the request in `_nextState`
 * and sends the current state into its exit steps; `LateUpdate` drives that state and calls
 * `ToNextState` once it is completed. With no current state, the next update starts the new one
 * right away. Touch is disabled when a switch is requested and then follows the sub-states that
 * `OnStateWillEnter` hears of.
 */
#include "app/state/GameStateController.h"

#include "app/TouchController.h"
#include "app/view/ViewLogic.h"
#include "battle/flow/DirectToGP.h"
#include "engine/objects/EnumNames.h"
#include "foundation/objects/ClassLoader.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "frontend2/parts/TapEffectManager.h"
#include "multiplayer/lobby/MPLobbyLogic.h"

namespace CV {

using State = IGameState::State;

void GameStateController::RunState(State state, const StateOptions& stateOptions, bool add_history) {
  if (*GP::DirectToGP::isDirectToGP) return;
  if (_delegate && _currentState && _delegate->ShouldInterrupt(_currentState->state, state))
    return _delegate->DoInterrupt(_currentState->state, state);

  auto requested = Common::ClassLoader::CreateInstanceFromString<GameState>(EnumName(state));
  requested->name = EnumName(state);
  requested->stateOptions = stateOptions;
  requested->controller = this;
  requested->state = state;
  const bool isLeaving = _nextState != nullptr;
  // A switch under way refuses further requests, except for `LaunchState`, which replaces the
  // pending one. If `LaunchState` itself is already pending, a second request for it is refused as
  // well.
  if (isLeaving && (state != State::LaunchState || IsHeadingFor(state))) {
    Watchdog::LogError("GameStateController#RunState (next state:" + _nextState->name +
                       " is not null), skipped.");
    return;
  }
  if (add_history) _history.push_back(state);

  bool battle = state == State::GameplayState;
  if (battle) ViewController::GetInstance()->SetHeaderVisible(false);
  *TapEffectManager::m_GamePlayScene = battle;
  TouchController::GetInstance()->DisableTouch(this);
  _nextState = requested;
  requested->_InternalInit();
  if (auto leaving = _currentState) {
    // When a pending request is replaced, the current state is already on its way out, and
    // starting the exit again would repeat its exit hooks.
    if (!isLeaving) leaving->_InternalToExit();
    if (!requested->canKeepConnectionAlive) MPGame::MPLobbyLogic::GetInstance()->QuitRoom(true);
  }
  ViewLogic::GetInstance()->ForgetBackActions();
}

bool GameStateController::CanChangeState(State state, const StateOptions& stateOptions) const {
  return !_currentState || _currentState->CanChangeState(state, stateOptions);
}

bool GameStateController::IsHeadingFor(State state) const {
  const auto& last = _nextState ? _nextState : _currentState;
  return last && last->state == state;
}

void GameStateController::LateUpdate(float dt) {
  if (auto running = _currentState) {
    running->UpdateFSM(dt);
    if (!running->IsCompleted()) return;
  } else if (_nextState) {
    Debug::Log("ToNextState");
  }
  if (_nextState) ToNextState();
}

void GameStateController::ToNextState() {
  if (_currentState && _currentState->isRootState) _prevRootState = _currentState->state;
  _prevState = _currentState;
  _currentState = std::exchange(_nextState, nullptr);
  if (_currentState->isRootState) _rootState = _currentState->state;
  auto started = _currentState;  // a hook may ask for the next switch
  started->RunState(GameState::ENTRY_STATE);
}

State GameStateController::getStateHistory() {
  if (_history.size() <= 2) return State::Any;
  State previous = _history[_history.size() - 2];
  if (previous == State::LaunchState || previous == State::MainMenuState) return State::Any;
  // Takes off the newest entry and leaves the one returned as the last. With states 1 to 4 in the
  // list, 4 goes while 3 is returned and stays, so running it with `add_history` would list it
  // twice.
  _history.pop_back();
  return previous;
}

void GameStateController::removeLastStateHistory() {
  if (_history.size() > 2) _history.pop_back();
}

void GameStateController::OnStateWillEnter(GameState&, const std::string& stateName) {
  auto isOneOf = [&](std::initializer_list<const char*> names) {
    return std::ranges::any_of(names, [&](const char* name) { return stateName == name; });
  };
  // Sub-states in neither list leave touch as it is. After the `DisableTouch` in `RunState`, touch
  // is back for `EXIT_API_STATE`, off from `EXIT_STATE` through the new state's entry, on for
  // `ENTER_API_STATE`, off for loading and on again at `CORE_STATE`.
  if (isOneOf({GameState::ENTER_API_STATE, GameState::CORE_STATE, GameState::EXIT_API_STATE}))
    TouchController::GetInstance()->EnableTouch(this);
  else if (isOneOf({GameState::PRE_LOAD_STATE, GameState::EXIT_STATE}))
    TouchController::GetInstance()->DisableTouch(this);
}

}  // namespace CV
