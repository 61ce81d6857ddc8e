// Battles that several real games fight together, and the ways in which they end.

#include <sys/prctl.h>

#include <nlohmann/json.hpp>

#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/victory/BattleVictoryView.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/input/InputHandler.h"
#include "battle/skills/core/MaxLong.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/cards/CatcherData.h"
#include "data/game/MasterData.h"
#include "foundation/events/MyEvent.h"
#include "foundation/objects/GPObjs.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/team/RoomEntry.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "services/Vandal.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"
#include "support/SharedBattle.h"
#include "support/TopDialog.h"
#include "ui/dialog/DialogOrder.h"

using GP::GPMainLogic;
using Status = MPGame::PlayerGameStatus;
using testing::AssertionResult;

namespace {

// Runs whole battles in which two to four guests of a Party play against one TestServer, and
// checks how they go on and end. The function given to Plays runs once for each guest, who finds
// his part by me.seat. Seat 0 is the master, who reports, pays and decides for the rest. A test
// fixes the enemies in battle.rig, changes the fight in battle.eachTurn, and disturbs it with
// faults, cut links and players who go. Guests keep step by Meets, Tells and Hears, and what they
// told can be read from the party afterwards. WasEqual then compares the seats that stayed to the
// end.
constexpr double Frugal = 10;  // frames in a second
// The floor decides what follows a defeat: on NormalFloor the master is asked RetryQuestion, while
// on DailyFloor a player left alone is offered a continue. Tests of a retry therefore have to
// enter NormalFloor.
constexpr int32_t DailyFloor = 2011, NormalFloor = 4011, HellFloor = 6011;
// Pieces of the game's own texts, looked for by find, so they must match to the byte, line break
// included. HasGone and NoAnswer begin right after a player's name, so that Names[1] + HasGone
// tells who is meant. If a text of the game changes, waits for it fail loudly, but checks that it
// isn't shown go on passing.
constexpr const char *RoomIsLost = "ルームとの通信", *HasGone = "さんが", *GoesOn = "このままつづきます",
                     *RetryQuestion = "復活しますか", *FriendsWait = "友だちが、返事を待っています",
                     *NoAnswer = "さんから、\n返事がありませんでした";

// Get() gives null while no battle exists, as before the load and after the return, so call this
// only where a battle is certain. Conditions that may be asked later test Get() first.
GPMainLogic& Battle() {
  return *SharedBattle::Get();
}

// Fetches the handler at each call, so that no reference to one battle's handler is kept into the
// next.
GP::PlayerEatBubbleHandler_JP& Move() {
  return *GP::PlayerEatBubbleHandler_JP::Current();
}

// Looks at the topmost dialog alone; a text that lies under another dialog isn't found.
bool Shows(const char* text) {
  return TopDialog::Text().find(text) != std::string::npos;
}

// For a moment, in which the others see him leave and come back.
void LosesHisLink(Guest& me, double after) {
  // The second between the two calls is what lets the others notice his absence; after it he is in
  // the room again, unlike one who dies or closes his game.
  me.Waits(after);
  me.SetLink("close");
  me.Waits(1);
  me.SetLink("");
}

// Goes by the text, so a dialog without any counts as none.
bool HasDialog() {
  return !TopDialog::Text().empty();
}

// The seats for WasEqual when nobody has gone: AllSeats(3) gives 0, 1, 2.
std::vector<int> AllSeats(int players) {
  std::vector<int> seats;
  while (std::ssize(seats) < players) seats.push_back(static_cast<int>(seats.size()));
  return seats;
}

// A battle of one tame enemy that falls in that turn of the players.
void WinsInTurn(SharedBattle& battle, int turn, int layout = -1) {
  // Both functions run later, in the battle, so layout and turn are copied into them. The battle
  // is held by reference and has to outlive them.
  battle.rig = [layout](GPMainLogic& gp) { SharedBattle::Tames(gp, 1, layout); };
  // Weakens from that turn on, not in it alone, so an enemy that survives a bad shot falls in a
  // later turn. This replaces any earlier eachTurn: a test that wants both copies the old one
  // first. Turn 99 stands for a battle that isn't to be won yet, and a second call with a nearer
  // turn ends it.
  battle.eachTurn = [&battle, turn] {
    if (battle.turn >= turn) SharedBattle::Weakens();
  };
}

// Seat 0 opens the room and tells its code; the others wait in Hears until it is there. A failed
// ASSERT here leaves this helper only, and the calling test goes on.
void StartsFromRoomScreen(Guest& me) {
  if (me.seat == 0) {
    me.Opens("AdventureMultiRoomView");
    ASSERT_TRUE(me.Sees("ルームコードを教え"));
    me.Tells("code", GameEnterLogic::GetInstance()->roomPassword());
    ASSERT_TRUE(me.Sees("みんなそろったら"));
    me.Waits(1);
    me.GetDrive().Tap("MID/BTN_START");
  } else {
    RoomEntry::Join(me.Hears("code"), {});
    ASSERT_TRUE(me.Sees("1Pが出発"));
  }
}

// He sees one screen of victory, and has afterwards what the server says.
AssertionResult Celebrates(Guest& me, bool knowsAllZones = true) {
  const int64_t coins = LocalPlayer::Profile().coins();
  auto views = CV::ViewController::GetInstance();
  if (!me.GetDrive().WaitFor([&] { return views->GetView("BattleVictoryView") != nullptr; }, 60))
    return testing::AssertionFailure() << "no victory is shown\n" << TopDialog::Text();
  // Gives a second victory screen time to appear, as the next check counts them and wants exactly
  // one.
  me.Waits(2);
  if (engine::Scene::FindComponents<BattleVictoryView>().size() != 1)
    return testing::AssertionFailure() << "two are shown";
  if (LocalPlayer::Profile().coins() <= coins) return testing::AssertionFailure() << "he gets no coins";
  if (AssertionResult isBack = me.ComesBack(); !isBack) return isBack;
  return knowsAllZones ? me.AgreesWithServer() : testing::AssertionSuccess();
}

// Without a screen of victory, or any other question.
AssertionResult LeavesEmptyHanded(Guest& me) {
  const int64_t coins = LocalPlayer::Profile().coins();
  if (!me.GetDrive().WaitFor(&Adventurer::IsBack, 30))
    return testing::AssertionFailure() << "he doesn't come back\n" << TopDialog::Text();
  if (LocalPlayer::Profile().coins() != coins) return testing::AssertionFailure() << "he gets coins";
  return me.AgreesWithServer();
}

// From the start in the room: these seats are killed while the battle of the others loads, which takes longer
// than anybody is awaited.
void LoadsWithout(Guest& me, SharedBattle& battle, const std::vector<int>& gone) {
  auto lobby = MPGame::MPLobbyLogic::GetInstance();
  battle.Departs();
  // Waits for the status in which the battle loads; killed any earlier, they would be players who
  // left the room before the start.
  ASSERT_TRUE(me.GetDrive().WaitFor(
      [&] { return lobby->savedLocalPlayerStatus == MPGame::PlayerStatus::LoadingGame; }, 30));
  // What follows Dies(), here and in the tests, is written for those who remain.
  if (std::ranges::count(gone, me.seat) > 0) me.Dies();
  const auto left = me.players - std::ssize(gone);
  // The survivors go on when the room has shrunk: of four players without seats 2 and 3, two are
  // left.
  ASSERT_TRUE(me.GetDrive().WaitFor([&] { return lobby->currentRoom()->playerCount() == left; }));
  // If the battle were there already, the test would no longer be about the time of loading.
  ASSERT_FALSE(SharedBattle::Get());
  me.Sleeps(40);
}

// In a process of his own, as a party divides this one.
class Stranger {
 public:
  // The fork happens in the initializer, so both processes run this body. The parent has the
  // child's id and returns to the test; the child has 0 and stays in the loop for good. If he ever
  // left it, he would run the rest of the test a second time.
  explicit Stranger(const std::function<void()>& mischief) : _process(fork()) {
    if (_process != 0) return;
    // Should the test die without reaching the destructor, the kernel kills the child too, and no
    // endless loop is left behind.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    while (true) {
      // A refusal that is thrown ends one attempt and the next begins, so the mischief goes on for
      // as long as the test lasts.
      try {
        mischief();
      } catch (const std::exception&) {  // he has been refused
      }
    }
  }
  // The child doesn't end by himself, so he must be killed before waitpid, which would otherwise
  // wait for ever. The waitpid then clears his entry from the process table.
  ~Stranger() {
    kill(_process, SIGKILL);
    waitpid(_process, nullptr, 0);
  }
  // A copy would kill and await the same process id again, when it may already belong to another
  // process.
  Stranger(const Stranger&) = delete;

 private:
  const pid_t _process;
};

