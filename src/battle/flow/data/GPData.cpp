/*
 * Gathers what a battle starts from: the players with their skills, the waves of enemies scaled by
 * the floor, and the floor's settings. GPData chooses between a real floor and the debug
 * configuration, and the constructors of players and enemies copy a card's values before they add
 * skills. Active skills must go in before passive ones, since a skill's number is its place in the
 * joint count. Saved statuses find their skill again through that number and the character's.
 */
#include "battle/flow/data/GPData.h"

#include <algorithm>
#include <span>

#include "app/SystemControl.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/cards/Tutor.h"
#include "data/game/GameConst.h"
#include "data/game/MasterData.h"
#include "data/player/UserTeam.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/FloorData.h"
#include "data/stages/FloorInfo.h"
#include "foundation/system/Debug.h"
#include "server/logic/UserTeamLogic.h"

namespace GP {

namespace {

constexpr int32_t Never = 10000;  // as a cost or a cool-down

// A skill without info counts as enabled.
bool IsDisabled(const std::shared_ptr<SkillInfo>& info, const std::vector<int32_t>& disabledEffects) {
  return info && std::ranges::count(disabledEffects, static_cast<int32_t>(info->effectId())) > 0;
}

// Must be asked before the skill is added: with 2 active skills and 1 passive one in place, the
// next gets 3.
int32_t NextSkillIndex(const GPCharacterData& data) {
  return static_cast<int32_t>(data.activeSkillInfo.size() + data.passiveSkillInfo.size());
}

// Copies the card's plain values; enemies scale theirs afterwards. The card must not be null.
void TakeValues(GPCharacterData& data, const std::shared_ptr<Card>& card, int32_t index) {
  data.index = index;
  data.monsterID = card->monsterId();
  data.hp = card->hp();
  data.atk = card->atk();
  data.spd = card->spd();
  data.element = static_cast<int32_t>(card->mainElement());
  data.gender = static_cast<int32_t>(card->gender());
  data.card = card;
}

// A skill that the server has switched off keeps its place, with a plain attack in it.
void AddActiveSkill(GPCharacterData& data, const ActiveSkillData& skill,
                    const std::vector<int32_t>& disabledEffects) {
  // The number is taken before either branch, so the substitute gets the one the skill would have
  // had.
  int32_t skillIndex = NextSkillIndex(data);
  if (IsDisabled(skill.info(), disabledEffects))
    data.activeSkillInfo.push_back({6, {data.element, 1, 2}, 60, 0, skillIndex});
  else
    data.activeSkillInfo.emplace_back(skill, skillIndex);
}

void AddPassiveSkills(GPCharacterData& data, const std::vector<std::shared_ptr<PassiveSkillData>>& skills,
                      const std::vector<int32_t>& disabledEffects) {
  // Fills in a blank active skill where there is none, so the first place can always be read. It
  // takes number 0, and the passive ones then start at 1.
  if (data.activeSkillInfo.empty()) data.activeSkillInfo.push_back({0, {}, Never, Never, 0});
  for (const auto& skill : skills) {
    int32_t skillIndex = NextSkillIndex(data);
    // A disabled one leaves a blank entry, which keeps the numbers of those after it the same on
    // both sides of the switch.
    if (IsDisabled(skill->info(), disabledEffects))
      data.passiveSkillInfo.push_back({0, {}, skillIndex});
    else
      data.passiveSkillInfo.emplace_back(*skill, skillIndex);
  }
}

}  // namespace

void GPCharacterData::SetParam(int32_t hp_, int32_t atk_, int32_t spd_, int32_t element_) {
  hp = hp_;
  atk = atk_;
  spd = spd_;
  element = element_;
}

// An unknown number gives a placeholder text rather than an error.
GPBuffInfo GPCharacterData::GetBuffInfo(int32_t skillIndex) const {
  for (const GPActiveSkillInfo& skill : activeSkillInfo)
    if (skill.skillIndex == skillIndex) return skill.buffInfo;
  for (const GPPassiveSkillInfo& skill : passiveSkillInfo)
    if (skill.skillIndex == skillIndex) return skill.buffInfo;
  return {"unDefined", "unDefined", {}};
}

GPPlayerData::GPPlayerData(const std::shared_ptr<Card>& card_, int32_t index_, int32_t arrayIndex_)
    : arrayIndex(arrayIndex_) {
  TakeValues(*this, card_, index_);
  characterID = index_;
  SystemControl* system = SystemControl::GetInstance();
  for (const auto& skill : card->activeSkills()) {
    const std::vector<int32_t>& disabledEffects = system->GetDisabledActiveSkills();
    // A skill without arguments becomes a blank entry with Never in it. If it is disabled too,
    // AddActiveSkill puts the plain attack there instead.
    if (skill->arguments().empty() && !IsDisabled(skill->info(), disabledEffects))
      activeSkillInfo.push_back({0, {}, Never, 0, NextSkillIndex(*this)});
    else
      AddActiveSkill(*this, *skill, disabledEffects);
  }
  // Has to be checked before AddPassiveSkills, which fills the empty list.
  if (activeSkillInfo.empty())
    GPErrorHandle::Log(GPErrorHandle::Misc, "monster " + std::to_string(monsterID) + " has no active skill");
  AddPassiveSkills(*this, card->passiveSkills(), system->GetDisabledPassiveSkills());
}

GPEnemyData::GPEnemyData(const std::shared_ptr<Card>& card_, int32_t wave_, int32_t index_,
                         const DifficultyFactors& difficultyFactors, int32_t remainHp_, int32_t conditionId,
                         int32_t actionId)
    : wave(wave_), ConditionId(conditionId), ActionId(actionId) {
  TakeValues(*this, card_, index_);
  // Enemies of one wave share this number: those of wave 2 have 4 + 2 = 6.
  characterID = PlayerSlots + wave;
  SystemControl* system = SystemControl::GetInstance();
  // Without actions the enemy gets only the blank skill from AddPassiveSkills. Otherwise just the
  // valid entries at the front of the table are read.
  if (const EnemyActions* actions = MasterData::Instance()->GetEnemyAction(actionId))
    for (auto [id, level] :
         std::span(actions->skill_data).first(static_cast<size_t>(actions->GetValidSkillCount())))
      AddActiveSkill(*this, BossSkillData(id, level), system->GetDisabledBossActiveSkills());
  AddPassiveSkills(*this, card->bossPassiveSkills(), system->GetDisabledBossPassiveSkills());

  using Game::Const::GPSetting;
  auto [hpFactor, atkFactor, spdFactor] = difficultyFactors;
  // Must come before `hp` is scaled, as it may start from it. With a rate of 1 and a factor of 2,
  // 1000 HP give 2000 for both; in the other order the remainder would be 4000. A remainder of 400
  // is scaled too, to 800.
  remainHp = (remainHp_ == -1 ? hp : Long(remainHp_)) * GPSetting::enemyHPRate() * hpFactor;
  hp = hp * GPSetting::enemyHPRate() * hpFactor;
  atk = atk * atkFactor;
  spd = spd * GPSetting::enemySpeedRate() * spdFactor;
}

GPWaveData::GPWaveData(int32_t wave_, const WaveData& waveData, const DifficultyFactors& difficultyFactors)
    : wave(wave_) {
  for (size_t i = 0; i < waveData.enemies().size(); ++i)
    enemyData.emplace_back(waveData.enemies()[i], wave, static_cast<int32_t>(i), difficultyFactors,
                           waveData.remainHps().at(i), waveData.ConditionId, waveData.ActionId);
}

GPData::GPData(GameEnterLogic* enterLogic, bool useTestData) {
  if (!enterLogic || useTestData)
    InitForTestData();
  else
    InitForRealData(*enterLogic);
  // Read from `enterLogic` even when the rest came from the debug configuration.
  if (enterLogic && enterLogic->isMultiplay())
    multiplayPlayerIdentifiers = enterLogic->GetMultiplayPlayerIdentifier();
}

void GPData::InitForRealData(GameEnterLogic& enterLogic) {
  const auto& floorInfo = enterLogic.GetCurrentFloorInfo();
  const auto& floorData = enterLogic.GetCurrentFloorData();
  const auto& team = enterLogic.GetUserTeam();
  if (!floorInfo || !floorData || !team) throw std::logic_error("no battle has been entered");

  gpTime = floorInfo->battleTime;
  sceneID = floorInfo->sceneId;
  isGrowthBattle = enterLogic.battleType() == Game::BattleType::Growth;
  if (isGrowthBattle) floorChallenges = floorData->challenges;

  auto addPlayer = [this](const std::shared_ptr<Card>& card, int32_t slot) {
    // Skips empty places and slots from 4 on. Cards in slots 0 and 2 get the array indices 0 and
    // 1.
    if (card && slot < PlayerSlots)
      playerDatas.emplace_back(card, slot, static_cast<int32_t>(playerDatas.size()));
  };
  for (int32_t slot = 0; slot < team->teamSize(); ++slot) addPlayer(team->GetCardAtIndex(slot), slot);
  std::shared_ptr<Tutor> chosen = UserTeamLogic::GetInstance()->GetHelperTutor();
  // The helper takes the slot after the team: a team of 3 puts it in slot 3, a team of 4 leaves no
  // room. The one the user chose goes before the one from `enterLogic`, and a shared battle has
  // none.
  if (!enterLogic.isMultiplay()) addPlayer(chosen ? chosen : enterLogic.GetHelperTutor(), team->teamSize());

  // Both lists grow together, so a wave's number finds its layout as well.
  for (const auto& wave : floorData->waves) {
    newObstacleID.push_back(wave->obstableId == 0 ? -1 : wave->obstableId);
    waveDatas.emplace_back(static_cast<int32_t>(waveDatas.size()), *wave, floorInfo->difficultyFactors);
  }
}

GPBuffInfo GPData::GetBuffData(int32_t characterID, int32_t skillIndex) const {
  // Answered first, because -2 is no character's skill and the searches below would miss it.
  if (skillIndex == BurnSkillIndex) return {"ファイアスポット", "燃える", {3, 1, 3}};
  for (const GPPlayerData& player : playerDatas)
    if (player.characterID == characterID) return player.GetBuffInfo(skillIndex);
  // Undoes the numbering of GPEnemyData: character 5 is wave 1. The first enemy answers for its
  // whole wave.
  for (const GPWaveData& wave : waveDatas)
    if (PlayerSlots + wave.wave == characterID && !wave.enemyData.empty())
      return wave.enemyData.front().GetBuffInfo(skillIndex);
  return {"undefined", "undefined", {}};
}

}  // namespace GP
