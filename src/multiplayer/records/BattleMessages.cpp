/*
 * Packs the start of a battle, a retry and the result into bytes, the long ones compressed through
 * Zipped. As Travel both writes and reads, a changed field order changes the format for both
 * sides.
 */
#include "multiplayer/records/BattleMessages.h"

#include "multiplayer/MPCommon.h"

// The serializer finds classes by their names, which replies don't make known.
static const engine::detail::Registration registeredReward(&Server::Json::ContentJson::Class);

namespace MPGame {

std::string Zipped::Pack(std::string_view bytes) {
  return Common::Compress(bytes);
}

std::optional<std::string> Zipped::Unpack(std::string_view bytes) {
  return Common::Decompress(bytes);
}

void StartGameMessage::Travel(Wire& wire) {
  wire.Block(gameEnterData);
  coreInfo.Travel(wire);
}

void RetryStatusMessage::Travel(Wire& wire) {
  wire.As<int16_t>(currentTurn);
  wire.Flag(isSuccess);
}

std::string PvpResult::ToByteArray(std::string totalScore, std::vector<Server::Json::RewardBox> rewardBoxes) {
  ByteWriter writer;
  ToArray({.totalScore = std::move(totalScore), .rewardBoxes = std::move(rewardBoxes)}, writer);
  return Pack(Serialization::CloseBinaryWriter(writer, "PvpResult"));
}

void PvpResult::Travel(Wire& wire) {
  wire.Text(totalScore);
  wire.List(rewardBoxes, [&](Server::Json::RewardBox& box) {
    wire.Text(box.uid);
    wire.Text(box.type);
    wire.List(box.rewards, [&](Server::Json::ContentJson& reward) {
      // A reward travels as a serialized block. When writing, it is made here; when reading, it
      // starts empty, is filled by Block and then parsed, and a block that can't be parsed fails
      // the Require.
      std::string block = wire.IsReading() ? "" : Serialization::Serialize(reward);
      wire.Block(block);
      if (wire.IsReading()) wire.Require(engine::Deserialize(block, &reward));
    });
  });
}

}  // namespace MPGame
