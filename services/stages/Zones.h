#pragma once

#include "rewards/Rewards.h"

namespace services {

// Zones and floors as the player of a call has them. A zone or a floor is its row of the master tables.

enum class ZoneType { Normal = 1, Event, MainLine, Other, Boss, Hell, Dungeon, Daily, Search };
constexpr int cannotEnter = 802, zoneIsClosed = 803, floorIsLocked = 804;

ZoneType TypeOf(const Fields& zone);
// A zone that returns week after week begins anew each time. Its start tells which time it is.
int64_t ZonePeriod(const Call& call, const Fields& zone);
// The zone of the parameter "zoneId". Both refuse an unknown one, and the second a closed one too.
const Fields& KnownZone(const Call& call);
const Fields& AskedZone(const Call& call);

// The one floor of a search zone answers to any id.
const Fields* FindFloor(const Call& call, const Fields& zone, int64_t floorId);
// Those that the player sees, with their cleared marks: of the main line the cleared ones and the next, of a
// dungeon the level that the run has reached, of a zone that deals them the last deal.
std::vector<Fields> OpenFloors(Call& call, const Fields& zone);

// The floor of the parameter "floorId" among those; refuses another, and one of another kind.
enum class FloorKind { Battle = 1, Skip };
Fields AskedFloor(Call& call, const Fields& zone, FloorKind kind);
// Returns what was paid. Keys are taken only when the floor is cleared: after a kill, the game wouldn't enter
// without them.
std::optional<Reward> PayFloor(Call& call, const Fields& zone, const Fields& floor);

// What a won floor has given beside its drops.
struct Clearing {
  std::optional<Reward> firstReward, zoneReward;
  std::vector<std::string> previousFloors;  // the level of a dungeon that was left
  STORED(firstReward, zoneReward, previousFloors)
};
Clearing ClearFloor(Call& call, const Fields& zone, const Fields& floor);

// Adds to a reply's data what the game needs to bring this zone and its floors up to date.
void ListZone(Call& call, const Fields& zone, Json& data);

}  // namespace services
