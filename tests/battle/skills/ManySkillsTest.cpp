// Battles in which everybody has many skills, played whole and taken up again in each of their turns.

#include <functional>
#include <random>

#include "Arena.h"
#include "SkillRows.h"
#include "app/StoreDataController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "data/account/AccountReplies.h"
#include "data/game/MasterData.h"
#include "data/skills/SkillData.h"
#include "data/skills/SkillInfoController.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "support/LongPlay.h"
#include "support/Player.h"

using Game::SkillCategory;

namespace {

constexpr int GemEveryFewTurns = 874;  // counts anew in a battle that is taken up
// "pass" stands here twice, so it is drawn twice as often as any other move. Adding or moving an
// entry changes the moves that every seed stands for.
constexpr const char* Moves[] = {
    "use",     "use1",     "use2",  "pass",      "pass",    "eat:1122", "eat:s11", "eat:hc", "struck",
    "hit",     "skillHit", "ail0",  "eat:12345", "eat:n33", "ail1",     "ailE",    "buff1",  "hp0=400",
    "hp1=250", "hpE=4500", "turnE", "turn0",     "fell2",   "hpE=2500", "mp0=100", "slay"};

// Rows that name something unsaved are left out, as a battle taken up again couldn't match there.
// The ids keep the order of SkillRows, which lets a seed find the same skill again. At least one
// row has to remain for a category, since the caller divides by the count.
std::vector<int> IdsOf(SkillCategory category) {
  std::vector<int> ids;
  for (const SkillRow& row : SkillRows())
    if (row.unsaved.empty() && row.id != GemEveryFewTurns &&
        SkillInfoController::GetInstance()->GetSkill(category, row.id))
      ids.push_back(row.id);
  return ids;
}

// Two waves. Who has which skills follows from the seed.
GP::GPData InputOf(unsigned seed, std::string& skills) {
  // The standard fixes the numbers of mt19937, and a plain remainder is used rather than a
  // distribution, whose results may differ between libraries. A seed thus means the same battle
  // everywhere.
  std::mt19937 dice(seed);
  // Each id is also written to `skills` in the order drawn: four for each player, then five for
  // the enemy. One character may draw the same passive twice.
  auto draw = [&](SkillCategory category) {
    const std::vector<int> ids = IdsOf(category);
    const int id = ids[dice() % ids.size()];
    skills += std::to_string(id) + " ";
    return id;
  };
  GP::GPData data;
  Arena::Input(data);
  auto givePassives = [&](GP::GPCharacterData& who, SkillCategory category, int count) {
    // Counting starts at 1 because the active skill already has place 0.
    for (int i = 1; i <= count; ++i)
      who.passiveSkillInfo.push_back({PassiveSkillData(draw(category), category), i});
  };
  for (GP::GPPlayerData& player : data.playerDatas) {
    player.hp = 3000;
    player.activeSkillInfo = {{ActiveSkillData(draw(SkillCategory::ActiveSkill), 1), 0}};
    givePassives(player, SkillCategory::PassiveSkill, 3);
  }
  // This reference points into waveDatas, so the enemy must be complete before the push_back
  // below, which may move the elements.
  GP::GPEnemyData& enemy = data.waveDatas[0].enemyData[0];
  enemy.atk = 100;
  enemy.ConditionId = 1;
  enemy.activeSkillInfo = {{BossSkillData(draw(SkillCategory::BossSkill), 1), 0}};
  givePassives(enemy, SkillCategory::BossPassiveSkill, 4);
  // The second wave copies the first with its skills, so nothing more is drawn for it.
  data.waveDatas.push_back(data.waveDatas[0]);
  data.waveDatas[1].wave = data.waveDatas[1].enemyData[0].wave = 1;
  data.newObstacleID.assign(2, data.newObstacleID[0]);
  return data;
}

// Adds to the arena's view what shows little on the field but decides how the battle goes on:
// order and count of turns, cooldowns, the seed of chance, gauge, time and wave.
Arena::View Look(Arena& arena) {
  Arena::View view = arena.Look();
  const GP::GPMainLogic& gp = Arena::gp();
  for (const GP::Character* who : gp.aTBHandler->race().Upcoming())
    view["order"] += std::to_string(who->atbIndex());
  for (const GP::Character* who : Arena::Everybody())
    view["turns"] +=
        std::to_string(who->elapsedTurnFromStart) + "+" + who->currentCDRemain().ToString() + ",";
  view["chance"] = std::to_string(RandLib::GetSeed(RandLib::Sequence::ATB));
  view["gauge"] = std::to_string(GP::PlayerEatBubbleHandler_JP::Current()->GetFeverGage());
  view["left"] = std::to_string(gp.timeHandler->secondLeft());
  view["wave"] = std::to_string(gp.waveLogic->currentWave);
  return view;
}

// What is seen before each move, until one finds no battle any more.
std::vector<Arena::View> Play(Drive& drive, const GP::GPData& input, const std::vector<std::string>& moves,
                              bool isTakenUp) {
  Arena arena(drive);
  // Both ways of playing start from this seed; otherwise chance alone could make them differ.
  RandLib::InitSeed(1);
  arena.Start(std::make_shared<GP::GPData>(input));
  std::vector<Arena::View> seen = {Look(arena)};
  // A move such as "slay" can end the battle, and the steps then throw. That is noted as one last
  // view and the remaining moves are dropped, so both plays must end at the same move to have
  // equally many views.
  try {
    for (const std::string& move : moves) {
      GP::BattleRandom::Shared().Seed(1);  // the spread of attacks isn't stored
      arena.Do(move);
      // A battle is taken up at a turn's start, so the one played whole is brought to such a point
      // too before it is looked at.
      arena.GoToTurnStart();
      if (isTakenUp) {
        arena.Leave();
        // EXPECT and not ASSERT, because a fatal check can't be used in a function that returns a
        // value.
        EXPECT_TRUE(StoreDataController::GetInstance()->IsGameplayProgressExist());
        arena.Start(std::make_shared<GP::GPData>(input), GameBattleLogic::GetInstance()->battleProgress());
      }
      seen.push_back(Look(arena));
    }
  } catch (const std::runtime_error&) {
    seen.push_back({{"battle", "over"}});
  }
  arena.Leave();
  return seen;
}

}  // namespace

