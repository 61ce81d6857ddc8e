/*
 * Keeps the network's friends in one map by their network uid, and adds from the server's replies
 * who they are in the game. The requestable list points at the objects of that map, while a
 * request holds just the uid and looks its friend up when asked. So UpdateAllFriends has to come
 * before UpdateRequestableFriends, which drops players it can't find. Received replies may come
 * earlier: they are objects of their own, completed from the map when next read.
 */
#include "guild/friends/FacebookRequestController.h"

#include <utility>

#include "data/account/AccountReplies.h"
#include "data/records/Record.h"
#include "guild/friends/FriendReplies.h"

namespace {

// An absent list counts as an empty one, and empty records are dropped: {"a", "", "b"} gives {"a",
// "b"}.
std::vector<std::string> Records(const std::optional<std::vector<std::string>>& list) {
  std::vector<std::string> records = list.value_or(std::vector<std::string>());
  std::erase(records, "");
  return records;
}

// A friend as the game's server knows one: without the network's name and picture.
FacebookRequestFriend::Ptr ReadPlayer(const std::string& record) {
  auto player = std::make_shared<FacebookRequestFriend>("", "", "");
  Record fields(record);
  fields(player->facebookUid, player->gameUid, player->gameName);
  return player;
}

}  // namespace

void FacebookRequestFriend::SetProfile(std::string uid, std::string name) {
  gameUid = std::move(uid);
  gameName = std::move(name);
}

void FacebookRequestFriend::SetFacebook(std::string id, std::string name, std::string iconUrl) {
  facebookUid = std::move(id);
  facebookName = std::move(name);
  picURL = std::move(iconUrl);
}

FacebookRequestInfo FacebookRequestInfo::FromJson(const std::string& record) {
  FacebookRequestInfo info;
  Record fields(record);
  fields(info.requestId, info.requestFriendFacebookUid, info.requestFriendUid, info.requestFriendName);
  return info;
}

FacebookRequestFriend::Ptr FacebookRequestInfo::friendInfo() const {
  return FacebookRequestController::GetInstance()->GetFacebookFriendWithUid(requestFriendFacebookUid);
}

void FacebookRequestController::UpdateObjects(const Server::Json::LoginJson& json) {
  for (const std::string& id : Records(json.data.fbObjects)) _facebookObjects.push_back(id);
  for (const std::string& record : Records(json.data.fbReplies)) {
    _receivedRequestReplies.push_back(ReadPlayer(record));
    _isAllFriendListDirtyForReceivedRequestReplies = true;  // the list is loaded only once
  }
}

void FacebookRequestController::UpdateAllFriends(const FacebookWrapper::FbFriendList& list) {
  // Lists filled earlier keep the old friend objects alive, but lookups find the new ones, whose
  // game names are empty until a reply sets them.
  _allFriendInfoDict.clear();
  _allFriendUidCache.clear();
  for (const FacebookWrapper::FbFriend& one : list.data) {
    _allFriendInfoDict[one.id] =
        std::make_shared<FacebookRequestFriend>(one.id, one.name, one.picture.data.url);
    _allFriendUidCache.push_back(one.id);
  }
  _isAllFriendListDirtyForReceivedRequestReplies = true;
}

void FacebookRequestController::UpdateRequestableFriends(const Server::Json::FBFriendListJson& json) {
  // Without a list in the reply the earlier one stays; a list that is present but empty clears it.
  if (!json.data.friends) return;
  _requestableFriendList.clear();
  for (const std::string& record : Records(json.data.friends)) {
    FacebookRequestFriend::Ptr player = ReadPlayer(record);
    if (FacebookRequestFriend::Ptr known = GetFacebookFriendWithUid(player->facebookUid)) {
      known->SetProfile(player->gameUid, player->gameName);
      // The object from the map goes in, not the parsed one, since that has no picture or network
      // name.
      _requestableFriendList.push_back(known);
    }
  }
}

void FacebookRequestController::UpdateRequestList(const Server::Json::FBRequsetListJson& json) {
  _requestList.clear();
  for (const std::string& record : Records(json.data.requests)) {
    // The reference holds until the next emplace_back, which may move the vector's elements.
    const FacebookRequestInfo& request = _requestList.emplace_back(FacebookRequestInfo::FromJson(record));
    if (FacebookRequestFriend::Ptr known = request.friendInfo())
      known->SetProfile(request.requestFriendUid, request.requestFriendName);
  }
}

FacebookRequestFriend::Ptr FacebookRequestController::GetFacebookFriendWithUid(
    const std::string& facebookUid) const {
  auto found = _allFriendInfoDict.find(facebookUid);
  return found == _allFriendInfoDict.end() ? nullptr : found->second;
}

const FacebookRequestInfo* FacebookRequestController::GetFacebookRequestInfoWithUid(
    const std::string& facebookUid) const {
  // The result points into _requestList, so it is valid until the next UpdateRequestList. Requests
  // from strangers are passed over.
  for (const FacebookRequestInfo& request : _requestList)
    if (request.requestFriendFacebookUid == facebookUid && request.friendInfo()) return &request;
  return nullptr;
}

const FacebookRequestController::Friends& FacebookRequestController::GetReceivedRequestReplies() {
  // Reading the flag also clears it, so the names are merged once for each change and not at every
  // call. Replies whose friend is still unknown are completed after the next UpdateAllFriends,
  // which sets the flag again.
  if (!std::exchange(_isAllFriendListDirtyForReceivedRequestReplies, false)) return _receivedRequestReplies;
  for (const FacebookRequestFriend::Ptr& reply : _receivedRequestReplies) {
    FacebookRequestFriend::Ptr known = GetFacebookFriendWithUid(reply->facebookUid);
    if (!known) continue;
    known->SetProfile(reply->gameUid, reply->gameName);
    reply->SetFacebook(known->facebookUid, known->facebookName, known->picURL);
  }
  return _receivedRequestReplies;
}
