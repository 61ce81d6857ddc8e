#pragma once

#include <string>
#include <vector>

#include "foundation/numbers/Long.h"

class ActiveSkillData;
class PassiveSkillData;

// What a battle is told about its skills.
namespace GP {

// What the statuses of a skill show, and the skill's whole list of arguments, in which they read on.
struct GPBuffInfo {
  std::string name, buffDesc;
  std::vector<Long> args;
};

// What active and passive skills have in common.
struct GPSkillInfo {
  int32_t skillIndex = 0;  // its slot on the character
  int32_t id = 0;          // the effect
  std::vector<Long> args;
  std::string skillName, skillDesc;
  GPBuffInfo buffInfo;
};

struct GPActiveSkillInfo : GPSkillInfo {
  GPActiveSkillInfo(const ActiveSkillData& data, int32_t skillIndex);  // a player's or an enemy's
  GPActiveSkillInfo(int32_t id, const std::vector<int32_t>& args, int32_t mp, int32_t cd, int32_t skillIndex);

  void UpdateDesc(std::string name, std::string desc);

  Long mp, cd;
  int32_t skillId = 1;  // in the master data
};

struct GPPassiveSkillInfo : GPSkillInfo {
  GPPassiveSkillInfo(const PassiveSkillData& data, int32_t skillIndex);
  GPPassiveSkillInfo(int32_t id, const std::vector<int32_t>& args, int32_t skillIndex);

  bool isGoldenSkill = false;
};

}  // namespace GP
