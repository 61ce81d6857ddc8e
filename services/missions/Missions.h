#pragma once

#include "rewards/Rewards.h"

namespace services {

// Of a row with a "rewardType", a "rewardAmount" and a "rewardValue".
Reward RewardOf(const Fields& mission);

// How far every common mission, step and cell of a board is.
void AddProgress(Call& call, Json& reply);

// What boards and offers add to the replies that the missions write.
void AddBingoProgress(Call& call, Json& missions);
void ListBingo(Call& call, Json& data);  // after this, no done cell is new any more
void ListOffers(Call& call, Json& data);

constexpr int missionHasEnded = 402;

}  // namespace services
