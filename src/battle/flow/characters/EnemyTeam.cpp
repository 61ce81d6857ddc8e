/*
 * Builds the enemies of a wave, passes each stage of the wave on to them and tells when they have
 * fallen. InitWave comes first, then EnableSkills, DisableWave and DestroyWave. The last empties
 * only the list of current enemies; the objects stay in `_owned` as long as the team.
 */
#include "battle/flow/characters/EnemyTeam.h"

#include <algorithm>

#include "battle/flow/characters/Enemy.h"
#include "battle/flow/data/GPData.h"
#include "engine/scene/Routine.h"

namespace GP {

EnemyTeam::EnemyTeam(GPMainLogic* gp) : Team(gp) {}
EnemyTeam::~EnemyTeam() = default;

void EnemyTeam::InitWave(GPWaveData& waveData) {
  std::vector<Enemy*> enemies;
  for (GPEnemyData& data : waveData.enemyData)
    enemies.push_back(_owned.emplace_back(std::make_unique<Enemy>(_gp, &data)).get());
  // The list is replaced before the first Init, so an enemy that looks at its team there finds the
  // whole new wave.
  _enemies = std::move(enemies);
  for (Enemy* enemy : _enemies) enemy->Init();
}

void EnemyTeam::EnableSkills() {
  for (Enemy* enemy : _enemies) enemy->Enable();
}

void EnemyTeam::DisableWave() {
  for (Enemy* enemy : _enemies) enemy->Disable();
}

void EnemyTeam::DestroyWave() {
  for (Enemy* enemy : _enemies) enemy->Destroy();
  _enemies.clear();
}

// Starts Die as a routine for enemies without HP that aren't yet marked dead.
bool EnemyTeam::KillZeroHPEnemy() {
  bool killed = false;
  for (Enemy* enemy : _enemies) {
    if (enemy->isDead || enemy->currentHP() > 0) continue;
    engine::Routine::Start(enemy, enemy->Die());
    killed = true;
  }
  return killed;
}

// Also true when there are no enemies, as is IsBeaten.
bool EnemyTeam::CheckIfAllEnemyDie() const {
  return std::ranges::all_of(_enemies, &Enemy::isDead);
}

bool EnemyTeam::IsBeaten() const {
  return std::ranges::all_of(_enemies, [](const Enemy* enemy) { return enemy->currentHP() <= 0; });
}

// Looks for the enemy's own index, whereas Item takes a position in the list.
Character* EnemyTeam::GetCharacter(int32_t index) const {
  auto found = std::ranges::find(_enemies, index, &Enemy::index);
  return found == _enemies.end() ? nullptr : *found;
}

}  // namespace GP
