/*
 * Checks who gets the next turn, how turns are counted and that a turn or wave ends once even when
 * somebody falls, a pause intervenes or a lock delays it. The first tests work on TurnRace
 * directly, with chosen draws and waits; the later ones play whole battles and hook into their
 * events. Upcoming turns a race into a short text, in which a digit is a player's index and E the
 * enemy, so that it can be compared with the turns a battle has noted.
 */
#include "Battle.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/flow/turns/TurnRace.h"
#include "data/stages/FloorInfo.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "support/TopDialog.h"

using namespace GP;

namespace {

// Moves the order's random sequence to where it gives this number of a hundred next.
void MakeNextDraw(int wanted) {
  // Tries one place after another. The trial draw itself moves the sequence on, so the place found
  // is set again before returning. FAIL leaves this helper alone; the calling test goes on.
  for (int cursor = 0; cursor < 2000; ++cursor) {
    RandLib::SetSeed(RandLib::Sequence::ATB, cursor);
    if (RandLib::Range(0, 100, RandLib::Sequence::ATB) == wanted)
      return RandLib::SetSeed(RandLib::Sequence::ATB, cursor);
  }
  FAIL() << wanted;
}

std::string Upcoming(const TurnRace& race) {
  std::string text;
  for (const Character* who : race.Upcoming()) text += who->isPlayer ? std::to_string(who->index()) : "E";
  return text;
}

}  // namespace

TEST(TurnsTest, TheFasterWaitLess) {
  Drive drive({.draws = false});
  // At speed 100 the waits fit 4.1 plus 0.008 for each point drawn: a draw of 50 gives 4.1 + 0.4 =
  // 4.5. The last case has a higher speed and a shorter wait.
  for (auto [drawn, spd, wait] :
       {std::tuple(50, 100, 4.5f), {0, 100, 4.1f}, {99, 100, 4.892f}, {37, 123, 4.1185f}}) {
    MakeNextDraw(drawn);
    EXPECT_FLOAT_EQ(TurnRace::DrawWait(spd), wait) << drawn;
  }
}

TEST(TurnsTest, WhoHasTheLeastTimeLeftIsNext) {
  Battle battle("usePlayerIndexes 0 2");
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  Character* characters[] = {&battle.player(0), &battle.player(2), &battle.enemy()};
  BattleProgress saved;
  // startSpeeds holds the time left until the next turn, speedDatas the waits that follow it.
  // Player 0 is thus due at 4.5, 9.0 and 13.1, player 2 at 4.5 and 9.0, the enemy at 5.3 and 10.6,
  // which gives 02E02E. At equal times the one earlier in the list goes first.
  saved.startSpeeds = {4.5f, 4.5f, 5.3f};
  saved.speedDatas = {{4.5f, 4.1f, 9, 9, 9, 9}, {4.5f, 9, 9, 9, 9, 9}, {5.3f, 5.9f, 9, 9, 9, 9}};
  TurnRace race;
  ASSERT_TRUE(race.Restore(characters, saved));
  EXPECT_EQ(Upcoming(race), "02E02E");
  race.SetDisabled(characters[1], true);
  EXPECT_EQ(Upcoming(race), "0E0E0E");

  // Player 0 takes its turn after 4.5, so the enemy has 5.3 - 4.5 = 0.8 left. Player 0 starts on
  // its next wait, also 4.5, and 4.1 moves to the front of its queue. The disabled player's time
  // stands still.
  race.Advance();
  race.Save(saved);
  EXPECT_THAT(saved.startSpeeds, testing::Pointwise(testing::FloatNear(0.001f), {4.5f, 4.5f, 0.8f}));
  EXPECT_EQ(saved.speedDatas[0][0], 4.1f);
  // The enemy would be next with its 0.8, so the first call has something to change and the second
  // has not.
  EXPECT_TRUE(race.PutPlayersFirst());
  EXPECT_EQ(Upcoming(race)[0], '0');
  EXPECT_FALSE(race.PutPlayersFirst());

  // Waits are fitted anew if the speed has changed since; the result tells whether that was so.
  EXPECT_FALSE(race.FollowSpeed(characters[2]));
  battle.enemy().spdManager.Add(Long(4000), &battle);
  EXPECT_TRUE(race.FollowSpeed(characters[2]));
  EXPECT_EQ(Upcoming(race), "0EEEEE");

  // A queue of five waits instead of six makes the restore fail.
  saved.speedDatas[1].pop_back();
  EXPECT_FALSE(race.Restore(characters, saved));
}

