#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "multiplayer/lobby/MPObservers.h"
#include "support/BattlePlayer.h"
#include "support/Party.h"

namespace GP {
class GPMainLogic;
}

// A guest's side of the battle that his party shares; seat 0 is the master. It notes what the battle holds at
// the start and the end of every turn, before the master's record could correct it.
//
//   party.Plays([](Guest& me) {
//     SharedBattle battle(me);
//     battle.Enters(2011);
//     ASSERT_TRUE(battle.Plays());
//   });
//   EXPECT_TRUE(SharedBattle::WasEqual(party, {0, 1}));
class SharedBattle : public engine::Owner, public MPGame::IMPRoomObserver {
 public:
  explicit SharedBattle(Guest& me);
  ~SharedBattle() override;

  // ---- The way in, past the screens
  void MeetsInRoom(int32_t floorId);  // in the order of the seats; all are ready then
  void Departs();                     // the master asks the server
  void Starts();                      // until the battle is built
  void Enters(int32_t floorId);       // both

  // ---- Luck. Every guest has to have the same.
  std::function<void(GP::GPMainLogic&)> rig;  // before the first wave
  std::function<void()> eachTurn;             // of a player, as it starts
  int turn = 0;                               // counts those
  // As a rig: so many waves of one enemy that neither falls nor hurts much.
  static void Tames(GP::GPMainLogic& battle, int waves = 1, int layout = -1);
  static void Weakens();  // the enemy falls at the next hit
  static void Fells();    // the team falls at the turn's end

  // ---- Playing: he moves when it is his turn
  testing::AssertionResult Plays() { return fighter.Plays(); }
  testing::AssertionResult PlaysUntil(const std::function<bool()>& isFarEnough);
  void Confirms(const std::string& text);  // waits for a dialog that says this, and taps OK
  static GP::GPMainLogic* Get();           // null without one
  int ActingSeat() const;
  int32_t endedTurns() const;
  BattlePlayer fighter;
  double secondsWaited = 0;  // at the steps of turns

  // ---- His link to the relay
  // "delay:MILLISECONDS", "stall", "swallow" or "close"; after that time it is sound again.
  void Suffers(const std::string& fault, double seconds = 1e9);
  // From the frame after he has next announced this.
  void SuffersAfter(MPGame::PlayerGameStatus status, const std::string& fault, double seconds);

  // After the party. It names the first turn and value that differ.
  static testing::AssertionResult WasEqual(const Party& party, const std::vector<int>& seats);

 private:
  void OnPlayerGameStatusChanged(const MPGame::RoomPtr& room, const MPGame::PlayerPtr& player) override;
  void _BeforeFrame();
  void _Watch(GP::GPMainLogic& battle);
  void _Note(const std::string& moment);

  Guest& _me;
  bool _isWatching = false;
  std::optional<double> _waitsSince;
  std::string _notes;
  std::string _lastingFault;
  double _faultEnds = 0;
  std::optional<MPGame::PlayerGameStatus> _statusBeforeFault;
  std::function<void()> _nextFault;
};
