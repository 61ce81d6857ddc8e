#pragma once

#include "engine/objects/Action.h"

namespace GP {
class Character;
}

// Something that a character does before a turn may end; the turn waits until it is marked ended. Its queue
// and its maker share it by `std::shared_ptr`, because the maker may be gone by then.
class GPAction {
 public:
  GPAction(engine::Action<> action_, engine::Ref<GP::Character> character_, engine::Identity key_)
      : character(character_), action(std::move(action_)), key(key_) {}

  void SetEnd(bool) { isEnded = true; }

  engine::Ref<GP::Character> character;
  engine::Action<> action;
  bool isEnded = false;
  engine::Identity key;
};
