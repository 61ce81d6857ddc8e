#pragma once

#include <array>
#include <optional>

#include "data/game/GameEnums.h"
#include "foundation/time/Timestamp.h"
#include "growth/GrowthEventInfo.h"

class CardLevelBonusProperty;

// The small master records of the raising simulation.
namespace Growth {

class LittleHero;
struct SkillDiscount;

// What a hero can be in during a run, such as an injury: a row of "GrowthStatus".
struct LittleHeroStatusInfo {
  int32_t statusId = 0;
  Game::Growth::StatusGroup statusGroup{};
  Game::Growth::StatusType statusType{};
  int32_t statusValue = 0;
  std::string iconId;

  std::string name() const;
  std::string description() const;
  int32_t ApplyEffect(Game::Growth::StatusType type) const;  // its value, where it is of that type
  // What it takes off the price of every skill; null for every type but `POINTCOST`.
  std::shared_ptr<SkillDiscount> ApplyEffectToHero(Game::Growth::StatusType type,
                                                   const LittleHero& hero) const;
};

// An item that the player can take into a run. It gives the hero a status: a row of "GrowthItem".
struct GrowthItemInfo {
  int32_t itemId = 0, statusId = 0;

  std::string name() const;
  std::string description() const;
};

// One that was taken.
struct GrowthItem {
  std::shared_ptr<GrowthItemInfo> info;

  int32_t itemId() const { return info->itemId; }
  int32_t statusId() const { return info->statusId; }
  std::string name() const { return info->name(); }
  void UseAtStart(LittleHero& hero) const;
};

// A rival of a story: a row of "GrowthNPCList".
struct GrowthNPCInfo {
  int32_t id = 0, storyId = 0, monsterId = 0;
  std::optional<GrowthResultInfo> displayResult;
};

// Passive skills that a hero learns level by level: a row of "LearningPassiveSkills".
struct LearningPassiveSkillInfo {
  int32_t skillItemId = 0;
  std::vector<int32_t> unlockSkills;  // level 1 first
  int32_t sortOrder = 0;
  Exps expsRequired{};  // for one level

  std::string name() const;
};

// A campaign that improves the runs that begin while it lasts.
struct GrowthEventBonusInfo {
  static std::shared_ptr<GrowthEventBonusInfo> FromJson(std::string_view json, char separator = '|');

  int32_t id = 0;
  int32_t storyId = 0;  // 0 or less: every story
  Game::Growth::EventBonusAffectedType affectedType{};
  std::string affectedArg;
  Game::Growth::EventBonusEffectType effectType{};
  std::string effectArg;
  CV::EventInterval eventInterval;

  bool isAvailable() const { return eventInterval.CanDisplay(); }
  bool isActive() const { return eventInterval.IsAvailable(); }
  bool IsAvailableToStory(int32_t targetStoryId) const;
  bool isNoEndTime() const { return eventInterval.IsNoEndTime(); }
  const std::string& GetDetailString() const { return _detailString; }
  void ApplyEffectAtGrowthStart(UserGrowthProgress& userProgress) const;

 private:
  Tutors _AffectedTutors(const UserGrowthProgress& run) const;
  std::optional<GrowthResultInfo> _EffectArgAsResultInfo() const;
  CardLevelBonusProperty _EffectArgAsCardLevelBonusProperty() const;
  std::string _EffectText() const;
  std::string _CreateDetailString() const;

  std::string _detailString;
};

}  // namespace Growth
