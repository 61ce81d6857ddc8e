#pragma once

#include "screens/growth/preparation/PreparationView.h"

class PassiveSkillPrefab;
class TutorEditTeamViewTeam;

// The tutors who come along on a run: one of the player's five teams, with the skills that it teaches. The
// team that is shown becomes the current one.
class GrowthTeamView : public PreparationView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  void OnFocusIn() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(Thing button) override;

 private:
  using GrowthTeamViewTeam = TutorEditTeamViewTeam;
  static constexpr int32_t _maxTeam = 5;

  void _BuildDots();
  void _BuildTeamPage();
  void _ShowEventLabel(bool hasEventLabel);
  void ShowTeam(GrowthTeamViewTeam& row, int32_t teamId);
  void _TeamSwipeAction(bool isLeft);
  void _TurnToTeam(int32_t newTeam);

  engine::Ref<GrowthTeamViewTeam> _team, _anotherteam;  // the latter slides in
  std::vector<Thing> _teamChangeCircle;
  Thing _eventBonusCloseGo;
  engine::Ref<PassiveSkillPrefab> _passivePrefab;
  engine::Ref<engine::Button> _mainBTNStart;
  int32_t _currentTutorTeam = 0;
  bool _canControl = false;
};
