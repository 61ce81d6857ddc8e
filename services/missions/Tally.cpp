/*
 * Keeps how often each deed was done with which value, and works out a mission's progress from
 * that only when asked. `Count` writes and `Progress` reads, and the table of kinds joins them: it
 * names the deed that a mission looks at and how its values are measured. The same table decides
 * how much detail `Count` keeps, so a kind with a new measure can't recover values merged before.
 */
#include "missions/Tally.h"

#include <algorithm>

#include "cards/Cards.h"

namespace services {
namespace {

// How the values of a deed make a mission's progress.
enum class Measure { All, WithParameter, FromParameter, Highest, Different, TutorsOwned };

// A mission's kind also decides its texts in the game, and where its button leads.
struct Kind {
  int64_t number;
  Deed deed;
  Measure measure;
};
constexpr Kind kinds[] = {
    {1, Deed::RaisedHero, Measure::All},         {11, Deed::RaisedHero, Measure::WithParameter},
    {2, Deed::WonBattle, Measure::All},          {3, Deed::WonBattle, Measure::Highest},
    {4, Deed::ClearedFloor, Measure::Different}, {5, Deed::LoggedIn, Measure::All},
    {23, Deed::DrewCard, Measure::All},          {9, Deed::DrewCard, Measure::FromParameter},
    {32, Deed::Reinforced, Measure::All},        {8, Deed::GotNewTutor, Measure::TutorsOwned},
    {26, Deed::ChangedProfile, Measure::All}};

const Kind& KindOf(const Fields& mission) {
  const auto* kind = std::ranges::find(kinds, mission.Number("kind"), &Kind::number);
  if (kind == std::end(kinds)) throw std::runtime_error("no mission of kind " + mission.Text("kind"));
  return *kind;
}

bool AsksForEachValue(Deed deed) {
  return std::ranges::any_of(kinds, [deed](const Kind& kind) {
    return kind.deed == deed && kind.measure != Measure::All && kind.measure != Measure::Highest;
  });
}

int64_t Measured(const std::map<int64_t, int64_t>& timesByValue, Measure measure, int64_t parameter) {
  // Relies on at least one value being there, which holds because `Count` adds one whenever it
  // makes a deed's map.
  if (measure == Measure::Highest) return timesByValue.rbegin()->first;
  if (measure == Measure::Different) return std::ssize(timesByValue);
  int64_t sum = 0;
  for (const auto& [value, times] : timesByValue) {
    if (measure == Measure::All || value == parameter ||
        (measure == Measure::FromParameter && value > parameter)) {
      sum += times;
    }
  }
  return sum;
}

}  // namespace

void Tally::Count(const Call& call, Player& player, Deed deed, int64_t value) {
  std::map<int64_t, int64_t>& timesByValue = times[deed];
  ++timesByValue[value];
  // Three battles with a combo of 12 and one of 7 become four at 12: the sum and the highest
  // value, all that the kinds of this deed ask for, stay right.
  while (timesByValue.size() > 1 && !AsksForEachValue(deed)) {  // a battle may have any combo
    timesByValue.rbegin()->second += timesByValue.begin()->second;
    timesByValue.erase(timesByValue.begin());
  }
  // Once filled, the maxima can rise only with a new tutor, who must be in the inventory before
  // his deed is counted.
  if (deed != Deed::GotNewTutor && !tutors.empty()) return;
  std::map<int64_t, int64_t> owned;  // those from before the tally began count too
  for (const auto& [id, tutor] : player.Own<Inventory>().tutors) {
    const int64_t rarity = call.master.Get("tutors", "id", tutor.monsterId).Number("rarity");
    // With three tutors of a rarity, `owned` runs through 1, 2 and 3, and a stored 4 stays even if
    // one has left.
    tutors[rarity] = std::max(tutors[rarity], ++owned[rarity]);
  }
}

int64_t Tally::Progress(const Fields& mission) const {
  const Kind& kind = KindOf(mission);
  const int64_t parameter = mission.Number("parameter");
  int64_t progress = 0;
  if (kind.measure == Measure::TutorsOwned) {
    if (tutors.contains(parameter)) progress = tutors.at(parameter);
  } else if (times.contains(kind.deed)) {
    progress = Measured(times.at(kind.deed), kind.measure, parameter);
  }
  // `Completes` compares for equality and so needs this limit.
  return std::min(progress, mission.Number("target"));
}

}  // namespace services
