#pragma once

#include "app/state/GameState.h"

class UserTeam;
class UserTeamLogic;

// What the editors of hero teams and of tutor teams share.
namespace TeamEditing {

UserTeamLogic& Teams();

using ChangeMember = void (UserTeamLogic::*)(uint32_t uid, int32_t positionIndex);

// The options of a picker for one slot, or for all. Its choice goes into the team, and the editor comes back.
CV::ViewOptions PickOne(const UserTeam& team, int32_t slot, const std::string& editor, ChangeMember change);
CV::ViewOptions PickAll(const UserTeam& team, const std::string& editor, ChangeMember change);
// From the first wish to leave until the teams are saved. Later wishes change nothing.
bool IsLeaving();
// Tells the player where he may not.
bool MayLeave(bool teamsAreInvalid);
// For leaving without the changes. Where a hero team has some, the player is asked first.
void AskToDrop(engine::Action<> leave);
// Opens a screen of the heroes tab from a card's details. An editor is left first, as by its back key.
void LeaveFor(engine::Action<> open);

}  // namespace TeamEditing

// While it runs, screens change copies of the teams. It saves them when it is left. Whoever asks may not
// leave with teams that can't be saved; who leaves without asking, as to the title after an error, drops
// them.
class EditTeamState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  bool CanChangeState(IGameState::State, const StateOptions&) override;
  bool OnExitDataRequest() override;
  virtual void LeaveFor(engine::Action<> open) = 0;

 protected:
  bool _Begin(const std::string& editor);
  virtual bool _HasInvalidTeams() const = 0;
};

class EditMixTeamState : public EditTeamState {
 public:
  static const engine::ClassInfo& Class();
  bool OnEnter() override { return _Begin("MixTeamView"); }
  void LeaveFor(engine::Action<> open) override;

 protected:
  bool _HasInvalidTeams() const override;
};

class EditTutorTeamState : public EditTeamState {
 public:
  static const engine::ClassInfo& Class();
  bool OnEnter() override { return _Begin("TutorEditTeamView"); }
  void LeaveFor(engine::Action<> open) override;

 protected:
  bool _HasInvalidTeams() const override;
};
