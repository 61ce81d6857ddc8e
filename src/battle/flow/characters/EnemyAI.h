#pragma once

#include <array>
#include <vector>

#include "foundation/numbers/Long.h"

namespace GP {

class Character;
class Enemy;
class GPMainLogic;
class Player;

// Chooses whom an enemy attacks.
class EnemyAI {
 public:
  EnemyAI(GPMainLogic* gp, Enemy* enemy) : _gp(gp), _enemy(enemy) {}
  virtual ~EnemyAI() = default;

  virtual std::vector<Player*> GetTargets(int32_t count) = 0;

  void Init() { _Init(); }
  void Destroy() { _Destroy(); }
  void Enable() { _Enable(); }
  void Disable() { _Disable(); }

 protected:
  virtual void _Init() {}
  virtual void _Destroy() {}
  virtual void _Enable() {}
  virtual void _Disable() {}

  GPMainLogic* _gp;
  Enemy* _enemy;
};

// Draws among the living players, or among those who provoke. Their weights are fixed when the wave starts.
class EnemyAI_Random : public EnemyAI {
 public:
  EnemyAI_Random(GPMainLogic* gp, Enemy* enemy);

  std::vector<Player*> GetTargets(int32_t count) override;
  void SetProb(const Character* player, Long increment);

  std::array<Long, 4> targetProb{30, 30, 30, 30};  // by slot

 private:
  int32_t _DrawSlot() const;
};

}  // namespace GP
