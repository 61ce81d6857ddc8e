// The tutors' own stories.
#include "core/Feature.h"
#include "core/Json.h"

namespace services {
namespace {

void AddToUserData(Call&, Json& userData) {
  userData["characterStoryProgress"] = Json::array();
}

using enum Account;
constexpr Handler notYet = PENDING("the tutors' stories");

const AddFeature feature({
    .name = "stories",
    .endpoints =
        {
            {"tutor/story_list", Last, "tutorId:int", notYet},
        },
    .addToUserData = AddToUserData,
});

}  // namespace
}  // namespace services
