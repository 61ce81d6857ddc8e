/*
 * Shows the tutor teams one page at a time and lets the player fill, empty and turn through them.
 * `Init` builds the layout once; each `Reset` borrows card icons for two team panels, and
 * `Cleanup` gives them back. `ShowTeam` is the common path for opening, turning and clearing: it
 * stores the index in `UserTeamLogic` and redraws what depends on the team. `_canControl` gates
 * taps and swipes, and is off during transitions and slides. Picks reach the team through the
 * callbacks of `TeamEditing`, and leaving goes through its check.
 */
#include "screens/inventory/teams/TutorEditTeamView.h"

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "engine/widgets/TouchArea.h"
#include "foundation/text/Locale.h"
#include "growth/UserTutorTeam.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/inventory/teams/TeamEditing.h"
#include "screens/inventory/teams/TutorTeamRow.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserGameEventLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using TeamEditing::Teams;
using Type = DialogButton::ButtonType;

DESCRIBE(TutorEditTeamView, BaseView)

namespace {

constexpr const char* Name = "TutorEditTeamView";

}  // namespace

// ---- The layout

void TutorEditTeamView::Init() {
  ScreenParts::UseMenuFrame(*this);
  titleBarOptions = {.title = Locale::Get("UI_G02_02")};
  footerOptions.showButton = false;
  _PSDLoading();
  _TeamPageInit();
}

void TutorEditTeamView::_PSDLoading() {
  _layout = ScreenLayout("UI_G02");
  _layout.Build(Object(), {"SKILL"});
  _groups.Make(Object());
  for (const char* layer : {"TITLE_BAR", "TXT_TITLE"}) _layout.Move(layer, _groups.top);
  for (const char* layer : {"TEAM_BG", "SKILL"}) _layout.Move(layer, _groups.mid);
  // With the pivot at the top, the shorter height set in `_ShowEventLabel` pulls up the lower edge
  // and leaves the upper one in place.
  _layout["SKILL_BG"]->uiSprite->SetPivot(engine::Pivot::Top);
  Ref<SceneObject> badge = _layout.Layer("SKILL_EVENTBONUS");
  badge->SetName("EventBonusGo");
  _layout.Move("SKILL_TXT_EVENTBONUS", badge, "LBL_EventBONUS");
  for (const char* layer : {"SKILL_TXT_EVENT", "SKILL_TXT_EVENTBONUS_PERCENT"}) _layout.Move(layer, badge);
  _layout.Label("SKILL_TXT_EVENTBONUS_PERCENT")->SetText("%");

  // Both buttons hang in one group, so that `_ShowEventLabel` can shift them together.
  _eventBonusCloseGo = ScreenParts::AddGroup("EventBonusCloseGo", _groups.mid);
  _btnReset = ScreenParts::AddButton(*this, _eventBonusCloseGo, _layout.Rect("SKILL_REF_BTN_RESET"),
                                     "BTN_Reset", Type::BottomLongOK, "UI_G02_06");
  ScreenParts::AddButton(*this, _eventBonusCloseGo, _layout.Rect("SKILL_REF_BTN_EDIT"), "BTN_Edit",
                         Type::BottomLongOK, "UI_G02_07");

  _passivePrefab = PassiveSkillPrefab::Create(std::vector<Long>(), 0.9f, -1, false);
  _passivePrefab->Object()->SetParent(_groups.mid, SceneObject::Keep::Local);
  _passivePrefab->Object()->SetLocalPosition(_layout.Place("SKILL_REF_PASSIVE"));
}

