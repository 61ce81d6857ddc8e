#pragma once

#include <array>

#include "data/game/Content.h"
#include "engine/objects/Owner.h"

class PassiveSkillInfo;
class ZoneInfo;

// A floor of a zone: a battle, a story or both.
class FloorInfo {
 public:
  enum class ScenarioType : int32_t { NONE = 0, BATTLE = 1, STORY = 2 };
  static const engine::ClassInfo& Class();
  virtual ~FloorInfo() = default;

  static std::shared_ptr<FloorInfo> FromJson(std::string_view json);

  int32_t id = 0;
  std::string name;
  int32_t zoneId = 0;
  Game::BattleType floorType{};
  int32_t waveCount = 0;  // 0 for a story alone
  int32_t difficulty = 0, floorIconId = 0;
  std::vector<int32_t> recommendedSkillIds;
  bool willFloorDropTutor = false, isCleared = false;
  int32_t battleTime = 60, sceneId = 1, bgmId = 1, block = 0;
  std::array<float, 3> difficultyFactors{1, 1, 1};  // of the enemies
  std::shared_ptr<Content> alterCostRequired, extraReward;
  Game::DungeonFloorType dungeonFloorType = Game::DungeonFloorType::Battle;
  int32_t steps = 0;  // the levels that a dungeon floor moves the player
  int32_t worldID = 0, areaID = 0, conditions = 0;
  int32_t maxTurnNum = 0;
  engine::Ref<ZoneInfo> zone;  // whose list it is in

  // An alternative cost in stamina comes before the floor's own.
  int32_t stamina() const;
  void SetStamina(int32_t stamina) { _stamina = stamina; }

  // The stories played before and after it; 0 for none.
  void SetScenarios(int32_t scenarioId, int32_t afterScenarioId);
  int32_t ScenarioID() const { return _scenarioId; }
  int32_t AfterScenarioID() const { return _afterScenarioId; }
  ScenarioType scenarioType() const { return _scenarioId ? ScenarioType::STORY : ScenarioType::BATTLE; }

  std::vector<std::shared_ptr<PassiveSkillInfo>> GetRecommendedSkills() const;
  void ZoneSearchSetId(int32_t targetId);  // in a search zone alone

 private:
  int32_t _stamina = 0;
  int32_t _scenarioId = 0, _afterScenarioId = 0;
};
