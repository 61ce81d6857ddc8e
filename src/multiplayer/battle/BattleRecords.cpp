// Makes the records of a battle, and reads them.

#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "foundation/numbers/RandLib.h"
#include "multiplayer/battle/MPCore.h"

namespace MPGame {

// Needs a battle: the core record is made with init false, which reads the time handler of
// gameLogic.
GameTurnMessage MPCore::_CreateGameTurnMessage(GP::GPMainLogic* gameLogic, int32_t index, bool isUsedSkill,
                                               GP::BubbleType previewBubble,
                                               std::span<const GP::ATBData> atbData,
                                               std::span<const GP::BubbleBigData> bubbleData,
                                               std::vector<uint8_t> additionalGPData) {
  // This record always marks the start of a turn, and the preview bubble travels as a plain number
  // in syncValue1.
  return {.turn = _CreateCharacterTurnMessage(index, isUsedSkill, true, static_cast<int32_t>(previewBubble)),
          .coreInfo = _CreateCoreInfoMessage(gameLogic, false),
          .characterData = _CreateCharacterStatus(gameLogic),
          .activeTimeBattle = _CreateActiveTimeBattleMessage(atbData),
          .bubbleDetail = _CreateBubbleDetailMessage(bubbleData),
          .additionalGPData = AdditionalGPMessage::FromList(std::move(additionalGPData))};
}

CharacterTurnMessage MPCore::_CreateCharacterTurnMessage(int32_t index, bool isUsedSkill, bool isStart,
                                                         int32_t value1) {
  // The turn number isn't a parameter but comes from the battle singleton at this moment, so call
  // this while the turn to be recorded is the current one.
  return {.currentTurn = GameBattleLogic::GetInstance()->turnCount(),
          .index = index,
          .isUsedSkill = isUsedSkill,
          .isStart = isStart,
          .syncValue1 = value1};
}

CoreInfoMessage MPCore::_CreateCoreInfoMessage(GP::GPMainLogic* gamelogic, bool init) {
  CoreInfoMessage message;
  message.randomSeed.assign(RandLib::GetSeeds().begin(), RandLib::GetSeeds().end());
  // Returns before gamelogic is touched, so it may be null here. The times and the bubble seed
  // keep their initial values.
  if (init) return message;
  // The cast cuts off the fraction: a passedTime of 12.3456 becomes 12345.
  message.gameTimeMillisecond = static_cast<int32_t>(gamelogic->timeHandler->passedTime * 1000);
  message.gamePassedSecond = gamelogic->timeHandler->secondPassed;
  message.bubbleIdGenerateSeed = GP::Bubble::GetBubbleIdGenerateSeed();
  return message;
}

ActiveTimeBattleMessage MPCore::_CreateActiveTimeBattleMessage(std::span<const GP::ATBData> atbData) {
  ActiveTimeBattleMessage message;
  // The entries carry no index, so their order is what ties them to their owners.
  for (const GP::ATBData& entry : atbData) message.data.push_back({entry.timeLeft, entry.isPause});
  return message;
}

BubbleDetailMessage MPCore::_CreateBubbleDetailMessage(std::span<const GP::BubbleBigData> bubbleData) {
  return {.data = {bubbleData.begin(), bubbleData.end()}};
}

PlayerShootMessage MPCore::_CreatePlayerShootMessage(const GP::StartShootData& shootData) {
  // The segments are copied, so the record doesn't depend on the shot afterwards. The poses aren't
  // part of it: _CreateTurnActionmessage adds them beside it.
  return {.lineLength = shootData.lineLength,
          .numBound = shootData.numBound,
          .feverAtk = shootData.feverAtk,
          .data = {shootData.segments().begin(), shootData.segments().end()}};
}

TurnActionMessage MPCore::_CreateTurnActionmessage(const GP::StartShootData& shootData) {
  return {.action = TurnActionMessage::Shoot,
          .shootData = _CreatePlayerShootMessage(shootData),
          .poses = shootData.poses};
}

TurnActionMessage MPCore::_CreateTurnActionmessage(int32_t skillIndex) {
  // SyncGame_UseSkill passes the number of shots here, so skillIndex doesn't choose among skills
  // in that use. The shot data stays empty.
  return {.action = TurnActionMessage::UseSkill, .skillIndex = skillIndex, .shootData = {}};
}

std::vector<GP::ATBData> MPCore::_ExtractActiveTimeBattleMessage(const ActiveTimeBattleMessage& message) {
  std::vector<GP::ATBData> atbData;
  // Keeps the order of the message, the counterpart of _CreateActiveTimeBattleMessage.
  for (const ActiveTimeBattle& entry : message.data) atbData.push_back({entry.timeLeft, entry.isPause});
  return atbData;
}

std::vector<GP::BubbleBigData> MPCore::_ExtractBubbleDetailMessage(const BubbleDetailMessage& message) {
  std::vector<GP::BubbleBigData> bubbles = message.data;
  // Only the copies are changed. Their placement ids are all 0 afterwards, so a caller can't match
  // bubbles by the ids that were recorded.
  for (GP::BubbleBigData& bubble : bubbles) bubble.placementId = 0;
  return bubbles;
}

GP::StartShootData MPCore::_ExtractPlayerShootMessage(const PlayerShootMessage& message) {
  GP::StartShootData shot;
  shot.lineLength = message.lineLength;
  shot.numBound = message.numBound;
  shot.feverAtk = message.feverAtk;
  // Resize has to come first, as it makes the room that the copy writes into. A message without
  // segments gives a shot without them. The poses aren't set here, and ReceiveGame_TurnAction
  // fills them in.
  std::ranges::copy(message.data, shot.Resize(message.data.size()).begin());
  return shot;
}

}  // namespace MPGame
