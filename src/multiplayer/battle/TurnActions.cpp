/*
 * Keeps the actions of a turn in order by accepting just the one that fits next, so repeats and
 * early arrivals are dropped.
 */
#include "multiplayer/battle/TurnActions.h"

#include <algorithm>

namespace MPGame {

bool TurnActions::Take(const TurnActionMessage& action) {
  if (!_IsNext(action)) return false;
  _all.push_back(action);
  return true;
}

int32_t TurnActions::shots() const {
  return static_cast<int32_t>(std::ranges::count(_all, TurnActionMessage::Shoot, &TurnActionMessage::action));
}

bool TurnActions::_IsNext(const TurnActionMessage& action) const {
  const int32_t last = _all.empty() ? TurnActionMessage::Shoot : _all.back().action;
  if (action.action == TurnActionMessage::EndFeverTaps) return last == TurnActionMessage::StartFever;
  if (last != TurnActionMessage::Shoot || action.action > TurnActionMessage::EndFeverTaps) return false;
  // After two shots, only a shot numbered 2 or a later action with skillIndex 2 fits; a repeated
  // shot 1 doesn't.
  return (action.action == TurnActionMessage::Shoot ? action.shotNumber : action.skillIndex) == shots();
}

}  // namespace MPGame
