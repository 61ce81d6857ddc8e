#pragma once

#include "core/Call.h"

namespace services {

// The boss of a hell zone, which all players fight together. Each period of the zone has a new one, whose
// first HP is the zone's "bossMaxHp".
class HellBoss {
 public:
  HellBoss(Call& call, const Fields& zone, int64_t period);

  int64_t Level() const { return _level; }
  int64_t Hp() const { return MaxHp() - _damage; }
  int64_t MaxHp() const;
  // What a fight of so many seconds can take from it. None shorter than "hell.shortestFight" fells it,
  // whatever others have taken.
  int64_t MostDamageIn(int64_t seconds) const;
  // Returns whether it has fallen; then it is back, one level higher.
  bool Hurt(int64_t damage);
  void ShowIn(Fields& zone) const;

 private:
  Call& _call;
  const int64_t _zoneId, _period, _firstHp;
  int64_t _level = 1, _damage = 0;
};

}  // namespace services
