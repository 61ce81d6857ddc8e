/*
 * Keeps a running total, by zone, of the fragments a player has been given there, and lists the
 * totals in the user data.
 */
#include "stages/Fragments.h"

namespace services {
namespace {

struct Fragments {
  static constexpr const char* storedAs = "fragments";

  std::map<int64_t, Reward> found;  // by zone
  STORED(found)
};

void AddFragments(Call& call, Json& userData) {
  Json& history = userData["userRewardHistory"] = Json::array();
  for (const auto& [zone, fragments] : call.player().Own<Fragments>().found)
    history.push_back(Record({zone, fragments.type, fragments.id, fragments.amount}));
}

const AddFeature fragmentsFeature({.name = "fragments", .addToUserData = AddFragments});

}  // namespace

void CountFragments(Player& player, const Fields& zone, const std::vector<Reward>& rewards) {
  for (const Reward& reward : rewards) {
    // Both must match, since other draw coins share the type. The entry is made only after this
    // test, so zones without finds stay out of the history.
    if (reward.type != Reward::DrawCoin || reward.id != zone.Number("fragment")) continue;
    Reward& found = player.Own<Fragments>().found[zone.Number("id")];
    found = {reward.type, found.amount + reward.amount, reward.id};
  }
}

}  // namespace services
