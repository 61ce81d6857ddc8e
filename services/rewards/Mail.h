#pragma once

#include "rewards/Rewards.h"

namespace services {

// Puts a reward into a player's present box, where it waits for the setting "mail.lifetime".
void SendMail(Call& call, int64_t uid, const Reward& reward, const std::string& title,
              const std::string& message);

}  // namespace services
