#include "battle/entry/GameResultLogic.h"

#include "engine/platform/Pending.h"

void GameResultLogic::CompleteGameplay(int32_t /*endWave*/, engine::Action<> onComplete,
                                       OnFailed /*onFailed*/, float /*enemyHPLeft*/) {
  PENDING("the report of a victory");
  onComplete();
}

void GameResultLogic::FailGameplay(engine::Action<> onComplete, OnFailed /*onFailed*/) {
  PENDING("the report of a defeat");
  onComplete();
}
