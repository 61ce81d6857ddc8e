#pragma once

#include "data/stages/BattleReplies.h"
#include "multiplayer/records/TurnMessages.h"

// What a room's master tells of the battle as a whole: its start, a retry, its result.
namespace MPGame {

// The base of the long ones.
struct Zipped {
  static std::string Pack(std::string_view bytes);
  static std::optional<std::string> Unpack(std::string_view bytes);
};

struct StartGameMessage : ByteRecord<StartGameMessage>, Zipped {
  using Zipped::Pack, Zipped::Unpack;
  void Travel(Wire& wire);

  std::string gameEnterData;  // as `GameEnterLogic` serializes it
  CoreInfoMessage coreInfo;
};

struct RetryStatusMessage : ByteRecord<RetryStatusMessage> {
  void Travel(Wire& wire);

  static constexpr int32_t OfRetreat = -1;  // as its turn: the master has left
  int32_t currentTurn = 0;
  bool isSuccess = false;  // else the battle is over
};

struct PvpResult : ByteRecord<PvpResult>, Zipped {
  using Zipped::Pack, Zipped::Unpack;
  static std::string ToByteArray(std::string totalScore, std::vector<Server::Json::RewardBox> rewardBoxes);
  static std::optional<PvpResult> FromByteArray(std::string_view bytes) { return FromArray(bytes); }
  void Travel(Wire& wire);

  std::string totalScore;
  std::vector<Server::Json::RewardBox> rewardBoxes;
};

}  // namespace MPGame
