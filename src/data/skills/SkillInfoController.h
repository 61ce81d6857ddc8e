#pragma once

#include <unordered_map>

#include "data/skills/Skill.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct LoginJson;
}

// The four skill tables of the game, by skill id. The id 0 is always there: cards without skills carry it.
class SkillInfoController : public Singleton<SkillInfoController> {
 public:
  // Applies a full login reply; a list that it lacks leaves its table as it was.
  void UpdateSettings(const Server::Json::LoginJson& json);
  // Adds what the table files hold.
  void SetupWithCSV();

  std::shared_ptr<ActiveSkillInfo> GetActiveSkill(int32_t skillId) const;
  std::shared_ptr<PassiveSkillInfo> GetPassiveSkill(int32_t skillId) const;
  std::shared_ptr<BossSkillInfo> GetBossSkill(int32_t skillId) const;
  std::shared_ptr<PassiveSkillInfo> GetBossPassiveSkill(int32_t skillId) const;
  std::shared_ptr<SkillInfo> GetSkill(Game::SkillCategory category, int32_t skillId) const;

  // Keeps the tables on the device, and reads them back: false, and empty tables, when one is missing.
  void Save(bool forceSync);
  bool Load();

 private:
  template <class T>
  using Table = std::unordered_map<int32_t, std::shared_ptr<T>>;

  void _AddEmptySkills();

  Table<ActiveSkillInfo> _activeSkills;
  Table<PassiveSkillInfo> _passiveSkills;
  Table<BossSkillInfo> _bossSkills;
  Table<PassiveSkillInfo> _bossPassiveSkills;
};