// Touches anything, the menu and the back key among it, but says no where he is asked whether he gives up.
void Fidgets(Guest& me, std::mt19937& dice) {
  auto below = [&dice](unsigned limit) { return static_cast<float>(dice() % limit); };
  Drive& drive = me.GetDrive();
  me.Waits(below(20) / 10);
  // Braces fix the order of the throws, x before y, which the arguments of an ordinary call
  // wouldn't. The place lies within 0 to 639 by 0 to 1135.
  const engine::Vector2 place{below(640), below(1136)};
  // Where he is asked whether he gives up, Back is certain and no die is thrown. Otherwise about
  // one deed in six is Back, a fifth of the remaining five sixths, so again one in six, is a drag,
  // and two in three are taps. The drag goes up to 150 sideways and up to 299 towards smaller y.
  if (Shows("バトルをあきらめますか") || below(6) == 0)
    drive.PressKey(engine::Key::Back);
  else if (below(5) == 0)
    drive.Drag(place, place + engine::Vector2{below(300) - 150, -below(300)}, 0.2);
  else
    drive.Tap(place);
}

// The cards of a new player all have the first catcher.
void GiveAllTheCatcher(int32_t id) {
  auto master = MasterData::Instance();
  // Being static, this copy is made at the first call, before anything is overwritten. Without it,
  // id 1 would bring back the catcher of the last change and not the original one.
  static const CatcherData plain = *master->GetCatcherMasterData(1);
  CatcherData catcher = id == 1 ? plain : *master->GetCatcherMasterData(id);
  // The entry keeps its own number: after a call with 3 it has all the values of catcher 3 but
  // still calls itself 1, as the cards expect.
  catcher.id = 1;
  // Overwrites the entry in place, so that cards which look up catcher 1 get the new values
  // without being changed themselves.
  const_cast<CatcherData&>(*master->GetCatcherMasterData(1)) = catcher;
}

}  // namespace

// ---- The way in

TEST(SharedBattleLongPlay, FriendsGetFromTheDailyListAndATypedCodeToVictoryByTouch) {
  for (int players = 2; players <= PlaySize(2, 4); ++players) {
    SCOPED_TRACE(players);
    TestServer server;
    Party party(server, {.players = players,
                         .who = {.state = IGameState::State::AdventureMainState, .phone = {.draws = false}},
                         .frameRate = Frugal});
    party.Plays([](Guest& me) {
      // Presses a control by its path, after a second and when the screen is calm, while me.Taps
      // goes by the text shown.
      auto presses = [&](const char* path) {
        me.Waits(1);
        ASSERT_TRUE(me.WaitsForCalm());
        me.GetDrive().Tap(path);
      };
      SharedBattle battle(me);
      WinsInTurn(battle, 3);
      if (me.seat == 0) {
        presses("Controls/Daily");
        presses("listItem - 0/BUTTON");
        me.Taps("みんなで遊ぶ");
        presses("PARTY/BTN_DECISION");
      } else {
        me.Taps("冒険マップ");
        me.Taps("ルームに入る");
        presses("PARTY/BTN_DECISION");
        me.Waits(1);
        // The guests come in one after another: seat 0 tells "code for 1", seat 1 types it and,
        // once he is in the room, tells "code for 2", and so on. The last one's note is read by
        // nobody. So nobody types a code before the player in front of him has joined.
        me.TypesInto("DialogInput(Clone)", me.Hears("code for " + std::to_string(me.seat)));
        me.Taps("OK");
      }
      ASSERT_TRUE(me.Sees(me.seat == 0 ? "ルームコードを教え" : "1Pが出発"));
      me.Tells("code for " + std::to_string(me.seat + 1), GameEnterLogic::GetInstance()->roomPassword());
      // The master may press start only when all have come in; who arrived later would find the
      // room gone into battle.
      me.Meets();
      me.Waits(1);
      if (me.seat == 0) presses("MID/BTN_START");
      // The way in is made by touch and not by battle.Enters, so the test itself has to wait for
      // the battle before Plays() may begin.
      ASSERT_TRUE(me.GetDrive().WaitFor(&SharedBattle::Get, 60)) << TopDialog::Text();
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me));
      EXPECT_FALSE(MPGame::MPLobbyLogic::GetInstance()->currentRoom());
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, AllSeats(players)));
  }
}

// The server's answer to the master's entry is spoilt in three ways, and each time both have to be
// back without a room and without a dialog.
TEST(SharedBattleLongPlay, WithoutABattleAllLeaveTheRoom) {
  for (const std::string fault : {"respond:8", "respond:0,803", "respond:-1"}) {
    SCOPED_TRACE(fault);
    TestServer server;
    server.Set("fault", fault + " pvp/multiplay_enter 1");
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      StartsFromRoomScreen(me);
      if (me.seat == 1) ASSERT_TRUE(me.Sees("ルームが解散したか"));
      // The guest confirms in each case that the room may be gone. The master has something to
      // confirm except after "respond:-1", where he must come back without a press.
      if (me.seat == 1 || fault != "respond:-1") me.Taps("OK");
      EXPECT_TRUE(me.GetDrive().WaitFor(&Adventurer::IsBack, 30));
      me.Waits(1);
      EXPECT_EQ(TopDialog::Text(), "");
      EXPECT_FALSE(MPGame::MPLobbyLogic::GetInstance()->currentRoom());
    });
  }
}

// ---- In step

TEST(SharedBattleLongPlay, EveryKindOfMoveGoesEquallyOnAllDevices) {
  // The values are turn numbers, compared with battle.turn. Piercing is 1 and Last is 9, the turn
  // in which the enemy is weakened, so a new kind has to go before Last.
  enum Turn { Piercing = 1, Splitting, TwoShots, Skill, AfterSkill, Fever, RunsOut, Reflecting, Last };
  constexpr int Layouts[] = {21, 6, 8, 1, 11, 13, 15, 17, 16, 3, 7, 9, 10};
  constexpr const char* Delays[] = {"delay:50", "", "delay:1000", "delay:300"};
  for (int seed = 0; seed < PlaySize(1, 22); ++seed) {
    SCOPED_TRACE(seed);
    // Even seeds play with three, odd ones with two. Every fourth seed, from 3 on, runs at 60
    // frames in a second, so that the outcome can't hang on the frame rate.
    const int players = 3 - seed % 2;
    TestServer server;
    Party party(
        server,
        {.players = players, .seed = static_cast<uint32_t>(seed), .frameRate = seed % 4 == 3 ? 60 : Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, Last, Layouts[seed % std::size(Layouts)]);
      // Its address is the key under which the additional shots are entered, so Remove takes back
      // these and no others. Remove is also called in turns in which nothing was added.
      KeyObj secondShot;
      bool sawSkill = false, sawFever = false;
      // The function set by WinsInTurn is copied into weakens before the new one takes its place;
      // the call at the end keeps the victory in the last turn.
      battle.eachTurn = [&, weakens = battle.eachTurn] {
        const int turn = battle.turn;
        // Each turn without a catcher of its own asks for 1, which undoes the change of the turn
        // before.
        GiveAllTheCatcher(turn == Piercing ? 3 : turn == Splitting ? 4 : turn == Reflecting ? 2 : 1);
        turn == TwoShots || turn == Fever ? Move().numShoot->Add(2, &secondShot)
                                          : Move().numShoot->Remove(&secondShot);
        if (turn == Skill)
          for (GP::Player* player : Battle().playerTeam->players()) player->ModifyCurrentCD(0);
        if (turn == Fever) Move().SetFeverGage(Move().feverNeed);
        // The stall wanders from device to device. With seed 0 and three players it hits seat 1 in
        // turn 1, seat 2 in turn 2, nobody in turn 3 and seat 0 in turn 4.
        if ((turn + seed) % 4 == me.seat) battle.Suffers("stall", 3);
        // Sets all habits anew, so skills and fever are each used in their own turn and not in the
        // ones after it.
        battle.fighter.habits = {.usesSkills = turn == Skill, .usesFever = turn == Fever};
        weakens();
      };
      battle.Enters(DailyFloor);
      battle.Suffers(Delays[(seed + me.seat) % std::size(Delays)]);

      // The condition also serves as a lookout: skill and fever last for moments, so they are
      // gathered with |= each time it is asked. It stops in turn RunsOut before anybody shoots.
      ASSERT_TRUE(battle.PlaysUntil([&] {
        const GP::Player* acting = Battle().playerTeam->currentPlayer.Get();
        sawSkill |= acting && acting->isUsingActiveSkill;
        sawFever |= Move().isInFeverEffect;
        return battle.turn == RunsOut;
      }));
      EXPECT_TRUE(sawSkill && sawFever);
      // Nobody plays this turn, so it is left to the clock to end it, which shows as a team
      // without a current player. More than 12 s must pass, or something other than the clock has
      // ended the move.
      const double begin = me.Now();
      ASSERT_TRUE(me.GetDrive().WaitFor([] { return !Battle().playerTeam->currentPlayer; }, 30));
      EXPECT_GT(me.Now() - begin, 12);
      ASSERT_TRUE(battle.Plays());
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, AllSeats(players)));
  }
}

