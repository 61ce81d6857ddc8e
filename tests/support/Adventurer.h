#pragma once

#include "support/Player.h"

// A player who goes into the battles of real floors. He shoots and answers by touches, but luck is on the
// side that the test chooses, so that a battle takes few turns.
//
//   Adventurer hero(server, {});
//   hero.Enters(1011);
//   ASSERT_TRUE(hero.Wins());
//   ASSERT_TRUE(hero.ComesHome());
class Adventurer : public Player {
 public:
  using Player::Player;

  void Enters(int32_t floorId);  // as a stage screen would; a dungeon has to be started
  testing::AssertionResult WaitsForTurn();
  testing::AssertionResult Wins();   // until the victory is about to be reported
  testing::AssertionResult Falls();  // until the whole team is down
  void Retreats();                   // by the menu
  void ResumesAtTitle();

  // Through the screens of a victory, if there are any.
  testing::AssertionResult ComesBack();  // to whichever menu the battle leads
  testing::AssertionResult ComesHome();  // and on from there
  static bool IsBack();
  static bool IsHome();

  // What he has and what he has reached, and whether a fresh login says the same.
  static std::string Standing();
  testing::AssertionResult AgreesWithServer();
};