TEST(TurnsTest, TurnsComeAsTheyWereAnnounced) {
  Battle battle("usePlayerIndexes 0 3\n playerAtkSpeed3 150\n enemyAtkSpeed 200\n enemyHP 90000");
  battle.NoteTurns();
  ASSERT_TRUE(battle.drive().WaitFor([&] { return battle->enemyTeam->Count() > 0; }));
  std::string announced = Upcoming(battle->aTBHandler->race());
  ASSERT_TRUE(battle.fighter().PlaysUntil([&] { return battle.turns.size() == 6; }));
  EXPECT_EQ(battle.turns, announced);
  // The sixth turn has started but not ended, so five of the 60 turns are spent.
  EXPECT_EQ(battle.turnsLeft(), 55);
  EXPECT_EQ(battle->timeHandler->secondPassed, 5);
}

TEST(TurnsTest, TheBarWarnsOfAnEnemysSkillAlsoAfterAPlayersSkill) {
  Battle battle(
      "usePlayerIndexes 0\n enemyHP 90000\n enemySkillEvery 2\n enemyAcitiveSkillID 6\n enemyActiveSkillArgs "
      "1 1 1\n"
      "playerAtkSpeed 100\n enemyAtkSpeed 100\n playerAcitiveSkillID 46\n playerActiveSkillArgs 0 250");
  bool isWarned = false, usesSkill = false;
  int turns = 0, skills = 0;
  // Runs at the start of every turn and overwrites the last answer, so at the end of an enemy's
  // turn isWarned tells what the bar showed as that turn began. The height check leaves out icons
  // lower on the bar.
  auto lookAtTop = [&](Character*) {
    isWarned = std::ranges::any_of(GPObjs::myT()->GetComponentsBelow<TexObj>(), [](const auto& quad) {
      return quad->texID() == Tex::main::ENEMY_SKILL_ICON && quad->myT()->LocalPosition().y > 2;
    });
  };
  battle.events().startTurnEvent.Add(lookAtTop, &battle);
  battle.events().enemyUseActiveSkillEvent.Add([&](Enemy*) { usesSkill = ++skills > 0; }, &battle);
  auto compare = [&](Enemy*) {
    ++turns;
    EXPECT_EQ(isWarned, usesSkill) << "turn " << turns;
    usesSkill = false;
  };
  battle.events().enemyEndTurnEvent.Add(compare, &battle);
  while (turns < 4) {
    ASSERT_TRUE(battle.fighter().WaitsForMove());
    battle.player().UseActiveSkill();
    ASSERT_TRUE(battle.fighter().WaitsForMove());
    battle.fighter().Shoots({0.3f, 1});
    battle.drive().Run(0.5);
  }
  // With a skill every second turn, four enemy turns hold two. This also rules out that the
  // comparisons passed because no skill was used.
  EXPECT_EQ(skills, 2);
}

// The last of a turn's line, without the damage: the combos and the skill.
static std::string LastLine() {
  std::string json = Battle::progress().statistic.ToJson();
  // Starts behind the last comma and quote, which open the newest line, and splits it at the bars.
  // Fields 4 and 5 are the ones wanted.
  std::istringstream line(json.substr(json.rfind(",\"") + 2));
  std::string fields[6];
  for (std::string& field : fields) std::getline(line, field, '|');
  return fields[4] + "|" + fields[5];
}

TEST(TurnsTest, ASkillsTurnDoesNotRepeatTheLastShotsCombos) {
  Battle battle(
      "usePlayerIndexes 0\n enemyHP 90000\n playerAtkSpeed 900\n playerAcitiveSkillID 46\n"
      "playerActiveSkillArgs 0 250");
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  battle.fighter().Shoots(BattlePlayer::BestAim());
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  // The shot has to leave combos behind, or there would be nothing for the skill's line to repeat.
  EXPECT_NE(LastLine(), "0|0");
  battle.player().UseActiveSkill();
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  EXPECT_THAT(LastLine(), testing::MatchesRegex("0\\|[1-9][0-9]*"));
}

