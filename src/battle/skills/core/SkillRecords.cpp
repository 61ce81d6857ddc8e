/*
 * Fills the records from which skills are created, either from master data or from bare numbers.
 * Each source has one helper that makes the common part, and the constructors add what active or
 * passive skills have on top. Both helpers put the same arguments into the skill and into its buff
 * info.
 */
#include "battle/skills/core/SkillRecords.h"

#include "data/skills/SkillData.h"
#include "foundation/containers/ArrayLib.h"

namespace GP {

namespace {

// A skill that the master data lacks gets the effect 0, which does nothing.
template <class Data>
GPSkillInfo FromMaster(const Data& data, int32_t skillIndex) {
  // Starts at argOffset; SIZE_MAX puts no limit of its own on the count.
  std::vector<Long> args =
      ArrayLib::Extract(data.arguments(), static_cast<size_t>(data.argOffset()), SIZE_MAX);
  int32_t id = data.info() ? int32_t(data.info()->effectId()) : 0;
  return {skillIndex, id, args, data.name(), data.details(), {data.name(), data.buffDetails(), args}};
}

// The texts come from the id: "active skill " and 7 give "active skill 7" and "active skill 7
// description".
GPSkillInfo MadeUp(const char* kind, int32_t id, const std::vector<int32_t>& numbers, int32_t skillIndex) {
  std::vector<Long> args(numbers.begin(), numbers.end());
  std::string name = kind + std::to_string(id), desc = name + " description";
  return {skillIndex, id, args, name, desc, {name, desc, args}};
}

}  // namespace

GPActiveSkillInfo::GPActiveSkillInfo(const ActiveSkillData& data, int32_t index)
    : GPSkillInfo(FromMaster(data, index)),
      mp(data.skillMP()),
      cd(data.timeFactor()),
      skillId(data.skillId) {}

GPActiveSkillInfo::GPActiveSkillInfo(int32_t effectId, const std::vector<int32_t>& numbers, int32_t mp_,
                                     int32_t cd_, int32_t index)
    : GPSkillInfo(MadeUp("active skill ", effectId, numbers, index)), mp(mp_), cd(cd_) {}

// The buff info keeps the name and description that it was built with.
void GPActiveSkillInfo::UpdateDesc(std::string name, std::string desc) {
  skillName = std::move(name);
  skillDesc = std::move(desc);
}

GPPassiveSkillInfo::GPPassiveSkillInfo(const PassiveSkillData& data, int32_t index)
    : GPSkillInfo(FromMaster(data, index)), isGoldenSkill(data.info() && data.info()->isGoldenSkill()) {}

GPPassiveSkillInfo::GPPassiveSkillInfo(int32_t effectId, const std::vector<int32_t>& numbers, int32_t index)
    : GPSkillInfo(MadeUp("passive skill ", effectId, numbers, index)) {}

}  // namespace GP