class SharedFloorsLongPlay : public testing::TestWithParam<int> {};  // so many players

// New players' cards, all of whose skills are ready in every turn. The team doesn't tire, and every third
// turn fells the enemy.
TEST_P(SharedFloorsLongPlay, GoEquallyWithAllTheirSkillsAndEachPlayerHasHisSpoils) {
  // The number of players shifts the row of floors: with seed 0, two players get 2041, three 3011
  // and four 5011. As there are six floors and five tutors, thirty seeds in a row bring each floor
  // together with each tutor.
  constexpr int32_t Floors[] = {DailyFloor, NormalFloor, 2041, 3011, 5011, 8011};
  constexpr const char* Tutors[] = {"1017", "1001", "1005", "1009", "1013"};
  const int players = GetParam();
  for (int seed = 0; seed < PlaySize(players == 2 ? 1 : 0, 34); ++seed) {
    SCOPED_TRACE(seed);
    TestServer server;
    // The tutor stands in the middle of the team, so seed 0 gives "1,1017,0". The 5 in the index
    // is the length of Tutors and has to change with it.
    Party party(server, {.players = players,
                         .who = {.user = {{"heroTeamList", std::string("1,") + Tutors[seed % 5] + ",0"}},
                                 .phone = {.draws = false}},
                         .seed = static_cast<uint32_t>(seed),
                         .frameRate = seed % 4 == 3 ? 60 : Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      battle.eachTurn = [&] {
        for (GP::Player* player : Battle().playerTeam->players()) {
          player->ModifyCurrentCD(0);
          player->ModifyCurrentHP(player->maxHP());
        }
        // With seed 1 the enemy is weakened in turns 2, 5 and 8. All devices reckon from the same
        // turn and seed, so they do it together.
        if ((battle.turn + seed) % 3 == 0) SharedBattle::Weakens();
      };
      battle.Enters(Floors[(seed + players) % std::size(Floors)]);
      // Each seat has another delay below 400: seed 5 gives seat 2 the remainder of 5 * 37 * 3 =
      // 555, which is 155. Seed 0 gives 0 to all.
      battle.Suffers("delay:" + std::to_string(seed * 37 * (me.seat + 1) % 400));
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me));
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, AllSeats(players)));
  }
}

INSTANTIATE_TEST_SUITE_P(, SharedFloorsLongPlay, testing::Values(2, 3, 4));

// The enemy is made to fall while it is slowed, and the battle then goes on for some turns, so
// that the order after its fall is compared too.
TEST(SharedBattle, ASlowedEnemysFallLeavesAllWithOneOrderOfTurns) {
  TestServer server;
  Party party(server, {.players = 2,
                       .who = {.user = {{"heroTeamList", "1,1017,1001"}}, .phone = {.draws = false}},
                       .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    // With 2 here, a second wave follows the fall of the first.
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp, 2); };
    bool wasSlowed = false;
    battle.eachTurn = [&] {
      for (GP::Player* player : Battle().playerTeam->players()) player->ModifyCurrentCD(0);
      const GP::Enemy* enemy = Battle().enemyTeam->Item(0);
      // Weakens the enemy of the first wave alone, and not before a skill has slowed it. The next
      // wave is left as it is, so the battle doesn't end too early.
      if (enemy->wave() > 0 || !enemy->statuses->HasStatusType(GP::StatusType::Slow)) return;
      wasSlowed = true;
      SharedBattle::Weakens();
    };
    battle.Enters(DailyFloor);
    // Between the waves the team can be empty, so it is counted before its first enemy is asked.
    auto isInNextWave = [] {
      return Battle().enemyTeam->Count() > 0 && Battle().enemyTeam->Item(0)->wave() > 0;
    };
    ASSERT_TRUE(battle.PlaysUntil(isInNextWave));
    EXPECT_TRUE(wasSlowed);
    // Takes the turn of this moment: if the next wave comes in turn 5, they play until turn 7.
    ASSERT_TRUE(battle.PlaysUntil([&, turn = battle.turn] { return battle.turn > turn + 1; }));
  });
  EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1}));
}

TEST(SharedBattle, FourStayInStepWhileAStrangerAsksTheRelayForEverything) {
  TestServer server;
  Party party(server, {.players = 4, .frameRate = Frugal});
  // Declared after the server and before the stranger who uses it. As destruction goes in the
  // reverse order, both strangers are dead before crowd and server go.
  Crowd crowd(server);
  const Stranger stranger([&] {
    crowd.ComesAndGoes(1000);
    usleep(100'000);  // or he would keep the machine from the four
  });
  // The setting is fetched once in the test's own process, before the fork. The child then builds
  // his greeter and sleeps in pause(), which keeps it alive at no cost; if building it throws, he
  // tries again.
  const Stranger atTheDoor([greets = GameClient(server).Setting("api-server")] {
    const Greeter greeter(greets, "X25519", "127.0.0.11");
    pause();
  });
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 3);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.Plays());
    EXPECT_TRUE(Celebrates(me));
  });
  EXPECT_TRUE(SharedBattle::WasEqual(party, AllSeats(4)));
  // Without this the test would also pass if the stranger had never got through to the relay.
  EXPECT_NE(server.Log().find("doesn't read"), std::string::npos) << "he has asked for nothing";
}

// Seat 1's device is made to differ on purpose in the life of a player, the record of moves and
// the count of turns. Two turns later both must agree again.
TEST(SharedBattle, WhatBlocksDoOnOneDeviceAloneIsCorrectedAndOthersCannotForgeARecord) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    // The difference is going to be reported as an error, which would otherwise count against the
    // test.
    AllowError("currentHP != data.hp");
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 0 && Move().IsAiming(); }));
    const int turn = battle.turn;
    // The player of seat 1, who has no part in the move that seat 0 is aiming. Both devices hold
    // the pointer, to see later that he lives.
    GP::Player* idle = Battle().playerTeam->Item(1);
    if (me.seat == 1) {
      idle->CalcAndApplyDmg(nullptr, 99999, GP::TakeDmgType::DmgSelf, 1, {}, {});
      // Writes a finished move for each of the turns 1 to 8, so that the turn being played is most
      // likely among them.
      for (int32_t number = 1; number < 9; ++number)  // the master's move, as if it had run out
        MPGame::MPLobbyLogic::GetInstance()->SetRoomProperty(
            "i",
            engine::Relay::Bytes{MPGame::TurnActionMessage::ToArray({.currentTurn = number, .action = 2})});
      ASSERT_TRUE(idle->isDead);
      ++Battle().timeHandler->secondPassed;  // and he has counted a turn too many
      Battle().timeHandler->AddTime(-1);
    }
    me.Waits(1);
    // A second later the move must still be open on both devices. Had the forged record been
    // taken, seat 0's aiming would be over.
    EXPECT_TRUE(Move().IsAiming());
    AllowError("MultiplaySeedNotSync");  // the order of turns was drawn anew
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > turn + 1; }));
    EXPECT_FALSE(idle->isDead);
    // The guests can't look into each other's battle, so each tells his own count, and the test
    // compares the two after the party has played. Meets makes sure both notes are written before
    // anybody ends.
    me.Tells("turns of " + std::to_string(me.seat), std::to_string(Battle().timeHandler->secondLeft()));
    me.Meets();
  });
  EXPECT_EQ(party.Note("turns of 1"), party.Note("turns of 0"));
}

// ---- Lost links

