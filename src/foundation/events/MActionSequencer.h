#pragma once

#include <deque>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

namespace CV {

// Actions that run one after the other: each calls `Run` when its work is done, which starts the next.
//
//   MActionSequencer::Add(first)->Add(second)->Run();
class MActionSequencer : public Singleton<MActionSequencer> {
 public:
  static MActionSequencer* Add(engine::Action<> a) {
    GetInstance()->_actionSequence.push_back(std::move(a));
    return GetInstance();
  }
  static MActionSequencer* Run() {
    auto& sequence = GetInstance()->_actionSequence;
    if (!sequence.empty()) {
      engine::Action<> next = std::move(sequence.front());
      sequence.pop_front();
      next();
    }
    return GetInstance();
  }
  static MActionSequencer* Clear() {
    GetInstance()->_actionSequence.clear();
    return GetInstance();
  }

 private:
  std::deque<engine::Action<>> _actionSequence;
};

}  // namespace CV
