/*
 * Declares the screen on which the player changes the tutor teams. Two rows of five icons stand
 * ready, so that one can slide in while the other is shown, and a tap on a card opens the picker
 * for that slot. The footer ends the editing from outside before it leads to another screen.
 */
#pragma once

#include "app/view/BaseView.h"
#include "ui/ScreenParts.h"

class PassiveSkillPrefab;
class TutorEditTeamViewTeam;

// Edits the tutor teams, one on each page. It changes only the copies that `UserTeamLogic` holds;
// `EditTutorTeamState` saves them.
class TutorEditTeamView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void TeamCardOnClick(int32_t slot);  // opens the picker
  void BackLogic();
  // Saves nothing and leads nowhere by itself. FooterView calls it on the current view before it
  // changes the state.
  void FinishEditing() { _isFinishEditTeam = true; }

 private:
  using Team = engine::Ref<TutorEditTeamViewTeam>;
  static constexpr int32_t _maxTeam = 5;

  void _PSDLoading();
  void _TeamPageInit();
  void _BorrowIcons(TutorEditTeamViewTeam& team);
  void _ShowEventLabel(bool isShown);
  void ShowTeam(TutorEditTeamViewTeam& team, int32_t index);
  void _TeamSwipeAction(bool toLeft);
  void _TurnToTeam(int32_t index);
  void _OpenPicker(CV::ViewOptions options);
  void _ResetTeam();

  ScreenLayout _layout;
  ScreenGroups _groups;
  Team _team, _anotherteam;  // the latter slides in
  std::vector<engine::Ref<engine::SceneObject>> _teamChangeCircle;
  engine::Ref<engine::SceneObject> _eventBonusCloseGo;
  engine::Ref<engine::Button> _btnReset;
  engine::Ref<PassiveSkillPrefab> _passivePrefab;
  bool _canControl = false, _isFinishEditTeam = false;
};