TEST(ManySkillsLongPlay, ABattleGoesTheSameWayWhenItIsTakenUpInEachTurn) {
  TestServer server;
  Player player(server, {.state = IGameState::State::Any, .phone = {.draws = false}});
  Server::Json::LoginJson scripts;
  scripts.data.enemyConditionalActions = {{"1|1=mod:[],HP:[],[1],[100],"}};
  MasterData::Instance()->SetData(scripts);
  for (unsigned seed = 1; seed <= static_cast<unsigned>(PlaySize(2, 200)); ++seed) {
    std::string story;
    const GP::GPData input = InputOf(seed, story);
    // A generator of its own, so the moves of a seed stay the same when InputOf draws more or
    // fewer skills.
    std::mt19937 dice(seed);
    std::vector<std::string> moves;
    while (moves.size() < 10) story += moves.emplace_back(Moves[dice() % std::size(Moves)]) + " ";
    SCOPED_TRACE("seed " + std::to_string(seed) + ": " + story);
    const std::vector<Arena::View> whole = Play(player.GetDrive(), input, moves, false),
                                   takenUp = Play(player.GetDrive(), input, moves, true);
    // It stops at the first view that differs, since later ones would mostly repeat the same
    // difference.
    for (size_t i = 0; i < std::min(whole.size(), takenUp.size()) && !HasFailure(); ++i) {
      SCOPED_TRACE("before move " + std::to_string(i));
      Arena::ExpectSame(takenUp[i], whole[i]);
    }
    EXPECT_EQ(takenUp.size(), whole.size());
  }
}
