#include "stages/Dungeons.h"

#include <algorithm>

#include "stages/Zones.h"

namespace services {
namespace {

struct Dungeons {
  static constexpr const char* storedAs = "dungeons";

  std::map<int64_t, DungeonRun> runs;  // by zone
  STORED(runs)
};

// 0 for a difficulty that the zone doesn't have.
int64_t LevelCount(const Fields& zone, int64_t difficulty) {
  const std::vector<int64_t> counts = zone.Numbers("levels");
  return difficulty >= 1 && difficulty <= std::ssize(counts) ? counts[difficulty - 1] : 0;
}

// Asking for the run that is under way changes nothing: the first reply may have been lost.
void Start(Call& call) {
  const Fields& zone = AskedZone(call);
  const int64_t difficulty = call.parameters.Number("difficulty");
  if (TypeOf(zone) != ZoneType::Dungeon || LevelCount(zone, difficulty) == 0) {
    throw Refusal(cannotEnter, "no such dungeon");
  }
  DungeonRun& run = RunOf(call, zone);
  if (run.difficulty == 0) run = {.difficulty = difficulty, .level = 1};
  if (run.difficulty != difficulty) throw Refusal(cannotEnter, "another run is under way");
  call.ReplyUser();
  ListZone(call, zone, call.reply["data"]);
}

void AddToUserData(Call&, Json& userData) {
  userData["completedDungeon"] = Json::array();
}

using enum Account;

const AddFeature feature({
    .name = "dungeons",
    .endpoints =
        {
            {"dungeon/start", First, "zoneId:int difficulty:int", Start},
            {"dungeon/pass", First, "floorId:int zoneId:int", PENDING("skipping a dungeon's level")},
            {"dungeon/end", First, "zoneId:int isGiveUp:flag", PENDING("leaving a dungeon")},
        },
    .addToUserData = AddToUserData,
});

}  // namespace

void DungeonRun::Collect(const Reward& reward) {
  (reward.type == Reward::DungeonKey ? keys : chests.at(reward.id - 1)) += reward.amount;
}

std::vector<Fields> DungeonRun::Floors(const Call& call, const Fields& zone) const {
  std::vector<Fields> floors = call.master.Where("dungeonFloors", "zone", zone.Text("id"));
  std::erase_if(floors, [&](const Fields& floor) {
    return floor.Number("#run") != difficulty || floor.Number("#level") != level;
  });
  for (Fields& floor : floors) floor.Set("isCleared", isWon);
  return floors;
}

std::vector<std::string> DungeonRun::Leave(const Call& call, const Fields& zone, const Fields& floor) {
  std::vector<Fields> left = Floors(call, zone);
  for (Fields& other : left) other.Set("isCleared", other.Text("id") == floor.Text("id"));
  for (const Reward& cost : ReadRewards(floor.Text("cost"))) {
    if (Keeps(cost)) Collect(cost.Times(-1));
  }
  const int64_t last = LevelCount(zone, difficulty);
  isWon = level == last;
  if (!isWon) level = std::clamp<int64_t>(level + floor.Number("steps"), 1, last);
  return RowRecords(left, call.now);
}

void DungeonRun::ShowIn(Fields& zone) const {
  zone.Set("level", level);
  zone.Set("difficulty", difficulty);
  zone.Set("collected", Record({keys, Join(chests, ',')}, ','));
}

DungeonRun& RunOf(Call& call, const Fields& zone) {
  return call.player().Own<Dungeons>().runs[zone.Number("id")];
}

}  // namespace services
