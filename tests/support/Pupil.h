#pragma once

#include <functional>
#include <random>
#include <string>

#include "support/BattlePlayer.h"
#include "support/Player.h"

// Goes through the tutorial as a stranger would: reads each page, presses where the arrow points, answers
// dialogs, and shoots without much aim.
//
//   Pupil pupil(player);
//   ASSERT_TRUE(pupil.Follows());
class Pupil {
 public:
  struct Habits {
    std::string hero = "FIRST_HERO_MEN";  // the button that he chooses
    bool skips = false;
    unsigned seed = 1;
  };
  explicit Pupil(Player& player) : Pupil(player, Habits()) {}
  Pupil(Player& player, Habits habits) : _player(player), _habits(std::move(habits)), _dice(_habits.seed) {}

  // Until no flow runs, or until this holds. It fails when nothing is offered for a minute.
  testing::AssertionResult Follows(const std::function<bool()>& isFarEnough = {});

  // Hears of each thing before he does it: "dialog", "page", "arrow", "swipe" or "shot".
  std::function<void(const std::string& deed)> beforeDeed;

 private:
  struct Deed {
    std::string name;
    std::function<void()> perform;
  };
  Deed _Looks();
  Deed _Answers();

  Player& _player;
  Habits _habits;
  std::mt19937 _dice;
};
