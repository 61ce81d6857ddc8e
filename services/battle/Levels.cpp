/*
 * Turns gained experience into levels, measured against the need that the list `playerLevels`
 * holds for each level, and shows the need of the current level in the user's data.
 */
#include "battle/Levels.h"

namespace services {
namespace {

int64_t NeedOfLevel(const Call& call, const Player& player) {
  return call.lists.Get("playerLevels", "level", player.user.Text("level")).Number("exp");
}

void AddToUser(Call& call, Json& user) {
  user["reqExp"] = Field(NeedOfLevel(call, call.player()));
}

const AddFeature levelsFeature({.name = "levels", .addToUser = AddToUser});

}  // namespace

std::vector<std::string> GainExperience(const Call& call, Player& player, int64_t exp) {
  Fields& user = player.user;
  std::vector<std::string> touched;
  // With needs of 100 and 200 and 80 held, a gain of 50 fills the first level to 100 and leaves 30
  // in the next.
  while (true) {
    const int64_t level = user.Number("level"), need = NeedOfLevel(call, player), before = user.Number("exp");
    const int64_t after = std::min(need, before + exp);
    touched.push_back(Record({level, before, after, need}, ','));
    user.Set("exp", after);
    // At the last level the experience stops at its need and the rest is lost.
    if (after < need || !call.lists.Find("playerLevels", "level", level + 1)) return touched;

    exp -= after - before;
    user.Set("level", level + 1);
    user.Set("exp", 0);
    // Stamina above the maximum is kept.
    user.Set("currentStamina", std::max(user.Number("currentStamina"), user.Number("maxStamina")));
  }
}

}  // namespace services
