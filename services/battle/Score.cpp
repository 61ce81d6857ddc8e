/*
 * Reckons the points of a battle from what the game reports about it. Each reported count is first
 * cut to what the floor, the revivals and the paid retries allow, then multiplied by its points
 * from the settings. The sum is raised by a factor for the difficulty and one for the tutors
 * behind the team. Along the way the constructor collects the fields of `record`, whose order is
 * fixed by the order of these steps.
 */
#include "battle/Score.h"

#include <cmath>

#include "cards/Cards.h"

namespace services {
namespace {

// Factors are reckoned in whole ten-thousandths.
constexpr int64_t one = 10'000, percent = one / 100;

constexpr int64_t turnsOfRetry = 30;          // the game has the same number built in
constexpr int64_t highestAverageCombo = 100;  // no field has so many bubbles in each turn

const char* RarityBonus(int64_t rarity) {
  constexpr const char* settings[] = {"settings.normalTutorEventBonus", "settings.rareTutorEventBonus",
                                      "settings.superRareTutorEventBonus",
                                      "settings.ultraRareTutorEventBonus"};
  // The tens of the rarity choose the setting: 25 gives the second. Below 20 it is the first, from
  // 40 on the last.
  return settings[std::clamp<int64_t>(rarity / 10, 1, 4) - 1];
}

// In percent, as the team's screen shows it. An event counts only the tutors that its zone names: "id#bonus".
double TutorBonus(const Call& call, const Fields* zone, int64_t monsterId, int64_t level) {
  const Fields* ofLevel = call.master.Find("tutorBaseExpSettings", "level", level);
  if (!ofLevel) return 0;
  const bool isEvent = zone && (TypeOf(*zone) == ZoneType::Event || TypeOf(*zone) == ZoneType::Boss);
  if (!isEvent) return ofLevel->Decimal("pvpBonus");
  for (const std::string& entry : Split(zone->Text("tutorBonus"), ',')) {
    if (ToNumber(entry) != monsterId) continue;
    const int64_t rarity = call.master.Get("tutors", "id", monsterId).Number("rarity");
    // An entry "12#20" with an `eventBonus` of 3 and a rarity setting of 10 makes 33 percent.
    return std::stod(Split(entry, '#').at(1)) + ofLevel->Decimal("eventBonus") +
           std::stod(call.settings.Text(RarityBonus(rarity)));
  }
  return 0;
}

// A hero brings the bonuses of the tutors who raised it.
int64_t TeamFactor(Call& call, const Battle& battle, const Fields* zone) {
  const Inventory& inventory = call.player().Own<Inventory>();
  double bonus = 0;
  // A team may have no hero. Its slot then holds 0, which no hero has as id, and only the tutors
  // count.
  if (const auto hero = inventory.heroes.find(battle.team.at(0)); hero != inventory.heroes.end()) {
    for (const std::string& tutor : hero->second.tutors) {
      const std::vector<int64_t> idAndLevel = ToNumbers(tutor);
      if (idAndLevel.size() == 2) bonus += TutorBonus(call, zone, idAndLevel[0], idAndLevel[1]);
    }
  }
  for (size_t slot = 1; slot < battle.team.size(); ++slot) {
    if (const Card* tutor = inventory.FindMember(slot, battle.team[slot])) {
      bonus += TutorBonus(call, zone, tutor->monsterId, tutor->level);
    }
  }
  // Rounded once, after all bonuses are added: 12.5 percent become 11,250.
  return one + std::llround(bonus * percent);
}

// `limit` is one of the floor's two limits.
int64_t TurnsAtStart(const Battle& battle, const Fields& floor, const char* limit) {
  return battle.turnsOfRoom > 0 ? battle.turnsOfRoom : floor.Number(limit);
}

// A revival begins them anew.
int64_t MostTurns(const Battle& battle, const Fields& floor) {
  // A limit of 20 turns with one revival and two paid retries allows 20 * 2 + 30 * 2 = 100.
  return TurnsAtStart(battle, floor, "maxTurns") * (1 + battle.revivals) +
         turnsOfRetry * std::ssize(battle.paidRetries);
}

}  // namespace

Score::Score(Call& call, const Battle& battle, const Fields* zone, const Fields& floor,
             const Statistics& statistics) {
  const Fields points = call.settings.Group("score.");
  const bool hasFought = statistics.turns > 0;
  // These two, then points and count for each of the five counted things, the points of the two
  // conditions and four closing fields make up the 18.
  std::vector<Field> fields = {0, 0};  // no line of the statistics tells when all bubbles were eaten
  int64_t sum = 0;
  const auto add = [&](const char* name, int64_t count) {
    sum += count * points.Number(name);
    fields.emplace_back(count * points.Number(name));
  };
  const int64_t mostTurns = MostTurns(battle, floor);
  // The average is a whole number: 57 combos in 10 turns count as 5. Without turns there is
  // nothing to divide by.
  const std::pair<const char*, int64_t> counted[] = {
      {"skillUse", std::min(statistics.skillUses, mostTurns)},
      {"tenCombo", std::min(statistics.tenCombos, mostTurns)},
      {"preemptiveKill", std::min(statistics.preemptiveKills, floor.Number("waves"))},
      {"secondLeft", std::min(statistics.secondsLeft, TurnsAtStart(battle, floor, "battleTime"))},
      {"averageCombo", hasFought ? std::min(statistics.combos / statistics.turns, highestAverageCombo) : 0}};
  for (const auto& [name, count] : counted) {
    add(name, count);
    fields.emplace_back(count);
  }
  // A report without any turns also shows nobody fallen and no retry, and must not earn points for
  // it.
  add("nobodyFell", hasFought && statistics.fallen == 0);
  add("noRetry", hasFought && statistics.retries == 0 && battle.paidRetries.empty());

  // Difficulty 3 with 20 percent for each step gives 10,000 + 2 * 20 * 100 = 14,000, a factor of
  // 1.4. Difficulties 0 and 1 add nothing.
  const int64_t difficultyFactor =
      one + std::max<int64_t>(0, battle.difficulty - 1) * points.Number("difficultyPercent") * percent;
  const int64_t teamFactor = TeamFactor(call, battle, zone);
  teamBonus = teamFactor - one;
  // Divides last, so that no fraction is lost on the way: 1,000 * 14,000 * 11,250 / 100,000,000 =
  // 1,575.
  total = sum * difficultyFactor * teamFactor / (one * one);
  fields.insert(fields.end(), {sum, DecimalText(difficultyFactor, 4), DecimalText(teamFactor, 4), total});
  record = Record(fields);
}

}  // namespace services
