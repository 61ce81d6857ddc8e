/*
 * Connects the server's API and the network's client with the controller. The methods that load
 * something store an accepted answer there before they call onComplete, so a caller can read the
 * getters from its callback. Sending gifts stores nothing and hands the reply on.
 */
#include "guild/friends/FacebookRequestLogic.h"

#include "guild/friends/FriendReplies.h"
#include "server/API.h"

namespace {

// {"7", "8"} gives "7,8", and no ids give an empty text.
std::string Joined(const std::vector<std::string>& ids) {
  std::string text;
  for (const std::string& id : ids) text += (text.empty() ? "" : ",") + id;
  return text;
}

}  // namespace

FacebookRequestLogic::Friends FacebookRequestLogic::GetRequestList() const {
  Friends asking;
  for (const FacebookRequestInfo& request : _Known().GetRequestList())
    if (FacebookRequestFriend::Ptr known = request.friendInfo()) asking.push_back(known);
  return asking;
}

void FacebookRequestLogic::RequestAllFriendInfos(const engine::Action<>& onComplete) const {
  if (!_Known().isGotAllFriendInfo()) {
    const FacebookWrapper::FbFriendList list = FacebookWrapper::client->installedFriends();
    // An empty answer isn't stored, so isGotAllFriendInfo stays false and the next call asks the
    // network again.
    if (!list.data.empty()) _Known().UpdateAllFriends(list);
  }
  onComplete();
}

void FacebookRequestLogic::RequestRequestableFriends(const engine::Action<>& onComplete) const {
  // The friends come first: their uids are what the server is asked about, and its answer is
  // matched against them.
  RequestAllFriendInfos([onComplete] {
    API::FbListFriend(Joined(_Known().GetAllFriendUids()),
                      [onComplete](const Server::Json::FBFriendListJson& reply) {
                        if (reply.respond == 1) _Known().UpdateRequestableFriends(reply);
                        onComplete();
                      });
  });
}

void FacebookRequestLogic::RequestRequestList(const engine::Action<>& onComplete) const {
  API::FbListRequest([onComplete](const Server::Json::FBRequsetListJson& reply) {
    if (reply.respond == 1) _Known().UpdateRequestList(reply);
    onComplete();
  });
}

void FacebookRequestLogic::ReplyRequest(
    const Friends& friends, const engine::Action<const Server::Json::BaseJson&>& onComplete) const {
  std::vector<std::string> ids;
  // The server wants request ids, not friends; a friend without a known request is left out.
  for (const FacebookRequestFriend::Ptr& one : friends)
    if (const FacebookRequestInfo* request = _Known().GetFacebookRequestInfoWithUid(one->facebookUid))
      ids.push_back(request->requestId);
  API::FbSendGift(Joined(ids),
                  [onComplete](const Server::Json::FBRequestSuccessJson& reply) { onComplete(reply); });
}
