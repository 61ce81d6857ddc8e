// Guilds, and the air that their members give each other.
#include "core/Feature.h"
#include "core/Json.h"

namespace services {
namespace {

void AddToLogin(Call&, Json& reply) {
  reply["guilds"] = Json::array();
  reply["guildMembers"] = Json::array();
}

void AddToUserData(Call&, Json& userData) {
  userData["airReceiverUid"] = Json::array();
}

using enum Account;
constexpr Handler notYet = PENDING("guilds");

const AddFeature feature({
    .name = "guilds",
    .endpoints =
        {
            {"guild/list", First, "", notYet},
            {"guild/search", First, "guildId:text", notYet},
            {"guild/create", First,
             "name:text description:text type:int emblemType:int emblemId:int emblemData:text", notYet},
            {"guild/apply", First, "guildId:text", notYet},
            {"guild/quit", First, "guildId:text", notYet},
            {"guild/info", First, "", notYet},
            {"guild/list_applicant", First, "guildId:text", notYet},
            {"guild/approve_applicant", First, "guildId:text targetIds:ids", notYet},
            {"guild/reject_applicant", First, "guildId:text targetIds:ids", notYet},
            {"guild/remove_member", First, "guildId:text targetIds:ids", notYet},
            {"guild/change_setting", First,
             "guildId:text description:text type:int emblemType:int emblemId:int emblemData:text", notYet},
            {"guild/alter_member", First, "guildId:text targetId:id rank:int", notYet},
            {"guild/list_air", First, "", notYet},
            {"guild/request_air", First, "machineId:int", notYet},
            {"guild/send_air", First, "targetIds:text", notYet},
        },
    .addToLogin = AddToLogin,
    .addToUserData = AddToUserData,
});

}  // namespace
}  // namespace services
