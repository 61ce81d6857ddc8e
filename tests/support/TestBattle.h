#pragma once

#include <functional>
#include <optional>
#include <string>

#include "TemporaryFolder.h"
#include "battle/flow/GPMainLogic.h"
#include "support/Drive.h"

namespace GP {
class Enemy;
class Player;
}  // namespace GP

// A battle without a server, in the real program. Unlike the debug battle it saves its turns and can be lost.
// It is described like that one (content/plain/GPTestingResources/GPTestingData.txt); what isn't said is four
// players and three waves of one enemy, all of water, with 1000 HP, attack 100, speed 10 and no skills.
// Further keys:
//
//   seed 7             of all its chance
//   style 3            a `GameConfig::GPType`; else the game's own
//   turns 20           the limit; else 60
//   coolTime 2         of every player's skill; else they are always ready
//   enemySkillEvery 3  the enemies use their skill in every third turn; else never
//   1obstacle 5        the layout of one wave
//
//   TestBattle battle("numWave 1 \n enemyHP 300");
//   BattlePlayer(battle.drive()).Plays();
//   EXPECT_EQ(battle.endState, GP::GPEndState::Victory);
class TestBattle {
 public:
  using Change = std::function<void(GP::GPData&)>;  // of the input, before the battle loads

  // It has loaded and is about to come in. The clock stands while it loads.
  explicit TestBattle(const std::string& config = "", Drive::Options options = {.draws = false},
                      Change change = {});

  void Start(const std::string& config);  // the next one, in the same run of the program
  void Resume();                          // the program is started anew, and goes on with what was stored

  GP::GPMainLogic* gp() const;  // null once it has ended
  GP::GPMainLogic* operator->() const { return gp(); }
  GP::Player& player(int slot = 0) const;
  GP::Enemy& enemy(int position = 0) const;
  Drive& drive() { return *_drive; }
  bool WaitsForEnd(double seconds = 20);

  std::optional<GP::GPEndState> endState;

 private:
  void _StartProgram();
  void _Load(bool resumes);

  TemporaryFolder _folder;
  Drive::Options _options;
  Change _change;
  std::string _config;
  std::optional<Drive> _drive;
};
