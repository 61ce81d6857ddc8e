#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

class Card;
class HelperCardItem;
class Tutor;
class UserTeam;
class UserTutorTeam;

// What the player does with teams. Screens edit copies of them, which are saved when the editing ends. It
// also holds the support card for the next battle.
class UserTeamLogic : public Singleton<UserTeamLogic> {
 public:
  // ---- Editing. It belongs to the screen or state that begins it, and ends with that one.
  // An open one goes on, unless another editor has forgotten it: that is dropped, and a new one begins.
  void EnterEditTeam(engine::Identity editor = {});
  void LeaveEditTeam(engine::Identity editor);  // drops what it hasn't saved; another's editing goes on
  // `onComplete` runs once the server has answered, also with a refusal; at once where nothing changed.
  void ExitEditTeam(engine::Action<> onComplete = {});
  void CancelTeamEdit();  // the next exit saves nothing

  // In the current copy; uid 0 empties the slot.
  void ChangeEditHeroTeamMember(uint32_t uid, int32_t positionIndex);
  void ChangeEditTutorTeamMember(uint32_t uid, int32_t positionIndex);
  void ChangeTeamName(int32_t index, std::string new_name, engine::Action<> onComplete);
  static std::string StandardTeamName(int32_t index);  // that of a place, until its team gets another

  // They can't be saved: there is none, or one lacks its hero or has nobody else.
  bool isInEditMode() const { return _isInEditMode; }
  bool IsAllEditHeroTeamEmpty() const;
  bool IsAllEditTutorTeamEmpty() const;
  bool IsUpdateTeam() const;  // a hero team differs from what it was at the entry

  std::shared_ptr<UserTeam> currentEditUserHeroTeam() const;  // none outside the editing
  std::shared_ptr<UserTutorTeam> currentEditUserTutorTeam() const;
  int32_t editUserHeroTeamCount() const { return static_cast<int32_t>(_editUserHeroTeams.size()); }
  int32_t editUserTutorTeamCount() const { return static_cast<int32_t>(_editUserTutorTeams.size()); }
  int32_t currentEditUserHeroTeamIndex = -1, currentEditUserTutorTeamIndex = -1;

  // ---- The player's teams
  void RefreshTeamData();  // after cards of the inventory were replaced or removed
  // While editing, in any copy. Else in any hero team, and unless `ignor_tutor` is set in any tutor team.
  bool IsInLocalUserTeam(const Card* card, bool ignor_tutor) const;

  // ---- The support card; none while none is chosen
  void ApplyHelperCard(const std::shared_ptr<HelperCardItem>& helper);
  void RemoveHelperCard(bool init_card);  // only with `init_card`
  const std::shared_ptr<HelperCardItem>& GetHelperUser() const { return _helper_card; }
  const std::shared_ptr<Tutor>& GetHelperTutor() const { return _helper_tutor; }

 private:
  bool _RequireEditMode() const;
  void _ResetEdit();

  bool _isInEditMode = false;
  engine::Identity _editor;
  std::vector<std::shared_ptr<UserTeam>> _editUserHeroTeams,
      _saveUSerHeroTeams;  // the latter stay as they were
  std::vector<std::shared_ptr<UserTutorTeam>> _editUserTutorTeams;
  bool _userHeroTeamIsUpdated = false, _userTutorTeamIsUpdated = false;

  std::shared_ptr<HelperCardItem> _helper_card;
  std::shared_ptr<Tutor> _helper_tutor;
};
