// Friends, and the gifts between them.
#include "core/Feature.h"
#include "core/Json.h"

namespace services {
namespace {

void OnFullLogin(Call&, Json& data) {
  data["fbObjects"] = Json::array();
  data["fbReplies"] = Json::array();
}

void AddToUser(Call&, Json& user) {
  user["notificationList"]["newFbRequest"] = "0";
}

using enum Account;
constexpr Handler notYet = PENDING("friends and gifts");

const AddFeature feature({
    .name = "friends",
    .endpoints =
        {
            {"friend/list", First, "", notYet},
            {"friend/search", Last, "targetUid:text", notYet},
            {"friend/request", Last, "targetUid:id", notYet},
            {"friend/accept", Last, "targetUid:id", notYet},
            {"friend/reject", Last, "targetUid:id", notYet},
            {"friend/remove", Last, "targetUid:id", notYet},
            {"friend/favorite", Last, "targetUid:id", notYet},
            {"friend/add_blacklist", Last, "targetUid:id", notYet},
            {"friend/remove_blacklist", Last, "targetUid:id", notYet},
            {"fb/list_friend", First, "fbuids:text", notYet},
            {"fb/request_gift", First, "appRequestIds:text", notYet},
            {"fb/list_request", First, "", notYet},
            {"fb/send_gift", First, "appRequestIds:text", notYet},
        },
    .onFullLogin = OnFullLogin,
    .addToUser = AddToUser,
});

}  // namespace
}  // namespace services
