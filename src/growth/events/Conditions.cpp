// Whether an event can happen, and how likely it is.
#include <algorithm>

#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"

using Game::Growth::EventOrderType;
using Game::Growth::Phase;

namespace Growth {

// Decides whether an event may be offered in the present state of a run, and how much weight it
// has in a draw. An event passes when its command, its place in the round, its round, its repeat
// limit, its rate and its lock all agree and its conditions hold. The conditions receive the
// event's own tutor ids, so questions about tutors are asked of the tutors the event is about.
// Phases without a case of their own count as PostDrama.
static EventOrderType OrderTypeOf(Phase phase) {
  switch (phase) {
    case Phase::PreCommand:
      return EventOrderType::PreDrama;
    case Phase::PreEndStoryPhase1:
      return EventOrderType::EndStory1;
    case Phase::PreEndStoryPhase2:
      return EventOrderType::EndStory2;
    case Phase::PreEndStoryPhase3:
      return EventOrderType::EndStory3;
    default:
      return EventOrderType::PostDrama;
  }
}

// Fetches the locked events for a single check. A caller that tests many events fetches the list
// once and uses the other overload, as the pool of the event system does.
bool GrowthEventInfo::CanTrigger(const UserGrowthProgress& progress) const {
  return CanTrigger(progress, progress.GetLockedEvents());
}

bool GrowthEventInfo::CanTrigger(const UserGrowthProgress& progress,
                                 const std::vector<int32_t>& lockedEvents) const {
  auto holds = [&](const GrowthConditionInfo& condition) { return condition.CanTrigger(progress, tutorIds); };
  // The plain comparisons come before the scans, as && stops at the first that fails. A
  // triggerLimit below 1 lets an event repeat, and an event without conditions passes, since
  // all_of is true for an empty list.
  return subCommandId == static_cast<int32_t>(progress.currentSubCommand) &&
         orderType == OrderTypeOf(progress.currentPhase) &&
         (!IsFixedRoundEvent() || triggerAtRound == progress.GetCurrentRound()) &&
         (triggerLimit < 1 || !progress.IsEventTriggered(eventId)) &&
         GetTriggerRateWithEventBonus(progress) >= 1 && std::ranges::count(lockedEvents, eventId) == 0 &&
         std::ranges::all_of(conditions, holds);
}

int32_t GrowthEventInfo::GetTriggerRateWithEventBonus(const UserGrowthProgress& progress) const {
  const auto type = static_cast<size_t>(trainingType);
  // A type outside the list gets no bonus; a negative one turns into a huge size_t and fails the
  // same test.
  const int32_t bonus = type < progress.storyEventElement.size() ? progress.storyEventElement[type] : 0;
  // The bonus is in percent: a rate of 30 with a bonus of 100 becomes 60, and a bonus of -100
  // gives 0, which CanTrigger turns away.
  return static_cast<int32_t>(Long(triggerRate) * Long(static_cast<float>(bonus) / 100 + 1));
}

bool GrowthConditionInfo::CanTrigger(const UserGrowthProgress& progress,
                                     const std::vector<int32_t>& tutorIds) const {
  using enum Game::Growth::TriggerCondition;
  using std::ranges::all_of, std::ranges::none_of;
  // The run must have a hero, even for conditions that do not ask about him.
  const LittleHero& hero = *progress.littleHero;
  // Missing values read as 0, so ABILITY with the single value 100 asks for 100 hp and at least 0
  // of the rest.
  auto value = [this](size_t index) { return index < values.size() ? values[index] : 0; };
  auto hasHappened = [&](int32_t eventId) { return progress.IsEventTriggered(eventId); };
  auto isInTeam = [&](int32_t monsterId) { return progress.GetTutor(monsterId) != nullptr; };
  // True when the event names no tutors. isInTeam has to come first, because it guards the
  // dereference.
  auto everyTutor = [&](auto holds) {
    return all_of(tutorIds, [&](int32_t id) { return isInTeam(id) && holds(*progress.GetTutor(id)); });
  };

  switch (condition) {
    case SCORE:
      return everyTutor([&](const GrowthTutor& tutor) { return tutor.score() >= value(0); });
    case GIRL:
      return everyTutor([&](const GrowthTutor& tutor) { return value(0) == (tutor.isGirlFriend() ? 1 : 0); });
    case GIRLCOUNT:
      return progress.GetNumGirlFriends() == value(0);
    case STATUS:
      return hero.IsStatusExist(value(0));
    case ROUND:
      // Both ends count: 12 and 24 hold from round 12 through round 24.
      return value(0) <= progress.GetCurrentRound() && progress.GetCurrentRound() <= value(1);
    case CHAPTER:
      return progress.currentChapterId == value(0);
    case ABILITY:
      return hero.hp >= value(0) && hero.atk >= value(1) && hero.spd >= value(2);
    case EVENT:
      return all_of(values, hasHappened);
    case NOEVENT:
      return none_of(values, hasHappened);
    case ENERGY:
      return hero.currentEnergy >= value(0);
    case NOENERGY:
      return hero.currentEnergy <= value(0);
    case FLAG:
      return progress.GetEventFlag(value(0)) == value(1);
    case NOFLAG:
      return progress.GetEventFlag(value(0)) != value(1);
    case TUTOR:
      return all_of(values, isInTeam);
    case NOTUTOR:
      return none_of(values, isInTeam);
    case LASTEVENTTYPE: {
      const auto last = GrowthInfoController::GetInstance()->GetEvent(progress.GetLastTriggeredEvent());
      // The condition counts types from 1, the enum from 0. Without a last event the condition
      // fails.
      return last && static_cast<int32_t>(last->trainingType) + 1 == value(0);
    }
    case NPCSCORE: {
      const auto npc = progress.GetNPC(value(0));
      return npc && npc->score() >= value(1);
    }
    case RPGLV:
      // Without the RPG this and NORPGLV both fail, so they are not opposites; at exactly the
      // given level both hold.
      return GrowthController::IsRPGExists(progress) && hero.rpgLv >= value(0);
    case NORPGLV:
      return GrowthController::IsRPGExists(progress) && hero.rpgLv <= value(0);
  }
  return false;
}

}  // namespace Growth
