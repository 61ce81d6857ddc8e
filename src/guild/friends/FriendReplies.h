/*
 * Declares the friend replies, each a base reply with a Data record of its own. Both the reply and
 * its Data have a Class() that describes them, so a field added to a Data also needs its entry in
 * FriendReplies.cpp.
 */
#pragma once

#include <string>

#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/BaseReply.h"
#include "server/TextList.h"

// Friends, those of the social network included.
namespace Server::Json {

struct FriendListJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // The member can't be called what the reply calls it, since friend is a C++ keyword.
    TextList friends, request, receive, blacklist;  // "friend" in the reply
    std::string searchUserData;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBFriendListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList friends;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBRequsetListJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList requests;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct FBRequestSuccessJson : BaseJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList appRequestIds;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
