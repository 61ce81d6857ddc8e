/*
 * Turns down a null, claimed or expired mail, then leaves stamina and tickets to UserProfileLogic;
 * a reward of another type can be claimed.
 */
#include "server/UserMailLogic.h"

#include "data/rewards/UserMail.h"
#include "server/UserProfileLogic.h"

bool UserMailLogic::CanClaimMailReward(const UserMail* mail) const {
  if (!mail || mail->isClaimed || mail->isExpired()) return false;
  switch (mail->reward->rewardType()) {
    case Game::ContentType::Stamina:
      return UserProfileLogic::GetInstance()->CanClaimStamina();
    case Game::ContentType::Ticket:
      return UserProfileLogic::GetInstance()->CanClaimTicket();
    default:
      return true;
  }
}
