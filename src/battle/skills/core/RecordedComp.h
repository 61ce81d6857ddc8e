#pragma once

#include "engine/objects/Action.h"
#include "foundation/events/SkillComp.h"

namespace GP {
class GPMainLogic;
}

// A keyed container that tells somebody, usually the battle's registry, of each key that comes or goes.
class RecordedComp : public SkillComp {
 public:
  using KeyAction = engine::Action<SkillComp*, engine::Identity>;

 protected:
  RecordedComp() = default;
  RecordedComp(KeyAction addAction, KeyAction removeAction)
      : _addAction(std::move(addAction)), _removeAction(std::move(removeAction)) {}
  explicit RecordedComp(GP::GPMainLogic* gp);  // may be none

  KeyAction _addAction, _removeAction;
};
