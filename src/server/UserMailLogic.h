#pragma once

#include "foundation/objects/Singleton.h"

class UserMail;

// What the player does with mails.
class UserMailLogic : public Singleton<UserMailLogic> {
 public:
  bool CanClaimMailReward(const UserMail* mail) const;
};