TEST(SharedBattleLongPlay, ALinkThatIsCutAtAnyStepComesBackToAnEqualBattle) {
  enum Who { Master, Actor, Watcher };
  struct Cut {
    Who who;
    // The status after which the link is cut. StartTurn is the exception: eachTurn already runs at
    // the start of a turn, so that cut is made at once.
    Status after;
    const char* fault;
  };
  std::vector<Cut> cuts = {{Actor, Status::StartTurn, "swallow"},
                           {Watcher, Status::WaitStartTurn, "swallow"},
                           {Master, Status::EndAction, "swallow"}};
  // The long form adds 2 faults for 3 roles at 6 statuses, 36 cuts. With the first three that
  // makes 39, so the enemy falls in turn 40. The statuses are taken by number and follow the order
  // of the enum.
  if (PlaySize(0, 1)) {
    for (const char* fault : {"swallow", "close"})
      for (Who who : {Master, Actor, Watcher})
        for (int status = 3; status <= 8; ++status) cuts.push_back({who, Status(status), fault});
  }
  for (const char* delay : {"delay:50", "", "delay:400"}) {
    SCOPED_TRACE(delay);
    TestServer server;
    Party party(server, {.players = 3, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, static_cast<int>(cuts.size()) + 1, 21);
      KeyObj secondShot;
      battle.eachTurn = [&, weakens = battle.eachTurn] {
        weakens();
        // Adds to the turns that are left, or a battle of up to forty turns would be lost before
        // the last cut.
        Battle().timeHandler->AddTime(2);
        Move().numShoot->Add(2, &secondShot);
        if (battle.turn > std::ssize(cuts)) {  // he misses the victory too
          if (me.seat == 2) battle.SuffersAfter(Status::WaitEndTurn, "swallow", 10);
          return;
        }
        // Turns count from 1 and the list from 0. The check above has already returned when the
        // list is used up.
        const Cut& cut = cuts[battle.turn - 1];
        // Turns the role into a seat. The watcher is neither master nor acting: if 0 or 2 acts it
        // is seat 1, if 1 acts it is seat 2. When seat 0 acts, master and actor are the same
        // guest.
        const int acting = battle.ActingSeat(), seats[] = {0, acting, acting == 1 ? 2 : 1};
        if (me.seat != seats[cut.who]) return;
        cut.after == Status::StartTurn ? battle.Suffers(cut.fault, 10)
                                       : battle.SuffersAfter(cut.after, cut.fault, 10);
      };
      battle.MeetsInRoom(DailyFloor);
      battle.Suffers(delay);
      // Has to be set before Starts(), as it is the record sent at the start that he is to miss.
      if (me.seat == 1) battle.Suffers("swallow", 10);  // he misses the battle's record
      battle.Starts();
      if (me.seat == 2) battle.SuffersAfter(Status::WaitStartWave, "swallow", 10);
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me));
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1, 2}));
    if (!PlaySize(0, 1)) break;
  }
}

TEST(SharedBattle, TwoWhoAreAwayTogetherDontGiveEachOtherUp) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 4);
    battle.MeetsInRoom(DailyFloor);
    me.Meets();
    // Both are away for less than the forty seconds after which a player loses his room, so
    // neither may be given up.
    if (me.seat > 0) battle.Suffers("swallow", me.seat == 1 ? 8 : 14);  // both miss the start
    battle.Starts();
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));

    // The third sees the second leave, and is away himself when that one returns and his time would end.
    me.Meets();
    if (me.seat == 1) battle.Suffers("swallow", 14);
    // Counted from Meets, seat 1 is away until 14 s and seat 2 from 12 s to 27 s, so for a while
    // both are. The watch below lasts from 12 s to 32 s and covers both returns.
    me.Waits(12);
    if (me.seat == 2) battle.Suffers("swallow", 15);
    EXPECT_FALSE(me.GetDrive().WaitFor(&HasDialog, 20)) << TopDialog::Text();
    ASSERT_TRUE(battle.Plays());
  });
  EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1, 2}));
}

// The server grants the battle, but its answer is lost, so the master stays on the room's screen
// with the offer to try again. His friend dies just then, and the news has to reach him in the
// battle.
TEST(SharedBattle, WhoLeavesAfterTheStartOnTheRoomsScreenIsGivenUpInTheBattle) {
  TestServer server;
  server.Set("fault", "drop pvp/multiplay_enter 1");  // it is granted, but the screen stays
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    auto lobby = MPGame::MPLobbyLogic::GetInstance();
    SharedBattle battle(me);
    StartsFromRoomScreen(me);
    if (me.seat == 1) {
      // He waits until the master has seen the offer; by then the battle has been granted with two
      // players.
      me.Hears("asked");
      me.Dies();
    }
    ASSERT_TRUE(me.Sees("もう一度"));
    me.Tells("asked");
    // The second try is made only when the relay has taken the dead player out of the room.
    ASSERT_TRUE(me.GetDrive().WaitFor([&] { return lobby->currentRoom()->playerCount() == 1; }));
    me.Taps("もう一度");
    battle.Confirms(HasGone);
    EXPECT_TRUE(me.GetDrive().WaitFor(&BattlePlayer::MayMove, 30));
  });
}

TEST(SharedBattle, WhoLeavesInTheMomentOfTheStartStopsNobody) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.MeetsInRoom(DailyFloor);
    me.Meets();
    if (me.seat == 2) {
      // He dies on the note that the others send just before Starts(), so his end falls into the
      // start itself.
      me.Hears("start");
      me.Dies();
    }
    me.Tells("start");
    battle.Starts();
    EXPECT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));
  });
}

TEST(SharedBattle, WhoIsGivenUpWhileTheBattleLoadsIsAnnouncedInIt) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.MeetsInRoom(DailyFloor);
    me.Meets();
    // Keeps the battle from being ready too soon: the killed player has to be given up while it
    // still loads.
    if (me.seat == 0) me.GetDrive().SlowServer(25, "multiplay_enter");
    if (me.seat == 2) {
      me.Hears("start");
      me.Dies();
    }
    battle.Departs();
    me.Tells("start");
    battle.Confirms(std::string(Party::Names[2]) + HasGone);
    // One message for one who has gone; a second dialog after it would be a repetition.
    EXPECT_FALSE(HasDialog()) << TopDialog::Text();
    EXPECT_TRUE(battle.PlaysUntil([&] { return battle.turn > 1; }));
  });
}

// With the master among the gone, the battle ends at once; with anybody else gone, it goes on
// after one message for each.
TEST(SharedBattleLongPlay, AllWhoAreGivenUpWhileTheBattleLoadsAreAnnouncedAndWithoutTheMasterItEnds) {
  const struct {
    int players;
    std::vector<int> gone;
  } cases[] = {{3, {1, 2}}, {3, {0, 2}}, {4, {2, 3}}};
  for (const auto& [players, gone] : std::span(cases).first(static_cast<size_t>(PlaySize(2, 3)))) {
    SCOPED_TRACE(testing::PrintToString(gone));
    TestServer server;
    Party party(server, {.players = players, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      battle.MeetsInRoom(DailyFloor);
      me.Meets();
      LoadsWithout(me, battle, gone);
      // Looks at the first seat alone, so a case with the master must name him first.
      if (gone[0] == 0) {
        battle.Confirms(std::string(Party::Names[0]) + HasGone);
        EXPECT_TRUE(LeavesEmptyHanded(me));
        return;
      }
      std::string read;
      for (size_t notice = 0; notice < gone.size(); ++notice) {
        ASSERT_TRUE(me.GetDrive().WaitFor([] { return Shows(GoesOn); }));
        // The text is gathered before Confirms closes the dialog. The order of the messages isn't
        // fixed, so the names are looked for when all have been read.
        read += TopDialog::Text();
        battle.Confirms(HasGone);
      }
      for (int seat : gone) EXPECT_NE(read.find(Party::Names[seat]), std::string::npos) << read;
      EXPECT_TRUE(battle.PlaysUntil([&] { return battle.turn > 1; }));
    });
  }
}

TEST(SharedBattle, WhoHasReadThatOneIsGoneReadsThatHeAwaitsTheOthers) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.MeetsInRoom(DailyFloor);
    me.Meets();
    LoadsWithout(me, battle, {2});
    ASSERT_TRUE(me.GetDrive().WaitFor(&SharedBattle::Get));
    if (me.seat == 1) {
      // He stays in the room but is never ready, which keeps the other waiting. He may not end
      // before the other has read that, or a new message would come instead.
      GP::GPEnterLogic::GetInstance()->AbortGame();  // he is there, but doesn't get any further
      me.Hears("read");
      return;
    }
    me.Waits(5);  // the entry is over by then
    battle.Confirms(std::string(Party::Names[2]) + HasGone);
    // When the notice is closed, the words about waiting have to be there again, as seat 1 still
    // isn't ready.
    EXPECT_TRUE(Shows("みんなの準備")) << TopDialog::Text();
    me.Tells("read");
  });
}

TEST(SharedBattle, AMasterWhoRetreatsWhileAnothersBattleLoadsIsNamed) {
  TestServer server;
  Party party(server, {.players = 2});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.MeetsInRoom(DailyFloor);
    me.Meets();
    battle.Departs();
    if (me.seat == 0) {
      ASSERT_TRUE(me.GetDrive().WaitFor(&SharedBattle::Get));
      Battle().QuitGame();
    } else {
      ASSERT_TRUE(me.GetDrive().WaitFor([] { return !MPGame::MPLobbyLogic::GetInstance()->currentRoom(); }));
      // The master has left before this guest's battle exists, so the message has to reach him
      // without one.
      ASSERT_FALSE(SharedBattle::Get());
      battle.Confirms(std::string(Party::Names[0]) + HasGone);
    }
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, WhoIsThereButNeverGetsIntoTheBattleIsGivenUp) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.Enters(DailyFloor);
    if (me.seat == 1) {
      GP::GPEnterLogic::GetInstance()->AbortGame();  // as an error does, whose dialog he doesn't press
      // He goes at 190 s and is back a second later, shortly before the 200 s at which one who
      // never gets ready is given up. Having just come back mustn't save him.
      LosesHisLink(me, 190);
      me.Hears("started");
      return;
    }
    // Until then the battle stands still for the others: nobody may move as long as somebody is
    // awaited.
    EXPECT_FALSE(me.GetDrive().WaitFor(&BattlePlayer::MayMove, 190));
    battle.Confirms(std::string(Party::Names[1]) + HasGone);
    EXPECT_TRUE(me.GetDrive().WaitFor([&] { return battle.turn > 0; }, 30));
    me.Tells("started");
  });
}

