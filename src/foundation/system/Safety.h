/*
 * Forwards its arguments to an action that is set, and does nothing for an empty one.
 */
#pragma once

#include <utility>

#include "engine/objects/Action.h"

namespace Common {

struct Safety {
  // Calls what is set.
  template <class... Parameters, class... Args>
  static void DoAction(const engine::Action<Parameters...>& action, Args&&... args) {
    if (action) action(std::forward<Args>(args)...);
  }
};

}  // namespace Common
