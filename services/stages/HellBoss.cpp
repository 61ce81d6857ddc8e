/*
 * Keeps the shared boss of a hell zone in one database row per zone and period. The constructor
 * loads it, or begins at level 1 unhurt if there is no row, and Hurt writes it back.
 */
#include "stages/HellBoss.h"

namespace services {
namespace {

const AddFeature hellBossFeature({
    .name = "hell",
    .steps = {{500, R"(
      CREATE TABLE hellBosses (zone INTEGER, period INTEGER, level INTEGER, damage INTEGER,
        PRIMARY KEY (zone, period)))"}},
});

}  // namespace

HellBoss::HellBoss(Call& call, const Fields& zone, int64_t period)
    : _call(call), _zoneId(zone.Number("id")), _period(period), _firstHp(zone.Number("bossMaxHp")) {
  for (const Database::Row& row : call.database.Run(
           "SELECT level, damage FROM hellBosses WHERE zone = ? AND period = ?", {_zoneId, _period})) {
    _level = ToNumber(row[0]);
    // Needs the level set first, as MaxHp depends on it. At least 1 HP remains.
    _damage = std::min(ToNumber(row[1]), MaxHp() - 1);  // the tables may have changed
  }
}

int64_t HellBoss::MaxHp() const {
  // With 1000 HP at first and 10 percent per level, level 3 has 1200.
  return _firstHp * (100 + (_level - 1) * _call.settings.Number("hell.hpPercentPerLevel")) / 100;
}

int64_t HellBoss::MostDamageIn(int64_t seconds) const {
  const int64_t shortest = _call.settings.Number("hell.shortestFight");
  if (seconds >= shortest) return MaxHp();
  // Half the shortest time allows half of the full HP, but leaves at least 1.
  return std::min(MaxHp() * std::max<int64_t>(seconds, 0) / shortest, Hp() - 1);
}

bool HellBoss::Hurt(int64_t damage) {
  const bool hasFallen = damage >= Hp();
  _level += hasFallen;
  // Damage beyond the last HP isn't carried over to the next level.
  _damage = hasFallen ? 0 : _damage + damage;
  _call.database.Run("REPLACE INTO hellBosses VALUES (?, ?, ?, ?)", {_zoneId, _period, _level, _damage});
  return hasFallen;
}

void HellBoss::ShowIn(Fields& zone) const {
  zone.Set("bossLevel", _level);
  zone.Set("bossMaxHp", MaxHp());
  zone.Set("bossHp", Hp());
}

}  // namespace services
