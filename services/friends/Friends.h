#pragma once

#include "account/PublicCard.h"

namespace services {

// Favourites first, then in the order in which they were made.
std::vector<int64_t> FriendsOf(Call& call, int64_t uid);

// The fields with which the record of a friend and that of a support card both begin. The player has a tutor.
std::string LentCardFields(const Call& call, const PublicCard& lender);

}  // namespace services
