/*
 * Tells whether a card is in one of the local player's teams; without a login or a card the answer
 * is no.
 */
#include "server/UserTeamLogic.h"

#include <algorithm>

#include "data/player/UserProfileController.h"
#include "engine/platform/Pending.h"

bool UserTeamLogic::IsInLocalUserTeam(const Card* card, bool ignor_tutor) const {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  if (!profile || !card) return false;
  // Hero teams are asked with the card's id as well, tutor teams with the card alone.
  auto has = [=](const auto& team) { return team->Contains(card->id(), card); };
  auto holds = [=](const auto& team) { return team->Contains(card); };
  return std::any_of(profile->teams().begin(), profile->teams().end(), has) ||
         (!ignor_tutor && std::any_of(profile->tutorTeams().begin(), profile->tutorTeams().end(), holds));
}

std::shared_ptr<Tutor> UserTeamLogic::GetHelperTutor() const {
  PENDING("choosing a support card");
  return nullptr;
}
