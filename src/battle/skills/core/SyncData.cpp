/*
 * Takes a snapshot of all characters and puts it back. Saving lets each character fill a fresh
 * record, and stores turn counts and enemy action caches in the battle's progress, if there is
 * one. Restoring matches records to characters by position alone. Values inside a record go by
 * position too, with one read counter for each type, so a reader that skips a value shifts the
 * later ones of that type.
 */
#include "battle/skills/core/SyncData.h"

#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "engine/objects/ClassInfo.h"
#include "engine/platform/Log.h"

namespace GP {

namespace {

// Saving and restoring both take their order from here. After a change to it, stored snapshots
// would land on the wrong characters.
std::vector<Character*> CharactersOf(const GPMainLogic& gp) {
  std::vector<Character*> characters(gp.enemyTeam->enemies().begin(), gp.enemyTeam->enemies().end());
  characters.insert(characters.end(), gp.playerTeam->players().begin(), gp.playerTeam->players().end());
  return characters;
}

// Holds a flag of the battle, also against an error.
struct Held {
  // Members are initialised in the order of their declaration, so flag must stay declared above
  // before: the exchange already uses it.
  Held(bool& flag_, bool value) : flag(flag_), before(std::exchange(flag, value)) {}
  ~Held() { flag = before; }

  bool& flag;
  bool before;
};

}  // namespace

DESCRIBE(SyncData, engine::NoBase, {"boolData", &SyncData::_boolData}, {"longData", &SyncData::_longData},
         {"floatData", &SyncData::_floatData}, {"intData", &SyncData::_intData})
DESCRIBE(CharacterSyncData, engine::NoBase, {"hp", &CharacterSyncData::hp}, {"mp", &CharacterSyncData::mp},
         {"dieTimePassed", &CharacterSyncData::dieTimePassed},
         {"createdSecond", &CharacterSyncData::createdSecond},
         {"passiveSkillData", &CharacterSyncData::passiveSkillData},
         {"activeSkillData", &CharacterSyncData::activeSkillData},
         {"statusData", &CharacterSyncData::statusData})
DESCRIBE(SyncDatas, engine::NoBase, {"characterData", &SyncDatas::characterData})

void ReportSkippedRecord(std::string_view whatIsWrong) {
  engine::Log::Warning("A record of the battle is skipped, wrong is " + std::string(whatIsWrong));
}

bool SyncData::GetBoolData() {
  return _boolCounter < _boolData.size() && _boolData[_boolCounter++];
}

Long SyncData::GetLongData() {
  return _longCounter < _longData.size() ? _longData[_longCounter++] : Long(1);
}

float SyncData::GetFloatData() {
  return _floatCounter < _floatData.size() ? _floatData[_floatCounter++] : 1;
}

// Without moveCounter the value is only looked at: for {4, 9}, calls with false, true, true and
// true give 4, 4, 9 and 1.
int32_t SyncData::GetIntData(bool moveCounter) {
  if (_intCounter >= _intData.size()) return 1;
  return _intData[moveCounter ? _intCounter++ : _intCounter];
}

CharacterSyncData::CharacterSyncData(int32_t hp_, int32_t mp_, int32_t dieTimePassed_, int32_t createdSecond_,
                                     std::vector<SyncData> passive, std::vector<SyncData> active,
                                     std::vector<SyncData> status)
    : hp(hp_),
      mp(mp_),
      dieTimePassed(dieTimePassed_),
      createdSecond(createdSecond_),
      passiveSkillData(std::move(passive)),
      activeSkillData(std::move(active)),
      statusData(std::move(status)) {}

SyncDatas::SyncDatas(GPMainLogic* gp) {
  const std::vector<Character*> characters = CharactersOf(*gp);
  for (Character* character : characters) character->SaveSyncData(characterData.emplace_back());
  const auto& progress = GameBattleLogic::GetInstance()->battleProgress();
  if (!progress) return;
  // Without this a second snapshot would append to the first, and Restore ignores a list whose
  // length doesn't match.
  progress->elapsedTurns.clear();
  for (const Character* character : characters)
    progress->elapsedTurns.push_back(character->elapsedTurnFromStart);
  progress->enemyActionCache.clear();
  for (Enemy* enemy : gp->enemyTeam->enemies())
    progress->enemyActionCache.push_back(enemy->GetEnemyActionCache());
}

void SyncDatas::Restore(GPMainLogic* gp, bool isCheckError) const {
  std::vector<Character*> characters = CharactersOf(*gp);
  // Checked before anything is changed: a snapshot of 7 characters leaves a battle of 6 as it was.
  if (characters.size() != characterData.size()) return ReportSkippedRecord("the number of characters");
  const auto& progress = GameBattleLogic::GetInstance()->battleProgress();
  if (progress && progress->elapsedTurns.size() == characters.size())  // before the skills that count them
    for (size_t i = 0; i < characters.size(); ++i)
      characters[i]->elapsedTurnFromStart = progress->elapsedTurns[i];
  {
    // Both flags have their former values back before the action caches are set below.
    Held restoring(gp->isRestoring, true), correcting(gp->isCorrecting, isCheckError);
    for (size_t i = 0; i < characters.size(); ++i)
      characters[i]->RestoreSyncData(characterData[i], isCheckError);
  }
  const std::vector<Enemy*>& enemies = gp->enemyTeam->enemies();
  // The characters are restored by now, and stay so when the caches are missing or differ in
  // number.
  if (!progress || progress->enemyActionCache.size() != enemies.size()) return;
  for (size_t i = 0; i < enemies.size(); ++i) enemies[i]->SetEnemyActionCache(progress->enemyActionCache[i]);
}

}  // namespace GP
