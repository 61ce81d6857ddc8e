/*
 * Ties the members of the friend replies to their keys, mostly by macros.
 */
#include "guild/friends/FriendReplies.h"

#include "server/ReplyTable.h"

namespace Server::Json {

// Written out by hand because the key "friend" differs from the member's name; the other fields go
// by their own names. Built once, on the first call.
const engine::ClassInfo& FriendListJson::Data::Class() {
  static const engine::ClassInfo info = engine::Describe<Data, engine::NoBase>(
      "FriendListJson::Data",
      {{"friend", &Data::friends}, EXPAND(FIELDS(Data, request, receive, blacklist, searchUserData))});
  return info;
}
REPLY(FriendListJson, GenericJson, data)
RECORD(FBFriendListJson::Data, engine::NoBase, friends)
REPLY(FBFriendListJson, BaseJson, data)
RECORD(FBRequsetListJson::Data, engine::NoBase, requests)
REPLY(FBRequsetListJson, BaseJson, data)
RECORD(FBRequestSuccessJson::Data, engine::NoBase, appRequestIds)
REPLY(FBRequestSuccessJson, BaseJson, data)

}  // namespace Server::Json
