#pragma once

#include <utility>
#include <vector>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

namespace GP {

class Character;
class EO_CalcCharTakeDmg;

// Caps the damage that a character takes in one turn at a share of its maximum HP. Of several shares the
// lowest holds.
class MaxDmgHandler : public engine::Owner {
 public:
  void Init(Character* character);
  void Destroy();

  void Add(Long percent, engine::Identity key);  // 0.3 is 30 %
  void Remove(engine::Identity key);

  // What this turn has cost so far. It is stored with the extra turn after a skill, which goes on with it.
  int32_t dmgTakenThisTurn() const { return _dmgTakenThisTurn; }
  void RestoreDmgTaken(int32_t dmg) { _dmgTakenThisTurn = dmg; }

 private:
  void _Process();
  void _StartTurn();
  void _EndTurn() {
    _isDuringTurn = false;
    _dmgTakenThisTurn = 0;
  }
  void _Limit(EO_CalcCharTakeDmg& calc);

  Character* _character = nullptr;  // which owns it
  std::vector<std::pair<engine::Identity, Long>> _percents;
  Long _lowestPercent;
  bool _isDuringTurn = false;
  int32_t _dmgTakenThisTurn = 0, _dmgCanTakeThisTurn = 0;
};

}  // namespace GP
