#pragma once

#include "engine/objects/Action.h"
#include "engine/platform/Pending.h"
#include "foundation/objects/Singleton.h"

// Gifts between the friends of a social network. No replies to a request for one arrive yet.
class FacebookRequestLogic : public Singleton<FacebookRequestLogic> {
 public:
  bool IsShowReceivedRequestReplies() const { return false; }
  void RequestAllFriendInfos(const engine::Action<>& onComplete) {
    PENDING("the friends of the social network");
    onComplete();
  }
};
