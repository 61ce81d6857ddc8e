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

// The candidates of one draw.
class GrowthEventSystem::Pool {
 public:
  explicit Pool(const UserGrowthProgress& run)
      : _run(run),
        _locked(run.GetLockedEvents()),
        _disabled(SystemControl::GetInstance()->GetDisabledGrowthEvents()) {}

  // Those of the type that can happen now and aren't taken yet.
  void Add(const Events& events, EventType type, const Events& taken = {}) {
    for (const Event& event : events) {
      if (event->IsFixedRoundEvent() != (type == EventType::FixedRound) ||
          !event->CanTrigger(_run, _locked) || std::ranges::count(taken, event) > 0 ||
          std::ranges::count(_disabled, event->eventId) > 0)
        continue;
      candidates.push_back(event);
      _sums.push_back((_sums.empty() ? 0 : _sums.back()) + event->GetTriggerRateWithEventBonus(_run));
    }
  }

  // An empty pool uses no random number.
  Event Pick() const {
    if (candidates.empty()) return nullptr;
    const int32_t drawn = RandLib::Range(0, _sums.back(), RandLib::Sequence::GrowthSystem);
    return candidates.at(static_cast<size_t>(std::ranges::upper_bound(_sums, drawn) - _sums.begin()));
  }

  Events candidates;

 private:
  const UserGrowthProgress& _run;
  std::vector<int32_t> _locked, _disabled;
  std::vector<int64_t> _sums;  // of the weights up to each candidate
};

GrowthEventSystem::Pool GrowthEventSystem::_RoundPool(EventType type, const Events& taken) const {
  auto* master = GrowthInfoController::GetInstance();
  Pool pool(*_userProgress);
  pool.Add(master->GetStoryEventGroup(_userProgress->currentStoryId)->GetEvents(type), type, taken);
  for (const auto& tutor : _userProgress->GetTutors()) {
    auto isAboutTutor = [&](const Event& event) {
      return std::ranges::count(event->tutorIds, tutor->monsterId()) > 0;
    };
    if (std::ranges::none_of(taken, isAboutTutor))
      pool.Add(master->GetTutorEventGroup(tutor->monsterId())->GetEvents(type), type);
  }
  pool.Add(master->GetSharedEvents(), type, taken);
  return pool;
}

Events GrowthEventSystem::GetRandomEventList(int32_t numEvents) const {
  Events selected;
  int32_t units = 0;
  for (EventType type : {EventType::FixedRound, EventType::Normal})
    while (units < numEvents) {
      const Event event = _RoundPool(type, selected).Pick();
      if (!event) break;
      selected.push_back(event);
      units += event->triggerUnit;
    }
  if (units < numEvents) Debug::Log("Event not enough");
  return selected;
}

Events GrowthEventSystem::GetAvailiableEventList() const {
  Events available;
  for (EventType type : {EventType::FixedRound, EventType::Normal}) {
    const Pool pool = _RoundPool(type, available);
    // An event of two tutors stands in the groups of both.
    for (const Event& event : pool.candidates)
      if (std::ranges::count(available, event) == 0) available.push_back(event);
  }
  return available;
}

Event GrowthEventSystem::GetRandomCommandEvent(Command command) const {
  Pool pool(*_userProgress);
  pool.Add(GrowthInfoController::GetInstance()->GetCommandEventGroup(static_cast<int32_t>(command))->events(),
           EventType::Normal);
  return pool.Pick();
}

Event GrowthEventSystem::GetRandomTutorWithCommandEvent(int32_t tutorId, Command command) const {
  if (!_userProgress->GetTutor(tutorId)) return nullptr;
  Pool pool(*_userProgress);
  _userProgress->currentSubCommand = command;
  pool.Add(GrowthInfoController::GetInstance()->GetTutorEventGroup(tutorId)->events(), EventType::Normal);
  _userProgress->currentSubCommand = Command::NONE;
  return pool.Pick();
}

Event GrowthEventSystem::GetRandomEvent() const {
  const Event fixed = _RoundPool(EventType::FixedRound, {}).Pick();
  return fixed ? fixed : _RoundPool(EventType::Normal, {}).Pick();
}

void GrowthEventSystem::OnEventCompleted(int32_t eventId, int32_t result) {
  _userProgress->AddTriggeredEvent(eventId, result);
  _userProgress->currentEventId = 0;
}

}  // namespace Growth
