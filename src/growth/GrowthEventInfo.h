#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Math.h"
#include "growth/GrowthResultInfoViewData.h"

class GrowthTutor;
class TableRow;

namespace Growth {

class UserGrowthProgress;
using Tutors = std::vector<std::shared_ptr<GrowthTutor>>;
using Exps = std::array<int32_t, 4>;  // A to D

// What has to be true for an event to appear.
struct GrowthConditionInfo {
  bool CanTrigger(const UserGrowthProgress& progress, const std::vector<int32_t>& tutorIds) const;

  Game::Growth::TriggerCondition condition{};
  std::vector<int32_t> values;
};

// One effect of an event: "EN,-20" costs energy.
struct GrowthResultInfo {
  static const engine::ClassInfo& Class();
  static constexpr int32_t PassiveSkill = 2;  // the kind of skill that `SK` and `DISC` can name
  static bool IsValidFormat(std::string_view typeValueString) { return !typeValueString.empty(); }

  GrowthResultInfo() = default;
  // Throws std::invalid_argument for an unknown kind.
  explicit GrowthResultInfo(std::string_view typeValueString);
  GrowthResultInfo(Game::Growth::EventResult type, std::vector<int32_t> values)
      : resultType(type), resultValues(std::move(values)) {}
  bool IsBattleEvent() const { return resultType == Game::Growth::EventResult::BATTLE; }
  int32_t Value(size_t index) const { return index < resultValues.size() ? resultValues[index] : 0; }

  // Changes the run, and tells what it has changed. The owners are the tutors that it speaks of.
  Gains ApplyEffect(UserGrowthProgress& userProgress, const Tutors& ownerTutors = {},
                    const Tutors& currEventTutors = {}, int32_t extraScore = 0) const;

  // One line of what has changed. Not every kind speaks of a tutor.
  static GrowthResultInfoViewData GetResultViewData(const UserGrowthProgress& userProgress,
                                                    Game::Growth::EventResult resultType,
                                                    const GrowthTutor* tutor,
                                                    const std::vector<int32_t>& resultValues);
  static std::string ApplyStringColor(const std::string& msg, engine::Color color);
  std::string GetEventBonusDetailResultString() const;  // short, for the description of a campaign

  Game::Growth::EventResult resultType{};
  std::vector<int32_t> resultValues;
  std::string resultStr;  // the name of a music or a background
};

// An event of the raising simulation: when it appears, what it costs and trains, and how it can end.
class GrowthEventInfo {
 public:
  using Results = std::vector<GrowthResultInfo>;
  // Null for an event of a newer version of the game.
  static std::shared_ptr<GrowthEventInfo> FromRow(TableRow& cells, float appVersion);

  int32_t eventId = 0;
  int32_t dramaId = 0;  // the story that plays it
  int32_t storyId = 0;  // it belongs to a story, a command or some tutors, or to none of them
  int32_t commandId = 0, subCommandId = 0;
  std::vector<int32_t> tutorIds;  // monster ids
  Game::Growth::EventOrderType orderType{};
  int32_t tutorIcon = 0;
  int32_t triggerLimit = 0;    // 1 or more: once in a run
  int32_t triggerRate = 0;     // its weight in the draw
  int32_t triggerAtRound = 0;  // 0 for any
  int32_t triggerUnit = 0;     // the places that it takes in a round
  std::vector<GrowthConditionInfo> conditions;
  std::array<Results, 4> results;  // one for each ending of its story
  Game::Growth::TrainingType trainingType = Game::Growth::TrainingType::None;
  int32_t energyCost = 0, energyRecover = 0;
  Exps baseExps{};
  int32_t baseHp = 0, baseAtk = 0, baseSpeed = 0;

  std::string eventName() const;
  std::string GetDescriptionString() const;  // what kind of event it is
  bool IsFixedRoundEvent() const { return triggerAtRound != 0; }
  bool IsBattleEvent() const;
  bool IsContainBattleInResult(int32_t resultIndex) const;
  // The passive skills that its endings can teach, those after a battle too.
  std::vector<int32_t> GetSkillIdsInResult(bool includeDisc) const;

  bool CanTrigger(const UserGrowthProgress& progress) const;
  // For many events at once, which share the run's `GetLockedEvents`.
  bool CanTrigger(const UserGrowthProgress& progress, const std::vector<int32_t>& lockedEvents) const;
  int32_t GetTriggerRateWithEventBonus(const UserGrowthProgress& progress) const;

  // Applies the results of one ending, counted from 0.
  Gains ApplyResult(int32_t resultIndex, UserGrowthProgress& progress, const Tutors& currEventTutors) const;
  static bool IsResultApplicable(const GrowthResultInfo& result, const UserGrowthProgress& progress);

 private:
  void _CollectSkills(bool includeDisc, std::vector<const GrowthEventInfo*>* seen,
                      std::vector<int32_t>* skills) const;
};

// The events of one story, command or tutor, in the order of the table.
class GrowthEventInfoGroup {
 public:
  enum class EventType : int32_t { FixedRound = 0, Normal = 1 };
  using Events = std::vector<std::shared_ptr<GrowthEventInfo>>;

  explicit GrowthEventInfoGroup(int32_t groupId_) : groupId(groupId_) {}
  void Add(std::shared_ptr<GrowthEventInfo> info) {
    (info->IsFixedRoundEvent() ? _fixedRoundEvents : _events).push_back(std::move(info));
  }
  const Events& events() const { return _events; }
  const Events& fixedRoundEvents() const { return _fixedRoundEvents; }
  const Events& GetEvents(EventType type) const {
    return type == EventType::FixedRound ? _fixedRoundEvents : _events;
  }

  int32_t groupId;

 private:
  Events _events, _fixedRoundEvents;
};

}  // namespace Growth
