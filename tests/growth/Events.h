/*
 * Lets a test write down growth events with just the fields that matter to it. SetEvents turns
 * each one into the game's own kind of event through Make and hands the list to the shared
 * controller, from which the code under test then takes its events.
 */
#pragma once

#include "foundation/text/MParser.h"
#include "growth/GrowthInfoController.h"

// Events of a test's own, in place of the game's.
//
//   SetEvents({{.id = 1, .cost = 20, .endings = {"AB,1,5;EN,10"}}, {.id = 2, .order = PostDrama, .round =
//   3}});
struct TestEvent {
  // All events made here share this one drama, so they differ in their rules and results but not
  // in what they tell.
  static constexpr int32_t Script = 900;

  int32_t id = 0, story = 0;
  Game::Growth::Command command{}, subCommand{};
  std::vector<int32_t> tutors;
  Game::Growth::EventOrderType order{};
  int32_t round = 0, limit = 0, unit = 1, rate = 10;
  std::vector<Growth::GrowthConditionInfo> conditions;
  Game::Growth::TrainingType type = Game::Growth::TrainingType::None;
  int32_t cost = 0, exp = 0, hp = 0, atk = 0;
  std::vector<std::string> endings;

  std::shared_ptr<Growth::GrowthEventInfo> Make() const {
    auto info = std::make_shared<Growth::GrowthEventInfo>();
    info->eventId = id;
    info->dramaId = Script;
    info->storyId = story;
    info->commandId = static_cast<int32_t>(command);
    info->subCommandId = static_cast<int32_t>(subCommand);
    info->tutorIds = tutors;
    info->orderType = order;
    info->triggerAtRound = round;
    info->triggerLimit = limit;
    info->triggerUnit = unit;
    info->triggerRate = rate;
    info->conditions = conditions;
    info->trainingType = type;
    info->energyCost = cost;
    info->baseExps = {exp};
    info->baseHp = hp;
    info->baseAtk = atk;
    // The place in the list is the number of the result, and a semicolon separates what belongs to
    // one: "AB,1,5;EN,10" gives two entries in result 0. An empty string can be used to skip a
    // result. More endings than the event has results make at() throw.
    for (size_t ending = 0; ending < endings.size(); ++ending)
      for (const std::string& result : MParser::ToStringArray(endings[ending], ';'))
        info->results.at(ending).emplace_back(result);
    return info;
  }
};

inline void SetEvents(const std::vector<TestEvent>& events) {
  Growth::GrowthEventInfoGroup::Events infos;
  for (const TestEvent& event : events) infos.push_back(event.Make());
  Growth::GrowthInfoController::GetInstance()->SetEvents(infos);
}
