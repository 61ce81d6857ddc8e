#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/FacebookWrapper.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct FBFriendListJson;
struct FBRequsetListJson;
struct LoginJson;
}  // namespace Server::Json

// A friend on the social network, and who that is in the game.
struct FacebookRequestFriend {
  using Ptr = std::shared_ptr<FacebookRequestFriend>;

  FacebookRequestFriend(std::string id, std::string name, std::string iconUrl) {
    SetFacebook(std::move(id), std::move(name), std::move(iconUrl));
  }
  void SetProfile(std::string uid, std::string name);
  void SetFacebook(std::string id, std::string name, std::string iconUrl);

  std::string facebookUid, facebookName, gameUid, gameName, picURL;
};

// A friend's request for a gift, which waits for the player's answer.
struct FacebookRequestInfo {
  static FacebookRequestInfo FromJson(const std::string& record);
  FacebookRequestFriend::Ptr friendInfo() const;  // none for a stranger

  std::string requestId, requestFriendFacebookUid, requestFriendUid, requestFriendName;
};

// What is known of the social network's friends and their gifts.
class FacebookRequestController : public Singleton<FacebookRequestController> {
 public:
  using Friends = std::vector<FacebookRequestFriend::Ptr>;

  void UpdateObjects(const Server::Json::LoginJson& json);  // adds to what earlier logins told
  void UpdateAllFriends(const FacebookWrapper::FbFriendList& list);
  void UpdateRequestableFriends(const Server::Json::FBFriendListJson& json);
  void UpdateRequestList(const Server::Json::FBRequsetListJson& json);

  bool isGotAllFriendInfo() const { return !_allFriendUidCache.empty(); }
  FacebookRequestFriend::Ptr GetFacebookFriendWithUid(const std::string& facebookUid) const;
  const FacebookRequestInfo* GetFacebookRequestInfoWithUid(const std::string& facebookUid) const;
  const Friends& GetReceivedRequestReplies();  // with the names and pictures of the friend list
  int NumberOfReceivedRequestReplies() const { return static_cast<int>(_receivedRequestReplies.size()); }
  const std::vector<std::string>& GetObjectIDs() const { return _facebookObjects; }
  const std::vector<std::string>& GetAllFriendUids() const { return _allFriendUidCache; }
  const Friends& GetRequestableFriendList() const { return _requestableFriendList; }
  const std::vector<FacebookRequestInfo>& GetRequestList() const { return _requestList; }

 private:
  std::vector<std::string> _facebookObjects;
  std::map<std::string, FacebookRequestFriend::Ptr> _allFriendInfoDict;
  std::vector<std::string> _allFriendUidCache;
  Friends _requestableFriendList;
  std::vector<FacebookRequestInfo> _requestList;
  Friends _receivedRequestReplies;
  bool _isAllFriendListDirtyForReceivedRequestReplies = false;
};
