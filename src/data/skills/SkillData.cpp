/*
 * Resolves the skill ids that characters carry to master records and answers questions about them.
 * The public methods go through info(), which asks SkillInfoController on first use and keeps the
 * record it gets. A boss skill differs only in the table that _Find searches.
 */
#include "data/skills/SkillData.h"

#include "data/skills/SkillInfoController.h"

DESCRIBE(ActiveSkillData, engine::NoBase, {"skillId", &ActiveSkillData::skillId},
         {"skillLevel", &ActiveSkillData::skillLevel})
DESCRIBE(BossSkillData, ActiveSkillData)
DESCRIBE(PassiveSkillData, engine::NoBase, {"skillId", &PassiveSkillData::skillId},
         {"skillCategory", &PassiveSkillData::skillCategory})

static const std::vector<Long> noArguments;

std::shared_ptr<ActiveSkillInfo> ActiveSkillData::_Find() const {
  return SkillInfoController::GetInstance()->GetActiveSkill(skillId);
}
std::shared_ptr<ActiveSkillInfo> BossSkillData::_Find() const {
  return SkillInfoController::GetInstance()->GetBossSkill(skillId);
}

// A miss is not kept, so the next call searches again. A hit stays: a skillId changed later still
// reads the earlier record.
const std::shared_ptr<ActiveSkillInfo>& ActiveSkillData::info() const {
  if (!_info) _info = _Find();
  return _info;
}
std::string ActiveSkillData::name() const {
  return info() ? _info->name() : "";
}
std::string ActiveSkillData::details() const {
  return info() ? _info->GetDetails(skillLevel) : "";
}
std::string ActiveSkillData::buffDetails() const {
  // The cast picks the overload that takes a level, not the one for a SkillCategory.
  return info() ? _info->GetBuffDetails(int32_t(skillLevel)) : "";
}
int32_t ActiveSkillData::skillMP() const {
  return info() ? _info->GetSkillMP(skillLevel) : 1;
}
int32_t ActiveSkillData::timeFactor() const {
  return info() ? _info->GetTimeFactor(skillLevel) : 1;
}
const std::vector<Long>& ActiveSkillData::arguments() const {
  return info() ? _info->GetArguments(skillLevel) : noArguments;
}

const std::shared_ptr<PassiveSkillInfo>& PassiveSkillData::info() const {
  // GetSkill can return a skill of another kind; the cast turns that into null, which counts as no
  // record.
  if (!_info)
    _info = std::dynamic_pointer_cast<PassiveSkillInfo>(
        SkillInfoController::GetInstance()->GetSkill(skillCategory, skillId));
  return _info;
}
std::string PassiveSkillData::name() const {
  return info() ? _info->name() : "";
}
std::string PassiveSkillData::details() const {
  return info() ? _info->GetDetails() : "";
}
std::string PassiveSkillData::buffDetails() const {
  return info() ? _info->GetBuffDetails(skillCategory) : "";
}
const std::vector<Long>& PassiveSkillData::arguments() const {
  // A passive skill has one list, so level 0 reads that one.
  return info() ? _info->GetArguments(0) : noArguments;
}
