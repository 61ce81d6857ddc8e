#pragma once

#include <string>
#include <vector>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"

// Friends of the social network who play too, and the gifts between them.
class FacebookRequest : public Singleton<FacebookRequest> {
 public:
  struct FacebookItem {
    std::string id, facebookName, gameName, picURL;
    bool isDownloaded = false;  // the picture
    bool isAppRequest = false;  // a gift can be sent
    bool isRequested = false;   // a gift was asked for
  };
  using Friends = std::vector<FacebookItem>;

  // These don't answer while there are no friends.
  void GetInstalledFriendList(engine::Action<const Friends&> onSuccess) const;
  void GetSendList(engine::Action<const Friends&> onSuccess) const;
  void GetRequestList(engine::Action<const Friends&> onSuccess) const;

  void SendGift(const std::vector<std::string>& ids, engine::Action<bool> onSuccess);
  void RequestGift(const std::vector<std::string>& ids, engine::Action<bool> onSuccess);
  void AllowGifts();  // to every friend
  bool CanRequest() const;

  Friends installFriendList;
};
