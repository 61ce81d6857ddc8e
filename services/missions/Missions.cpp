// Missions, bingo and the offers for heroes.
#include "core/Feature.h"
#include "core/Json.h"

namespace services {
namespace {

void AddToLogin(Call&, Json& reply) {
  reply["missions"] = Json::array();
  reply["missionProgressStage"] = Json::array();
}

void AddToUser(Call&, Json& user) {
  user["notificationList"]["newClaimableMission"] = "0";
}

using enum Account;
constexpr Handler notYet = PENDING("missions");

const AddFeature feature({
    .name = "missions",
    .endpoints =
        {
            {"mission/list", First, "", notYet},
            {"mission/progress/claim", First, "progressId:int", notYet},
            {"mission/general/claim", First, "missionId:int", notYet},
            {"mission/claim_all", First, "groupId:int", notYet},
            {"mission/offer/claim", First, "heroId:id offerMissionId:int", notYet},
        },
    .addToLogin = AddToLogin,
    .addToUser = AddToUser,
});

}  // namespace
}  // namespace services
