#include "missions/Deeds.h"

#include "missions/Tally.h"

namespace services {

void CountDeed(Call& call, Player& player, Deed deed, int64_t value) {
  CountForMissions(call, player, deed, value);
  CountForBingo(call, player, deed, value);
}

}  // namespace services
