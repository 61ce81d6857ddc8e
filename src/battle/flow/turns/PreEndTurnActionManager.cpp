/*
 * Queues actions and plays them one after another before a turn closes. Process hands the list to
 * a coroutine that waits for each action to end and then calls the given end action. Meanwhile
 * additions and removals go to side lists, because changing the vector would break the loop
 * running over it.
 */
#include "battle/flow/turns/PreEndTurnActionManager.h"

#include <algorithm>

#include "battle/flow/characters/Character.h"
#include "battle/skills/core/GPAction.h"
#include "engine/scene/Routine.h"

namespace GP {

static constexpr double Pause = 0.5;  // before the first action and after the last

void PreEndTurnActionManager::AddPreEndTurnAction(std::shared_ptr<GPAction> arg) {
  (_isProcessing ? _toBeAddAction : _preEndTurnAction).push_back(std::move(arg));
}

void PreEndTurnActionManager::RemovePreEndTurnAction(engine::Identity key) {
  if (_isProcessing) return _toBeRemoveKey.push_back(key);
  std::erase_if(_preEndTurnAction, [key](const auto& queued) { return queued->key == key; });
}

void PreEndTurnActionManager::Process(engine::Action<> endAction) {
  // Decides only whether to run at all. With no living owner in the list `endAction` is called at
  // once, without the pauses; otherwise _Process goes through the whole list.
  auto canAct = [](const auto& queued) { return queued->character && queued->character->currentHP() > 0; };
  if (std::ranges::none_of(_preEndTurnAction, canAct)) return endAction();
  engine::Routine::Start(this, _Process(std::move(endAction)));
}

engine::Routine PreEndTurnActionManager::_Process(engine::Action<> endAction) {
  co_await engine::Seconds(Pause);
  _SetIsProcessing(true);
  for (const std::shared_ptr<GPAction>& queued : _preEndTurnAction) {
    queued->action();
    // One whose owner has gone would never say that it has ended.
    while (!queued->isEnded && queued->action) co_await engine::NextFrame();
  }
  _SetIsProcessing(false);
  co_await engine::Seconds(Pause);
  endAction();
}

void PreEndTurnActionManager::_SetIsProcessing(bool isProcessing) {
  _isProcessing = isProcessing;
  if (isProcessing) return;
  // The flag is already down, so these calls reach the real list. Removals go first: an action
  // added during the run stays, even if its key was removed in that run.
  for (engine::Identity key : std::exchange(_toBeRemoveKey, {})) RemovePreEndTurnAction(key);
  for (auto& added : std::exchange(_toBeAddAction, {})) AddPreEndTurnAction(std::move(added));
}

}  // namespace GP
