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
namespace Server::Json {
struct GenericJson;
}
namespace MPGame {
struct GameTurnMessage;
}

// Keeps the progress of the running battle, writes it to the device at every turn, and pays for going on
// after a defeat.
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
  void UpdateOnly();                                  // writes the record as it is
  void StoreWin(int32_t endWave, float enemyHPLeft);  // before it is reported
  void Reset() { _battleProgress.reset(); }
  void ResetAllGameplayData();  // also the entry's record, and both stored copies
  // The battle is over for this screen. What the server hasn't answered stays stored, to be resumed.
  void LeaveBattle();
  static void GoToTitle();    // which offers to resume it
  bool IsUnanswered() const;  // a win or a paid revival, in a battle that can be resumed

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
  // The boss of a hell zone keeps the damage of a defeat, but not of a retreat.
  bool IsDamageLostByRetreat() const;
  std::string RetryQuestion() const;
  std::string RetreatQuestion() const;
  std::string PriceAfterRetreat() const;  // whether it is lost
  // How a raising run goes on; or that a master's friends lose, too, and what a dungeon's run keeps. It
  // begins with a break, or is empty.
  std::string AfterDefeat() const;
  bool IsEnoughAssetToRevive(std::shared_ptr<Common::Message>& failMessage) const;
  // What is paid for is stored before it is sent, so that a resumed battle sends it again. The server knows
  // what it has charged. `onFailed` hears of a lack of diamonds; in a room, and for a continue, of every
  // refusal.
  void Revive(engine::Action<> onComplete, OnFailed onFailed);
  void ReviveMultiplay(engine::Action<> onComplete, OnFailed onFailed);
  // Without an answer, the title offers it again. It couldn't for a battle that began in a room, so there
  // `offerAgain` does.
  void Continue(engine::Action<> onComplete, OnFailed onFailed, engine::Action<> offerAgain = {});
  void OnRetryFailed();  // the continue is offered from now on
  bool IsRetrySent() const;
  bool IsContinueOffered() const;
  bool IsContinueSent() const;

  void SetPlayerDisconnected(const std::string& playerPid);
  std::string GetDisconnectedPlayerJson() const;

  void LogicUpdate(float dt) override;
  void OnApplicationPause(bool /*isPause*/) override {}

 private:
  engine::Action<const Server::Json::GenericJson&> _OnRetryReply(bool isMultiplay,
                                                                 engine::Action<> onComplete,
                                                                 OnFailed onFailed);

  engine::Ref<GP::GPMainLogic> _mainLogic;
  std::shared_ptr<BattleProgress> _battleProgress;
};
