#pragma once

#include <array>
#include <map>
#include <string>
#include <vector>

#include "data/records/MasterDataBase.h"
#include "engine/objects/ClassInfo.h"
#include "foundation/numbers/Long.h"

// The skills that an enemy can use, by the action numbers from 1 on.
struct EnemyActions : MasterDataBase {
  struct SkillData {
    int32_t id = 0, level = 0;
  };
  int32_t id = 0;
  std::array<SkillData, 10> skill_data{};

  void SetParam(std::string_view json) override;
  int32_t GetValidSkillCount() const;  // up to the first empty one
};

// When an enemy uses them: a script for `Gorsefin::EnemyAction`.
struct EnemyConditionalActions : MasterDataBase {
  int32_t id = 0;
  std::string data;

  void SetParam(std::string_view json) override;
};

namespace Gorsefin {

// One line of a script.
struct EnemyActionData {
  enum class HPType : int32_t { OROVER = 0, ORUNDER = 1, OVER = 2, UNDER = 3, NONE = 4 };
  int32_t Turn = 0;
  int32_t Mod = 0;
  HPType Hptype = HPType::NONE;
  int32_t Hp = 0;          // in percent
  int32_t ActionNum = 0;   // 0 is a normal attack, n the enemy's n-th skill
  int32_t ActionRate = 0;  // its weight among the lines that apply
};

// What was chosen for a turn, and at which HP.
struct EnemyActionCache {
  static const engine::ClassInfo& Class();
  int32_t Turn = 0;
  float HpRate = 0;
  int32_t ActionNum = 0;
};

// Decides what an enemy does in each of its turns, by a script of lines such as
//
//   2=mod:[3],HP:[<=50],[1],[100],
//
// In turn 2 of every 3, with at least 50 percent of its HP, it uses skill 1, with the weight 100. The
// comparison has the enemy's HP on its right. An empty "[]" leaves the cycle or the condition out.
class EnemyAction {
 public:
  explicit EnemyAction(std::string_view script);

  // The enemy's turns count from 1. Asked again in the same turn, it stays with its choice unless the HP has
  // crossed one of that turn's limits.
  int32_t GetAction(int32_t turn, Long hp, Long hpmax);
  bool willUseSkill(int32_t turn, Long hp, Long hpmax) { return GetAction(turn, hp, hpmax) > 0; }

  std::map<int32_t, EnemyActionCache> enemyActionCache;  // by turn; saved with the battle

 private:
  void _ReadLine(std::string_view line);
  bool _Crossed(int32_t turn, float before, float now) const;

  int32_t _Mod;
  std::vector<EnemyActionData> _Data;
};

}  // namespace Gorsefin
