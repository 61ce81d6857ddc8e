#pragma once

#include <map>
#include <string>
#include <vector>

#include "support/TestBattle.h"

// What a turn starts with, by name: characters, order, turnsLeft, gauge, cursors, bubbles, blocks. All but
// the plain numbers are hashes.
using TurnState = std::map<std::string, std::string>;
TurnState StateOfTurn();

// A battle that was played once and has to go the same way ever since. Its file has its description, as a
// `TestBattle` takes it, and behind a line "**" every touch with its frame and the state of every turn.
//
// After a change that is meant to alter battles, all of them are played anew by
//
//   ORLUNDE_RECORD_BATTLES=1 build/dev/game_tests --gtest_filter='RecordedBattle*'
class RecordedBattle {
 public:
  explicit RecordedBattle(std::string path);
  static std::vector<std::string> All();  // their paths

  const std::string& config() const { return _config; }
  // Lets the test player fight it, and writes the file.
  void Record();
  // On a battle that was just started with `config`. It names the first turn and value that differ.
  testing::AssertionResult Replay(TestBattle& battle, const std::function<void()>& afterFrame = {}) const;

 private:
  struct Touch {
    int frame;
    std::string kind;  // "down", "move", "up"
    engine::Vector2 place;
  };

  std::string _path, _config;
  std::vector<Touch> _touches;
  std::vector<TurnState> _turns;
  int _lastFrame = 0, _endState = 0;
};
