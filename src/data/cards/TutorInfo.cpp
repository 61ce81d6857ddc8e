/*
 * Turns one text record into a tutor card's master data and answers what raising that card takes.
 * FromJson fills the object in two reads, then hands the skills to warriorData and copies the
 * growth record from CardInfoController. The two Refresh methods look their data up by monsterId,
 * so the id has to be set first. The level bonus stays null until RefreshCardLevelBonus has run.
 */
#include "data/cards/TutorInfo.h"

#include <algorithm>

#include "data/cards/CardInfoController.h"
#include "data/game/GameSetting.h"
#include "data/records/Record.h"
#include "foundation/text/Locale.h"
#include "growth/GrowthInfoController.h"

using Common::Locale;
using Game::Element;
using Game::GameSetting;
using Game::ItemType;
using Game::Rare;

std::shared_ptr<TutorInfo> TutorInfo::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto info = std::make_shared<TutorInfo>();
  AvatarInfo& avatar = info->avatarInfo;
  WarriorData& warrior = info->warriorData;
  Long skillLevel = 1;
  std::vector<Long> activeSkills{0}, passiveSkills{0};
  avatar.role = Game::Role::HP;
  Record fields(json, 23);
  fields(info->monsterId, avatar.seriesId, info->groupId, avatar.race, avatar.gender, avatar.rare,
         avatar.mainElement, avatar.imageId, info->maxLevel, info->expType, info->buyCost, info->sellCost,
         warrior.baseHp, warrior.baseAtk, warrior.baseSpd, skillLevel, activeSkills, passiveSkills,
         avatar.cardWidth, avatar.cardHeight, avatar.cardOffsetY, info->isCollectable, info->shareUrl,
         avatar.role);
  // These starting values come from the first read, so they have to be set between the two reads:
  // isBuyable starts out as isCollectable, and the full level cap as maxLevel.
  info->isBuyable = info->isCollectable;
  int32_t fullMaxLevel = info->maxLevel;
  fields(info->isBuyable, info->displayTimestamp, info->canUseLevelUpCard, fullMaxLevel, info->sellFragment,
         info->defaultLevelBonusId, info->sellType, info->CatcherId);
  CheckLevel(std::max(info->maxLevel, fullMaxLevel));
  // A maxLevel of 50 with a full cap of 70 leaves 20 extra levels; equal caps leave 0, and
  // canEvolve() is then false.
  info->extraMaxLevel = fullMaxLevel - info->maxLevel;
  avatar.monsterId = info->monsterId;
  warrior.SetActiveSkills(std::move(activeSkills), skillLevel);
  warrior.SetPassiveSkillIds(std::move(passiveSkills));
  warrior.catcherId = info->CatcherId;
  // A card without a growth record keeps the defaults: zeros, and no dating.
  if (const auto* growth = CardInfoController::GetInstance()->GetTutorGrowthInfoWithId(info->monsterId))
    info->growthInfo = *growth;
  return info;
}

std::string TutorInfo::NameOf(int32_t monsterId) {
  return Locale::Get("MONSTER_" + std::to_string(monsterId));
}
std::string TutorInfo::GrowthNameOf(int32_t monsterId) {
  return Locale::Get("GMONSTER_" + std::to_string(monsterId));
}

const std::vector<CardFamilyBonusInfo>& TutorInfo::familyBonusInfos() const {
  return CardInfoController::GetInstance()->GetFamilyBonusInfosWithId(monsterId);
}

int32_t TutorInfo::numCardRequiredToLevelMaxFromZero() const {
  // The count starts at 1, so a maxLevel of 1 or less gives 1. For a maxLevel of 3 the costs of
  // levels 1 and 2 are added; extraMaxLevel isn't counted.
  int32_t cards = 1;
  for (int32_t level = 1; level < maxLevel; ++level)
    cards += GameSetting::Monster::CardRequiredToLevelUp(level, expType);
  return cards;
}

// The lower rarities share their items.
static std::shared_ptr<const Game::ItemInfo> FindItem(ItemType type, Rare rare, Element element) {
  // Up to and including R, the card's own element is ignored.
  return rare <= Rare::R ? GameSetting::Item::GetItemWithType(type, Rare::R, Element::None)
                         : GameSetting::Item::GetItemWithType(type, rare, element);
}
std::shared_ptr<const Game::ItemInfo> TutorInfo::GetItemRequiredToRevolve() const {
  return canEvolve() ? FindItem(ItemType::MaxLevelUpCard, rare(), mainElement()) : nullptr;
}
std::shared_ptr<const Game::ItemInfo> TutorInfo::GetItemRequiredToLevelUp() const {
  return canUseLevelUpCard ? FindItem(ItemType::LevelUpCard, rare(), mainElement()) : nullptr;
}

void TutorInfo::RefreshCardLevelBonus() {
  levelBonusInfo = CardInfoController::GetInstance()->GetCardBonusInfoWithId(monsterId);
  // Stands in for a missing bonus, so that levelBonusInfo isn't null after this call.
  if (!levelBonusInfo) levelBonusInfo = std::make_shared<CardLuckBonusInfo>(monsterId);
}

void TutorInfo::RefreshTutorEventPassiveSkill() {
  auto skills = Growth::GrowthInfoController::GetInstance()->GetTutorEventPassiveSkill(monsterId);
  // Sorts its own copy of the ids. Setting them replaces the ones from the record and drops the
  // passive skills built from those.
  std::sort(skills.begin(), skills.end());
  warriorData.SetPassiveSkillIds({skills.begin(), skills.end()});
}