void TutorEditTeamView::_TeamPageInit() {
  Ref<SceneObject> dot = _layout.Layer("TEAM_OFF");
  dot->AddComponent<engine::TouchArea>()->SetBox({}, {56, 56});
  dot->AddComponent<engine::Button>();
  engine::Vector3 first = _layout.Move("TEAM_ON", _groups.fadein, "TeamSelectON")->LocalPosition();
  // Spreads the dots evenly from the place of `TEAM_ON` to its mirror image. With five teams and
  // first.x = -80 they stand at -80, -40, 0, 40 and 80. `_maxTeam` must be at least 2, or the
  // division is by zero.
  for (int32_t i = 0; i < _maxTeam; ++i) {
    _teamChangeCircle.push_back(dot->Copy(_groups.fadein));
    _teamChangeCircle.back()->SetName("TeamSelect");
    _teamChangeCircle.back()->SetLocalPosition({first.x * (1 - 2 * float(i) / (_maxTeam - 1)), first.y, 0});
  }
  // It was only the pattern for the copies.
  engine::Destroy(dot);

  Ref<SceneObject> panel = ScreenParts::AddGroup("TeamPanel", _groups.mid);
  ScreenParts::AddSwipeArea(panel, _layout.Rect("TEAM_REF_PANEL"),
                            {this, &TutorEditTeamView::_TeamSwipeAction});
  // Two panels, so that the old team can slide out while the new one slides in. `_TurnToTeam`
  // swaps their roles.
  for (Team* team : {&_team, &_anotherteam})
    *team = ScreenParts::AddGroup("TeamDisplay", panel)->AddComponent<TutorEditTeamViewTeam>();
}

void TutorEditTeamView::_BorrowIcons(TutorEditTeamViewTeam& team) {
  team.BorrowIcons(_layout, {"TEAM_REF_M", ""}, {this, &TutorEditTeamView::_TeamSwipeAction});
  // Each handler captures its own value of `slot`, so a tap reports the slot of its icon and not
  // the last count.
  for (int32_t slot = 0; const Ref<CardIconLong>& icon : team.member) {
    icon->SetOnClick({this, [this, slot](Ref<SceneObject>) { TeamCardOnClick(slot); }});
    ++slot;
  }
}

// ---- Each opening

void TutorEditTeamView::Reset(const CV::ViewOptions&) {
  // Controls stay off until `OnTransitionIn` has finished.
  _isFinishEditTeam = _canControl = false;
  // During the growth tutorial the badge stays hidden, even if a battle event exists.
  _ShowEventLabel(UserGameEventLogic::GetInstance()->IsBattleEventExist() &&
                  !TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth));
  _groups.Hide();
  for (const Team& team : {_team, _anotherteam}) _BorrowIcons(*team);
  _anotherteam->Object()->SetActive(false);
  // The stored index may lie outside the pages: with five teams, 7 becomes 4 and -1 becomes 0.
  // `ShowTeam` stores the corrected value.
  ShowTeam(*_team, std::clamp(Teams().currentEditUserTutorTeamIndex, 0, _maxTeam - 1));
}

void TutorEditTeamView::Cleanup() {
  for (const Team& team : {_team, _anotherteam}) team->ReturnIcons();
}

Routine TutorEditTeamView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  co_await _groups.In();
  _canControl = true;
}

Routine TutorEditTeamView::OnTransitionOut() {
  // Goes first, so that no tap opens a picker while the groups move out.
  _canControl = false;
  co_await _groups.Out();
  co_await BaseView::OnTransitionOut();
}

// Without the badge, the buttons take its place.
void TutorEditTeamView::_ShowEventLabel(bool isShown) {
  // The badge's height plus a tenth as a gap. A badge 50 high gives 55: the buttons shift by 55,
  // and a background of 300 shrinks to 245.
  float saved = isShown ? 0 : 1.1f * _layout.Rect("SKILL_EVENTBONUS").height();
  _layout.Layer("SKILL_EVENTBONUS")->SetActive(isShown);
  _eventBonusCloseGo->SetLocalPosition({0, saved, 0});
  _layout["SKILL_BG"]->uiSprite->SetHeight(static_cast<int>(_layout.Rect("SKILL_BG").height() - saved));
}

// ---- The pages

void TutorEditTeamView::ShowTeam(TutorEditTeamViewTeam& team, int32_t index) {
  // Set before the team is fetched, because `currentEditUserTutorTeam` goes by it. The index must
  // be from 0 to `_maxTeam - 1`, or `at` below throws.
  Teams().currentEditUserTutorTeamIndex = index;
  _layout.Layer("TEAM_ON")->SetLocalPosition(_teamChangeCircle.at(size_t(index))->LocalPosition());
  std::shared_ptr<UserTutorTeam> edited = Teams().currentEditUserTutorTeam();
  team.ShowTutorTeam(edited.get());
  _passivePrefab->SetUpList(UserCardLogic::GetInstance()->GetTutorTeamPassiveSkillList(edited.get()));
  _passivePrefab->SetPageFolderYPos(-60);
  // There may be no team for this index, so the pointer is tested before use; the button is then
  // disabled, as for an empty team.
  _btnReset->SetEnabled(edited && !edited->IsEmpty());
  _layout.Label("SKILL_TXT_EVENTBONUS")->SetText(team.EventBonusText());
}

