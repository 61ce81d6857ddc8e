#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/game/GameEnums.h"
#include "engine/objects/ClassInfo.h"

// What a card improves in a raising run, and by how much.
class CardLevelBonusProperty {
 public:
  using Type = Game::Growth::CardLevelBonusType;
  static const engine::ClassInfo& Class();

  CardLevelBonusProperty() = default;
  CardLevelBonusProperty(Type type, std::string_view properties);

  Type type() const { return _type; }
  const std::string& properties() const { return _properties; }
  const std::vector<int32_t>& values() const { return _values; }
  int32_t FirstValue() const { return _values.empty() ? 0 : _values[0]; }
  std::string Text() const;  // for the player

 private:
  Type _type{};
  std::string _properties;  // numbers separated by ','
  std::vector<int32_t> _values;
};

// A bonus for owning another tutor of the family.
struct CardFamilyBonusInfo {
  int32_t monsterId = 0;  // the card that receives it
  int32_t requiredMonsterId = 0, requiredMonsterLevel = 0;
  CardLevelBonusProperty bonus;

  // The growth event that it unlocks; 0 for another kind of bonus.
  int32_t UnlockedEvent() const;
};

// The bonuses that unlock as a card's level rises.
class CardLuckBonusInfo {
 public:
  using Type = Game::Growth::CardLevelBonusType;
  using List = std::vector<CardLevelBonusProperty>;
  struct Level {
    int32_t level;
    std::shared_ptr<const List> properties;  // most cards have those of a default set
  };

  explicit CardLuckBonusInfo(int32_t monsterId_ = 0) : monsterId(monsterId_) {}

  void AddNewPropertyList(int32_t level, const std::shared_ptr<const List>& list);
  void AddDefaults(const CardLuckBonusInfo& defaults, int32_t maxLevel);
  const List* GetPropertyList(int32_t level) const;  // null without one
  const std::vector<Level>& bonus() const { return _bonus; }

  // The best value of one kind up to a level; 0 without one.
  int32_t BestValue(Type type, int32_t level) const;
  int32_t GetStartScore(int32_t lv) const { return BestValue(Type::StartScore, lv); }
  int32_t GetAppearAtBestTrainingType(int32_t lv) const {
    return BestValue(Type::AppearAtBestTrainingType, lv);
  }
  int32_t GetExpGain(int32_t expType, int32_t level) const;
  int32_t GetScore80AndAppearAtBestTrainBonus(int32_t lv) const {
    return BestValue(Type::Score80AndAppearAtBestTrainBonus, lv);
  }
  int32_t GetInjuryDown(int32_t lv) const { return BestValue(Type::InjuryDown, lv); }
  int32_t GetEnergyCostDown(int32_t lv) const { return BestValue(Type::EnergyCostDown, lv); }
  int32_t GetEventbonusUp(int32_t lv) const { return BestValue(Type::EventBonusUp, lv); }
  int32_t TrainingExtraBonus(int32_t lv) const { return BestValue(Type::TrainingExtraBonus, lv); }
  int32_t GetBestTrainingExtraHp(int32_t lv) const {
    return BestValue(Type::AppearAtBestTrainingExtraHp, lv);
  }
  int32_t GetBestTrainingExtraAtk(int32_t lv) const {
    return BestValue(Type::AppearAtBestTrainingExtraAtk, lv);
  }
  int32_t GetBestTrainingExtraSpeed(int32_t lv) const {
    return BestValue(Type::AppearAtBestTrainingExtraHeal, lv);
  }
  int32_t GetAppearAtTraining(int32_t lv) const { return BestValue(Type::AppearAtTraining, lv); }
  int32_t GetSKBonus(int32_t lv) const { return BestValue(Type::SKBonus, lv); }
  int32_t GetSelfSKBonus(int32_t lv) const { return BestValue(Type::SelfSKBonus, lv); }
  int32_t GetDISCBonus(int32_t lv) const { return BestValue(Type::DISCBonus, lv); }
  int32_t GetSelfDISCBonus(int32_t lv) const { return BestValue(Type::SelfDISCBonus, lv); }
  int32_t GetScore70ExtraHpBonus(int32_t lv) const { return BestValue(Type::ScoreExtraHpBonus, lv); }
  int32_t GetScore70ExtraAtkBonus(int32_t lv) const { return BestValue(Type::ScoreExtraAtkBonus, lv); }
  int32_t GetScore70ExtraSpeedBonus(int32_t lv) const { return BestValue(Type::ScoreExtraSpeedBonus, lv); }
  int32_t GetStartHp(int32_t lv) const { return BestValue(Type::StartHp, lv); }
  int32_t GetStartAtk(int32_t lv) const { return BestValue(Type::StartAtk, lv); }
  int32_t GetStartSpeed(int32_t lv) const { return BestValue(Type::StartSpeed, lv); }

  // The growth events that the levels unlock.
  std::vector<int32_t> GetbonusEvents() const { return GetUnlockedbonusEvents(INT32_MAX); }
  std::vector<int32_t> GetUnlockedbonusEvents(int32_t level) const;

  // Texts for the card screens: what a card of this level has, what the next level brings, and what is still
  // locked.
  std::vector<std::string> GetBonusList(int32_t level, int32_t maxLevel) const;
  std::vector<std::string> GetNextLevelBonusList(int32_t nextLevel, int32_t maxLevel) const;
  std::vector<std::string> GetUnAvailableBonusList(int32_t level, int32_t maxLevel) const;
  std::string Display() const;  // for the developers

  int32_t monsterId;

 private:
  std::vector<Level> _bonus;  // in the order in which they were added
};