TEST(SharedBattle, WhoClosesHisGameWhileHeIsAwaitedIsGivenUpOnce) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.Enters(DailyFloor);
    if (me.seat == 1) {
      GP::GPEnterLogic::GetInstance()->AbortGame();  // an error, after which he would be given up at 200 s
      // He closes his game at 190 s, ten seconds before he would be given up anyway. The others
      // must read nothing for 185 s, then one message. The 30 s after that cover the mark of 200
      // s, where a second one could come.
      me.Waits(190);
      me.ClosesGame();
    }
    EXPECT_FALSE(me.GetDrive().WaitFor([] { return Shows(HasGone); }, 185));
    battle.Confirms(std::string(Party::Names[1]) + HasGone);
    EXPECT_FALSE(me.GetDrive().WaitFor([] { return Shows(HasGone); }, 30)) << TopDialog::Text();
  });
}

TEST(SharedBattle, TheMasterFinishesTheMoveOfAKilledPlayerAndTheOthersWin) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 1 && Move().IsAiming(); }));
    if (me.seat == 1) {
      // He dies in the middle of an aim that the others can see, so the open move has to be taken
      // over.
      battle.fighter.Aims({1, 1});
      me.Waits(1.2);
      me.Dies();
    }
    const double begin = me.Now();
    const int turn = battle.turn;
    // For 20 s the move stays his: the turn doesn't pass on, and nobody else may shoot.
    EXPECT_FALSE(
        me.GetDrive().WaitFor([&] { return BattlePlayer::MayMove() || battle.ActingSeat() != 1; }, 20));
    battle.Confirms(std::string(Party::Names[1]) + HasGone);
    EXPECT_NEAR(me.Now() - begin, 22.4, 1);
    // After the message the same move belongs to the master, and to him alone.
    EXPECT_EQ(BattlePlayer::MayMove(), me.seat == 0);
    // Brings the victory forward from turn 99 to the turn after this one.
    WinsInTurn(battle, turn + 1);
    ASSERT_TRUE(battle.Plays());
    EXPECT_TRUE(Celebrates(me));
  });
  EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 2}));
}

TEST(SharedBattle, WhoClosesHisGameIsAwaitedByNobody) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    // The order matters: without seat 1 the two others play on, but when the master closes, the
    // battle is over for seat 2 as well.
    for (const int closing : {1, 0}) {
      ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == closing && Move().IsAiming(); }));
      me.Meets();
      if (me.seat == closing) me.ClosesGame();
      const double begin = me.Now();
      battle.Confirms(std::string(Party::Names[closing]) + HasGone);
      // A killed player is awaited for more than 20 s; one who closes his game says so, and the
      // others know within 4 s.
      EXPECT_LT(me.Now() - begin, 4);
    }
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattleLongPlay, WhoClosesHisGameAtAnyMomentStopsNobody) {
  for (int moment = 0; moment < PlaySize(2, 40); ++moment) {
    SCOPED_TRACE(moment);
    TestServer server;
    const int players = 2 + moment % 2;
    Party party(server, {.players = players, .seed = static_cast<uint32_t>(moment), .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 12);
      battle.Enters(DailyFloor);
      if (me.seat == 1) {
        // Each round lets him go 0.9 s later than the one before: moment 0 at once, moment 39
        // after 35.1 s.
        const double end = me.Now() + 0.9 * moment;
        ASSERT_TRUE(battle.PlaysUntil([&] { return me.Now() >= end; }));
        me.ClosesGame();
      }
      ASSERT_TRUE(battle.PlaysUntil([] { return Shows(HasGone); }));
      battle.Confirms(std::string(Party::Names[1]) + HasGone);
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me));
    });
    // With two players a single one is left, and there is nothing to compare him with.
    if (players == 3) EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 2}));
  }
}

TEST(SharedBattle, WhoseMachineHasSleptReadsOfTheMasterOnlyIfHeHasLeft) {
  for (const bool masterLeaves : {false, true}) {
    SCOPED_TRACE(masterLeaves);
    TestServer server;
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 99);
      battle.Enters(DailyFloor);
      ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));
      me.Meets();
      if (me.seat == 1) {
        // The clock jumps and no frame is run between. After 40 s he has lost the room himself.
        // After 12 s he is still in it, and the master, who quits at 8 s, has really left.
        me.GetDrive().clock.seconds += masterLeaves ? 12 : 40;  // without a frame
        battle.Confirms(masterLeaves ? HasGone : RoomIsLost);
      } else if (masterLeaves) {
        me.Waits(8);
        Battle().QuitGame();
      } else {
        battle.Confirms(HasGone);
        // The master who stayed reads that his friend has gone and has to be able to play on, so
        // he doesn't come back here.
        EXPECT_TRUE(battle.PlaysUntil([&, turn = battle.turn] { return battle.turn > turn; }));
        return;
      }
      EXPECT_TRUE(LeavesEmptyHanded(me));
    });
  }
}

TEST(SharedBattle, TheClockOfAMoveGoesWithTheLastFriend) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 0 && Move().IsAiming(); }));
    // By now the countdown of the move is visible, as long as a friend waits for it.
    me.Waits(11);
    const auto clock = GPObjs::myT()->Find("CountDown");
    EXPECT_TRUE(clock->ActiveInScene());
    me.Meets();
    if (me.seat == 1) me.ClosesGame();
    battle.Confirms(HasGone);
    EXPECT_FALSE(clock->ActiveInScene());
    // With the 11 s before, the move has been open for 26 s. With a friend it would have run out,
    // but nobody is left to wait.
    me.Waits(15);
    EXPECT_TRUE(BattlePlayer::MayMove());
  });
}

TEST(SharedBattleLongPlay, AfterFortySecondsTheMasterGoesOnAloneAndTheOtherLeaves) {
  for (int cutSeat = 0; cutSeat < PlaySize(1, 2); ++cutSeat) {
    SCOPED_TRACE(cutSeat);
    TestServer server;
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 2);
      battle.Enters(DailyFloor);
      ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));
      me.Meets();
      // Forty seconds are enough to lose the room, whichever of the two is cut.
      if (me.seat == cutSeat) battle.Suffers("swallow", 40);
      ASSERT_TRUE(battle.PlaysUntil(&HasDialog));
      me.Waits(1);
      // The message goes by whose link was cut, but the outcome by the seat: the master plays on
      // alone even if it was his own, and the other has to leave.
      battle.Confirms(me.seat == cutSeat ? RoomIsLost : HasGone);
      EXPECT_FALSE(HasDialog()) << TopDialog::Text();
      if (me.seat == 0) {
        ASSERT_TRUE(battle.Plays());
        EXPECT_TRUE(Celebrates(me));
      } else {
        EXPECT_TRUE(LeavesEmptyHanded(me));
      }
      me.Meets();
      // Asked again after the master has won and reported, as a share would reach the server only
      // then.
      EXPECT_TRUE(me.AgreesWithServer()) << "who was given up has no share";
    });
  }
}

// ---- Ends

TEST(SharedBattle, OnlyTheMasterPaysRetriesAndGivesUp) {
  TestServer server;
  Party party(server,
              {.players = 2, .who = {.gets = "2,50,", .phone = {.draws = false}}, .frameRate = Frugal});
  party.Plays([&](Guest& me) {
    SharedBattle battle(me);
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp, 2); };
    // The turns are a script: a defeat in turn 1, turns running out in 2 and 3, and in turn 4 the
    // defeat after which the master gives up.
    battle.eachTurn = [&] {
      if (battle.turn == 1 || battle.turn == 4) SharedBattle::Fells();
      if (battle.turn == 2 || battle.turn == 3) Battle().timeHandler->RestoreTurnsLeft(1);
      if (battle.turn == 3) SharedBattle::Weakens();  // the next wave is due while the retry is asked
    };
    // The master needs one try for the unanswered request and one each for the three retries, 4 in
    // all. None is left for turn 4, so he declines there.
    battle.fighter.habits.revives = me.seat == 0 ? 4 : 3;  // the first isn't answered
    // One guest is enough to set the fault, as both have the same server.
    if (me.seat == 0) server.Set("fault", "respond:8 pvp/multiplay_retry 1");
    battle.Enters(NormalFloor);
    const int32_t diamonds = LocalPlayer::Profile().diamonds();
    // He misses the step of the second retry, and its outcome.
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn == 2; }));
    if (me.seat == 1) battle.SuffersAfter(Status::WaitRetry, "swallow", 10);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn == 4; }));
    EXPECT_EQ(Battle().enemyTeam->Item(0)->wave(), 1);
    // Only the master may have fewer diamonds; his friend was revived without paying.
    EXPECT_EQ(LocalPlayer::Profile().diamonds() < diamonds, me.seat == 0);
    if (me.seat == 0) server.Set("fault", "respond:8 pvp/multiplay_fail 1");
    ASSERT_TRUE(battle.Plays());
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
  EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1}));
}

