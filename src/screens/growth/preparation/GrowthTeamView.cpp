/*
 * Lets the player page through the tutor teams and choose the one for the run. Two rows take
 * turns: one is on show, and the other is filled with the next team and slides in. Arrows and
 * swipes both end in _TurnToTeam, and ShowTeam brings everything that depends on the team up to
 * date. The choice is stored in the profile and not in the options, and the item screen reads it
 * there when the run starts.
 */
#include "screens/growth/preparation/GrowthTeamView.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "engine/widgets/Panel.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/inventory/teams/TutorTeamRow.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserGameEventLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/ScreenParts.h"
#include "ui/ShortcutExtensions.h"

using engine::Panel;
using LocalPlayer::Profile;

DESCRIBE(GrowthTeamView, PreparationView)

// ---- The layout

void GrowthTeamView::Init() {
  _Build("C23");
  // Held at the top, the background changes at its lower edge when _ShowEventLabel sets its
  // height.
  _layout["C23_BG"]->uiSprite->SetPivot(engine::Pivot::Top);
  const Thing bonus = _layout.Layer("C23_EVENTBONUS");
  bonus->SetName("EventBonusGo");
  _layout.Move("C23_TXT_EVENTBONUS", bonus, "LBL_EventBONUS");
  for (const char* layer : {"C23_TXT_EVENT", "C23_TXT_EVENTBONUS_PERCENT"}) _layout.Move(layer, bonus);
  _layout.Label("C23_TXT_EVENTBONUS_PERCENT")->SetText("%");
  for (const char* arrow : {"C23_BTN_TeamChangeLeft", "C23_BTN_TeamChangeRight"})
    CV::ShortcutExtensions::SetOnClickSFX(_layout.Layer(arrow), SfxId::None);  // the slide has one

  // Holds what moves up when there is no bonus to show.
  _eventBonusCloseGo = ScreenParts::AddGroup("EventBonusCloseGo", _transitionGo);
  _mainBTNStart = _AddStartButton(_eventBonusCloseGo, "UI_C22_09");
  _layout.Move("C23_TXT_CHANGE", _eventBonusCloseGo);
  _BuildDots();
  _BuildTeamPage();
}

void GrowthTeamView::_BuildDots() {
  const engine::Vector3 first =
      _layout.Move("C23_DOT_ON", _transitionGo, "BTN_TeamSelectON")->LocalPosition();
  const Thing dot = _layout.Layer("C23_DOT_OFF");
  // Spreads the dots evenly from the first one's x to its mirror image. With five teams, the
  // factors would be 1, 0.5, 0, -0.5 and -1. This needs at least two teams, as it divides by
  // _maxTeam - 1.
  for (int32_t i = 0; i < _maxTeam; ++i) {
    const Thing& copy = _teamChangeCircle.emplace_back(i == 0 ? dot : dot->Copy(_transitionGo));
    copy->SetName("BTN_TeamSelect");
    copy->SetLocalPosition({first.x * (1 - 2 * static_cast<float>(i) / (_maxTeam - 1)), first.y, 0});
  }
}

void GrowthTeamView::_BuildTeamPage() {
  const Thing panel = ScreenParts::AddGroup("TeamPanel", _transitionGo);
  ScreenParts::AddSwipeArea(panel, _layout.Rect("C23_REF_AREA_ALL"),
                            {this, &GrowthTeamView::_TeamSwipeAction});
  for (auto* row : {&_team, &_anotherteam})
    *row = ScreenParts::AddGroup("TeamDisplay", panel)->AddComponent<GrowthTeamViewTeam>();

  _passivePrefab = PassiveSkillPrefab::Create(std::vector<Long>(), 0.9f, -1, false);
  _passivePrefab->Object()->SetParent(panel, engine::SceneObject::Keep::Local);
  _passivePrefab->Object()->SetLocalPosition(_layout.Place("C23_REF_PASSIVE"));
  // One above the panel, so that the skills are drawn in front of it.
  _passivePrefab->SetDepth(panel->GetComponent<Panel>()->Depth() + 1);
}

// ---- Each visit

