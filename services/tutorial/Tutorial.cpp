// A new player's first steps. The tutorial's battle lies with the others.
#include "core/Feature.h"

namespace services {
namespace {

using enum Account;
constexpr Handler notYet = PENDING("the first hero and the tutorial's end");

const AddFeature feature({
    .name = "tutorial",
    .endpoints =
        {
            {"tutorial/next_step", First, "heroId?:int", notYet},
            {"tutorial/skip", First, "", notYet},
        },
});

}  // namespace
}  // namespace services
