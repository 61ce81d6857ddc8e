#include "guild/GuildShortcutExtensions.h"

#include "ui/ShortcutExtensions.h"

namespace Guild {

using engine::Color;
using engine::Label;
using engine::Ref;

static void Style(Ref<Label> label, Color outline, Color top, Color bottom) {
  CV::ShortcutExtensions::AddOutline(label, outline);
  CV::ShortcutExtensions::SetGradient(label, top, bottom);
}

void ShortcutExtensions::SetColorAsLeader(Ref<Label> label) {
  Style(label, Color::FromBytes(130, 100, 50), Color::FromBytes(255, 246, 88),
        Color::FromBytes(255, 212, 46));
}
void ShortcutExtensions::SetColorAsElder(Ref<Label> label) {
  Style(label, Color::FromBytes(75, 53, 47), Color::FromBytes(252, 229, 127),
        Color::FromBytes(209, 169, 148));
}
void ShortcutExtensions::SetColorAsMember(Ref<Label> label) {
  Style(label, Color::FromBytes(70, 70, 70), Color::FromBytes(255, 255, 255),
        Color::FromBytes(193, 234, 252));
}

}  // namespace Guild
