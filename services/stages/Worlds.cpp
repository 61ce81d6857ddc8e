/*
 * Reads from the main line's floors which worlds are open and which floor ends a world.
 */
#include "stages/Worlds.h"

#include <algorithm>

#include "cards/Cards.h"

namespace services {

std::vector<std::string> WorldRecords(const Call& call, const std::vector<Fields>& openFloors) {
  std::vector<Fields> worlds = call.master.Rows("worlds");
  for (Fields& world : worlds) {
    world.Set("state", std::ranges::any_of(openFloors, [&](const Fields& floor) {
                return floor.Text("world") == world.Text("id");
              }));
  }
  return RowRecords(worlds, call.now);
}

std::optional<Reward> WorldCard(Call& call, const Fields& floor) {
  const Fields* world = call.master.Find("worlds", "id", floor.Text("world"));
  if (!world) return std::nullopt;
  const std::vector<Fields>& floors = call.master.Rows("mainlineFloors");
  // Searched from the back, so the world's last row in the table counts, whatever its id.
  const auto last = std::find_if(floors.rbegin(), floors.rend(),
                                 [&](const Fields& row) { return row.Text("world") == world->Text("id"); });
  if (last == floors.rend() || last->Text("id") != floor.Text("id")) return std::nullopt;

  const std::vector<int64_t> tutors = world->Numbers("heroes");
  const auto& heroes = call.player().Own<Inventory>().heroes;
  // The first hero is the one with the lowest id. With tutors 11 and 12, a hero whose monsterId is
  // 11 brings 12, while another or none brings 11. at() throws if the row has too few tutors.
  const bool looksAlike = !heroes.empty() && heroes.begin()->second.monsterId == tutors.at(0);
  return Reward{Reward::TutorCard, 1, tutors.at(looksAlike ? 1 : 0)};
}

}  // namespace services
