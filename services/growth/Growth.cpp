// The runs in which heroes are raised.
#include "core/Feature.h"
#include "core/Json.h"

namespace services {
namespace {

void AddToUserData(Call&, Json& userData) {
  userData["completedStory"] = Json::array();
}

using enum Account;
constexpr Handler notYet = PENDING("raising a hero");

const AddFeature feature({
    .name = "growth",
    .endpoints =
        {
            {"growth/enter", First, "storyId:int heroName:text usedItems:ids team:pairs", notYet},
            {"growth/complete", First,
             "storyId:int storyHash:text heroData:report eventData:report dated:text challenge:text "
             "heroName:text",
             notYet},
        },
    .addToUserData = AddToUserData,
});

}  // namespace
}  // namespace services
