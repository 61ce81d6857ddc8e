#pragma once

#include <string>
#include <vector>

// What a row of the master data does in the `Arena`, worked out by hand from its description. The first
// player has it, or the enemy, which uses an active skill in its first turn.
struct SkillRow {
  int id;
  // "steps > what is seen then; steps > …". Beside the arena's steps:
  //
  //   elementE=2, gender0=1, atkE=100   set before the battle
  //   casts                             the enemy uses a skill that does nothing
  //   save                              the battle is taken up again from its next turn start; by default at
  //   the end
  std::string script;
  std::vector<std::string> unsaved{};  // what may differ then
};

std::vector<SkillRow> SkillRows();
