#pragma once

#include "growth/GrowthEventInfo.h"

namespace Growth {

// Draws a run's events by their weights, with the run's own sequence of random numbers.
class GrowthEventSystem {
 public:
  using Event = std::shared_ptr<GrowthEventInfo>;
  using Events = GrowthEventInfoGroup::Events;
  using Command = Game::Growth::Command;

  explicit GrowthEventSystem(std::shared_ptr<UserGrowthProgress> userProgress)
      : _userProgress(std::move(userProgress)) {}

  // The offers of a round, until they fill that many places: those fixed to it first, one at most of each
  // tutor.
  Events GetRandomEventList(int32_t numEvents) const;
  Events GetAvailiableEventList() const;  // every event that can happen now
  // Null where none can happen.
  Event GetRandomCommandEvent(Command command) const;
  Event GetRandomTutorWithCommandEvent(int32_t tutorId, Command command) const;
  Event GetRandomEvent() const;

  void OnEventCompleted(int32_t eventId, int32_t result);

 private:
  using EventType = GrowthEventInfoGroup::EventType;
  class Pool;
  Pool _RoundPool(EventType type, const Events& taken) const;

  std::shared_ptr<UserGrowthProgress> _userProgress;
};

}  // namespace Growth
