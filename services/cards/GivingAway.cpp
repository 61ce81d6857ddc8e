/*
 * Takes tutors and heroes out of a player's inventory once they are sold or fed to another.
 * CheckGivable only looks and changes nothing, so a preview can call it alone. GiveAwayTutors runs
 * it before it touches a card, then empties the tutor team slots of those that are gone for good.
 * GiveAwayHeroes checks and takes in one pass and hands the removed heroes to its caller, who can
 * still read them. Both end by dropping a favourite that has left.
 */
#include "cards/GivingAway.h"

#include <algorithm>
#include <set>

#include "account/PublicCard.h"
#include "cards/Marks.h"
#include "cards/Teams.h"

namespace services {
namespace {

constexpr int notOwned = 170, isKept = 520;

template <class Cards>
void CheckOwnedOnce(const Cards& cards, const std::vector<int64_t>& ids) {
  std::set<int64_t> seen;
  for (const int64_t id : ids) {
    // A repeated id fails at insert, whose second member is false for a known value, and is
    // refused like one that isn't owned.
    if (!cards.contains(id) || !seen.insert(id).second)
      throw Refusal(notOwned, "no card " + std::to_string(id));
  }
}

// Should the player get that card again, it isn't the favourite at once.
void ForgetLostFavourite(Player& player) {
  const ChosenCard favourite(player, "favoriteCharacter");
  if (!favourite.tutor && !favourite.hero) player.user.Set("favoriteCharacter", "");
}

}  // namespace

void CheckGivable(Call& call, const std::vector<int64_t>& tutorIds) {
  Player& player = call.player();
  CheckOwnedOnce(player.Own<Inventory>().tutors, tutorIds);
  const Tutor* helper = ChosenCard(player, "helperCharacter").tutor;
  for (const int64_t id : tutorIds) {
    if (std::ranges::count(player.Own<Marks>().tutors, id) > 0) throw Refusal(isKept, "the tutor is locked");
    if (IsTutorInHeroTeam(player, id) || (helper && helper->id == id))
      throw Refusal(isKept, "the tutor is in use");
  }
}

void GiveAwayTutors(Call& call, const std::vector<int64_t>& tutorIds) {
  CheckGivable(call, tutorIds);
  Player& player = call.player();
  auto& tutors = player.Own<Inventory>().tutors;
  for (const int64_t id : tutorIds) {
    // The count is compared before it drops: with 2 copies it becomes 1 and the card stays, with 0
    // the card itself goes.
    if (tutors.at(id).copies-- > 0) continue;
    tutors.erase(id);
    LeaveTutorTeams(player, id);
  }
  ForgetLostFavourite(player);
}

std::vector<Hero> GiveAwayHeroes(Call& call, const std::vector<int64_t>& heroIds) {
  Player& player = call.player();
  auto& heroes = player.Own<Inventory>().heroes;
  CheckOwnedOnce(heroes, heroIds);
  std::vector<Hero> gone;
  for (const int64_t id : heroIds) {
    if (player.Own<Marks>().heroIcons.contains(id)) throw Refusal(isKept, "the hero is locked");
    if (IsCaptain(player, id)) throw Refusal(isKept, "the hero is in a team");
    // CheckOwnedOnce has shown each id to be owned and unique, so extract finds a node; an empty
    // one has no mapped value.
    gone.push_back(std::move(heroes.extract(id).mapped()));
  }
  ForgetGoneHeroes(player);
  ForgetLostFavourite(player);
  return gone;
}

}  // namespace services
