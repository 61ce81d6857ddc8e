#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "app/ApplicationControl.h"
#include "foundation/numbers/Long.h"
#include "foundation/text/Message.h"

class BattleProgress;
namespace GP {
class GPMainLogic;
}
namespace MPGame {
struct GameTurnMessage;
}

// Keeps the progress of the running battle, writes it to the device at every turn, and buys the retry.
class GameBattleLogic : public LogicComponent<GameBattleLogic>, public IController {
 public:
  using OnFailed = engine::Action<std::shared_ptr<Common::Message>>;
  static const engine::ClassInfo& Class();

  // Every battle has one, also one that isn't written.
  const std::shared_ptr<BattleProgress>& battleProgress() const { return _battleProgress; }
  bool isProgressExist() const { return _battleProgress != nullptr; }
  engine::Ref<GP::GPMainLogic> mainLogic() const { return _mainLogic; }
  int32_t retryCount() const;
  int32_t turnCount() const;

  void StartGame(GP::GPMainLogic* mainLogic);  // with a new record
  void OnRestoreEvent(GP::GPMainLogic* mainLogic);
  void UpdateGameTurnData(MPGame::GameTurnMessage message, GP::GPMainLogic* gameLogic);
  void UpdateOnly();  // writes the record as it is
  void Reset() { _battleProgress.reset(); }
  void ResetAllGameplayData();  // also the entry's record, and both stored copies

  // Not in the tutorial, a raising run, a shared battle or the debug battle.
  bool CanSaveProgress() const;
  std::string SerializeBattleProgress() const;  // empty where it can't be saved
  // False, and no record, for bytes that hold none.
  bool DeserializeBattleProgress(std::string_view bytes);

  // For the statistics.
  void StartWave(int32_t wave);
  void StartCharacterTurn(Long characterIndex, Long numOfBubbleBegin);
  void CharacterTurnStatistic(Long attackDamage, Long combo, Long UseSkillId);
  void CharacterDie(Long characterIndex);
  void EndGame(Long usedTime, Long remainingTime);
  std::string GetStatisticsJson() const;

  bool CanRevive() const;
  bool CanAutoRetry() const;  // unasked and free
  bool CanRetreat() const;
  bool IsEnoughAssetToRevive(std::shared_ptr<Common::Message>& failMessage) const;
  void Revive(engine::Action<> onComplete, OnFailed onFailed);

  void LogicUpdate(float dt) override;
  void OnApplicationPause(bool /*isPause*/) override {}

 private:
  engine::Ref<GP::GPMainLogic> _mainLogic;
  std::shared_ptr<BattleProgress> _battleProgress;
};
