#pragma once

#include "data/game/GameConst.h"
#include "data/player/UserTeam.h"

// The team of tutors that goes into a raising run.
class UserTutorTeam : public UserTeam {
 public:
  static const engine::ClassInfo& Class();

  UserTutorTeam() : UserTeam("no-name", Game::Const::UserTutorTeam::TeamSize) {}
  explicit UserTutorTeam(const UserTeam& team) : UserTeam(team) { SetName("no-name"); }

  std::string ToTutorJson() const;           // for the server: id and level of each slot
  std::string GetGrowthTutorScores() const;  // of a run's team, likewise

 protected:
  std::shared_ptr<Card> _GetCardFromInventory(uint32_t uid) const override {
    return _GetTutorFromInventory(uid);
  }
};
