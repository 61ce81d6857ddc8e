// Locks on cards, and the names of heroes. Locks are never refused, or the game's editors couldn't be left.
#include "cards/Marks.h"

#include <algorithm>

#include "cards/Cards.h"

namespace services {
namespace {

constexpr int64_t star = 1, lastIcon = 5;

void LockTutors(Call& call) {
  // The assignment yields the stored vector itself, so locked refers to the player's own list, now
  // empty. The request thus replaces all earlier locks, and a tutor it leaves out is unlocked. Ids
  // that aren't owned or come twice are passed over.
  std::vector<int64_t>& locked = call.player().Own<Marks>().tutors = {};
  for (const int64_t id : call.parameters.Numbers("tutorIds")) {
    if (call.player().Own<Inventory>().tutors.contains(id) && std::ranges::count(locked, id) == 0)
      locked.push_back(id);
  }
  call.ReplyUserData();
}

void MarkHeroes(Call& call) {
  // Starts from an empty map like LockTutors. The ids decide which heroes are locked, each with a
  // star at first; the pairs after them only change icons.
  std::map<int64_t, int64_t>& icons = call.player().Own<Marks>().heroIcons = {};
  for (const int64_t id : call.parameters.Numbers("heroIds")) {
    if (call.player().Own<Inventory>().heroes.contains(id)) icons[id] = star;
  }
  for (const std::string& pair : Split(call.parameters.Text("bookMarkHeroes"), '|')) {
    const std::vector<int64_t> heroAndIcon = ToNumbers(pair);
    const int64_t hero = heroAndIcon.at(0), icon = heroAndIcon.at(1);
    // A pair can't lock a hero by itself. With heroIds 7 and the pairs 7,3|9,2, hero 7 gets icon 3
    // and 9 is ignored; 7,6 would leave the star, as 6 is above lastIcon.
    if (icons.contains(hero) && icon >= star && icon <= lastIcon) icons[hero] = icon;
  }
  call.ReplyUserData();
}

void RenameHero(Call& call) {
  auto& heroes = call.player().Own<Inventory>().heroes;
  const auto hero = heroes.find(call.parameters.Number("heroId"));
  if (hero == heroes.end()) throw Refusal(170, "no such hero");
  hero->second.name = CheckedName(call.parameters.Text("heroName"));
  ReplyBelongings(call);
}

void AddToUserData(Call& call, Json& userData) {
  const Marks& marks = call.player().Own<Marks>();
  std::vector<std::string> tutors, heroes, icons;
  for (const int64_t id : marks.tutors) tutors.push_back(std::to_string(id));
  // Both lists are filled in one walk over the map, so they name the same heroes in the same
  // order.
  for (const auto& [id, icon] : marks.heroIcons) {
    heroes.push_back(std::to_string(id));
    icons.push_back(Record({id, icon}));
  }
  userData["favouriteTutors"] = tutors;
  userData["favouriteHeroes"] = heroes;
  userData["bookMarkHeroes"] = icons;
}

using enum Account;

const AddFeature marksFeature({
    .name = "marks",
    .endpoints =
        {
            {"v2/tutor/favourite", First, "tutorIds:ids", LockTutors},
            {"hero/favourite", First, "bookMarkHeroes?:pairs heroIds:ids", MarkHeroes},
            {"hero/change_name", First, "heroId:id heroName:text", RenameHero},
        },
    .addToUserData = AddToUserData,
});

}  // namespace
}  // namespace services