TEST(SharedBattle, AMasterReadsWhoHasGoneBeforeHeIsAskedToPay) {
  const std::pair<int32_t, const char*> cases[] = {{NormalFloor, RetryQuestion},
                                                   {DailyFloor, "コンティニュー"}};
  for (const auto& [floor, question] : cases) {
    SCOPED_TRACE(question);
    TestServer server;
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 99);
      battle.Enters(floor);
      ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 0 && Move().IsAiming(); }));
      if (me.seat == 1) me.Dies();
      // Runs on the master's device alone, as seat 1 has just died, so the question of paying
      // comes up while the loss of the friend isn't known yet.
      SharedBattle::Fells();
      ASSERT_TRUE(battle.PlaysUntil(&HasDialog));
      me.Waits(5);
      // The message has to be read first; only when it is closed may the question appear.
      battle.Confirms(HasGone);
      EXPECT_TRUE(me.GetDrive().WaitFor([&] { return Shows(question); })) << TopDialog::Text();
    });
  }
}

TEST(SharedBattle, AMasterWhoDeclinesARetryReadsThatHisFriendsBattleEnds) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp); };
    battle.eachTurn = &SharedBattle::Fells;
    battle.Enters(NormalFloor);
    if (me.seat == 0) {
      ASSERT_TRUE(battle.PlaysUntil([] { return Shows(RetryQuestion); }));
      me.Waits(0.5);
      me.Taps("キャンセル");
      // Declining leads to a second question, which warns him that he decides for his friend too.
      EXPECT_TRUE(me.Sees("友だちのバトルも、終わります"));
      me.Waits(0.5);
    }
    ASSERT_TRUE(battle.Plays());
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, AMasterWhoNeverDecidesOnARetryHoldsUpNobodyAndIsntSaidToHaveLeft) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp); };
    battle.eachTurn = &SharedBattle::Fells;
    battle.Enters(NormalFloor);
    if (me.seat == 0) {
      ASSERT_TRUE(battle.PlaysUntil([] { return Shows(RetryQuestion); }));
      EXPECT_TRUE(Shows(FriendsWait));
      // His link is gone for a second at about 125 s and returns. The friend, who has watched for
      // 120 s, must still read that no answer came, not that the master has left.
      LosesHisLink(me, 125);
      battle.Confirms(std::string(Party::Names[1]) + HasGone);
      // The question outlives the friend, but its line about friends who wait must go with him.
      EXPECT_TRUE(Shows(RetryQuestion));
      EXPECT_FALSE(Shows(FriendsWait)) << "nobody waits any more";
      return;
    }
    ASSERT_TRUE(battle.PlaysUntil([] { return Battle().isEndingGameOrRetry; }));
    EXPECT_FALSE(me.GetDrive().WaitFor([] { return Shows(NoAnswer); }, 120));
    battle.Confirms(std::string(Party::Names[0]) + NoAnswer);
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, AMasterWhoIsGoneWhenHeShouldDecideIsSaidToHaveLeft) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp); };
    battle.eachTurn = &SharedBattle::Fells;
    battle.Enters(NormalFloor);
    if (me.seat == 0) {
      ASSERT_TRUE(battle.PlaysUntil([] { return Shows(RetryQuestion); }));
      me.Waits(130);  // the last half minute has begun
      me.Dies();
    }
    ASSERT_TRUE(battle.PlaysUntil([] { return Battle().isEndingGameOrRetry; }));
    // The friend is still waiting at this time, and the master dies only at 130 s, so he must be
    // told of the leaving and not of a missing answer.
    me.Waits(100);
    battle.Confirms(std::string(Party::Names[0]) + HasGone);
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, WhoGoesOnAloneIsOfferedAnUnansweredContinueAgain) {
  TestServer server;
  Party party(server,
              {.players = 2, .who = {.gets = "2,50,", .phone = {.draws = false}}, .frameRate = Frugal});
  party.Plays([&](Guest& me) {
    SharedBattle battle(me);
    battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp); };
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));
    // Both are in the same turn when seat 1 dies, and from here on the other plays alone.
    me.Meets();
    if (me.seat == 1) me.Dies();
    ASSERT_TRUE(battle.PlaysUntil(&HasDialog));
    battle.Confirms(HasGone);
    // Fells the team in the next turn that begins, whether that is still this one or the one
    // after, and leaves later turns in peace.
    battle.eachTurn = [&, turn = battle.turn] {
      if (battle.turn <= turn + 1) SharedBattle::Fells();
    };
    server.Set("fault", "respond:8 pvp/revival 1");
    // One try for the request that isn't answered and one for the second offer. When both are
    // used, he must be able to move again.
    battle.fighter.habits.revives = 2;
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.fighter.habits.revives == 0; }));
    EXPECT_TRUE(me.GetDrive().WaitFor(&BattlePlayer::MayMove, 30)) << TopDialog::Text();
  });
}

TEST(SharedBattleLongPlay, WhereAContinueWouldBeOfferedTheGameIsOver) {
  for (int play = 0; play < PlaySize(1, 2); ++play) {
    const int32_t floor = play == 0 ? NormalFloor : DailyFloor;
    SCOPED_TRACE(floor);
    TestServer server;
    // Without any diamonds nobody can pay, so the way to a retry has to end in a refusal.
    Party party(server, {.players = 2,
                         .who = {.user = {{"diamond", "0"}, {"freeDiamond", "0"}}, .phone = {.draws = false}},
                         .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      battle.rig = [](GPMainLogic& gp) { SharedBattle::Tames(gp); };
      battle.eachTurn = &SharedBattle::Fells;
      battle.Enters(floor);
      ASSERT_TRUE(battle.PlaysUntil([] { return Battle().IsEnding(); }));
      // On NormalFloor the master is still asked and then told that it can't be done. On
      // DailyFloor neither is asked anything.
      if (floor == NormalFloor && me.seat == 0) {
        battle.Confirms(RetryQuestion);
        battle.Confirms("復活できません");
      }
      EXPECT_TRUE(LeavesEmptyHanded(me));
    });
  }
}

TEST(SharedBattleLongPlay, WhenTheMasterRetreatsAllLoseAndWhenAnotherDoesHeGoesOn) {
  for (int quitter = 0; quitter < PlaySize(1, 2); ++quitter) {
    SCOPED_TRACE(quitter);
    TestServer server;
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      // Reads from the question about a retreat whether it would end the friends' battle too. That
      // holds for the master as long as he has a friend in the battle.
      const auto endsForAll = [] {
        return GameBattleLogic::GetInstance()->RetreatQuestion().find("友だちのバトルも") !=
               std::string::npos;
      };
      WinsInTurn(battle, 2);
      battle.Enters(DailyFloor);
      EXPECT_EQ(endsForAll(), me.seat == 0);
      if (me.seat == quitter) {
        me.Retreats();
      } else if (quitter == 0) {
        ASSERT_TRUE(battle.PlaysUntil([] { return Battle().IsEnding(); }));
        EXPECT_FALSE(Shows(GoesOn));
        battle.Confirms(std::string(Party::Names[0]) + HasGone);
        EXPECT_TRUE(SharedBattle::Get()) << "the game over is shown";
      } else {
        ASSERT_TRUE(battle.PlaysUntil([] { return Shows(HasGone); }));
        // A text about the connection belongs to a lost link. One who retreats leaves on purpose,
        // and the message has to tell the two apart.
        EXPECT_FALSE(Shows("接続")) << "his friend has left on purpose";
        EXPECT_TRUE(Shows(GoesOn));
        battle.Confirms(std::string(Party::Names[1]) + HasGone);
        EXPECT_FALSE(HasDialog()) << TopDialog::Text();
        EXPECT_FALSE(endsForAll());
        ASSERT_TRUE(battle.Plays());
        EXPECT_TRUE(Celebrates(me));
        // He has won and is back already, so the check for the losers below isn't for him.
        return;
      }
      EXPECT_TRUE(LeavesEmptyHanded(me));
    });
  }
}

