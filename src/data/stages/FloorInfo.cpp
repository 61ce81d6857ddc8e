/*
 * Turns one positional record into a floor and answers what the floor costs, which stories it
 * plays and which skills suit it. FromJson reads the plain fields straight into the object, then
 * fits the three that need more work: the difficulty factors, the pair of stories and the stamina.
 * The zone link is not part of the record, so code that depends on it does nothing until the link
 * is set from outside.
 */
#include "data/stages/FloorInfo.h"

#include <algorithm>

#include "data/game/GameSetting.h"
#include "data/records/Record.h"
#include "data/skills/SkillInfoController.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/system/Debug.h"

using Game::ContentType;

// The private fields appear under names without their underscore. The zone link has no entry.
DESCRIBE(FloorInfo, engine::NoBase, {"id", &FloorInfo::id}, {"name", &FloorInfo::name},
         {"zoneId", &FloorInfo::zoneId}, {"floorType", &FloorInfo::floorType},
         {"waveCount", &FloorInfo::waveCount}, {"difficulty", &FloorInfo::difficulty},
         {"floorIconId", &FloorInfo::floorIconId}, {"recommendedSkillIds", &FloorInfo::recommendedSkillIds},
         {"willFloorDropTutor", &FloorInfo::willFloorDropTutor}, {"isCleared", &FloorInfo::isCleared},
         {"battleTime", &FloorInfo::battleTime}, {"sceneId", &FloorInfo::sceneId},
         {"bgmId", &FloorInfo::bgmId}, {"block", &FloorInfo::block},
         {"difficultyFactors", &FloorInfo::difficultyFactors},
         {"alterCostRequired", &FloorInfo::alterCostRequired}, {"extraReward", &FloorInfo::extraReward},
         {"dungeonFloorType", &FloorInfo::dungeonFloorType}, {"steps", &FloorInfo::steps},
         {"worldID", &FloorInfo::worldID}, {"areaID", &FloorInfo::areaID},
         {"conditions", &FloorInfo::conditions}, {"maxTurnNum", &FloorInfo::maxTurnNum},
         {"stamina", &FloorInfo::_stamina}, {"scenarioId", &FloorInfo::_scenarioId},
         {"afterScenarioId", &FloorInfo::_afterScenarioId})

std::shared_ptr<FloorInfo> FloorInfo::FromJson(std::string_view json) {
  auto floor = std::make_shared<FloorInfo>();
  std::vector<float> factors;
  std::vector<int32_t> scenarios;
  // The arguments stand in the order of the record's 24 values, which differs from the order in
  // the class. Moving one here would put values into the wrong fields.
  Record(json, 24)(floor->id, floor->zoneId, floor->floorType, floor->name, floor->floorIconId,
                   floor->difficulty, floor->waveCount, floor->recommendedSkillIds, floor->willFloorDropTutor,
                   floor->sceneId, floor->bgmId, floor->isCleared, floor->block, factors,
                   floor->alterCostRequired, floor->extraReward, floor->dungeonFloorType, floor->steps,
                   floor->battleTime, scenarios, floor->worldID, floor->areaID, floor->conditions,
                   floor->maxTurnNum);
  // At most three factors are taken, and a shorter list leaves the default 1 in the rest: a single
  // 2 gives 2, 1, 1.
  std::copy_n(factors.begin(), std::min<size_t>(factors.size(), 3), floor->difficultyFactors.begin());
  // Makes both indexes below valid: a single 7 becomes 7 and 0, an empty list becomes 0 and 0, and
  // values past the second are dropped.
  scenarios.resize(2);
  floor->SetScenarios(scenarios[0], scenarios[1]);
  // The record carries no stamina, so the common setting is copied at this moment. A later change
  // of the setting doesn't reach this floor.
  floor->_stamina = Game::GameSetting::Battle::enterFloorStamina();
  return floor;
}

int32_t FloorInfo::stamina() const {
  // An alternative cost of any other content type doesn't count as stamina, so the floor's own
  // value is returned then.
  return alterCostRequired && alterCostRequired->rewardType() == ContentType::Stamina
             ? alterCostRequired->amount()
             : _stamina;
}

void FloorInfo::SetScenarios(int32_t scenarioId, int32_t afterScenarioId) {
  // A first story of -1 clears both. Kept as it is, it would be non-zero and scenarioType() would
  // report a story.
  if (scenarioId == -1) {
    Debug::LogWarning("想定外のシナリオIDがきています");
    scenarioId = afterScenarioId = 0;
  }
  _scenarioId = scenarioId;
  _afterScenarioId = afterScenarioId;
}

std::vector<std::shared_ptr<PassiveSkillInfo>> FloorInfo::GetRecommendedSkills() const {
  std::vector<std::shared_ptr<PassiveSkillInfo>> skills;
  // The result has one entry for each id, in the same order. What the controller returns goes in
  // unchecked.
  for (int32_t skill : recommendedSkillIds)
    skills.push_back(SkillInfoController::GetInstance()->GetPassiveSkill(skill));
  return skills;
}

void FloorInfo::ZoneSearchSetId(int32_t targetId) {
  // Without a zone link, or in a zone of another type, the call changes nothing and reports
  // nothing.
  if (zone && zone->type == Game::ZoneType::Search) id = targetId;
}