void TutorEditTeamView::_TeamSwipeAction(bool toLeft) {
  if (_canControl) _TurnToTeam(Teams().currentEditUserTutorTeamIndex + (toLeft ? 1 : -1));
}

// Only a neighbour slides in.
void TutorEditTeamView::_TurnToTeam(int32_t index) {
  // The pages don't wrap round: a swipe beyond the first or last team does nothing.
  if (index < 0 || index >= _maxTeam) return;
  // Must be taken before `ShowTeam`, which overwrites the stored index. From page 2 to page 3 it
  // is 1, and back again -1.
  int32_t step = index - Teams().currentEditUserTutorTeamIndex;
  if (std::abs(step) != 1) return ShowTeam(*_team, index);
  _canControl = false;
  // After the swap `_team` is the panel that comes in, and the other still shows the old team as
  // it leaves.
  std::swap(_team, _anotherteam);
  ShowTeam(*_team, index);
  // Asks `IsReady` instead of setting true, since the view may have begun to close during the
  // slide.
  ScreenParts::SlidePages(_anotherteam->Object(), _team->Object(), step,
                          {this, [this] { _canControl = IsReady(); }});
}

// ---- Editing

void TutorEditTeamView::OnClickButton(Ref<SceneObject> button) {
  if (!_canControl || !Teams().isInEditMode()) return;
  std::shared_ptr<UserTutorTeam> team = Teams().currentEditUserTutorTeam();
  // Dots are matched by identity, as they share one name. The position in the list is the team's
  // index, so the third dot shows team 2, without a slide.
  if (auto dot = std::ranges::find(_teamChangeCircle, button); dot != _teamChangeCircle.end())
    ShowTeam(*_team, static_cast<int32_t>(dot - _teamChangeCircle.begin()));
  else if (button->Name() == "BTN_Reset")
    _ResetTeam();
  else if (button->Name() == "BTN_Edit" && team)
    _OpenPicker(TeamEditing::PickAll(*team, Name, &UserTeamLogic::ChangeEditTutorTeamMember));
}

void TutorEditTeamView::TeamCardOnClick(int32_t slot) {
  std::shared_ptr<UserTutorTeam> team = Teams().currentEditUserTutorTeam();
  // Stands before the sound, so a tap that is refused stays silent.
  if (!_canControl || !team || !Teams().isInEditMode()) return;
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_0000);
  _OpenPicker(TeamEditing::PickOne(*team, slot, Name, &UserTeamLogic::ChangeEditTutorTeamMember));
}

void TutorEditTeamView::_OpenPicker(CV::ViewOptions options) {
  options.Set("Title", Locale::Get("UI_F09_03"));
  options.Set("AllTutor", true);
  CV::ViewController::GetInstance()->SwitchView("SimpleTutorInventoryView", options);
}

void TutorEditTeamView::_ResetTeam() {
  auto clear = [this](const std::string&) {
    // Uid 0 empties a slot. Only the edited copy changes, and `ShowTeam` then refreshes the icons,
    // skills and reset button.
    for (int32_t slot = 0; slot < std::ssize(_team->member); ++slot)
      Teams().ChangeEditTutorTeamMember(0, slot);
    ShowTeam(*_team, Teams().currentEditUserTutorTeamIndex);
  };
  DialogController::Show("UI_F02_3", "UI_F02_4", "LABEL_CANCEL", Type::BottomCancel, {}, "LABEL_OK",
                         Type::BottomOK, {this, clear});
}

bool TutorEditTeamView::OnBackButtonEvent() {
  // The key counts as handled even when `BackLogic` refuses to leave.
  BackLogic();
  return true;
}

void TutorEditTeamView::BackLogic() {
  // Comes before `FinishEditing`, so a refusal doesn't mark the editing as finished. The saving
  // itself is left to the exit of `EditTeamState`.
  if (!TeamEditing::MayLeave(Teams().isInEditMode() && Teams().IsAllEditTutorTeamEmpty())) return;
  FinishEditing();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::TutorMainState);
}
