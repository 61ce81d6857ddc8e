/*
 * Runs the two windows in which a guild's officers answer applicants and change its settings. Both
 * build their parts in Init, take the guild from the options in Reset, and send their requests
 * through GuildLogic with a follow-up bound to the window. The first refills its list after an
 * answer to an applicant and stays open; the second closes when its change has gone through.
 */
#include "guild/screens/GuildOfficeViews.h"

#include <stdexcept>

#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/screens/GuildMainView.h"
#include "guild/screens/GuildMemberItems.h"
#include "server/AskServer.h"

using Guild::GuildLogic;
using Guild::GuildUI;

DESCRIBE(GuildApplyMemberListView, GuildPopup)
DESCRIBE(GuildSettingView, GuildPopup)

namespace {

// A guild that is given but null is refused like a missing one, so Reset can read the result
// without a test.
std::shared_ptr<Guild::UserGuild> GivenGuild(const CV::ViewOptions& options) {
  auto guild = options.Get<std::shared_ptr<Guild::UserGuild>>("userGuild");
  if (!guild) throw std::invalid_argument("the option \"userGuild\" is missing");
  return guild;
}

}  // namespace

// ---- Applicants

void GuildApplyMemberListView::Init() {
  _Build("UI_E05", {"MEMBERSHORT"});
  _closeButton = _AddButton("REF_BTNCONFIRM", "BTN_OK", ButtonType::BottomOK, "UI_E04_9");
  const auto row = _layout.Layer("MEMBERSHORT")->AddComponent<GuildMemberItemShort>();
  row->txtUid = _layout.Label("MEMBERSHORT_TXT_UID");
  row->txtLastLogin = _layout.Label("MEMBERSHORT_TXT_LASTLOGIN");
  row->txtName = GuildUI::ForPlayersText(_layout.Label("MEMBERSHORT_TXT_NAME"));
  // Both buttons hang on the row, not on the window, because OnClickButton climbs from the button
  // to its row to learn which applicant is meant. They are in place before AddList takes the row.
  _AddButton("MEMBERSHORT_REF_BTNACCEPT", "BTN_ACCEPT", ButtonType::smallBlue, "UI_E05_2", row->Object());
  _AddButton("MEMBERSHORT_REF_BTNREFUSE", "BTN_REFUSE", ButtonType::smallRed, "UI_E05_3", row->Object());
  _memberListView = GuildScreens::AddList(_transitionGO, _layout.Rect("REF_LIST"), row);
}

void GuildApplyMemberListView::Reset(const CV::ViewOptions& options) {
  _guildId = GivenGuild(options)->id;
  // The old rows go and the note on an empty list is hidden while the answer is awaited, so the
  // window doesn't claim that nobody applied before this is known.
  _memberListView->RefreshListWithData(SimpleListPrefab::Values(), true);
  _layout.Layer("TXT_EMPTY")->SetActive(false);
  AskServer(
      [this](const engine::Action<>& then) {
        GuildLogic::GetInstance()->RequestApplicantList(_guildId, then);
      },
      {this, [this] { _UpdateMemberList(true); }}, {this, [this] { _Close(); }});
}

// After a refusal, those that are known may be another guild's.
void GuildApplyMemberListView::_UpdateMemberList(bool toTop) const {
  auto applicants = Guild::GuildController::GetInstance()->GetGuildApplicants();
  // The filter works on a copy of the vector, so the controller's own list keeps its entries.
  std::erase_if(applicants, [this](const auto& applicant) { return applicant->appliedGuildId != _guildId; });
  _memberListView->RefreshListWithData(applicants, toTop);
  _layout.Layer("TXT_EMPTY")->SetActive(applicants.empty());
}

void GuildApplyMemberListView::OnClickButton(Thing button) {
  const auto logic = GuildLogic::GetInstance();
  const engine::Action<> close{this, [this] { _Close(); }};
  // This button has to be dealt with first, as it sits on no row. Both follow-ups are the same
  // close, so the window goes whichever of them is run.
  if (button == _closeButton)
    return AskServer([logic](const engine::Action<>& then) { logic->RequestUserGuilds(then); }, close, close);
  const std::string uid = button->GetComponentAbove<GuildMemberItemShort>()->memberInfo()->uid;
  const engine::Action<> refill{this, [this] { _UpdateMemberList(false); }};
  if (button->Name() == "BTN_ACCEPT")
    logic->ApproveApplicants(_guildId, {uid}, refill);
  else
    logic->RejectApplicants(_guildId, {uid}, refill);
}

// ---- Settings

void GuildSettingView::Init() {
  _Build("UI_E07", {"CREATEPANEL"});
  _BuildForm(*this, _layout);
  GuildUI::ForPlayersText(_layout.Label("CREATEPANEL_NAME_TXT_NAME"));
  _AddButton("REF_BTNCONFIRM", "BTN_OK", ButtonType::BottomOK, "LABEL_OK");
  _closeButton = _AddButton("REF_BTNCANCEL", "BTN_CANCEL", ButtonType::BottomCancel, "LABEL_CANCEL");
}

void GuildSettingView::Reset(const CV::ViewOptions& options) {
  _userGuild = GivenGuild(options);
  _layout.Label("CREATEPANEL_NAME_TXT_NAME")->SetText(_userGuild->name);
  _FillForm(*_userGuild);
}

void GuildSettingView::OnClickButton(Thing button) {
  if (button == _closeButton) return _Close();
  // Any button other than the two at the bottom belongs to the form, which changes the values that
  // OK then sends.
  if (button->Name() != "BTN_OK") return _OnFormButton(*this, button->Name());
  GuildLogic::GetInstance()->ChangeGuildSetting(_userGuild->id, _Description(), _joinType, _emblemId,
                                                _emblemType, _emblemData,
                                                {this, &GuildSettingView::_OnChanged});
}

void GuildSettingView::_OnChanged() {
  _Close();
  // The emblem may have changed, so the hall redraws its icons, if it is there.
  if (const auto hall = GuildMainView::Get()) hall->UpdateGuildIcon();
}
