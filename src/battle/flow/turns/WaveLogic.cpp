/*
 * Takes the battle from wave to wave. StartWave sets up obstacles and bubbles, waits for a lock,
 * brings in the enemies and plays their entrance before turns may begin. EndWave clears the field,
 * waits for its own lock, and then either declares victory or walks on to the next StartWave.
 * `isStartWaveCalled` makes a repeated start or end do nothing.
 */
#include "battle/flow/turns/WaveLogic.h"

#include "app/sound/SoundManager.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/presentation/animators/EnemyIconAnim.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/scenes/GPScene.h"

namespace GP {

// Only a pointer to the waves is kept, so their array has to outlive this object.
WaveLogic::WaveLogic(GPMainLogic* gp, std::span<GPWaveData> waves)
    : _gp(gp), _gpWaveDatas(waves.data()), _totalWave(static_cast<int32_t>(waves.size())) {}

void WaveLogic::StartWave() {
  if (std::exchange(isStartWaveCalled, true)) return;
  _gp->obstacleHandeler->Create(_gp->gpData->newObstacleID.at(static_cast<size_t>(currentWave)), _gp);
  _gp->bubbleHandler->StartWave();
  _gp->eventSystem->startWaveEvent.Invoke();
  WhenFree(_gp->eventSystem->startWaveLock, {this, &WaveLogic::_StartWaveAfterLock});
}

void WaveLogic::_StartWaveAfterLock() {
  GameBattleLogic::GetInstance()->StartWave(currentWave);
  // The enemies must be in place before the effect starts, as it reads their list and enters them
  // in the turn race.
  _gp->enemyTeam->InitWave(_gpWaveDatas[currentWave]);
  engine::Routine::Start(this, _StartWaveEffect());
}

engine::Routine WaveLogic::_StartWaveEffect() {
  // A copy, because the coroutine runs over many frames and the team's own list may change
  // meanwhile.
  const std::vector<Enemy*> enemies = _gp->enemyTeam->enemies();
  for (Enemy* enemy : enemies) enemy->spineMonster->myGO->SetActive(false);
  _gp->aTBHandler->InitWave(currentWave);
  _gp->enemyTeam->EnableSkills();
  for (Enemy* enemy : enemies) enemy->enemyIconAnim->PlayEnemyAppearShineAnim();
  // The enemies stay hidden for one frame while their icons begin to shine.
  co_await engine::NextFrame();

  for (Enemy* enemy : enemies) enemy->spineMonster->myGO->SetActive(true);
  co_await engine::Seconds(0.07);

  auto sounds = SoundManager::GetInstance();
  sounds->PlaySoundEffect(SfxId::SE_2003);
  for (Enemy* enemy : enemies)
    _gp->effectHandler->Get(GPEffectType::enemyBirth, enemy->element(), this, true);
  if (currentWave == 0)
    sounds->PlayRandomCharaVoice(_gp->playerTeam->AnyPlayer()->monsterID,
                                 {CharaVoiceId::VO_Battle_Start_01, CharaVoiceId::VO_Battle_Start_02});
  co_await engine::Seconds(1.35);
  _StartWaveAfterEffect();
}

void WaveLogic::_StartWaveAfterEffect() {
  // Releases the lock _EndWaveAfterLock took before the walk. The first wave follows no walk, so
  // there this object has taken none.
  _gp->eventSystem->endWaveLock.UnLock(this);
  _gp->aTBHandler->StartWave();
  isDuringWave = true;
  _gp->eventSystem->startedWaveEvent.Invoke();
}

void WaveLogic::EndWave() {
  if (!std::exchange(isStartWaveCalled, false)) return;
  _gp->eventSystem->endWaveEvent.Invoke();
  _gp->SetPhase(GPMainLogic::Phase::WaitStartWave);
  WhenFree(_gp->eventSystem->endWaveLock, {this, &WaveLogic::_EndWaveAfterLock});
  // These two don't wait for the lock: bubbles and obstacles are cleared even while the end of the
  // wave is held up.
  _gp->bubbleHandler->EndWave();
  _gp->obstacleHandeler->RemoveObstacleAll();
}

void WaveLogic::_EndWaveAfterLock() {
  // The game may have ended while the lock was held.
  if (_gp->isEndGameCalled) return;
  _gp->enemyTeam->DisableWave();
  _gp->enemyTeam->DestroyWave();
  _gp->aTBHandler->EndWave();
  isDuringWave = false;
  // With three waves, ending the one at index 2 raises `currentWave` to 3 and wins. It is then no
  // longer a valid index.
  if (++currentWave >= _totalWave) return _gp->Victory();
  // Held until the next wave's entrance is over, so that an end called during it has to wait.
  _gp->eventSystem->endWaveLock.Lock(this);
  _gp->gpScene->Walk({this, &WaveLogic::StartWave});
}

}  // namespace GP
