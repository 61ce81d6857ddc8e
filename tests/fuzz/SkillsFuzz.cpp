#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/skills/core/SyncData.h"
#include "fuzz/Fuzz.h"
#include "multiplayer/records/TurnMessages.h"
#include "support/BattlePlayer.h"
#include "support/TestBattle.h"

// Two players and an enemy whose skills have records of every kind.
constexpr const char* Config = R"(
usePlayerIndexes 0 1
numWave 1
playerAcitiveSkillID 25
playerActiveSkillArgs 10 3 20
playerPassiveSkillIDs 20 48 58 65 89
playerPassiveSkillArgs 2 10 10
enemyAcitiveSkillID 5
enemyActiveSkillArgs 10 3 20
enemyPassiveSkillIDs 32 49 62 63 74
enemyPassiveSkillArgs 1 2 30
)";

// Characters that another device, or a file, describes are restored into a running battle.
FUZZ(Characters) {
  static TestBattle* battle = [] {
    AllowError("StatusOutOfRange");
    AllowError("GetAtIndex out of range");
    auto* started = new TestBattle(Config);
    BattlePlayer(started->drive()).WaitsForMove();
    return started;
  }();
  static const GP::SyncDatas sound(battle->gp());

  auto characters = MPGame::CharacterData::FromByteArray(bytes);
  if (!characters) return;
  GP::SyncDatas damaged;
  damaged.characterData = std::move(*characters);
  damaged.Restore(battle->gp(), false);
  GP::SyncDatas saved(battle->gp());

  for (GP::Player* player : battle->gp()->playerTeam->players()) player->Resurrect();
  sound.Restore(battle->gp(), false);
  engine::Engine::RunFrame();
}
