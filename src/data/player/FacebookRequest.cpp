/*
 * Answers who can be sent a gift and who can still be asked for one, from two flags on each friend
 * in installFriendList. Sending clears isAppRequest and asking sets isRequested, so a friend
 * leaves the matching list at once; AllowGifts brings all back to the send list.
 */
#include "data/player/FacebookRequest.h"

#include <algorithm>

#include "data/player/UserProfileController.h"
#include "foundation/system/Debug.h"

void FacebookRequest::GetInstalledFriendList(engine::Action<const Friends&> onSuccess) const {
  if (!installFriendList.empty()) onSuccess(installFriendList);
}

// Those whose mark is set, or isn't.
static FacebookRequest::Friends Marked(FacebookRequest::Friends friends,
                                       bool FacebookRequest::FacebookItem::*mark, bool set) {
  // The friends came in by value, so this thins out a copy and installFriendList keeps everyone.
  std::erase_if(friends, [=](const auto& one) { return one.*mark != set; });
  return friends;
}
// The list passed on is a temporary, gone once onSuccess returns; a receiver that needs it longer
// must copy it.
void FacebookRequest::GetSendList(engine::Action<const Friends&> onSuccess) const {
  Debug::Log("GetSendList start");
  if (!installFriendList.empty()) onSuccess(Marked(installFriendList, &FacebookItem::isAppRequest, true));
}
void FacebookRequest::GetRequestList(engine::Action<const Friends&> onSuccess) const {
  if (!installFriendList.empty()) onSuccess(Marked(installFriendList, &FacebookItem::isRequested, false));
}

static void Mark(FacebookRequest::Friends& friends, const std::vector<std::string>& ids,
                 bool FacebookRequest::FacebookItem::*mark, bool set) {
  // Ids that belong to no friend are ignored.
  for (auto& one : friends)
    if (std::find(ids.begin(), ids.end(), one.id) != ids.end()) one.*mark = set;
}
void FacebookRequest::SendGift(const std::vector<std::string>& ids, engine::Action<bool> onSuccess) {
  Debug::Log("_SendGiftToServer");
  Mark(installFriendList, ids, &FacebookItem::isAppRequest, false);
  onSuccess(true);
}
void FacebookRequest::RequestGift(const std::vector<std::string>& ids, engine::Action<bool> onSuccess) {
  Debug::Log("_SendRequestToServer");
  Mark(installFriendList, ids, &FacebookItem::isRequested, true);
  onSuccess(true);
}

void FacebookRequest::AllowGifts() {
  for (auto& one : installFriendList) one.isAppRequest = true;
}

// Asking is for players who hold none of growth item 7; with one or more the answer is no. Without
// a local profile it is yes.
bool FacebookRequest::CanRequest() const {
  constexpr int32_t Gift = 7;
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return !profile || profile->inventory.GetGrowthItemCount(Gift) == 0;
}
