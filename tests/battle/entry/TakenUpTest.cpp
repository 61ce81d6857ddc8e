// Battles of real floors, played whole, and again with the game closed at some moment of each turn.

#include <random>
#include <sstream>

#include "app/StoreDataController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/skills/statuses/Statuses.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/LongPlay.h"

namespace {

// With blocks that move, enemies that hit back and kings with shields.
constexpr int32_t Floors[] = {1015, 1017, 1018, 1020, 1117, 1127, 1233, 2011, 2043, 4011, 5011, 6011, 8011};

// Valid only while a battle runs, as the pointer is dereferenced unchecked. It is fetched anew on
// each call because every start and every resume replaces the battle object.
GP::GPMainLogic& Battle() {
  return *GP::GPEnterLogic::RunningBattle();
}

bool IsOver() {
  return Battle().isEndingGameOrRetry;
}

void Describe(std::ostream& text, const GP::Character& who) {
  text << "\n  " << who.atbIndex() << ": HP " << who.currentHP().ToString() << " of "
       << who.maxHP().ToString() << ", MP " << who.currentMP().ToString() << ", speed "
       << who.spd().ToString() << ", skill in " << who.currentCDRemain().ToString() << ", turns "
       << who.elapsedTurnFromStart << ", statuses";
  for (int i = 0; i < who.statuses->Count(); ++i)
    text << " " << who.statuses->Item(i)->shownIcon().texID << "/" << who.statuses->Item(i)->TimeLeft();
}

// All that has to be the same. Bubbles come back to other places.
std::string Describe() {
  const GP::GPMainLogic& gp = Battle();
  std::ostringstream text;
  text << "wave " << gp.waveLogic->currentWave << ", turns left " << gp.timeHandler->secondLeft()
       << ", gauge " << GP::PlayerEatBubbleHandler_JP::Current()->GetFeverGage() << ", gem "
       << static_cast<int>(GP::PlayerEatBubbleHandler::GetInstance()->typeToBeGen) << ", after a skill "
       << gp.aTBHandler->isExtraTurnAfterActiveSkill;
  for (const GP::Player* player : gp.playerTeam->players()) Describe(text, *player);
  for (const GP::Enemy* enemy : gp.enemyTeam->enemies()) Describe(text, *enemy);
  text << "\n  order";
  for (const GP::Character* who : gp.aTBHandler->race().Upcoming()) text << " " << who->atbIndex();
  text << "\n  blocks";
  for (uint8_t value : gp.obstacleHandeler->GetSaveData()) text << " " << int{value};
  text << "\n  bubbles";
  for (const GP::Bubble* bubble : gp.bubbleHandler->activeBubbles)
    text << " " << static_cast<int>(bubble->bubbleType) << "/" << bubble->element;
  text << "\n  chance";
  // A copy of the cursors, with the one for bubble places blanked: those places aren't compared,
  // and _Move sets that sequence anew before every move.
  RandLib::Seeds cursors = RandLib::GetSeeds();
  cursors[static_cast<size_t>(RandLib::Sequence::BubblePos)] = 0;
  for (int32_t cursor : cursors) text << " " << cursor;
  const std::string statistics = GameBattleLogic::GetInstance()->GetStatisticsJson();
  // Leaves out everything from the restore count up to the waves, since a resumed battle is
  // restored more often than one played whole. The "waves" key has to be there: substr throws if
  // find gives npos.
  text << "\n  " << statistics.substr(0, statistics.find("\"restoreCount\""))
       << statistics.substr(statistics.find("\"waves\""));
  return text.str();
}

// Where a bubble lies, how it sways and which way it points.
struct Place {
  explicit Place(const GP::Bubble& bubble)
      : center(bubble.floatCenter.xy()),
        period(bubble.floatPeriod),
        elapsed(bubble.floatElapsed),
        angle(bubble.GetSmallData()) {}
  void Give(GP::Bubble& bubble) const {
    bubble.SetBubble(angle);
    bubble.SetPos(center, period, elapsed);
  }

