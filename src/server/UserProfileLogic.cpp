/*
 * Gives fixed answers about the player: purchases and claims are refused, he is no VIP, and no
 * content or roll counts as available. Replies change nothing in the profile here. The actions
 * handed in are not called, so a caller must not wait for one to go on.
 */
#include "server/UserProfileLogic.h"

#include "engine/Pending.h"

void UserProfileLogic::ChangeName(const std::string&, engine::Action<>) {
  PENDING("changing the player's profile");
}
void UserProfileLogic::ChangeMessage(const std::string&, engine::Action<>) {
  PENDING("changing the player's profile");
}
void UserProfileLogic::PurchaseStamina(engine::Action<>) {
  PENDING("buying stamina");
}
void UserProfileLogic::PurchaseTicket(engine::Action<>) {
  PENDING("buying tickets");
}

// The reason is written without a check, so `failType` must not be null.
bool UserProfileLogic::CanPurchaseStamina(Reason* failType) const {
  *failType = Reason::NotAvailable;
  return false;
}
bool UserProfileLogic::CanPurchaseTicket(Reason* failType) const {
  *failType = Reason::NotAvailable;
  return false;
}
// UserMailLogic asks this, so a mail that holds stamina can't be claimed.
bool UserProfileLogic::CanClaimStamina() const {
  return false;
}
bool UserProfileLogic::CanClaimTicket() const {
  return false;
}
bool UserProfileLogic::IsVip() const {
  return false;
}
CV::EventInterval UserProfileLogic::GetVipInterval() const {
  return {};
}
bool UserProfileLogic::CanExtendVip() const {
  return false;
}
std::string UserProfileLogic::GetVipRemainTime() const {
  return "0";
}
bool UserProfileLogic::IsUserFriendPointAvailable(int32_t) const {
  return false;
}
// For callers who need no reason: it passes a local error code to the overload below and drops it.
bool UserProfileLogic::IsUserContentAvailable(const std::shared_ptr<Content>& content,
                                              bool isPurchasedOnly) const {
  int32_t errorCode = 0;
  return IsUserContentAvailable(content, &errorCode, isPurchasedOnly);
}
bool UserProfileLogic::IsUserContentAvailable(const std::shared_ptr<Content>&, int32_t* errorCode,
                                              bool) const {
  PENDING("whether the player can pay");
  *errorCode = 0;
  return false;
}
// Both numbers are set to 0 although the answer is false, so a caller may read them either way.
bool UserProfileLogic::IsExpRollPlusSoulRollAvailable(int32_t, Game::Element, int32_t* expRollNum,
                                                      int32_t* soulRollNum) const {
  *expRollNum = *soulRollNum = 0;
  return false;
}

UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MailBoxClaimJson&) {
  PENDING("what replies grant");
  return {};
}
UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MissionClaimJson&) {
  PENDING("what replies grant");
  return {};
}
UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MissionClaimAllJson&) {
  PENDING("what replies grant");
  return {};
}
// Hands back the rewards it was given, so what a caller has gathered so far isn't lost.
UserProfileLogic::Contents UserProfileLogic::UpdateProfileFromContentData(const Server::Json::ContentJson&,
                                                                          Contents rewards, bool) {
  PENDING("what replies grant");
  return rewards;
}
