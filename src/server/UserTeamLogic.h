#pragma once

#include <memory>

#include "foundation/objects/Singleton.h"

class Card;
class Tutor;

// What the player does with teams. Nobody can edit them yet.
class UserTeamLogic : public Singleton<UserTeamLogic> {
 public:
  // In any hero team, and unless `ignor_tutor` is set in any tutor team.
  bool IsInLocalUserTeam(const Card* card, bool ignor_tutor) const;

  std::shared_ptr<Tutor> GetHelperTutor() const;  // the support card that is chosen; none without one
};