  engine::Vector2 center;
  float period, elapsed;
  GP::BubbleSmallData angle;
};

// What a move starts with.
struct Turn {
  // Taken while the player may move, or once the battle is over but still loaded. Places are
  // stored in the order of activeBubbles, and _Move hands them back by that index.
  Turn() : state(Describe()), blocks(Battle().obstacleHandeler->GetPoses()) {
    for (const GP::Bubble* bubble : Battle().bubbleHandler->activeBubbles) bubbles.emplace_back(*bubble);
  }
  std::string state;
  std::vector<float> blocks;  // of those that never rest
  std::vector<Place> bubbles;
};

// The battle that has been entered, again and again. What isn't stored is the same each time: the spread of
// the enemy's attacks, and where bubbles lie.
class SameBattle : public engine::Owner {
 public:
  // The data is copied out of the running battle before that battle is left, so a battle must
  // already be running here.
  explicit SameBattle(Drive& drive) : _drive(drive), _input(*Battle().gpData) { _Leave(); }

  // Gives one entry per move and a last one for the end: a battle of five moves gives six entries.
  // The last is taken before leaving, as Describe needs the running battle.
  std::vector<Turn> Play(int32_t seed) {
    _Begin(seed);
    std::vector<Turn> turns;
    while (_AwaitsMove()) {
      turns.emplace_back();
      _Move(turns.back());
      _EndMove();
    }
    turns.emplace_back();
    _Leave();
    return turns;
  }

  // The game is closed twice after each move, and goes on from that turn's start or from the next one's.
  void PlayInterrupted(int32_t seed, const std::vector<Turn>& whole) {
    // Seeded, so that a failing seed closes the game at the same frames when run again.
    std::mt19937 dice(static_cast<unsigned>(seed));
    _Begin(seed);
    // The last entry is the end of the battle and has no move, so it is compared only after the
    // loop.
    for (size_t i = 0; i + 1 < whole.size(); ++i) {
      SCOPED_TRACE("move " + std::to_string(i) +
                   (i > 0 ? ", the one before began with " + whole[i - 1].state : ""));
      ASSERT_TRUE(_AwaitsMove());
      ASSERT_EQ(Describe(), whole[i].state);
      _Move(whole[i]);
      // From 0 to 499 frames, so the game may close at once, amid the effects of the move, or
      // after the next turn has begun.
      _Run(dice() % 500);
      if (IsOver()) break;
      _TakeUp();
      _Run(dice() % 100);
      if (!IsOver()) _TakeUp();  // before its turn has begun, or soon after
      // If the stored progress is still this turn's start, the move is made again and played out.
      // Otherwise the battle is already at the next turn, which the next round of the loop
      // compares with its own entry, or it is over.
      if (!_AwaitsMove() || Describe() != whole[i].state) continue;
      _Move(whole[i]);
      _EndMove();
    }
    ASSERT_TRUE(_drive.WaitFor(&IsOver, 30));
    EXPECT_EQ(Describe(), whole.back().state);
    _Leave();
  }

 private:
  // The seed is set before the start, so that what is drawn while the battle loads follows from it
  // too. Null progress starts from the beginning.
  void _Begin(int32_t seed) {
    GameBattleLogic::GetInstance()->Reset();
    RandLib::InitSeed(seed);
    _Start(nullptr);
  }

  // Each start gets its own copy of the input, so nothing one battle changes in it reaches the
  // next. A battle that doesn't load throws, because an ASSERT would only leave this method and
  // the callers would then use a null battle.
  void _Start(const std::shared_ptr<BattleProgress>& progress) {
    GP::GPEnterLogic::GetInstance()->StartGame(std::make_shared<GP::GPData>(_input), nullptr, progress, {});
    if (!_drive.WaitFor([] { return GP::GPEnterLogic::RunningBattle() != nullptr; }, 60))
      throw std::runtime_error("the battle doesn't load");
    // The shared generator is seeded from the battle's own time and not from how much was drawn
    // before. A resumed turn thus draws the same numbers as the uninterrupted one.
    auto seedTurn = [](GP::Character*) {
      GP::BattleRandom::Shared().Seed(static_cast<uint32_t>(Battle().timeHandler->secondPassed));
    };
    Battle().eventSystem->playerStartTurnBeforeSpawnBubbleEvent.Add({this, seedTurn}, this);
  }

