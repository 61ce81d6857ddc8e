// The ways into a battle. Each refuses only with the sub-codes for which the game has a way on.
#include "account/PublicCard.h"
#include "battle/Battles.h"
#include "core/Crypto.h"
#include "stages/HellBoss.h"
#include "stages/Rivals.h"
#include "stages/SupportCards.h"

namespace services {
namespace {

// One of the two sub-codes this file refuses with itself: a wrong team gets cannotEnter, an
// unknown challenge gets this one.
constexpr int noChallenge = 706;
constexpr size_t teamSize = 3;
constexpr int64_t teamPenetration = 0, teamRange = 100;

// Of the asked team and its support card. Refuses a team that the player can't have.
TeamPower PowerOfTeam(Call& call) {
  // The first slot names a hero and the other two name tutors; a 0 leaves its slot empty.
  const std::vector<int64_t> team = call.parameters.Numbers("team");
  // The size is tested first, because the later tests index slots 1 and 2. Only the tutor slots
  // are compared with each other, since heroes and tutors are numbered apart: {7, 7, 0} passes
  // here, {1, 7, 7} and {0, 0, 0} don't.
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
    // An owner who isn't found, or who has set no helper, adds nothing and is no reason to refuse.
    const std::optional<PublicCard> owner = FindPublicCard(call, call.parameters.Number("helperUid"));
    if (owner && owner->helper) power.Add(owner->helper->hp, owner->helper->atk, owner->helper->spd);
  }
  return power;
}

// Enemies come unscaled: the game applies the floor's factors. `changeLast` may change those of the last
// wave.
Json WaveList(const Call& call, const Fields& floor, const std::function<void(Fields&)>& changeLast = {}) {
  // The floor alone decides how many waves there are. A wave without rows stays in the reply as an
  // empty list, and a row whose wave lies outside 1 to that number makes at() throw.
  std::vector<std::vector<std::string>> waves(floor.Number("waves"));
  // Runs on through all waves: with two enemies in the first and one in the second, they get 1, 2
  // and 3.
  int64_t number = 0;
  for (const Fields& place : call.lists.Where("waves", "floor", floor.Text("id"))) {
    // A copy, so that changeLast alters the enemy of this battle and not the shared list.
    Fields enemy = call.lists.Get("enemies", "id", place.Text("enemy"));
    // Full health unless changeLast says otherwise, so it has to be there before that call.
    enemy.Add("hpLeft", enemy.Text("hp"));
    if (changeLast && place.Number("wave") == std::ssize(waves)) changeLast(enemy);
    waves.at(place.Number("wave") - 1)
        .push_back(
            Record({++number, enemy.Text("id"), enemy.Text("name"), enemy.Text("hp"), enemy.Text("atk"),
                    enemy.Text("spd"), enemy.Text("skillLevel"), enemy.Text("activeSkillIds"),
                    enemy.Text("passiveSkillIds"), enemy.Text("hpLeft"), place.Text("obstacle"),
                    place.Text("bubblePattern"), enemy.Text("condition"), enemy.Text("action")}));
  }
  Json list = Json::array();
  for (const std::vector<std::string>& enemies : waves) list.push_back({{"enemy", enemies}});
  return list;
}

// The common end of the ways that leave a battle open. The spoils must be drawn by now, because
// the reward boxes in the reply are made from them.
void Open(Call& call, Battle battle, const Fields& floor, Json waves, const TeamPower& power) {
  Json& data = call.reply["data"];
  data["teamPower"] = power.Text();
  battle.hash = Hex(Random(16));
  battle.entered = call.now;
  battle.floorId = floor.Number("id");
  battle.difficulty = floor.Number("difficulty");
  data["floor"] = RowRecord(floor, call.now);
  data["waveList"] = std::move(waves);
  data["floorHash"] = battle.hash;
  data["rewardBoxes"] = battle.spoils.RewardBoxes(call.uid);
  // The move comes after the last use of `battle`: the reply above still needs its hash and its
  // spoils. It replaces whatever was stored as open.
  call.player().Own<Battles>().open = std::move(battle);
  call.ReplyUser();
}

// PowerOfTeam is an argument, so it runs before EnterAskedFloor begins: a team that is refused has
// cost nothing and leaves the open battle alone.
void Enter(Call& call) {
  EnterAskedFloor(call, call.parameters.Numbers("team"), PowerOfTeam(call));
}

// Nothing is paid and no support card is taken here, and `zoneId` keeps its default, as there is
// no zone to set it from.
void EnterTutorial(Call& call) {
  GiveBackOpenBattle(call);
  const Fields& floor = TutorialFloor(call);
  Battle battle;
  battle.team = call.parameters.Numbers("team");
  battle.spoils = Spoils::Draw(call, floor);
  Open(call, std::move(battle), floor, WaveList(call, floor), PowerOfTeam(call));
}

// A battle of a raising run is never reported, so none is opened.
void GetChallenge(Call& call) {
  const Fields* challenge = call.lists.Find("challenges", "id", call.parameters.Number("challengeId"));
  if (!challenge) throw Refusal(noChallenge, "no such challenge");
  TeamPower power;
  for (const int64_t monster : challenge->Numbers("team")) {
    // The team consists of monster numbers, not of the player's cards, so the values are those of
    // the master rows, without any levels. A number is looked for among the heroes first and only
    // then among the tutors.
    const Fields* hero = call.master.Find("heros", "monster", monster);
    const Fields& card = hero ? *hero : call.master.Get("tutors", "id", monster);
    power.Add(card.Number("hp"), card.Number("atk"), card.Number("spd"));
  }
  call.ReplyUser();
  // The challenge itself stands in for a floor: WaveList reads its `waves` and finds the enemies
  // by its `id`.
  call.reply["data"] = {{"challenge", RowRecord(*challenge, call.now)},
                        {"waveList", WaveList(call, *challenge)},
                        {"teamPower", power.Text()}};
}

using enum Account;

// The three paths to Enter differ only in their parameters. dungeon/enter lists no helperUid,
// which is why the code asks Has before it reads one.
const AddFeature enteringFeature({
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

void TeamPower::Add(int64_t moreHp, int64_t moreAtk, int64_t moreSpd) {
  hp += moreHp;
  atk += moreAtk;
  spd += moreSpd;
}

// The last two numbers are the same for every team: sums of 600, 90 and 30 give "600,90,30,0,100".
std::string TeamPower::Text() const {
  return Record({hp, atk, spd, teamPenetration, teamRange}, ',');
}

Fields EnterAskedFloor(Call& call, std::vector<int64_t> team, const TeamPower& power,
                       const std::function<void(Fields&)>& change) {
  const Fields& zone = AskedZone(call);
  // Held as a copy, so `change` can't touch the list. It runs before the payment, the waves and
  // the spoils, which therefore all see the changed floor.
  Fields floor = AskedFloor(call, zone, FloorKind::Battle);
  if (change) change(floor);
  // The old battle is dealt with before the new one is paid, and before Open overwrites it.
  GiveBackOpenBattle(call);
  Battle battle;
  battle.team = std::move(team);
  battle.zoneId = zone.Number("id");
  battle.period = ZonePeriod(call, zone);
  battle.paid = PayFloor(call, zone, floor);
  if (call.parameters.Has("helperUid") && floor.Number("waves") > 0)
    battle.friendPoints = TakeSupportCard(call, call.parameters.Number("helperUid"));
  battle.spoils = Spoils::Draw(call, floor);
  // Writes into `battle` as well as into the enemy, so the waves must be built before `battle` is
  // moved into Open. In zones that are neither Search nor Hell the enemies stay as listed.
  Json waves = WaveList(call, floor, [&](Fields& enemy) {
    if (TypeOf(zone) == ZoneType::Search) ShowRivalIn(call, call.parameters.Number("floorId"), enemy);
    if (TypeOf(zone) != ZoneType::Hell) return;
    const HellBoss boss(call, zone, battle.period);
    battle.bossLevel = boss.Level();
    enemy.Set("hp", boss.MaxHp());
    enemy.Set("hpLeft", battle.bossHp = boss.Hp());
  });
  // Changed only after waves and spoils were found by the floor's own id. If floor 12 was picked
  // for an asked 5001, the enemies are those of 12, while the reply and the open battle say 5001.
  // The caller gets back the floor with 12.
  Fields asAsked = floor;
  asAsked.Set("id", call.parameters.Number("floorId"));  // in a search, the rival's uid
  Open(call, std::move(battle), asAsked, std::move(waves), power);
  return floor;
}

}  // namespace services
