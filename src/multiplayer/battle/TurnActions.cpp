#include "multiplayer/battle/TurnActions.h"

#include <algorithm>

namespace MPGame {

using Action = TurnActionMessage;

bool TurnActions::Take(const Action& action) {
  if (!_IsNext(action)) return false;
  _all.push_back(action);
  return true;
}

int32_t TurnActions::shots() const {
  return static_cast<int32_t>(std::ranges::count(_all, Action::Shoot, &Action::action));
}

bool TurnActions::_IsNext(const Action& action) const {
  const int32_t last = _all.empty() ? Action::Shoot : _all.back().action;
  if (action.action == Action::EndFeverTaps) return last == Action::StartFever;
  if (last != Action::Shoot || action.action > Action::EndFeverTaps) return false;
  return (action.action == Action::Shoot ? action.shotNumber : action.skillIndex) == shots();
}

}  // namespace MPGame