  void _Leave() {
    GP::GPEnterLogic::GetInstance()->AbortGame();
    _drive.Frame(2);
  }

  // Unlike _Begin, it neither resets the battle logic nor seeds anything: all that continues has
  // to come from the stored progress.
  void _TakeUp() {
    _Leave();
    ASSERT_TRUE(StoreDataController::GetInstance()->IsGameplayProgressExist());
    _Start(GameBattleLogic::GetInstance()->battleProgress());
  }

  void _Run(unsigned frames) {
    for (; frames > 0 && !IsOver(); --frames) _drive.Frame();
  }

  // False both when the battle is over and when the wait runs out, so callers check IsOver where
  // the difference matters.
  bool _AwaitsMove() {
    return _drive.WaitFor([] { return BattlePlayer::MayMove() || IsOver(); }, 60) && !IsOver();
  }

  // Puts back what isn't stored, then fixes both generators, so that the same move meets the same
  // field. Play comes through here too, with the turn it has just recorded, so both ways share the
  // same steps. More bubbles than recorded make at() throw.
  void _Move(const Turn& turn) {
    const GP::BubbleList& bubbles = Battle().bubbleHandler->activeBubbles;
    for (size_t i = 0; i < bubbles.size(); ++i) turn.bubbles.at(i).Give(*bubbles[i]);
    Battle().bubbleHandler->StopMoving();
    Battle().obstacleHandeler->SetPoses(turn.blocks);
    RandLib::SetSeed(RandLib::Sequence::BubblePos, 1);
    GP::BattleRandom::Local().Seed(1);
    BattlePlayer(_drive).Moves();
  }

  // Waits until the move has taken effect and no fever is playing. Without it, _AwaitsMove could
  // return at once and the same turn would be recorded twice.
  void _EndMove() {
    const auto* style = GP::PlayerEatBubbleHandler_JP::Current();
    _drive.WaitFor([&] { return IsOver() || !(BattlePlayer::MayMove() || style->isFeverPlaying()); }, 20);
  }

  Drive& _drive;
  const GP::GPData _input;
};

}  // namespace

TEST(TakenUpLongPlay, ABattleGoesTheSameWayWhereverTheGameIsClosed) {
  for (int floor = 0; floor < PlaySize(1, std::size(Floors)); ++floor) {
    TestServer server;
    Adventurer hero(server, {.gets = "20,1,1003 20,1,1007 20,1,1008 ",
                             .levels = "1003:19 1007:14 1008:20",
                             .cleared = "1235",
                             .user = {{"heroTeamList", "1,1003,1007,1008"}},
                             .phone = {.draws = false}});
    hero.Enters(Floors[floor]);
    // The battle must be up before SameBattle is made, since its constructor reads the running
    // battle's data.
    ASSERT_TRUE(hero.WaitsForTurn());
    SameBattle battle(hero.GetDrive());
    for (int32_t seed = 1; seed <= PlaySize(1, 3); ++seed) {
      SCOPED_TRACE("floor " + std::to_string(Floors[floor]) + ", seed " + std::to_string(seed));
      const std::vector<Turn> whole = battle.Play(seed);
      // Two moves and the end at least, or there would be hardly a turn to interrupt.
      EXPECT_GE(whole.size(), 3U);
      battle.PlayInterrupted(seed, whole);
      // An ASSERT inside PlayInterrupted leaves only that method, maybe with its battle still
      // running, so no further seed or floor is tried.
      if (HasFailure()) return;
    }
    GameBattleLogic::GetInstance()->Reset();
  }
}
