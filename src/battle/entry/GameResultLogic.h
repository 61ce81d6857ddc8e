#pragma once

#include <memory>
#include <string>

#include "battle/entry/GameResultData.h"
#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/text/Message.h"

class BattleProgress;
namespace Server::Json {
struct BattleCompleteJson;
struct PvpFailJson;
struct RewardBox;
}  // namespace Server::Json

// Reports the end of the entered battle to the server, applies the reply to the player, and keeps the result.
// After a refusal the battle's records are gone.
class GameResultLogic : public Singleton<GameResultLogic> {
 public:
  using OnFailed = engine::Action<std::shared_ptr<Common::Message>>;

  // The battle of a raising run isn't reported, and has no result; nor has one without a floor.
  void CompleteGameplay(int32_t endWave, engine::Action<> onComplete, OnFailed onFailed, float enemyHPLeft);
  // The story of a floor without a battle has been read. A refusal leads to the world hub, or is sent again.
  void CompleteStoryFloor(engine::Action<> onComplete);
  void FailGameplay(engine::Action<> onComplete, OnFailed onFailed);
  // The battle that could have been resumed counts as lost; one that is won is reported, and gives what it is
  // worth. `then` runs whatever the server answers.
  void GiveUpInterruptedBattle(const engine::Action<>& then);

  // A room's master reports for all; the others only fetch what they have got.
  void CompleteMultiplayGameplay(int32_t endWave, const std::string& disconnectedPlayerUid,
                                 engine::Action<> onComplete, OnFailed onFailed, float enemyHPLeft);
  void FailMultiplayGameplay(engine::Action<> onComplete, OnFailed onFailed);
  void UpdateMultiplayReward(int32_t endWave, engine::Action<> onComplete);  // no result if they got nothing
  // The result that the master has handed to the room.
  void SetSerializedVictroyResult(std::string bytes);
  const std::string& GetSerializedVictoryResult() const { return _serializedVictoryResult; }

  // Each replaces the result.
  GameResultData& CreateGameResultData();
  void CreateGameResultData(std::shared_ptr<FloorInfo> floorInfo,
                            const Server::Json::BattleCompleteJson& reply);
  void CreateGameResultData(std::shared_ptr<FloorInfo> floorInfo, const std::string& totalScore,
                            const std::vector<Server::Json::RewardBox>& rewardBoxes);
  void CreateFailGameResultData(std::shared_ptr<FloorInfo> floorInfo);

  std::shared_ptr<GameResultData> resultData;  // none before a report, and once the battle is left

 private:
  void _ReportStoredWin(const BattleProgress& battle, const engine::Action<>& then);
  void _TakeVictory(const Server::Json::BattleCompleteJson& reply);
  engine::Action<const Server::Json::PvpFailJson&> _OnDefeatReported(engine::Action<> onComplete,
                                                                     OnFailed onFailed);

  std::string _serializedVictoryResult;
};
