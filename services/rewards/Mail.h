#pragma once

#include "rewards/Rewards.h"

namespace services {

// Why a mail was sent. The mail box shows it as a tag.
enum class MailKind { Compensation = 1, Reward = 2, System = 3 };

// Puts a reward into a player's present box, where it waits for the setting "mail.lifetime". Throws for
// friend points, which no reply to a claim could name.
void SendMail(Call& call, int64_t uid, const Reward& reward, const std::string& title,
              const std::string& message, MailKind kind = MailKind::Reward);

}  // namespace services
