#pragma once

#include "engine/widgets/Label.h"

namespace Guild {

enum class MemberLevel : int32_t;

struct GuildUI {
  static constexpr engine::Color outlineColor = engine::Color::FromBytes(51, 51, 51);
  // For what players wrote: with that outline, and without colour marks.
  static engine::Ref<engine::Label> ForPlayersText(engine::Ref<engine::Label> label);
};

// How a member's level looks on a label.
struct ShortcutExtensions {
  static void SetColorAsLeader(engine::Ref<engine::Label> label);
  static void SetColorAsViceLeader(engine::Ref<engine::Label> label) { SetColorAsLeader(label); }
  static void SetColorAsElder(engine::Ref<engine::Label> label);
  static void SetColorAsMember(engine::Ref<engine::Label> label);

  static std::string TitleOf(MemberLevel level);
  static void ShowLevel(engine::Ref<engine::Label> label, MemberLevel level);  // its title, in its style
};

}  // namespace Guild
