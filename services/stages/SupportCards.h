#pragma once

#include "core/Call.h"

namespace services {

// The tutors that other players lend for a battle. All friends do; the other offers stay the same until a
// battle begins.

// Ends the offers. Returns the friend points that a win will bring: none unless this lender was among them.
int64_t TakeSupportCard(Call& call, int64_t lenderUid);

}  // namespace services
