#pragma once

#include <array>
#include <span>
#include <vector>

#include "foundation/numbers/Long.h"

class BattleProgress;

namespace GP {

class Character;

// Decides the order of turns. Every character has a time left until its next turn; who has the least acts,
// and then waits anew, the shorter the faster it is. The waits are drawn ahead, so the next turns are known.
class TurnRace {
 public:
  static constexpr size_t Ahead = 6;
  using Turns = std::array<Character*, Ahead>;

  struct Runner {
    Character* character;
    bool disabled;  // it keeps its time and is passed over
    Long spd;
    float timeLeft = 0;
    std::array<float, Ahead> waits{};
  };

  static float DrawWait(Long spd);

  // With equal times the earlier one of them goes first.
  void Start(std::span<Character* const> characters);
  // The same with saved times, without a draw. False, and nothing changes, if they don't fit the characters.
  bool Restore(std::span<Character* const> characters, const BattleProgress& progress);
  void Save(BattleProgress& progress) const;

  Turns Upcoming() const;  // the current turn first; all null if nobody takes part
  void Advance();          // the current turn is over
  // These are false for somebody who is not in it, or when nothing changes.
  bool SetDisabled(const Character* character, bool disabled);
  bool FollowSpeed(const Character* character);
  bool PutPlayersFirst();

  const std::vector<Runner>& runners() const { return _runners; }

 private:
  void _Enter(std::span<Character* const> characters);
  void _DrawAll();
  Runner* _Find(const Character* character);

  std::vector<Runner> _runners;
};

}  // namespace GP
