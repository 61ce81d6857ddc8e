/*
 * Reads the game's report of a battle into counts. Some stand in it by name; the others are added
 * up from its lines, one for each turn. Lines of the enemy count as no turn and only tell in which
 * waves it moved.
 */
#include "battle/Statistics.h"

#include <algorithm>
#include <map>

#include "network/FlatObject.h"

namespace services {
namespace {

constexpr int64_t captain = 0, enemy = 689;
constexpr int64_t countLimit = 999, damageLimit = 999'999'999;

// The fields of a turn's line.
enum { Wave, Turn, Character, Damage, Combo, Skill, Bubbles, HasFallenBefore, LineSize };

}  // namespace

Statistics Statistics::Read(std::string_view battleStat) {
  Statistics read;
  const std::optional<FlatObject> object = FlatObject::Read(battleStat, "waves");
  if (!object) return read;
  const auto count = [&](const char* name) {
    return object->texts.Has(name) ? std::clamp<int64_t>(object->texts.Number(name), 0, countLimit) : 0;
  };
  read.secondsLeft = count("remainingTime");
  read.fallen = count("countOfDeadCharacter");
  read.retries = count("totalRetryCount");

  std::map<int64_t, bool> enemyHasMoved;  // by wave
  for (const std::string& text : object->list) {
    // Eight fields have seven separators. Other lines are skipped, as the indexing below needs all
    // eight.
    if (std::count(text.begin(), text.end(), '|') != LineSize - 1) continue;
    const std::vector<int64_t> line = ToNumbers(text, '|');
    // A player's line enters the wave too, as false, so that a wave without any enemy line is
    // counted below.
    enemyHasMoved[line[Wave]] |= line[Character] == enemy;
    if (line[Character] == enemy) continue;
    const int64_t combo = std::clamp<int64_t>(line[Combo], 0, countLimit);
    ++read.turns;
    read.combos += combo;
    read.bestCombo = std::max(read.bestCombo, combo);
    read.tenCombos += combo >= 10;
    // The best so far is the lower bound, so after 500 a 300 leaves 500.
    read.bestDamage = std::clamp(line[Damage], read.bestDamage, damageLimit);
    read.skillUses += line[Skill] > 0;
    read.captainSkillUses += line[Skill] > 0 && line[Character] == captain;
  }
  for (const auto& [wave, hasMoved] : enemyHasMoved) read.preemptiveKills += !hasMoved;
  return read;
}

}  // namespace services
