// The ways out of a battle: the victory with all that it gives, and the defeat.
#include <algorithm>

#include "battle/Levels.h"
#include "battle/Score.h"
#include "cards/Cards.h"
#include "missions/Deeds.h"
#include "stages/Fragments.h"
#include "stages/HellBoss.h"
#include "stages/RankingRewards.h"
#include "stages/Rankings.h"

namespace services {
namespace {

// Stored with the player, so that the tutorial's extra reward is given once, however often the
// battle is won.
struct Tutorial {
  static constexpr const char* storedAs = "tutorialBattle";

  bool isWon = false;
  STORED(isWon)
};

void CountBattle(Fields& portfolio, const Battle& battle, const Statistics& statistics) {
  portfolio.Raise("totalPvpCount", 1);
  portfolio.Raise("totalActiveSkillCount", statistics.skillUses);
  portfolio.Raise("bubbleCollect", statistics.combos);  // no line of the statistics counts the bubbles
  portfolio.Set("maxCombo", std::max(portfolio.Number("maxCombo"), statistics.bestCombo));
  portfolio.Set("maxDamage", std::max(portfolio.Number("maxDamage"), statistics.bestDamage));
  // The hero stands first in the team and the tutors follow, so the loop below starts at slot 1.
  // An empty team makes `at` throw.
  const int64_t hero = battle.team.at(0);
  CountCard(portfolio, "heroUsed", hero);
  CountCard(portfolio, "pvpCount", hero);
  CountCard(portfolio, "activeSkillCount", hero, statistics.captainSkillUses);
  for (size_t slot = 1; slot < battle.team.size(); ++slot)
    CountCard(portfolio, "tutorUsed", battle.team[slot]);
}

Clearing ClearTutorial(Call& call, const Fields& floor) {
  Clearing clearing;
  // The exchange runs first, so the tutorial is marked as won even if its floor has no extra
  // reward.
  if (std::exchange(call.player().Own<Tutorial>().isWon, true) || floor.Text("extraReward").empty())
    return clearing;
  clearing.firstReward = ReadReward(floor.Text("extraReward"));
  Receive(call, call.player(), *clearing.firstReward);
  return clearing;
}

// Others may have hurt the boss meanwhile, so only what this battle took comes off, and no more than it had
// time for. The floor is cleared by whoever fells the boss; the next one has not been hurt by those who
// fought its forerunner.
Clearing HurtBoss(Call& call, const Battle& battle, const Fields& zone, const Fields& floor) {
  HellBoss boss(call, zone, battle.period);
  // A report without the boss's remaining health counts as 0 left, that is, as all of it taken.
  const int64_t left = call.parameters.Has("bossRemainingHp") ? call.parameters.Number("bossRemainingHp") : 0;
  // With 1000 health at the entry and 300 left, 700 were taken; if the time allows only 500, it is
  // 500. A report of 1200 left is clamped to 1000, so nothing was taken.
  const int64_t taken = std::min(battle.bossHp - std::clamp<int64_t>(left, 0, battle.bossHp),
                                 boss.MostDamageIn(call.now - battle.entered));
  AddPoints(call, zone, battle.period, taken, 0);
  // If the boss has another level by now, `Hurt` is not even called, but the points added above
  // remain.
  return boss.Level() == battle.bossLevel && boss.Hurt(taken) ? ClearFloor(call, zone, floor) : Clearing{};
}

const Fields* ZoneOf(const Call& call, const Battle& battle) {
  return call.master.Find("zones", "id", battle.zoneId);
}

Victory Win(Call& call, const Battle& battle, Statistics& statistics) {
  Player& player = call.player();
  const Fields* zone = ZoneOf(call, battle);
  // Zone 0 means the tutorial, which has its floor in a list of its own. For others the zone may
  // have left the tables since the entry; then there is no floor either, and the battle is refused
  // before anything is given.
  const Fields* floor = battle.zoneId == 0 ? &TutorialFloor(call)
                        : zone             ? FindFloor(call, *zone, battle.floorId)
                                           : nullptr;
  const bool isHell = zone && TypeOf(*zone) == ZoneType::Hell;
  if (!floor) throw Refusal(cannotEnter, "the floor is gone from the tables");
  if (!isHell && call.parameters.Has("bossRemainingHp")) throw Refusal(cannotEnter, "the floor has no boss");

  // A floor without waves is a story: its statistics are not read and keep their initial values,
  // and it counts neither as a battle nor as a deed. Its spoils and its clearing are still given.
  const bool isStory = floor->Number("waves") == 0;
  if (!isStory) statistics = Statistics::Read(call.parameters.Text("battleStat"));
  const Score score(call, battle, zone, *floor, statistics);
  // A floor without an earlier score starts at 0 here, so a first score of 0 is no record.
  int64_t& best = player.Own<Battles>().bestScores[battle.floorId];
  // The record is judged before `best` is raised below. With a best of 500, a score of 620 is a
  // new record; 620 once more is not. The spoils are those stored at the entry, not a new draw.
  Victory victory{battle, score.record, score.total > best, GiveSpoils(call, player, battle.spoils), {}};
  best = std::max(best, score.total);
  if (!isStory) {
    CountBattle(player.portfolio, battle, statistics);
    // Follows `CountBattle`, which has just counted the battle's hero whether or not the player
    // still has him.
    ForgetGoneHeroes(player);  // he may have been sold meanwhile
    CountDeed(call, player, Deed::WonBattle, statistics.bestCombo);
  }
  if (battle.friendPoints > 0) Receive(call, player, {Reward::FriendPoints, battle.friendPoints});

  // The tutorial ends here: without a zone there are no fragments to count and no points to add.
  if (!zone) {
    victory.clearing = ClearTutorial(call, *floor);
    return victory;
  }
  for (const Spoils::Box& box : battle.spoils.waves) CountFragments(player, *zone, box.rewards);
  if (isHell) {
    victory.clearing = HurtBoss(call, battle, *zone, *floor);
  } else {
    // In a hell zone the points come from the damage, in `HurtBoss`; everywhere else from the
    // score.
    AddPoints(call, *zone, battle.period, score.total, score.teamBonus);
    victory.clearing = ClearFloor(call, *zone, *floor);
  }
  return victory;
}

void Complete(Call& call) {
  // The result is ignored on purpose. A repeated report gives nothing again and is answered from
  // the stored victory. That victory exists by now, as `WinBattle` has found it, stored it or
  // thrown.
  WinBattle(call);
  ReplyVictory(call, *call.player().Own<Battles>().lastVictory);
}

using enum Account;
constexpr const char* report = "floorId:int zoneId:int floorHash:text endWave:int battleStat:report";

// The game offers to resume no other battle.
void TellReportable(Call& call, Json& reply) {
  // Sends the hash of the open battle and that of the last victory, each empty if there is none.
  const Battles& battles = call.player().Own<Battles>();
  reply["battleReports"] = Record(
      {battles.open ? battles.open->hash : "", battles.lastVictory ? battles.lastVictory->battle.hash : ""});
}

// The victories share one handler, which tells the kinds apart by the stored battle's zone and not
// by the path. Only the hell endpoint declares `bossRemainingHp`, and `Win` refuses that parameter
// elsewhere.
const AddFeature endingFeature({
    .name = "ending battles",
    .endpoints =
        {
            {"pvp/complete", First, report, Complete},
            {"dungeon/complete", First, report, Complete},
            {"mainline/complete", First, report, Complete},
            {"pvp/tutorial_complete", First, "floorHash:text endWave:int battleStat:report", Complete},
            {"pvp/update_hell", First,
             "zoneId:int floorId:int floorHash:text battleStat:report bossRemainingHp:int", Complete},
            {"pvp/fail", First, "zoneId:int floorId:int floorHash:text", FailBattle},
            {"dungeon/fail", First, "zoneId:int floorId:int floorHash:text", FailBattle},
            {"mainline/fail", First, "floorId:int floorHash:text", FailBattle},
        },
    .addToLogin = TellReportable,
});

}  // namespace

std::vector<std::string> GiveSpoils(Call& call, Player& player, const Spoils& spoils) {
  Receive(call, player, {Reward::Coins, spoils.coin});
  // Coins are also added to a running total in the portfolio, beside the balance that `Receive`
  // raises.
  player.portfolio.Raise("totalCoin", spoils.coin);
  player.user.Raise("heroExp", spoils.heroExp);
  for (const Spoils::Box& box : spoils.waves) {
    for (const Reward& reward : box.rewards) Receive(call, player, reward);
  }
  return GainExperience(call, player, spoils.exp);
}

void ReplyVictory(Call& call, const Victory& victory) {
  ReplyBelongings(call);
  call.ReplyUserData();
  const Clearing& clearing = victory.clearing;
  Json& data = call.reply["data"] = {{"isNewRecord", Field(victory.isNewRecord)},
                                     {"totalScore", victory.totalScore},
                                     {"rewardBoxes", victory.battle.spoils.RewardBoxes(call.uid)},
                                     {"userExp", victory.userExp}};
  // The entries from here on are present only if the battle brought them. They come from the
  // stored clearing, so a repeated reply shows the same rewards.
  if (clearing.firstReward) data["firstCompleteReward"] = Json::array({clearing.firstReward->Text('|')});
  if (clearing.zoneReward) data["zoneCompleteReward"] = clearing.zoneReward->Text();
  if (!clearing.previousFloors.empty()) data["previousDungeonFloors"] = clearing.previousFloors;
  // The tutorial has no zone, and one that has left the tables is skipped as well; the reply then
  // ends with the rewards.
  if (const Fields* zone = ZoneOf(call, victory.battle)) {
    ListZone(call, *zone, data);
    // The game takes it for the event's after a battle there, and for the normal zone's after any other.
    data["pvpScore"] = Standing(call, TypeOf(*zone) == ZoneType::Event ? ZoneType::Event : ZoneType::Normal);
  }
}

std::optional<Statistics> WinBattle(Call& call) {
  Battles& battles = call.player().Own<Battles>();
  // Has to be asked first: a battle that was won is no longer open, so `Asked` would refuse the
  // repeated report.
  if (battles.WasWon(call)) return std::nullopt;
  Statistics statistics;
  // `Win` works on a reference to the open battle and copies it into the victory, so the reset
  // must wait until it is done. If `Win` throws, the reset is not reached.
  battles.lastVictory = Win(call, battles.Asked(call), statistics);
  battles.open.reset();
  return statistics;
}

void FailBattle(Call& call) {
  Battles& battles = call.player().Own<Battles>();
  // A defeat reported after the victory changes nothing; the victory and its spoils stand.
  if (!battles.WasWon(call)) {
    // Called for its effects, not its result: it refuses a battle that isn't open, and takes back
    // a price that had been returned. A lost battle thus still costs its price.
    battles.Asked(call);
    battles.open.reset();
  }
  call.ReplyUser();
}

}  // namespace services
