/*
 * Runs the form that two screens share: emblem, join type and description. _BuildForm makes the
 * widgets and has to come first, since the other methods write to them. _FillForm loads a guild's
 * values; later changes come from _OnFormButton or, for the emblem, from the editor's two setters.
 * Emblem and join type change through _SetEmblem and _SetJoinType, which keep the stored value and
 * what is shown in step.
 */
#include "guild/screens/GuildForm.h"

#include "app/view/ViewController.h"
#include "foundation/text/Locale.h"
#include "guild/emblems/GuildIconManager.h"
#include "guild/screens/GuildPopup.h"
#include "ui/ScreenParts.h"

using Guild::EmblemType;
using Guild::JoinType;

// All of it is seen in the guild's three lines, wherever they break.
static constexpr int DescriptionLength = 75;

void GuildForm::_BuildForm(BaseView& view, const ScreenLayout& layout) {
  const auto panel = layout.Layer("CREATEPANEL");
  _emblemItem =
      GuildIconManager::GetInstance()->CreateEmblem(panel, layout.Rect("CREATEPANEL_ICON_REF_ICON"));
  ScreenParts::AddButton(view, panel, layout.Rect("CREATEPANEL_ICON_REF_BTNSELECT"), "BTN_SELECTICON",
                         DialogButton::ButtonType::smallBlue, "UI_E01_8");
  _txtCreateCondition = layout.Label("CREATEPANEL_CONDITION_TXT_CONDITION");
  _inputCreateDetail =
      GuildScreens::AddInput(layout, "CREATEPANEL_DETAIL_BG", "CREATEPANEL_DETAIL_TXT_DETAIL", "UI_E01_19");
  GuildScreens::FitDescription(_inputCreateDetail->label);
  _inputCreateDetail->SetLimit(DescriptionLength);
}

void GuildForm::_FillForm(const Guild::BaseGuild& guild) {
  _SetEmblem(guild.emblemId, guild.emblemType, guild.emblemData);
  _SetJoinType(guild.joinType);
  _inputCreateDetail->SetLimit(0);  // older ones may be longer, and stay whole
  _inputCreateDetail->SetValue(guild.description);
  _inputCreateDetail->SetLimit(DescriptionLength);
}

void GuildForm::_OnFormButton(const BaseView& view, const std::string& name) {
  if (name == "CONDITION_BTN_LEFT" || name == "CONDITION_BTN_RIGHT") {
    // Both arrows do the same, as there are just two join types to switch between here.
    _SetJoinType(_joinType == JoinType::FreeToJoin ? JoinType::NeedApproval : JoinType::FreeToJoin);
  } else if (name == "BTN_SELECTICON") {
    CV::ViewController::GetInstance()->PushView("GuildEmblemSelectView", {{"source", view.Object()->Name()},
                                                                          {"select", _emblemId},
                                                                          {"type", _emblemType},
                                                                          {"text", _emblemData}});
  }
}

void GuildForm::SetGuildEmblemMark(int32_t id, int32_t markId) {
  // The mark is kept as text, so 7 becomes "7" and shares _emblemData with the letters of the
  // other type.
  _SetEmblem(id, EmblemType::Icon, std::to_string(markId));
}

void GuildForm::SetGuildEmblemText(int32_t id, const std::string& text) {
  _SetEmblem(id, EmblemType::Alphabet, text);
}

void GuildForm::_SetEmblem(int32_t id, EmblemType type, std::string data) {
  _emblemId = id;
  _emblemType = type;
  // Moved first, so the call below must read _emblemData and not data, which is spent by then.
  _emblemData = std::move(data);
  GuildIconManager::GetInstance()->ApplyEmblem(_emblemItem, id, type, _emblemData);
}

void GuildForm::_SetJoinType(JoinType type) {
  _joinType = type;
  _txtCreateCondition->SetText(Common::Locale::Get(type == JoinType::FreeToJoin ? "UI_E01_16" : "UI_E01_5"));
}
