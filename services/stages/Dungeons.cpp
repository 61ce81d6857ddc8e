/*
 * Leads a player through a dungeon level by level and pays out what was gathered at the end. Start
 * opens a run, Pass leaves a level by a floor of the skip kind, and End takes the run out of the
 * store and turns its chests into rewards. Keys and chests live in the run until then, not among
 * the player's belongings. There is one run for each zone, and a difficulty of 0 marks that none
 * is under way.
 */
#include "stages/Dungeons.h"

#include <algorithm>

#include "battle/Battles.h"
#include "cards/Cards.h"

namespace services {
namespace {

struct Dungeons {
  static constexpr const char* storedAs = "dungeons";

  std::map<int64_t, DungeonRun> runs;              // by zone
  std::map<int64_t, std::set<int64_t>> completed;  // by zone, the difficulties
  STORED(runs, completed)
};

// 0 for a difficulty that the zone doesn't have.
int64_t LevelCount(const Fields& zone, int64_t difficulty) {
  // Difficulties count from 1 and the list from 0: with levels 5, 7, 9, difficulty 2 has 7.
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
  // Keys, chests and isWon take their defaults, so nothing carries over from an earlier run. The
  // comparison below then holds for a new run as well as for a repeated request.
  if (run.difficulty == 0) run = {.difficulty = difficulty, .level = 1};
  if (run.difficulty != difficulty) throw Refusal(cannotEnter, "another run is under way");
  call.ReplyUser();
  ListZone(call, zone, call.reply["data"]);
}

void Pass(Call& call) {
  const Fields& zone = AskedZone(call);
  const Fields floor = AskedFloor(call, zone, FloorKind::Skip);
  GiveBackBattleIn(call, zone);
  // Comes before the run is touched, so that an exception from it leaves the player on the same
  // level.
  PayFloor(call, zone, floor);
  DungeonRun& run = RunOf(call, zone);
  // The records of the level left behind aren't used here; ListZone below shows the level reached.
  run.Leave(call, zone, floor);
  // These go into the run, so giving up loses them.
  for (const Reward& found : ReadRewards(floor.Text("extraReward"))) run.Collect(found);
  call.ReplyUser();
  ListZone(call, zone, call.reply["data"]);
}

// Never nothing: the game would stay in the corridor.
std::vector<Reward> Treasure(Call& call, const Fields& zone, const DungeonRun& run) {
  std::vector<Reward> treasure = ReadRewards(call.settings.Text("dungeon.escapeReward"));
  // Adds up rewards of the same type and id: two chests with 100 of one thing give one entry of
  // 200.
  const auto add = [&treasure](const std::vector<Reward>& rewards) {
    for (const Reward& reward : rewards) {
      const auto same = std::ranges::find_if(
          treasure, [&](const Reward& other) { return other.type == reward.type && other.id == reward.id; });
      if (same == treasure.end()) {
        treasure.push_back(reward);
      } else {
        same->amount += reward.amount;
      }
    }
  };
  // The first count belongs to the box "chest1", the second to "chest2". A count of 0 or less
  // draws nothing.
  for (size_t kind = 0; kind < run.chests.size(); ++kind) {
    for (int64_t chest = 0; chest < run.chests[kind]; ++chest)
      add(Spoils::Box::Draw(call, "chest" + std::to_string(kind + 1)).rewards);
  }
  // Inserting the difficulty is also what marks it completed, so the extra reward comes with the
  // first win alone. The test of isWon has to stand first, or a run without a win would be marked
  // too.
  if (run.isWon && call.player().Own<Dungeons>().completed[zone.Number("id")].insert(run.difficulty).second)
    add(ReadRewards(zone.Text("extra" + std::to_string(run.difficulty))));
  return treasure;
}

// Also after the zone has closed.
void End(Call& call) {
  const Fields& zone = KnownZone(call);
  if (TypeOf(zone) != ZoneType::Dungeon) throw Refusal(cannotEnter, "no such dungeon");
  // Takes a copy and leaves an empty run behind. A repeated End then finds difficulty 0 and is
  // refused, while a repeated giving up gets a reply without boxes.
  const DungeonRun run = std::exchange(RunOf(call, zone), {});
  GiveBackBattleIn(call, zone);
  Json boxes = Json::array();
  if (!call.parameters.Number("isGiveUp")) {
    // Standing on the last level is enough to get out. Without a win there, Treasure leaves out
    // the extra reward but still opens the chests.
    if (run.difficulty == 0 || run.level < LevelCount(zone, run.difficulty))
      throw Refusal(floorIsLocked, "the way out is on the last level");
    Json rewards = Json::array();
    for (const Reward& reward : Treasure(call, zone, run)) {
      Receive(call, call.player(), reward);
      ListReward(rewards.emplace_back(Json::object()), call.player(), reward);
    }
    boxes.push_back({{"uid", Field(call.uid)}, {"rewards", rewards}});
  }
  ReplyBelongings(call);
  call.ReplyUserData();
  ListZone(call, zone, call.reply["data"]);
  call.reply["data"]["rewardBoxes"] = boxes;
}

void AddDungeons(Call& call, Json& userData) {
  Json& completed = userData["completedDungeon"] = Json::array();
  for (const auto& [zone, difficulties] : call.player().Own<Dungeons>().completed) {
    for (const int64_t difficulty : difficulties) completed.push_back(Record({zone, difficulty}));
  }
}

using enum Account;

const AddFeature dungeonsFeature({
    .name = "dungeons",
    .endpoints =
        {
            {"dungeon/start", First, "zoneId:int difficulty:int", Start},
            {"dungeon/pass", First, "floorId:int zoneId:int", Pass},
            {"dungeon/end", First, "zoneId:int isGiveUp:flag", End},
        },
    .addToUserData = AddDungeons,
});

}  // namespace

// Amounts may be negative, which is how Leave takes the cost. Whatever isn't a key is counted as a
// chest with an id from 1 to 3, and at() throws for others; callers with mixed rewards have to ask
// Keeps first.
void DungeonRun::Collect(const Reward& reward) {
  (reward.type == Reward::DungeonKey ? keys : chests.at(reward.id - 1)) += reward.amount;
}

std::vector<Fields> DungeonRun::Floors(const Call& call, const Fields& zone) const {
  std::vector<Fields> floors = call.master.Where("dungeonFloors", "zone", zone.Text("id"));
  std::erase_if(floors, [&](const Fields& floor) {
    return floor.Number("#run") != difficulty || floor.Number("#level") != level;
  });
  // The last level isn't left when it is won, so its floors stay listed, now all as cleared.
  for (Fields& floor : floors) floor.Set("isCleared", isWon);
  return floors;
}

std::vector<std::string> DungeonRun::Leave(const Call& call, const Fields& zone, const Fields& floor) {
  // Has to come before the level changes, since Floors picks the rows by it.
  std::vector<Fields> left = Floors(call, zone);
  for (Fields& other : left) other.Set("isCleared", other.Text("id") == floor.Text("id"));
  for (const Reward& cost : ReadRewards(floor.Text("cost"))) {
    // Other costs aren't the run's to take and are skipped.
    if (Keeps(cost)) Collect(cost.Times(-1));
  }
  const int64_t last = LevelCount(zone, difficulty);
  // Passing a floor of the last level wins the run, and the level then stays.
  isWon = level == last;
  // Steps can't lead past either end: from level 4 of 5, 3 steps lead to 5, and from 2, -3 lead to
  // 1. Being carried to the last level isn't yet a win. clamp needs a last level of at least 1, so
  // the difficulty must be one that the zone has.
  if (!isWon) level = std::clamp<int64_t>(level + floor.Number("steps"), 1, last);
  return RowRecords(left, call.now);
}

void DungeonRun::ShowIn(Fields& zone) const {
  zone.Set("level", level);
  zone.Set("difficulty", difficulty);
  // Two keys and chests of 1, 0 and 3 are shown as "2,1,0,3".
  zone.Set("collected", Record({keys, Join(chests, ',')}, ','));
}

// Creates an empty run for a zone not entered before. The reference leads into the player's stored
// data.
DungeonRun& RunOf(Call& call, const Fields& zone) {
  return call.player().Own<Dungeons>().runs[zone.Number("id")];
}

}  // namespace services
