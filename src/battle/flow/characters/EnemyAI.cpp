/*
 * Picks an enemy's targets by a weighted draw in which nobody is picked twice. The constructor and
 * SetProb build one weight per slot, GetTargets decides who may be hit, and _DrawSlot turns a
 * random number into a slot. Slots without a candidate keep their weight and are simply drawn
 * again.
 */
#include "battle/flow/characters/EnemyAI.h"

#include <algorithm>
#include <numeric>

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/skills/statuses/Statuses.h"
#include "foundation/numbers/RandLib.h"

namespace GP {

// A weight so small that the table of random numbers never meets it must not hang the battle.
static constexpr int MostDraws = 10000;

EnemyAI_Random::EnemyAI_Random(GPMainLogic* gp, Enemy* enemy) : EnemyAI(gp, enemy) {
  for (const Player* player : gp->playerTeam->players()) SetProb(player, player->dodge());
}

// Adds to the weight and keeps it above 0, so that the slot can still be drawn: 30 with an
// increment of -50 gives -20, which is stored as 1.
void EnemyAI_Random::SetProb(const Character* player, Long increment) {
  Long& weight = targetProb.at(static_cast<size_t>(player->index()));
  weight += increment;
  if (weight <= 0) weight = 1;
}

std::vector<Player*> EnemyAI_Random::GetTargets(int32_t count) {
  const std::vector<Player*>& team = _gp->playerTeam->players();
  std::vector<Player*> living, provokers;
  for (Player* player : team) {
    if (player->isDead) continue;
    living.push_back(player);
    if (player->statuses->HasStatusType(StatusType::Provoke) ||
        player->statuses->HasStatusType(StatusType::GoodProvoke))
      provokers.push_back(player);
  }
  std::vector<Player*>& candidates = provokers.empty() ? living : provokers;
  size_t wanted = std::min(candidates.size(), static_cast<size_t>(std::max(count, 0)));
  // Here the whole team is hit, so no random number is used up.
  if (wanted == team.size()) return team;

  std::vector<Player*> targets;
  for (int draws = 0; targets.size() < wanted; ++draws) {
    // After MostDraws the first candidate left is taken. There is one, since `wanted` is at most
    // the number of candidates.
    auto drawn =
        draws < MostDraws ? std::ranges::find(candidates, _DrawSlot(), &Player::index) : candidates.begin();
    if (drawn == candidates.end()) continue;
    targets.push_back(*drawn);
    candidates.erase(drawn);
  }
  return targets;
}

int32_t EnemyAI_Random::_DrawSlot() const {
  int32_t total = std::accumulate(targetProb.begin(), targetProb.end(), Long());
  Long drawn = RandLib::Range(0, total, RandLib::Sequence::Enemy);
  size_t slot = 0;
  // With four weights of 30, a drawn 70 becomes 40, then 10, which is below 30: slot 2. The loop
  // stops at the last slot even if the number is as high as the total.
  for (; slot + 1 < targetProb.size() && drawn >= targetProb[slot]; ++slot) drawn -= targetProb[slot];
  return static_cast<int32_t>(slot);
}

}  // namespace GP
