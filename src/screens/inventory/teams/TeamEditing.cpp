/*
 * Carries choices from the card pickers into the team copies in `UserTeamLogic`, and decides when
 * an editor may be left and what becomes of its changes. An editor state enters edit mode, then
 * shows its view; the view opens a picker with the options built here, whose callback writes the
 * choice and switches back. On the way out, `CanChangeState` refuses teams that can't be saved,
 * and `OnExitDataRequest` ends the edit before the next state starts.
 */
#include "screens/inventory/teams/TeamEditing.h"

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/player/UserTeam.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/inventory/InventoryOptions.h"
#include "screens/inventory/hubs/HubStates.h"
#include "server/logic/UserCardLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "ui/DialogController.h"

DESCRIBE(EditTeamState, CV::GameState)
DESCRIBE(EditMixTeamState, EditTeamState)
DESCRIBE(EditTutorTeamState, EditTeamState)

namespace {

CV::ViewOptions PickerOptions(const UserTeam& team, const std::string& editor, InventoryLayout layout,
                              int32_t slots) {
  CardIds members;
  for (int32_t slot = 0; slot < team.teamSize(); ++slot) members.push_back(team.GetCardUidAtIndex(slot));
  return {{"BackView", editor},
          {"InventoryLayout", layout},
          {"SelectedCardMax", slots},
          {"SelectingList", std::move(members)}};
}

void ReturnTo(const std::string& editor) {
  CV::ViewController::GetInstance()->SwitchView(editor);
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Inventory_8, VoiceOver::VO_Inventory_10, 0, true);
}

}  // namespace

UserTeamLogic& TeamEditing::Teams() {
  return *UserTeamLogic::GetInstance();
}

CV::ViewOptions TeamEditing::PickOne(const UserTeam& team, int32_t slot, const std::string& editor,
                                     ChangeMember change) {
  CV::ViewOptions options = PickerOptions(team, editor, InventoryLayout::ChooseOne, 1);
  options.Set("CurrentCard", team.GetCardUidAtIndex(slot));
  // Runs later, so slot, editor and method are captured by value. If edit mode has ended by then,
  // it neither writes nor switches the view.
  options.Set("CardChangeMember", CardPicked([=](uint32_t uid) {
                if (!UserTeamLogic::GetInstance()->isInEditMode()) return;
                (*UserTeamLogic::GetInstance().*change)(uid, slot);
                ReturnTo(editor);
              }));
  return options;
}

CV::ViewOptions TeamEditing::PickAll(const UserTeam& team, const std::string& editor, ChangeMember change) {
  CV::ViewOptions options = PickerOptions(team, editor, InventoryLayout::ChooseTeam, team.teamSize());
  options.Set("CardChangeMemberGroup", CardsPicked([=](const CardIds& uids) {
                if (!UserTeamLogic::GetInstance()->isInEditMode()) return;
                // A uid's place in the list is its slot: {7, 9} puts 7 into slot 0 and 9 into slot
                // 1.
                for (int32_t slot = 0; uint32_t uid : uids)
                  (*UserTeamLogic::GetInstance().*change)(uid, slot++);
                ReturnTo(editor);
              }));
  return options;
}

bool TeamEditing::IsLeaving() {
  const auto* states = CV::GameStateController::GetInstance();
  // False without a current state; otherwise true as soon as the controller heads for another one.
  return states->currentState() && !states->IsHeadingFor(states->currentState()->state);
}

bool TeamEditing::MayLeave(bool teamsAreInvalid) {
  // Refuses without a dialog, as the first wish is already being carried out.
  if (IsLeaving()) return false;
  if (teamsAreInvalid)
    KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("UI_G02_03"), Common::Locale::Get("UI_G02_04"));
  return !teamsAreInvalid;
}

void TeamEditing::AskToDrop(engine::Action<> leave) {
  using Type = DialogButton::ButtonType;
  auto drop = [leave = std::move(leave)](const std::string&) {
    // Checked again here, because the player may confirm after another way out has begun.
    if (!IsLeaving()) leave();
  };
  if (IsLeaving() || !UserTeamLogic::GetInstance()->IsUpdateTeam()) return drop("");
  DialogController::Show("UI_G02_03", "TEAM_EDIT_CANCE_CONFIRM", "LABEL_CANCEL", Type::BottomCancel, {},
                         "LABEL_OK", Type::BottomOK, drop);
}

void TeamEditing::LeaveFor(engine::Action<> open) {
  const auto& state = CV::GameStateController::GetInstance()->currentState();
  // With no state, or one that edits no team, the cast gives null and the screen opens at once.
  if (auto editing = std::dynamic_pointer_cast<EditTeamState>(state))
    editing->LeaveFor(std::move(open));
  else
    open();
}

bool EditTeamState::_Begin(const std::string& editor) {
  // Comes before the switch, as the view reads the edited team while it is being set up.
  UserTeamLogic::GetInstance()->EnterEditTeam(this);
  CV::ViewController::GetInstance()->SwitchView(editor);
  return false;
}

bool EditTeamState::CanChangeState(IGameState::State, const StateOptions&) {
  return TeamEditing::MayLeave(_HasInvalidTeams());
}

bool EditTeamState::OnExitDataRequest() {
  engine::Action<> goOn{this, [this] { ToNextState(); }};
  // Only an exit that was not asked for gets here with invalid teams. They are cancelled before
  // `ExitEditTeam`, and `ToNextState` runs last, from the inner callback.
  if (_HasInvalidTeams()) UserTeamLogic::GetInstance()->CancelTeamEdit();
  UserTeamLogic::GetInstance()->ExitEditTeam(
      [goOn] { UserCardLogic::GetInstance()->ExitInventoryView(goOn); });
  return false;
}

void EditMixTeamState::LeaveFor(engine::Action<> open) {
  TeamEditing::AskToDrop([open = std::move(open)] {
    UserTeamLogic::GetInstance()->CancelTeamEdit();
    TeamMainState::RunWith(open);
  });
}

void EditTutorTeamState::LeaveFor(engine::Action<> open) {
  // Keeps the changes, unlike the hero editor. If the teams are refused, the dialog appears and
  // `open` is not run.
  if (CanChangeState(IGameState::State::TeamMainState, {})) TeamMainState::RunWith(std::move(open));
}

bool EditMixTeamState::_HasInvalidTeams() const {
  return TeamEditing::Teams().isInEditMode() && TeamEditing::Teams().IsAllEditHeroTeamEmpty();
}

bool EditTutorTeamState::_HasInvalidTeams() const {
  return TeamEditing::Teams().isInEditMode() && TeamEditing::Teams().IsAllEditTutorTeamEmpty();
}
