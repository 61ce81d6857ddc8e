// A new player's first steps. The tutorial's battle lies with the others.
#include "cards/Cards.h"

namespace services {
namespace {

constexpr int64_t boy = 4001, girl = 4003;
constexpr int64_t startingHeroId = 1;

// The card keeps its id, so that the teams stay as they are. Once it is sold, it doesn't come back.
void ChooseFirstHero(Call& call, int64_t monsterId) {
  std::map<int64_t, Hero>& heroes = call.player().Own<Inventory>().heroes;
  if (!heroes.contains(startingHeroId)) return;
  Hero chosen = AddHero(call, call.player(), monsterId);
  heroes.erase(chosen.id);
  chosen.id = startingHeroId;
  heroes[startingHeroId] = std::move(chosen);
}

void Finish(Call& call) {
  call.player().user.Set("tutorialFinished", 1);
  call.ReplyUser();
}

void NextStep(Call& call) {
  if (call.parameters.Text("heroId").empty()) return Finish(call);
  const int64_t monsterId = call.parameters.Number("heroId");
  if (monsterId != boy && monsterId != girl) throw Refusal(0, "no first hero");
  if (!call.player().user.Number("tutorialFinished")) ChooseFirstHero(call, monsterId);
  ReplyBelongings(call);
}

using enum Account;

const AddFeature tutorialFeature({
    .name = "tutorial",
    .endpoints =
        {
            {"tutorial/next_step", First, "heroId?:int", NextStep},
            {"tutorial/skip", First, "", Finish},
        },
});

}  // namespace
}  // namespace services
