#pragma once

#include <array>
#include <memory>
#include <vector>

#include "data/cards/AvatarInfo.h"
#include "data/cards/CardBonus.h"
#include "data/cards/WarriorData.h"
#include "foundation/time/ServerTime.h"

namespace Game {
struct ItemInfo;
}

// What a card gives in a raising run.
struct TutorGrowthInfo {
  int32_t monsterId = 0;
  std::array<int32_t, 4> trainingExps{};
  int32_t trainingScore = 0, appearAtTraining = 0, initScore = 0, initBestTrainingExpFactor = 0;
  bool canDating = false;
};

// The master record of a tutor card, the same for every player.
class TutorInfo {
 public:
  static std::shared_ptr<TutorInfo> FromJson(std::string_view json);

  int32_t monsterId = 0;
  int32_t maxLevel = 0, extraMaxLevel = 0;  // limit breaks add the extra levels
  int32_t expType = 0;                      // a factor on the cards that a level needs
  int32_t groupId = 0;                      // the character's family
  int32_t buyCost = 0, sellCost = 0, sellFragment = 0, sellType = 0;
  int32_t defaultLevelBonusId = 0;
  int32_t CatcherId = 0;
  bool isCollectable = false, isBuyable = false, canUseLevelUpCard = false;
  std::string shareUrl;
  CV::Timestamp displayTimestamp;
  AvatarInfo avatarInfo;
  WarriorData warriorData;
  TutorGrowthInfo growthInfo;
  std::shared_ptr<const CardLuckBonusInfo> levelBonusInfo;

  static std::string NameOf(int32_t monsterId);
  static std::string GrowthNameOf(int32_t monsterId);
  std::string name() const { return NameOf(monsterId); }
  std::string nameForGrowth() const { return GrowthNameOf(monsterId); }
  Game::Rare rare() const { return avatarInfo.rare; }
  Game::Element mainElement() const { return avatarInfo.mainElement; }
  int32_t imageId() const { return avatarInfo.imageId; }
  bool canDating() const { return growthInfo.canDating; }
  int32_t initScore() const { return growthInfo.initScore; }
  int32_t trainingScore() const { return growthInfo.trainingScore; }
  const std::array<int32_t, 4>& trainingExps() const { return growthInfo.trainingExps; }
  int32_t appearAtTraining() const { return growthInfo.appearAtTraining; }

  const std::vector<CardFamilyBonusInfo>& familyBonusInfos() const;
  bool canEvolve() const { return extraMaxLevel > 0; }
  int32_t numCardRequiredToLevelMaxFromZero() const;
  // The item that does it; null where this card can't.
  std::shared_ptr<const Game::ItemInfo> GetItemRequiredToRevolve() const;
  std::shared_ptr<const Game::ItemInfo> GetItemRequiredToLevelUp() const;

  // After the tables behind them were loaded anew.
  void RefreshCardLevelBonus();
  void RefreshTutorEventPassiveSkill();
};