TEST(SharedBattleLongPlay, ARetreatOfThreeIsToldAsItIsForEachOfTheOthers) {
  // Counts downwards: a size of 1 gives quitter 1 alone, a size of 2 gives 1 and then 0, the
  // master.
  for (int quitter = 1; quitter > 1 - PlaySize(1, 2); --quitter) {
    SCOPED_TRACE(quitter);
    TestServer server;
    Party party(server, {.players = 3, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 6);
      battle.Enters(DailyFloor);
      if (me.seat == quitter) {
        me.Retreats();
        EXPECT_TRUE(LeavesEmptyHanded(me));
        return;
      }
      ASSERT_TRUE(battle.PlaysUntil([] { return Shows(HasGone); }));
      // Who remains is told that the battle goes on, unless it was the master who left.
      EXPECT_EQ(Shows(GoesOn), quitter != 0);
      battle.Confirms(std::string(Party::Names[quitter]) + HasGone);
      EXPECT_FALSE(HasDialog()) << TopDialog::Text();
      if (quitter == 0) {
        EXPECT_TRUE(LeavesEmptyHanded(me));
        return;
      }
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me));
    });
    if (quitter != 0) EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 2}));
  }
}

TEST(SharedBattle, TheMastersRetreatEndsAnotherPlayersFever) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    // Replaces the weakening of WinsInTurn, so the enemy doesn't fall. The gauge is filled on both
    // devices, but seat 1 alone has the habit of using it.
    battle.eachTurn = [&] {
      if (battle.ActingSeat() == 1) Move().SetFeverGage(Move().feverNeed);
    };
    battle.fighter.habits.usesFever = me.seat == 1;
    battle.Enters(DailyFloor);
    // Each waits until his own device shows the fever, so the master quits in the middle of it.
    ASSERT_TRUE(battle.PlaysUntil([] { return Move().isInFever; }));
    if (me.seat == 0) Battle().QuitGame();
    if (me.seat == 1) battle.Confirms(HasGone);
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, ARefusedReportLeadsAllBack) {
  TestServer server;
  server.Set("fault", "respond:0,805 pvp/multiplay_complete 1");
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 1);
    battle.Enters(DailyFloor);
    // The guest has looked at a boss's card before he came.
    if (me.seat == 1) *AdventureState::save_option = CV::ViewOptions{{StateOptions::TARGET_VIEW, "hell"}};
    ASSERT_TRUE(battle.Plays());
    // The piece is cut by bytes: 12 bytes are four characters of kana or kanji in UTF-8. A number
    // that isn't a multiple of 3 could cut one in half.
    if (me.seat == 0) battle.Confirms(Common::Locale::Get("SUB_ERR_MSG_805").substr(0, 12));
    EXPECT_TRUE(me.ComesBack());
    EXPECT_FALSE(CV::ViewController::GetInstance()->GetView("AdventureTeamView"));
  });
}

TEST(SharedBattle, WhoClosesHisGameAfterTheLastBlowHasHisShareAsIfItWereKilled) {
  // Roles by seat number, so the size of the party chooses them: two players have Master and
  // Closes, four have all of them.
  enum Seat { Master, Closes, IsKilled, HasLeftBefore };
  for (const auto& [players, hasFallen] : {std::pair{2, false}, {2, true}, {4, false}, {4, true}}) {
    SCOPED_TRACE(std::to_string(players) + (hasFallen ? ", as the enemy has fallen" : ", as it falls"));
    TestServer server;
    Party party(server, {.players = players, .frameRate = Frugal});
    party.Plays([hasFallen](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 2);
      battle.Enters(DailyFloor);
      // Told before anybody leaves, since the test later asks the server about players who can't
      // answer any more. All start with the same coins, so one note does for all.
      me.Tells("uid " + std::to_string(me.seat), LocalPlayer::Profile().uid);
      me.Tells("coins", std::to_string(LocalPlayer::Profile().coins()));
      if (me.seat == HasLeftBefore) me.ClosesGame();
      // True for four players, as 4 > 3; with two there is nobody who has left before.
      if (me.players > HasLeftBefore) battle.Confirms(HasGone);
      // Two moments are tried: the enemy is beaten but its wave still runs, or the battle is
      // already ending.
      ASSERT_TRUE(battle.PlaysUntil([hasFallen] {
        return hasFallen ? Battle().IsEnding()
                         : Battle().waveLogic->isDuringWave && Battle().enemyTeam->IsBeaten();
      }));
      me.Waits(0.2);  // nobody is quicker
      if (me.seat == Closes) me.ClosesGame();
      if (me.seat == IsKilled) me.Dies();
      EXPECT_TRUE(Celebrates(me));
    });
    for (int seat = 0; seat < players; ++seat) {
      // The server's journal is asked and not the guests, because some of them are dead or closed.
      // The last entry is the newest state.
      const auto standing =
          nlohmann::json::parse(server.Ask("journal " + party.Note("uid " + std::to_string(seat)), "now"));
      const std::string coins = standing.at("journal").back().at("player").at("user").at("coin");
      // All who were there at the last blow have more coins than before, whether they closed, were
      // killed or stayed. Who left earlier has not.
      EXPECT_EQ(std::stoi(coins) > std::stoi(party.Note("coins")), seat != HasLeftBefore) << seat;
    }
  }
}

TEST(SharedBattle, AVictoryClosesTheMessagesOfWhoHasGone) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 0 && Move().IsAiming(); }));
    if (me.seat == 1) me.Dies();
    ASSERT_TRUE(me.GetDrive().WaitFor([] { return Shows(HasGone); }, 60));
    // Called directly while the message is open, so the victory has to close a dialog that nobody
    // has pressed.
    Battle().Victory();  // by what was still under way
    ASSERT_TRUE(me.GetDrive().WaitFor(
        [] { return CV::ViewController::GetInstance()->GetView("BattleVictoryView") != nullptr; }, 60));
    me.Waits(1);
    EXPECT_FALSE(HasDialog()) << TopDialog::Text();
    EXPECT_TRUE(me.ComesBack());
  });
}

TEST(SharedBattle, ADefeatIsSeenAlthoughTheMessageOfWhoHasGoneWasOpen) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(DailyFloor);
    if (me.seat == 2) me.Dies();
    ASSERT_TRUE(battle.PlaysUntil([] { return Shows(HasGone); }));
    me.Meets();
    // Only the master declares the defeat. The other device has to learn of it from him and close
    // the open message by itself.
    if (me.seat == 0) Battle().GameOver();
    EXPECT_TRUE(me.GetDrive().WaitFor([] { return !HasDialog(); }));
    // A finger is put down and must not reach the battle, although the dialog that covered it has
    // gone. It is lifted afterwards, so that it doesn't count as held on the way back.
    me.GetDrive().Press({320, 500});
    me.Waits(0.2);
    EXPECT_FALSE(InputHandler::GetMouseButton()) << "he may still shoot";
    me.GetDrive().Release({320, 500});
    EXPECT_TRUE(SharedBattle::Get()) << "the game over is shown";
    EXPECT_TRUE(me.ComesBack());
  });
}

TEST(SharedBattle, WhoseTeamFallsAsHeLosesTheRoomAwaitsNoRetry) {
  TestServer server;
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 99);
    battle.Enters(NormalFloor);
    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.turn > 0; }));
    // The master has no part in what follows and may stop here.
    if (me.seat == 0) return;
    // He leaves the room and his team falls with no frame between the two, so the battle hasn't
    // noticed the loss yet when the retry begins. It must not wait for a master whom it can't
    // hear.
    MPGame::MPLobbyLogic::GetInstance()->QuitRoom(true);
    Battle().Retry();  // by what was still under way
    battle.Confirms(RoomIsLost);
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}

TEST(SharedBattle, AMasterWhoNeverReportsTheVictoryAgainHoldsUpNobody) {
  TestServer server;
  server.Set("fault", "respond:8 pvp/multiplay_complete 1");
  Party party(server, {.players = 2, .frameRate = Frugal});
  party.Plays([](Guest& me) {
    SharedBattle battle(me);
    WinsInTurn(battle, 1);
    battle.Enters(DailyFloor);
    ASSERT_TRUE(battle.Plays());
    if (me.seat == 0) {
      // The master leaves the dialog alone until his friend has gone home, which proves that the
      // friend didn't depend on him. Only then does he report again, and he still gets his
      // victory.
      me.Hears("left");
      for (const char* button : {"OK", "もう一度"}) me.Taps(button);
      EXPECT_TRUE(Celebrates(me));
      return;
    }
    // The friend waits for the master's answer for minutes before he gives up, hence the long
    // limit.
    EXPECT_TRUE(me.GetDrive().WaitFor(&Adventurer::IsBack, 400)) << TopDialog::Text();
    EXPECT_TRUE(Shows(NoAnswer)) << "he doesn't learn why he gets nothing";
    me.Tells("left");
  });
}