TEST(TurnsTest, APlayerWhoFallsInItsTurnCostsNobodyElseATurn) {
  enum Moment { Start, OwnSkill, End };
  for (Moment moment : {Start, OwnSkill, End}) {
    SCOPED_TRACE(moment);
    Battle battle(
        "usePlayerIndexes 0 1\n playerAtkSpeed0 300\n playerAtkSpeed1 150\n enemyAtkSpeed 50\n"
        "playerAcitiveSkillID 46\n playerActiveSkillArgs 0 250");
    battle.NoteTurns();
    // Takes the event as auto, since its listeners get a Player or a Character depending on the
    // moment.
    auto fallsAt = [&](auto& event) {
      event.Add([&](auto*) { battle.Hurt(battle.player(0), 5000); }, &battle);
    };
    if (moment == Start) fallsAt(battle.events().playerStartTurnEvent);
    if (moment == OwnSkill) fallsAt(battle.events().playerUseActiveSkillEvent);
    if (moment == End) fallsAt(battle.events().endTurnEvent);
    // The moment is tested first, so that in the other two cases no play happens here. The skill
    // has to be used by hand for its event to come.
    if (moment == OwnSkill && battle.fighter().WaitsForMove()) battle.player(0).UseActiveSkill();
    ASSERT_TRUE(battle.fighter().PlaysUntil([&] { return battle.turns.size() == 2; }));
    EXPECT_EQ(battle.turns, "01");
    // The second turn has started, so just the fallen player's own turn is spent, and it is
    // counted once.
    EXPECT_EQ(battle.turnsLeft(), 59);
    EXPECT_EQ(battle.player(0).elapsedTurnFromStart, 1);
  }
}

TEST(TurnsTest, ATurnThatFallsDueInAPauseStartsOnce) {
  Battle battle("enemyAtkSpeed 0 \n playerAtkSpeed 100");
  battle.NoteTurns();
  battle->isGamePaused.SetTrue(&battle);
  // Long enough for a turn to fall due. After the pause exactly one may start, not one for every
  // frame that was held back.
  battle.drive().Run(6);
  EXPECT_EQ(battle.turns, "");
  battle->isGamePaused.SetFalse(&battle);
  battle.drive().Run(1);
  EXPECT_EQ(battle.turns.size(), 1);
}

TEST(TurnsTest, AFloorLimitsTheTurns) {
  Battle battle;
  auto& floor = GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->currentFloorInfo;
  floor = std::make_shared<FloorInfo>();
  floor->maxTurnNum = 30;
  for (auto [asked, given] : {std::pair(40, 30), {20, 20}}) {
    battle->timeHandler->SetInititalTime(asked);
    EXPECT_EQ(battle.turnsLeft(), given);
  }
}

TEST(TurnsTest, AWaveWhoseEndWaitsForSomebodyEndsOnce) {
  Battle battle("enemyHP 1");
  std::vector<int> started;
  battle.events().startedWaveEvent.Add([&] { started.push_back(battle->waveLogic->currentWave); }, &battle);
  battle.events().endWaveLock.Lock(&battle);
  // Wave 0 has started and its start is finished, while the lock still holds back the end of the
  // wave. A second end after the unlocking would add another entry to the list.
  ASSERT_TRUE(
      battle.fighter().PlaysUntil([&] { return !started.empty() && !battle->waveLogic->isStartWaveCalled; }));
  battle.events().endWaveLock.UnLock(&battle);
  ASSERT_TRUE(battle.fighter().WaitsForMove());
  EXPECT_EQ(started, (std::vector{0, 1}));
}

TEST(TurnsTest, AnEnemyThatFallsInItsOwnTurnEndsTheWave) {
  for (auto moment : {&GPEventSystem::enemyStartTurnEvent, &GPEventSystem::enemyEndTurnEvent}) {
    Battle battle("numWave 1\n enemyAtkSpeed 900");
    (battle.events().*moment).Add([](Enemy* enemy) { Battle::Hurt(*enemy, 5000); }, &battle);
    int ended = 0;
    // Counts the turn ends of somebody dead: 0 would mean that the enemy's turn was left open, 2
    // that its fall had ended it again.
    battle.events().endTurnEvent.Add([&](Character* who) { ended += who->isDead; }, &battle);
    ASSERT_TRUE(battle.WaitsForEnd());
    EXPECT_EQ(battle.endState, GPEndState::Victory);
    EXPECT_EQ(ended, 1);
  }
}
