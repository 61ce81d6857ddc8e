/*
 * Puts the captain of another player, as the inventory holds that hero at the time of the call,
 * into an enemy row.
 */
#include "stages/Rivals.h"

#include "cards/Cards.h"

namespace services {

void ShowRivalIn(Call& call, int64_t uid, Fields& enemy) {
  Player* rival = call.FindPlayer(uid);
  if (!rival || rival->Own<Inventory>().heroes.empty()) throw Refusal(cannotEnter, "no such player");
  const std::map<int64_t, Hero>& heroes = rival->Own<Inventory>().heroes;
  // An id that isn't among the heroes falls back to the hero with the lowest id. The check above
  // has made sure that there is one.
  const auto first = heroes.find(rival->user.Number("heroTeamList"));  // the list begins with its id
  const Hero& captain = (first == heroes.end() ? heroes.begin() : first)->second;

  const int64_t hp = captain.hp * call.settings.Number("search.hpFactor");
  enemy.Set("id", captain.monsterId);
  enemy.Set("name", rival->user.Text("name"));
  enemy.Set("hp", hp);
  enemy.Set("hpLeft", hp);
  enemy.Set("atk", captain.atk);
  enemy.Set("spd", captain.spd);
}

}  // namespace services
