#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <vector>

namespace GP {

class EO_EnemyTakeDmg;
class EO_PlayerTakeDmg;
class GPMainLogic;

// A log of one battle's damage, for whoever calls `Init` while trying out its numbers.
class DebugDmg {
 public:
  struct MyData {
    std::string content;
    int32_t index = 0;  // the player's slot, or 4 for an enemy
  };

  static std::deque<MyData>& dmgsData();  // the last thousand, the oldest first

  static void Init(GPMainLogic& gp);
  static void PlayerTakeDmg(EO_PlayerTakeDmg& damage);
  static void EnemyTakeDmg(EO_EnemyTakeDmg& damage);
  // The records from the 45th back to the second, as far as they are about these.
  static std::string GetDebugString(const std::vector<int32_t>& indexes);
  static void Clear() { dmgsData().clear(); }
};

}  // namespace GP
