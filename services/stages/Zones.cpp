/*
 * Answers what zones and floors a player sees, may enter and has cleared, and hands out what a
 * clearing brings. A battle's way leads through AskedZone and AskedFloor, which refuse, then
 * PayFloor, then ClearFloor once it is won. The marks lie in Progress, but dealt zones and
 * dungeons also have a state of their own, reached through DealOf and RunOf, that decides their
 * floors and their completion. Replies are built from the same functions, so what is shown follows
 * the stored state.
 */
#include "stages/Zones.h"

#include <algorithm>
#include <set>

#include "core/Calendar.h"
#include "missions/Deeds.h"
#include "rewards/Mail.h"
#include "stages/Deals.h"
#include "stages/Dungeons.h"
#include "stages/HellBoss.h"
#include "stages/Worlds.h"

namespace services {
namespace {

struct Progress {
  static constexpr const char* storedAs = "stages";

  // Marks are floor ids without their zone or table, so an id mustn't occur in two of the floor
  // tables.
  std::set<int64_t> clearedFloors, rewardedZones;
  // The day that clearedOnDay belongs to.
  int64_t day = 0;
  std::set<int64_t> clearedOnDay;  // of the daily zones
  STORED(clearedFloors, rewardedZones, day, clearedOnDay)
};

// Where the cleared marks of this zone's floors are kept. Those of daily zones last until the day ends.
std::set<int64_t>& MarksOf(Call& call, const Fields& zone) {
  Progress& progress = call.player().Own<Progress>();
  if (TypeOf(zone) != ZoneType::Daily) return progress.clearedFloors;
  // Reading is enough to start a new day: with 100 stored and today 101, exchange stores 101 and
  // gives 100, so the old marks go. The next call gets 101 back and keeps them.
  if (std::exchange(progress.day, DayOf(call.now)) != DayOf(call.now)) progress.clearedOnDay.clear();
  return progress.clearedOnDay;
}

// Also the name of their list in replies.
const char* FloorTableOf(const Fields& zone) {
  if (TypeOf(zone) == ZoneType::MainLine) return "mainlineFloors";
  return TypeOf(zone) == ZoneType::Dungeon ? "dungeonFloors" : "floors";
}

std::vector<Fields> AllFloors(const Call& call, const Fields& zone) {
  return call.master.Where(FloorTableOf(zone), "zone", zone.Text("id"));
}

bool IsCleared(Call& call, const Fields& floor) {
  return MarksOf(call, call.master.Get("zones", "id", floor.Text("zone"))).contains(floor.Number("id"));
}

std::string ExtraReward(Call& call, const Fields& floor) {
  // A world's card takes the place of the row's own reward. OpenFloors and ClearFloor both ask
  // here, so the reward shown is the one given.
  const std::optional<Reward> card = WorldCard(call, floor);
  return card ? card->Text() : floor.Text("extraReward");
}

bool IsComplete(Call& call, const Fields& zone) {
  if (TypeOf(zone) == ZoneType::Dungeon) return RunOf(call, zone).isWon;
  if (IsDealt(zone)) return DealOf(call, zone).IsComplete();
  const std::vector<Fields> floors = AllFloors(call, zone);
  // Holds for a zone without floors too.
  return std::all_of(floors.begin(), floors.end(),
                     [&](const Fields& floor) { return IsCleared(call, floor); });
}

// Takes the zone as a copy, since the player's state is written into it and the master row must
// stay as it is.
std::string ZoneRecord(Call& call, Fields zone) {
  zone.Set("isClaimed", call.player().Own<Progress>().rewardedZones.contains(zone.Number("id")));
  if (IsDealt(zone)) DealOf(call, zone).ShowIn(zone);
  if (TypeOf(zone) == ZoneType::Dungeon) RunOf(call, zone).ShowIn(zone);
  if (TypeOf(zone) == ZoneType::Hell) HellBoss(call, zone, ZonePeriod(call, zone)).ShowIn(zone);
  return RowRecord(zone, call.now);
}

std::vector<std::string> ZoneRecords(Call& call) {
  std::vector<std::string> records;
  for (const Fields& zone : call.master.Rows("zones")) records.push_back(ZoneRecord(call, zone));
  return records;
}

std::optional<Reward> RewardZone(Call& call, const Fields& zone) {
  // Must come before the marks below, which are set in the moment they are read: an incomplete
  // zone would count as rewarded.
  if (zone.Text("completeReward").empty() || !IsComplete(call, zone)) return std::nullopt;
  // A deal carries its own mark, so a new deal can pay again. The other zones pay once, even daily
  // ones, whose floor marks start afresh.
  const bool isNew = IsDealt(zone)
                         ? !std::exchange(DealOf(call, zone).isRewarded, true)
                         : call.player().Own<Progress>().rewardedZones.insert(zone.Number("id")).second;
  if (!isNew) return std::nullopt;
  const Reward reward = ReadReward(zone.Text("completeReward"));
  SendMail(call, call.uid, reward, call.settings.Text("zoneReward.title"),
           Replace(call.settings.Text("zoneReward.message"), "@ZONE", zone.Text("name")));
  return reward;
}

void ClearFloors(Call& call, Player& player) {
  // Taken directly and not through MarksOf, which works on the call's player and not on the one
  // given here.
  std::set<int64_t>& cleared = player.Own<Progress>().clearedFloors;
  for (const int64_t id : ToNumbers(call.settings.Text("newPlayer.cleared"), ' ')) cleared.insert(id);
  const std::vector<Fields>& mainLine = call.master.Rows("mainlineFloors");
  // Finds the furthest cleared floor from the back, then marks all before it. If the line is 1 to
  // 5 and the setting names 3, then 2 and 1 are marked too. Without this, OpenFloors would stop at
  // the first gap.
  auto floor = std::find_if(mainLine.rbegin(), mainLine.rend(),
                            [&](const Fields& row) { return cleared.contains(row.Number("id")); });
  for (; floor != mainLine.rend(); ++floor) cleared.insert(floor->Number("id"));
}

void OnFullLogin(Call& call, Json& data) {
  data["zones"] = ZoneRecords(call);
  // Each list is sent, even if no zone fills it.
  for (const char* list : {"floors", "mainlineFloors", "dungeonFloors"}) data[list] = Json::array();
  for (const Fields& zone : call.master.Rows("zones")) {
    const std::vector<Fields> floors = OpenFloors(call, zone);
    for (const Fields& floor : floors) data[FloorTableOf(zone)].push_back(RowRecord(floor, call.now));
    if (TypeOf(zone) == ZoneType::MainLine) data["worlds"] = WorldRecords(call, floors);
  }
}

void AddZones(Call& call, Json& userData) {
  Json& cleared = userData["completedMainlineFloor"] = Json::array();
  for (const Fields& floor : call.master.Rows("mainlineFloors")) {
    if (IsCleared(call, floor)) cleared.push_back(Record({floor.Text("zone"), floor.Text("id")}));
  }
}

const AddFeature zonesFeature({
    .name = "zones",
    .onNewPlayer = ClearFloors,
    .onFullLogin = OnFullLogin,
    .addToUserData = AddZones,
});

}  // namespace

ZoneType TypeOf(const Fields& zone) {
  return static_cast<ZoneType>(zone.Number("type"));
}

int64_t ZonePeriod(const Call& call, const Fields& zone) {
  return TimeOf(zone, "eventStart", call.now);
}

const Fields& KnownZone(const Call& call) {
  const Fields* zone = call.master.Find("zones", "id", call.parameters.Number("zoneId"));
  if (!zone) throw Refusal(cannotEnter, "no such zone");
  return *zone;
}

const Fields& AskedZone(const Call& call) {
  const Fields& zone = KnownZone(call);
  if (!IsOpen(zone, call.now, "eventStart", "eventEnd")) throw Refusal(zoneIsClosed, "the zone is closed");
  return zone;
}

const Fields* FindFloor(const Call& call, const Fields& zone, int64_t floorId) {
  // The id asked for is a player's uid there and stands in no floor table.
  if (TypeOf(zone) == ZoneType::Search) return call.master.Find("floors", "zone", zone.Text("id"));
  const Fields* floor = call.master.Find(FloorTableOf(zone), "id", floorId);
  // A floor of another zone counts as none. Otherwise an open zone's id would open the floors of a
  // closed one.
  return floor && floor->Text("zone") == zone.Text("id") ? floor : nullptr;
}

std::vector<Fields> OpenFloors(Call& call, const Fields& zone) {
  if (TypeOf(zone) == ZoneType::Dungeon) return RunOf(call, zone).Floors(call, zone);
  if (IsDealt(zone)) return DealOf(call, zone).Floors(call);
  std::vector<Fields> open;
  // These are copies, so the marks and the move don't touch the master table.
  for (Fields& floor : AllFloors(call, zone)) {
    const bool isCleared = IsCleared(call, floor);
    floor.Set("isCleared", isCleared);
    floor.Set("extraReward", ExtraReward(call, floor));
    open.push_back(std::move(floor));
    // After the push, so that the next floor to play is still among them.
    if (TypeOf(zone) == ZoneType::MainLine && !isCleared) break;
  }
  return open;
}

Fields AskedFloor(Call& call, const Fields& zone, FloorKind kind) {
  const Fields* asked = FindFloor(call, zone, call.parameters.Number("floorId"));
  if (!asked || static_cast<FloorKind>(asked->Number("dungeonType")) != kind)
    throw Refusal(cannotEnter, "no such floor");
  for (const Fields& floor : OpenFloors(call, zone)) {
    // Other zones let a cleared floor be played again, but a dungeon's level has each floor once.
    const bool isUsedUp = TypeOf(zone) == ZoneType::Dungeon && floor.Number("isCleared");
    // Compares with the row that was found, not with the parameter, which may be a uid in a search
    // zone.
    if (floor.Text("id") == asked->Text("id") && !isUsedUp) return floor;
  }
  throw Refusal(floorIsLocked, "the floor is locked");
}

std::optional<Reward> PayFloor(Call& call, const Fields& zone, const Fields& floor) {
  const Reward cost = floor.Text("cost").empty()
                          ? Reward{Reward::Stamina, call.settings.Number("settings.pvpEnterFloorStamina")}
                          : ReadReward(floor.Text("cost"));
  if (cost.type == Reward::DungeonKey) {
    // Only compared here, and the empty result says that nothing has been taken yet.
    if (RunOf(call, zone).keys < cost.amount) throw Refusal(cannotEnter, "too few keys");
    return std::nullopt;
  }
  if (cost.type == Reward::Stamina) {
    Charge(call.player(), cost);
  } else if (!Pay(call.player(), cost)) {
    throw Refusal(cannotEnter, "the player can't pay the floor");
  }
  return cost;
}

Clearing ClearFloor(Call& call, const Fields& zone, const Fields& floor) {
  Clearing clearing;
  CountDeed(call, call.player(), Deed::ClearedFloor, floor.Number("id"));
  // Marks the floor and tells whether it was unmarked. In a daily zone, that is the first clearing
  // of the day, so its extra reward comes again the next day.
  const bool isFirst = MarksOf(call, zone).insert(floor.Number("id")).second;
  if (IsDealt(zone)) DealOf(call, zone).Clear(call, floor.Number("id"));
  if (TypeOf(zone) == ZoneType::Dungeon) clearing.previousFloors = RunOf(call, zone).Leave(call, zone, floor);
  for (const Reward& extra : ReadRewards(ExtraReward(call, floor))) {
    // What a dungeon run keeps is collected at each clearing; other extras go to the player at the
    // first one only.
    if (DungeonRun::Keeps(extra)) {
      RunOf(call, zone).Collect(extra);
    } else if (isFirst) {
      Receive(call, call.player(), extra);
    } else {
      // Skips the line below, so a reward that wasn't given isn't reported.
      continue;
    }
    // Of several extras, the last one given is reported.
    clearing.firstReward = extra;
  }
  // Comes last, because the floor marked above may be the one that completes the zone.
  clearing.zoneReward = RewardZone(call, zone);
  return clearing;
}

// In the game, `zone` wipes that zone's floors, so they always come with it. `zones` keeps them, but drops
// what the screens of hell and dungeon need to show the change.
void ListZone(Call& call, const Fields& zone, Json& data) {
  const std::vector<Fields> floors = OpenFloors(call, zone);
  data[FloorTableOf(zone)] = RowRecords(floors, call.now);
  // Sent along because a newly opened floor may open a world.
  if (TypeOf(zone) == ZoneType::MainLine) data["worlds"] = WorldRecords(call, floors);
  if (TypeOf(zone) == ZoneType::Hell || TypeOf(zone) == ZoneType::Dungeon) {
    data["zone"] = ZoneRecord(call, zone);
  } else {
    data["zones"] = ZoneRecords(call);
  }
}

}  // namespace services
