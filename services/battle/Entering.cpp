// The ways into a battle. Each refuses only with the sub-codes for which the game has a way on.
#include "account/PublicCard.h"
#include "battle/Battles.h"
#include "core/Crypto.h"
#include "stages/Dungeons.h"
#include "stages/HellBoss.h"
#include "stages/SupportCards.h"

namespace services {
namespace {

constexpr int noChallenge = 706;
constexpr size_t teamSize = 3;
constexpr int64_t battleFloor = 1;  // a dungeon's other floors are passed, not entered
constexpr int64_t teamPenetration = 0, teamRange = 100;

struct TeamPower {
  int64_t hp = 0, atk = 0, spd = 0;

  void Add(int64_t moreHp, int64_t moreAtk, int64_t moreSpd) {
    hp += moreHp;
    atk += moreAtk;
    spd += moreSpd;
  }
  std::string Text() const { return Record({hp, atk, spd, teamPenetration, teamRange}, ','); }
};

// Of the asked team and its support card. Refuses a team that the player can't have.
TeamPower PowerOfTeam(Call& call) {
  const std::vector<int64_t> team = call.parameters.Numbers("team");
  if (team.size() != teamSize || team == std::vector<int64_t>(teamSize) ||
      (team[1] != 0 && team[1] == team[2])) {
    throw Refusal(cannotEnter, "that is no team");
  }
  TeamPower power;
  for (size_t slot = 0; slot < teamSize; ++slot) {
    if (team[slot] == 0) continue;
    const Card* card = call.player().Own<Inventory>().FindMember(slot, team[slot]);
    if (!card) throw Refusal(cannotEnter, "card " + std::to_string(team[slot]) + " is not owned");
    power.Add(card->hp, card->atk, card->spd);
  }
  if (call.parameters.Has("helperUid")) {
    const std::optional<PublicCard> owner = FindPublicCard(call, call.parameters.Number("helperUid"));
    if (owner && owner->helper) power.Add(owner->helper->hp, owner->helper->atk, owner->helper->spd);
  }
  return power;
}

// Enemies come unscaled: the game applies the floor's factors. A boss stands in the last wave.
Json WaveList(const Call& call, const Fields& floor, const HellBoss* boss) {
  std::vector<std::vector<std::string>> waves(floor.Number("waves"));
  int64_t number = 0;
  for (const Fields& place : call.lists.Where("waves", "floor", floor.Text("id"))) {
    const Fields& enemy = call.lists.Get("enemies", "id", place.Text("enemy"));
    const bool isBoss = boss && place.Number("wave") == std::ssize(waves);
    waves.at(place.Number("wave") - 1)
        .push_back(Record(
            {++number, enemy.Text("id"), enemy.Text("name"), isBoss ? boss->MaxHp() : enemy.Number("hp"),
             enemy.Text("atk"), enemy.Text("spd"), enemy.Text("skillLevel"), enemy.Text("activeSkillIds"),
             enemy.Text("passiveSkillIds"), isBoss ? boss->Hp() : enemy.Number("hp"), place.Text("obstacle"),
             place.Text("bubblePattern"), enemy.Text("condition"), enemy.Text("action")}));
  }
  Json list = Json::array();
  for (const std::vector<std::string>& enemies : waves) list.push_back({{"enemy", enemies}});
  return list;
}

// A battle that is still open can't be resumed any more: the game was killed before it had stored it.
void GiveBackOpenBattle(Call& call) {
  const std::optional<Battle> open = std::exchange(call.player().Own<Battles>().open, std::nullopt);
  if (open && open->paid) Receive(call, call.player(), *open->paid);
}

// Returns what was paid. Keys are taken only with the win: after a kill, the game wouldn't enter without
// them.
std::optional<Reward> PayEntry(Call& call, const Fields& zone, const Fields& floor) {
  const Reward cost = floor.Text("cost").empty()
                          ? Reward{Reward::Stamina, call.settings.Number("settings.pvpEnterFloorStamina")}
                          : ReadReward(floor.Text("cost"));
  if (cost.type == Reward::DungeonKey) {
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

// With the player's cleared mark.
Fields AskedFloor(Call& call, const Fields& zone) {
  const Fields* asked = FindFloor(call, zone, call.parameters.Number("floorId"));
  if (!asked || asked->Number("dungeonType") != battleFloor) throw Refusal(cannotEnter, "no such floor");
  for (const Fields& floor : OpenFloors(call, zone)) {
    const bool isUsedUp = TypeOf(zone) == ZoneType::Dungeon && floor.Number("isCleared");
    if (floor.Text("id") == asked->Text("id") && !isUsedUp) return floor;
  }
  throw Refusal(floorIsLocked, "the floor is locked");
}

void Open(Call& call, Battle battle, const Fields& floor, const HellBoss* boss) {
  Json& data = call.reply["data"];
  data["teamPower"] = PowerOfTeam(call).Text();
  battle.hash = Hex(Random(16));
  battle.floorId = floor.Number("id");
  battle.team = call.parameters.Numbers("team");
  battle.spoils = Spoils::Draw(call, floor);
  battle.bossHp = boss ? boss->Hp() : 0;
  data["floor"] = RowRecord(floor, call.now);
  data["waveList"] = WaveList(call, floor, boss);
  data["floorHash"] = battle.hash;
  data["rewardBoxes"] = battle.spoils.RewardBoxes(call.uid);
  call.player().Own<Battles>().open = std::move(battle);
  call.ReplyUser();
}

void Enter(Call& call) {
  const Fields& zone = AskedZone(call);
  const Fields floor = AskedFloor(call, zone);
  GiveBackOpenBattle(call);
  Battle battle;
  battle.zoneId = zone.Number("id");
  battle.period = ZonePeriod(call, zone);
  battle.paid = PayEntry(call, zone, floor);
  if (call.parameters.Has("helperUid") && floor.Number("waves") > 0)
    battle.friendPoints = TakeSupportCard(call, call.parameters.Number("helperUid"));
  std::optional<HellBoss> boss;
  if (TypeOf(zone) == ZoneType::Hell) boss.emplace(call, zone, battle.period);
  Open(call, std::move(battle), floor, boss ? &*boss : nullptr);
}

void EnterTutorial(Call& call) {
  GiveBackOpenBattle(call);
  Open(call, {}, TutorialFloor(call), nullptr);
}

// A battle of a raising run is never reported, so none is opened.
void GetChallenge(Call& call) {
  const Fields* challenge = call.lists.Find("challenges", "id", call.parameters.Number("challengeId"));
  if (!challenge) throw Refusal(noChallenge, "no such challenge");
  TeamPower power;
  for (const int64_t monster : challenge->Numbers("team")) {
    const Fields* hero = call.master.Find("heros", "monster", monster);
    const Fields& card = hero ? *hero : call.master.Get("tutors", "id", monster);
    power.Add(card.Number("hp"), card.Number("atk"), card.Number("spd"));
  }
  call.ReplyUser();
  call.reply["data"] = {{"challenge", RowRecord(*challenge, call.now)},
                        {"waveList", WaveList(call, *challenge, nullptr)},
                        {"teamPower", power.Text()}};
}

using enum Account;

const AddFeature feature({
    .name = "entering battles",
    .endpoints =
        {
            {"pvp/enter", First, "floorId:int zoneId:int team:ids helperUid:id heroId?:int", Enter},
            {"dungeon/enter", First, "floorId:int zoneId:int team:ids", Enter},
            {"mainline/enter", First, "floorId:int zoneId:int team:ids helperUid:id", Enter},
            {"pvp/tutorial_enter", First, "team:ids", EnterTutorial},
            {"growth/get_challenge", First, "challengeId:int", GetChallenge},
        },
});

}  // namespace
}  // namespace services
