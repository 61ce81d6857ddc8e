#pragma once

#include <span>

#include "account/PublicCard.h"

namespace services {

// Accounts that nobody logs into, so that no list of players is empty. The server makes them when it starts.

// Their rows. "pace" are the points that one gains in a day.
std::span<const Fields> SamplePlayers(const Call& call);

// Of any player. A sample player's moves on with the clock.
int64_t LastLoginOf(const Call& call, const PublicCard& card);

}  // namespace services
