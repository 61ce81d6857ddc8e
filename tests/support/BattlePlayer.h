#pragma once

#include <random>
#include <set>
#include <string>

#include "support/Drive.h"

// Plays whatever battle is running, in any style. It looks at the battle, but acts only through touches.
//
//   BattlePlayer fighter(player.GetDrive(), {.revives = 1});
//   EXPECT_TRUE(fighter.Plays());
class BattlePlayer {
 public:
  struct Habits {
    bool usesSkills = true;  // each one that is ready, once in a turn
    bool usesFever = true;
    int revives = 0;      // so often it says yes to a retry or a continue; then it gives up
    bool aims = true;     // else it shoots anywhere
    int angles = 0;       // or, without looking, at so many angles in turn
    double aimError = 0;  // in degrees, the standard deviation of each shot; a person has about five
    double thinks = 0;    // so many seconds pass by the calendar before each shot
    unsigned seed = 1;    // of the errors
  };

  explicit BattlePlayer(Drive& drive) : BattlePlayer(drive, Habits()) {}
  BattlePlayer(Drive& drive, Habits habits_) : habits(habits_), _drive(drive), _dice(habits_.seed) {}

  // Until the battle is won or has ended; the screen of a victory is left to the caller. It fails when
  // nothing moves on for a minute.
  testing::AssertionResult Plays();
  // The same, but it stops as soon as this holds, which is asked in every frame in which it waits.
  testing::AssertionResult PlaysUntil(const std::function<bool()>& isFarEnough);

  // --- Step by step ---

  static bool MayMove();                   // the battle waits for a finger
  bool WaitsForMove(double seconds = 60);  // false if it doesn't come to that
  void Moves();                            // a skill, the fever or a shot, as its habits say

  static engine::Vector2 BestAim();                              // the direction in which most bubbles lie
  static std::set<int32_t> Foresees(engine::Vector2 direction);  // the bubbles that the longest line collects
  void Aims(engine::Vector2 direction, float pull = 1);  // the finger stays down; 1 is the longest line
  void LetsGo();
  void Shoots(engine::Vector2 direction);
  void UsesSkill(int slot);  // and confirms it, if it is asked
  void StartsFever();
  void AnswersDefeat(bool revives);  // the question that is open

  static engine::Vector2 PlaceOf(engine::Vector3 pointOfField);

  Habits habits;

 private:
  void _Catches();
  engine::Vector2 _Misses(engine::Vector2 direction);
  engine::Vector2 _Anywhere();
  void _TapsRushButton();

  Drive& _drive;
  std::mt19937 _dice;
  int _shots = 0;  // without aim
  engine::Vector2 _finger;
  std::set<int> _usedSkills;  // in this turn
  int _turnOfSkills = -1;
};
