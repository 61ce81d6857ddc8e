/*
 * Holds a card's skill ids and builds the skill objects from them when they are first asked for.
 * The setters drop the lists built from the old ids, and the next getter fills its list again. The
 * getters are const but write to mutable members, so concurrent first calls need a lock outside.
 */
#include "data/cards/WarriorData.h"

DESCRIBE(WarriorData, engine::NoBase, {"baseHp", &WarriorData::baseHp}, {"baseAtk", &WarriorData::baseAtk},
         {"baseSpd", &WarriorData::baseSpd}, {"catcherId", &WarriorData::catcherId},
         {"activeSkillIds", &WarriorData::_activeSkillIds},
         {"passiveSkillIds", &WarriorData::_passiveSkillIds},
         {"activeSkillLevel", &WarriorData::_activeSkillLevel})

void WarriorData::SetActiveSkills(std::vector<Long> ids, Long level) {
  _activeSkillIds = std::move(ids);
  _activeSkillLevel = level;
  // Both lists were built from the old ids and level, so both have to go.
  _activeSkills.reset();
  _bossSkills.reset();
}
void WarriorData::SetPassiveSkillIds(std::vector<Long> ids) {
  _passiveSkillIds = std::move(ids);
  _passiveSkills.reset();
  _bossPassiveSkills.reset();
}

template <class T, class Second>
static const std::vector<std::shared_ptr<T>>& Built(std::optional<std::vector<std::shared_ptr<T>>>& skills,
                                                    const std::vector<Long>& ids, Second second) {
  // An optional that holds an empty list counts as built, so a card without skills isn't built
  // again on each call.
  if (!skills) {
    skills.emplace();
    for (Long id : ids) skills->push_back(std::make_shared<T>(id, second));
  }
  return *skills;
}

const std::vector<std::shared_ptr<ActiveSkillData>>& WarriorData::GetActiveSkills() const {
  return Built(_activeSkills, _activeSkillIds, _activeSkillLevel);
}
const std::vector<std::shared_ptr<BossSkillData>>& WarriorData::GetBossSkills() const {
  return Built(_bossSkills, _activeSkillIds, _activeSkillLevel);
}
const WarriorData::Passive& WarriorData::GetPassiveSkills() const {
  return Built(_passiveSkills, _passiveSkillIds, Game::SkillCategory::PassiveSkill);
}
const WarriorData::Passive& WarriorData::GetBossPassiveSkills() const {
  // The same ids as in GetPassiveSkills(), built under the boss category and kept in a list of
  // their own.
  return Built(_bossPassiveSkills, _passiveSkillIds, Game::SkillCategory::BossPassiveSkill);
}