TEST(SharedBattle, TheOfferToReportAVictoryAgainLeavesNoThirdWayAndSpeaksOfFriendsOnlyWhereThereAreAny) {
  for (const bool isAlone : {false, true}) {
    SCOPED_TRACE(isAlone);
    TestServer server;
    server.Set("fault", "respond:-1 pvp/multiplay_complete 1");
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([isAlone](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 2);
      battle.Enters(DailyFloor);
      if (isAlone && me.seat == 1) me.ClosesGame();
      if (isAlone) battle.Confirms(HasGone);
      ASSERT_TRUE(battle.Plays());
      if (me.seat == 0) {
        ASSERT_TRUE(me.Sees("もう一度"));
        me.Waits(1);
        // The offer has to be answered by one of its two buttons: no cross is shown, and the Back
        // key below must leave it open, or the next tap would find nothing.
        EXPECT_FALSE(DialogOrder::Top()->Find("BTN_Close")->ActiveInScene());
        // The warning speaks of everybody's spoils with a friend in the battle, and of his own
        // when he is alone.
        EXPECT_TRUE(me.Sees(isAlone ? "ごほうびが\nなくなる" : "みんなの\nごほうびがなくなる", 0));
        me.GetDrive().PressKey(engine::Key::Back);
        me.Waits(1);
        me.Taps("もう一度");
      }
      EXPECT_TRUE(Celebrates(me));
    });
  }
}

TEST(SharedBattleLongPlay, AnUnansweredReportHoldsUpNobody) {
  enum End { Celebrating, EmptyHanded, AtTitle };
  // Each case names the seat whose request fails, the buttons he presses in order, and how it ends
  // for either. If the master goes to the title without reporting, his friend gets nothing. If the
  // friend does so, the master keeps his victory. The short form takes the cases from the front.
  const struct {
    int seat;  // who isn't answered
    std::string fault;
    std::vector<const char*> presses;
    End ofMaster, ofOther;
  } cases[] = {{0, "respond:8 pvp/multiplay_complete 1", {"OK", "もう一度"}, Celebrating, Celebrating},
               {1, "respond:-1 pvp/multiplay_update 1", {"もう一度"}, Celebrating, Celebrating},
               {0, "respond:-1 pvp/multiplay_complete 1", {"タイトルへ"}, AtTitle, EmptyHanded},
               {1, "respond:0,170 pvp/multiplay_update 2", {"もう一度", "タイトルへ"}, Celebrating, AtTitle}};
  for (const auto& test : std::span(cases).first(size_t(PlaySize(3, 4)))) {
    SCOPED_TRACE(test.fault);
    TestServer server;
    server.Set("fault", test.fault);
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 1);
      battle.Enters(DailyFloor);
      ASSERT_TRUE(battle.Plays());
      if (me.seat == test.seat)
        for (const char* button : test.presses) me.Taps(button);
      const End end = me.seat == 0 ? test.ofMaster : test.ofOther;
      if (end == AtTitle) EXPECT_TRUE(me.Sees(Player::Notice));
      if (end == EmptyHanded) EXPECT_TRUE(me.GetDrive().WaitFor(&Adventurer::IsBack, 60));
      if (end == Celebrating) EXPECT_TRUE(Celebrates(me));
    });
  }
}

TEST(SharedBattleLongPlay, InHellAndInADungeonTheOthersGetSpoilsAndTheMasterThePlace) {
  for (int play = 0; play < PlaySize(1, 2); ++play) {
    const bool isHell = play == 0;
    SCOPED_TRACE(isHell);
    TestServer server;
    Party party(server, {.players = 2, .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      // In hell the battle is led to its end by leaving one turn, not by felling the boss, and
      // still counts as a victory. In the dungeon the enemy is weakened as elsewhere.
      battle.eachTurn = [&] { isHell ? Battle().timeHandler->RestoreTurnsLeft(1) : SharedBattle::Weakens(); };
      // Only the master chooses the difficulty, before the room is opened. His friend comes in
      // without having done so.
      if (!isHell && me.seat == 0) {
        UserStageLogic::GetInstance()->DungeonSelectDifficulty(701, Game::Difficulty{1}, {});
        ASSERT_TRUE(me.WaitsForCalm());
      }
      battle.Enters(isHell ? HellFloor : 7011);
      ASSERT_TRUE(battle.Plays());
      EXPECT_TRUE(Celebrates(me, !isHell || me.seat == 0));  // only the master hears of the boss's HP
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1}));
  }
}

TEST(SharedBattleLongPlay, RestlessFingersStayInStepAndComeHome) {
  for (int seed = 0; seed < PlaySize(1, 20); ++seed) {
    SCOPED_TRACE(seed);
    const int players = 2 + seed % 3;
    TestServer server;
    Party party(server, {.players = players, .seed = static_cast<uint32_t>(seed), .frameRate = Frugal});
    party.Plays([&](Guest& me) {
      SharedBattle battle(me);
      WinsInTurn(battle, 7, 21);
      battle.Enters(DailyFloor);
      // Asks for the battle first, as Battle() may not be called once it has gone.
      const auto isFighting = [] { return SharedBattle::Get() && !Battle().IsEnding(); };
      // Gives each seat in each round its own row of throws, so the guests don't all touch the
      // same places.
      std::mt19937 dice(static_cast<unsigned>(seed * Party::MostPlayers + me.seat));
      for (int deed = 0; deed < 60 && isFighting(); ++deed) Fidgets(me, dice);
      // Closes the menu and any dialog with Back, one a second, so that Plays() starts from a free
      // field. If the battle ends meanwhile, the loop stops.
      for (; isFighting() && (Battle().mainUI->isMenuShowing || HasDialog()); me.Waits(1))
        me.GetDrive().PressKey(engine::Key::Back);
      if (isFighting()) ASSERT_TRUE(battle.Plays());
      auto sees = [] { return CV::ViewController::GetInstance()->GetView("BattleVictoryView") != nullptr; };
      ASSERT_TRUE(me.GetDrive().WaitFor(sees, 60)) << TopDialog::Text();
      EXPECT_TRUE(RestlessPlayer(me.GetDrive(), {.seed = seed}).Plays(60));
      // The restless fingers may also have quit the game, and then there is nothing to compare
      // with the server.
      EXPECT_TRUE(engine::Engine::Quitting() || me.AgreesWithServer());
    });
    EXPECT_TRUE(SharedBattle::WasEqual(party, AllSeats(players)));
  }
}

// ---- What is shown

TEST(SharedBattlePictures, AnotherPlayersAimAndEachDialog) {
  TestServer server;
  Party party(server, {.players = 3,
                       .differs = [](int seat, Player::LoggedIn& who) { who.phone.draws = seat == 1; },
                       .frameRate = Frugal});
  party.Plays([](Guest& me) {
    // Does nothing on the other seats, so it can stand in the common course of the battle without
    // a condition.
    auto shows = [&](const char* text, const std::string& picture) {
      if (me.seat != 1) return;
      ASSERT_TRUE(me.GetDrive().WaitFor([&] { return Shows(text); }, 30)) << text;
      me.Waits(0.6);
      EXPECT_PICTURE("shared-battle/" + picture, me.Picture());
    };
    SharedBattle battle(me);
    WinsInTurn(battle, 99, 21);
    battle.MeetsInRoom(NormalFloor);
    me.Meets();  // so all have heard that he is ready, before his link suffers
    // The slow device makes the others wait at the start, long enough for the words about waiting
    // to be pictured.
    if (me.seat == 2) {
      battle.Suffers("delay:1000");
      battle.Suffers("stall", 4);
    }
    battle.Starts();
    shows("まもなく", "waiting-for-players");

    ASSERT_TRUE(battle.PlaysUntil([&] { return battle.ActingSeat() == 0 && Move().IsAiming(); }));
    if (me.seat == 2) me.Dies();
    // The master holds an aim on his own device, and it is pictured from seat 1's, where it
    // arrives over the relay.
    if (me.seat == 0) battle.fighter.Aims({1, 2});
    me.Waits(2);
    if (me.seat == 1) EXPECT_PICTURE("shared-battle/another-aims", me.Picture());
    shows(HasGone, "another-has-gone");
    battle.Confirms(HasGone);

    battle.eachTurn = &SharedBattle::Fells;
    ASSERT_TRUE(battle.PlaysUntil([] { return Battle().IsEnding(); }));
    // They have drifted by each device's own frames.
    for (GP::Bubble* bubble : Battle().bubbleHandler->activeBubbles) bubble->SetAlpha(0);
    shows("確認中", "waiting-for-retry");
    // The master leaves the question of the retry open, so seat 1 is still waiting when his link
    // is closed and he reads that the room is lost.
    if (me.seat == 0) return;
    battle.Suffers("close");
    shows(RoomIsLost, "room-is-lost");
    battle.Confirms(RoomIsLost);
    EXPECT_TRUE(LeavesEmptyHanded(me));
  });
}
