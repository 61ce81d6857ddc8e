#pragma once

#include "cards/Cards.h"

namespace services {

// Cards that are sold, fed to another or offered.

// Refuses tutors that the player lacks or has locked, members of hero teams, the helper, and an id that
// stands twice.
void CheckGivable(Call& call, const std::vector<int64_t>& tutorIds);
// Checks them, and takes one of each: a spare copy while there is one, else the card itself.
void GiveAwayTutors(Call& call, const std::vector<int64_t>& tutorIds);
// Refuses like the former, and returns the heroes that have left.
std::vector<Hero> GiveAwayHeroes(Call& call, const std::vector<int64_t>& heroIds);

}  // namespace services
