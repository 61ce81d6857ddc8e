/*
 * Gives a member's level its title and colours on a label. LookOf makes the one choice of text key
 * and style, and TitleOf and ShowLevel both ask it, so title and colours stay matched. The styles
 * differ just in the outline and the two gradient colours they hand to Style.
 */
#include "guild/GuildShortcutExtensions.h"

#include "foundation/text/Locale.h"
#include "guild/GuildRecords.h"
#include "ui/ShortcutExtensions.h"

namespace Guild {

using engine::Color;
using engine::Label;
using engine::Ref;

namespace {

struct LevelLook {
  const char* key;
  void (*style)(Ref<Label>);
};

// A level without a case of its own falls through to the member look, so key and style are never
// null. ViceLeader gets its own title, UI_E01_11, but the leader's colours.
LevelLook LookOf(MemberLevel level) {
  if (level == MemberLevel::Leader) return {"UI_E01_10", ShortcutExtensions::SetColorAsLeader};
  if (level == MemberLevel::ViceLeader) return {"UI_E01_11", ShortcutExtensions::SetColorAsViceLeader};
  if (level == MemberLevel::Elder) return {"UI_E01_12", ShortcutExtensions::SetColorAsElder};
  return {"UI_E01_13", ShortcutExtensions::SetColorAsMember};
}

void Style(Ref<Label> label, Color outline, Color top, Color bottom) {
  CV::ShortcutExtensions::AddOutline(label, outline);
  CV::ShortcutExtensions::SetGradient(label, top, bottom);
}

}  // namespace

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

std::string ShortcutExtensions::TitleOf(MemberLevel level) {
  return Common::Locale::Get(LookOf(level).key);
}

void ShortcutExtensions::ShowLevel(Ref<Label> label, MemberLevel level) {
  label->SetText(TitleOf(level));
  LookOf(level).style(label);
}

Ref<Label> GuildUI::ForPlayersText(Ref<Label> label) {
  CV::ShortcutExtensions::AddOutline(label, outlineColor);
  // Otherwise marks typed by a player could recolour the label.
  label->SetMarks(false);
  return label;
}

}  // namespace Guild
