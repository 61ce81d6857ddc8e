/*
 * Collects the events that can happen now into pools and draws from them by weight. A pool filters
 * events as they are added, so the run must be in the right state before Add; the later draw uses
 * the stored weights. Offers for a round and single random events look at those fixed to the round
 * first and then at normal ones, while draws for a command use normal ones alone. OnEventCompleted
 * records the outcome in the run.
 */
#include "growth/events/GrowthEventSystem.h"

#include <algorithm>

#include "app/SystemControl.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/UserGrowthProgress.h"

namespace Growth {

using Event = GrowthEventSystem::Event;
using Events = GrowthEventSystem::Events;

// The events that can happen now, of one type, with their weights.
class GrowthEventSystem::Pool {
 public:
  struct Candidate {
    Event event;
    int32_t weight;
    int32_t tutorId;  // whose group it stands in; 0 for nobody's
  };

  // The locked and disabled lists are fetched once for the whole pool. The run is held by
  // reference and must outlive it.
  Pool(const UserGrowthProgress& run, EventType type)
      : _run(run),
        _type(type),
        _locked(run.GetLockedEvents()),
        _disabled(SystemControl::GetInstance()->GetDisabledGrowthEvents()) {}

  void Add(const Events& events, int32_t tutorId = 0) {
    // A pool takes either fixed or normal events. An event that stands in two groups becomes two
    // candidates, and both weights count in the draw.
    for (const Event& event : events)
      if (event->IsFixedRoundEvent() == (_type == EventType::FixedRound) &&
          event->CanTrigger(_run, _locked) && std::ranges::count(_disabled, event->eventId) == 0)
        candidates.push_back({event, event->GetTriggerRateWithEventBonus(_run), tutorId});
  }

  // The event, and the groups of the tutors that it is about.
  void Remove(const Event& taken) {
    // Taking a story event about tutor 7 also removes everything from the group of tutor 7.
    // Further copies of the event go as well.
    std::erase_if(candidates, [&](const Candidate& candidate) {
      return candidate.event == taken || std::ranges::count(taken->tutorIds, candidate.tutorId) > 0;
    });
  }

  // An empty pool uses no random number.
  Event Pick() const {
    // Summed in 64 bits, so that many int32_t weights cannot overflow.
    int64_t total = 0;
    for (const Candidate& candidate : candidates) total += candidate.weight;
    int64_t left = total > 0 ? RandLib::Range(0, total, RandLib::Sequence::GrowthSystem) : 0;
    for (const Candidate& candidate : candidates) {
      // With weights 30, 50 and 20 a draw of 35 leaves 5 after the first and -45 after the second,
      // which is picked. The first gets the draws 0 to 29.
      left -= candidate.weight;
      if (left < 0) return candidate.event;
    }
    return nullptr;
  }

  std::vector<Candidate> candidates;

 private:
  const UserGrowthProgress& _run;
  EventType _type;
  std::vector<int32_t> _locked, _disabled;
};

GrowthEventSystem::Pool GrowthEventSystem::_RoundPool(EventType type, const Events& taken) const {
  auto* master = GrowthInfoController::GetInstance();
  Pool pool(*_userProgress, type);
  pool.Add(master->GetStoryEventGroup(_userProgress->currentStoryId)->GetEvents(type));
  for (const auto& tutor : _userProgress->GetTutors())
    pool.Add(master->GetTutorEventGroup(tutor->monsterId())->GetEvents(type), tutor->monsterId());
  pool.Add(master->GetSharedEvents());
  // What an earlier pool gave is removed after filling, so its tutors offer nothing more from
  // their groups.
  for (const Event& event : taken) pool.Remove(event);
  return pool;
}

Events GrowthEventSystem::GetRandomEventList(int32_t numEvents) const {
  Events selected;
  int32_t units = 0;
  for (EventType type : {EventType::FixedRound, EventType::Normal}) {
    Pool pool = _RoundPool(type, selected);
    while (units < numEvents && !pool.candidates.empty()) {
      // Pick finds an event here, since the pool is not empty and CanTrigger admits only weights
      // of at least 1. The reference points into selected, so it stays valid while Remove erases
      // from the pool.
      const Event& event = selected.emplace_back(pool.Pick());
      // An event may fill several places, so the last one can go past numEvents: 2 filled of 3 and
      // an event of 2 make 4.
      units += event->triggerUnit;
      pool.Remove(event);
    }
  }
  if (units < numEvents) Debug::Log("Event not enough");
  return selected;
}

Events GrowthEventSystem::GetAvailiableEventList() const {
  Events available;
  for (EventType type : {EventType::FixedRound, EventType::Normal}) {
    const Pool pool = _RoundPool(type, available);
    // An event of two tutors stands in the groups of both.
    for (const Pool::Candidate& candidate : pool.candidates)
      if (std::ranges::count(available, candidate.event) == 0) available.push_back(candidate.event);
  }
  return available;
}

Event GrowthEventSystem::GetRandomCommandEvent(Command command) const {
  Pool pool(*_userProgress, EventType::Normal);
  pool.Add(
      GrowthInfoController::GetInstance()->GetCommandEventGroup(static_cast<int32_t>(command))->events());
  return pool.Pick();
}

Event GrowthEventSystem::GetRandomTutorWithCommandEvent(int32_t tutorId, Command command) const {
  if (!_userProgress->GetTutor(tutorId)) return nullptr;
  Pool pool(*_userProgress, EventType::Normal);
  // CanTrigger compares an event's command with this field, so it must be set while Add filters.
  // Afterwards it is NONE, whatever it was before.
  _userProgress->currentSubCommand = command;
  pool.Add(GrowthInfoController::GetInstance()->GetTutorEventGroup(tutorId)->events());
  _userProgress->currentSubCommand = Command::NONE;
  return pool.Pick();
}

Event GrowthEventSystem::GetRandomEvent() const {
  // A fixed event wins whatever the weights of the normal ones, whose pool is built only when
  // there is none.
  const Event fixed = _RoundPool(EventType::FixedRound, {}).Pick();
  return fixed ? fixed : _RoundPool(EventType::Normal, {}).Pick();
}

void GrowthEventSystem::OnEventCompleted(int32_t eventId, int32_t result) {
  _userProgress->AddTriggeredEvent(eventId, result);
  _userProgress->currentEventId = 0;
}

}  // namespace Growth
