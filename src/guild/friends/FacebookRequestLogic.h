#pragma once

#include "engine/objects/Action.h"
#include "guild/friends/FacebookRequestController.h"

namespace Server::Json {
struct BaseJson;
}

// What the screens ask about gifts between friends of the social network. A refused request changes nothing,
// and completes all the same.
class FacebookRequestLogic : public Singleton<FacebookRequestLogic> {
 public:
  using Friends = FacebookRequestController::Friends;

  bool IsShowReceivedRequestReplies() const { return _Known().NumberOfReceivedRequestReplies() > 0; }
  const Friends& GetReceivedRequestReplies() const { return _Known().GetReceivedRequestReplies(); }
  const std::vector<std::string>& GetFacebookObjectIds() const { return _Known().GetObjectIDs(); }
  const Friends& GetRequestableFriendList() const { return _Known().GetRequestableFriendList(); }
  Friends GetRequestList() const;  // who has asked for a gift

  void RequestAllFriendInfos(const engine::Action<>& onComplete) const;
  void RequestRequestableFriends(const engine::Action<>& onComplete) const;
  void RequestRequestList(const engine::Action<>& onComplete) const;
  void ReplyRequest(const Friends& friends,
                    const engine::Action<const Server::Json::BaseJson&>& onComplete) const;

 private:
  static FacebookRequestController& _Known() { return *FacebookRequestController::GetInstance(); }
};
