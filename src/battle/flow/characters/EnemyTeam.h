#pragma once

#include <memory>
#include <vector>

#include "battle/flow/characters/Team.h"

namespace GP {

class Enemy;
struct GPWaveData;

// The enemies of the current wave; none between waves.
class EnemyTeam : public Team {
 public:
  explicit EnemyTeam(GPMainLogic* gp);
  ~EnemyTeam() override;

  void InitWave(GPWaveData& waveData);
  void EnableSkills();
  void DisableWave();
  void DestroyWave();

  bool KillZeroHPEnemy();  // whether any begins to fall
  bool CheckIfAllEnemyDie() const;
  bool IsBeaten() const;  // by the last blow, a moment before they fall

  const std::vector<Enemy*>& enemies() const { return _enemies; }
  int32_t Count() const override { return static_cast<int32_t>(_enemies.size()); }
  Enemy* Item(int32_t i) const { return _enemies.at(static_cast<size_t>(i)); }
  Enemy* operator[](int32_t i) const { return Item(i); }
  Character* GetCharacter(int32_t index) const override;

 private:
  std::vector<std::unique_ptr<Enemy>> _owned;  // of all waves: one may end while its enemy's turn still does
  std::vector<Enemy*> _enemies;
};

}  // namespace GP
