#pragma once

#include <vector>

#include "multiplayer/records/ActionMessages.h"

namespace MPGame {

// What the acting player has done in one turn: some shots, and then perhaps a skill, a move that ran out, or
// the two actions of a fever. After a lost connection all of them come again, and a later one may come first.
class TurnActions {
 public:
  // False, and it isn't kept, unless it is the next one.
  bool Take(const TurnActionMessage& action);
  void Clear() { _all.clear(); }

  int32_t shots() const;
  const std::vector<TurnActionMessage>& all() const { return _all; }

 private:
  bool _IsNext(const TurnActionMessage& action) const;

  std::vector<TurnActionMessage> _all;
};

}  // namespace MPGame