void GrowthTeamView::Reset(const CV::ViewOptions&) {
  // The stored index may lie outside the pages of this screen, and it is used to pick a dot.
  _currentTutorTeam = std::clamp(Profile().currentTutorTeamIndex(), 0, _maxTeam - 1);
  // The label is also left out while the growth tutorial runs.
  _ShowEventLabel(UserGameEventLogic::GetInstance()->IsBattleEventExist() &&
                  !TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Growth));
  // Both rows need icons, as either may be on show. Cleanup returns them.
  for (const auto& row : {_team, _anotherteam})
    row->BorrowIcons(_layout, {"C23_4P_REF_", "P"}, {this, &GrowthTeamView::_TeamSwipeAction});
  _anotherteam->Object()->SetActive(false);
  _canControl = true;
}

// The team is filled in here and not in Reset, so it is also brought up to date when the focus
// comes back.
void GrowthTeamView::OnFocusIn() {
  PreparationView::OnFocusIn();
  ShowTeam(*_team, _currentTutorTeam);
}

void GrowthTeamView::Cleanup() {
  for (const auto& row : {_team, _anotherteam}) row->ReturnIcons();
}

// Without the bonus, the button takes its place.
void GrowthTeamView::_ShowEventLabel(bool hasEventLabel) {
  // If the label is 100 high, the group moves up by 110 and the background gets 110 shorter.
  const float saved = hasEventLabel ? 0 : 1.1f * _layout.Rect("C23_EVENTBONUS").height();
  _layout.Layer("C23_EVENTBONUS")->SetActive(hasEventLabel);
  _eventBonusCloseGo->SetLocalPosition({0, saved, 0});
  _layout["C23_BG"]->uiSprite->SetHeight(static_cast<int>(_layout.Rect("C23_BG").height() - saved));
}

// ---- The teams

void GrowthTeamView::ShowTeam(GrowthTeamViewTeam& row, int32_t teamId) {
  _currentTutorTeam = teamId;
  _layout.Layer("C23_DOT_ON")->SetLocalPosition(_teamChangeCircle[size_t(teamId)]->LocalPosition());
  // There may be more pages than teams. Such a page shows an empty row, leaves the profile's
  // current team alone and can't be started from.
  const auto team = teamId < Profile().tutorTeamCount() ? Profile().tutorTeams()[size_t(teamId)] : nullptr;
  if (team) Profile().ChangeTutorTeam(teamId);
  row.ShowTutorTeam(team.get());
  for (const auto& icon : row.member) {
    icon->ShowLevel(false);
    icon->ShowPlus(false);
  }
  _passivePrefab->SetUpList(UserCardLogic::GetInstance()->GetTutorTeamPassiveSkillList(team.get()));
  _passivePrefab->SetPageFolderYPos(-60);
  // An existing team without members can't start either.
  _mainBTNStart->SetEnabled(team && !team->IsEmpty());
  _layout.Label("C23_TXT_EVENTBONUS")->SetText(row.EventBonusText());
}

void GrowthTeamView::_TeamSwipeAction(bool isLeft) {
  // A swipe to the left brings the next team, as turning a page does.
  if (_canControl) _TurnToTeam(_currentTutorTeam + (isLeft ? 1 : -1));
}

void GrowthTeamView::_TurnToTeam(int32_t newTeam) {
  // There is no way round from the last team to the first; such a turn is ignored.
  if (newTeam < 0 || newTeam >= _maxTeam) return;
  // Must be worked out before ShowTeam, which overwrites the current index.
  const int step = newTeam - _currentTutorTeam;
  _canControl = false;
  // After the swap, _team is the row that was hidden. It gets the new team, while the old one
  // stays unchanged on _anotherteam as it slides out.
  std::swap(_team, _anotherteam);
  ShowTeam(*_team, newTeam);
  // Input is let through again only once the slide has ended.
  ScreenParts::SlidePages(_anotherteam->Object(), _team->Object(), step,
                          {this, [this] { _canControl = true; }});
}

void GrowthTeamView::OnClickButton(Thing button) {
  // This holds for the start button too, so the screen can't be left by it in the middle of a
  // slide.
  if (!_canControl) return;
  const std::string& name = button->Name();
  if (name == "BTN_TeamChangeLeft") _TurnToTeam(_currentTutorTeam - 1);
  if (name == "BTN_TeamChangeRight") _TurnToTeam(_currentTutorTeam + 1);
  if (name == "BTN_MainStart")
    CV::ViewController::GetInstance()->SwitchView("GrowthChooseItemView", viewOptions());
}

bool GrowthTeamView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("GrowthNameingView", viewOptions());
  return true;
}
