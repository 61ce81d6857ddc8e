/*
 * Builds the text keys of explorations and keeps a team's events in order of time.
 */
#include "data/stages/Exploration.h"

#include <algorithm>

#include "foundation/text/Locale.h"

using Common::Locale;

std::string ExploreAreaInfo::areaName() const {
  return Locale::Get("EXPLORE_AREA_" + std::to_string(areaId));
}
std::string ExploreAreaInfo::areaDescription() const {
  return Locale::Get("EXPLORE_AREA_DESC_" + std::to_string(areaId));
}
std::string ExploreEventInfo::message() const {
  return Locale::Get("EXPLORE_INFO_" + std::to_string(id));
}

void UserExploration::AddExploreEvent(int32_t eventId, CV::Timestamp triggerTime) {
  // Finds the first event that is strictly later, so equal times keep their order of arrival:
  // adding 20 to 10, 20, 30 puts it before 30. Without a later one it goes to the end.
  auto later = std::find_if(_exploreEvents.begin(), _exploreEvents.end(), [=](const UserExploreEvent& event) {
    return event.eventTriggerTime.time > triggerTime.time;
  });
  _exploreEvents.insert(later, {eventId, triggerTime});
}
// The pointer leads into the vector, so the next AddExploreEvent can make it invalid.
const UserExploreEvent* UserExploration::GetExploreEventByIndex(int32_t index) const {
  return index >= 0 && index < int32_t(_exploreEvents.size()) ? &_exploreEvents[size_t(index)] : nullptr;
}
// An event due right now counts. Since events are sorted, a result of 2 means indices 0 and 1.
int32_t UserExploration::numEventTriggered() const {
  return int32_t(std::count_if(
      _exploreEvents.begin(), _exploreEvents.end(),
      [](const UserExploreEvent& event) { return event.eventTriggerTime.GetRemainTime() <= 0; }));
}
