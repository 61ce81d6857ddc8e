#pragma once

#include "engine/widgets/Label.h"

namespace Guild {

// How a member's level looks on a label.
struct ShortcutExtensions {
  static void SetColorAsLeader(engine::Ref<engine::Label> label);
  static void SetColorAsViceLeader(engine::Ref<engine::Label> label) { SetColorAsLeader(label); }
  static void SetColorAsElder(engine::Ref<engine::Label> label);
  static void SetColorAsMember(engine::Ref<engine::Label> label);
};

}  // namespace Guild
