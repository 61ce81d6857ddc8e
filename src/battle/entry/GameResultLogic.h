#pragma once

#include <memory>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/text/Message.h"

// Reports the end of a battle to the server.
class GameResultLogic : public Singleton<GameResultLogic> {
 public:
  using OnFailed = engine::Action<std::shared_ptr<Common::Message>>;

  void CompleteGameplay(int32_t endWave, engine::Action<> onComplete, OnFailed onFailed, float enemyHPLeft);
  void FailGameplay(engine::Action<> onComplete, OnFailed onFailed);
};
