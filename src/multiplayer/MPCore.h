#pragma once

#include <span>

#include "battle/flow/turns/ATBHandler.h"
#include "multiplayer/records/ActionMessages.h"

namespace MPGame {

// Keeps the battles of a room in step. So far it only makes records of a battle, which every battle needs to
// be saved, and reads them.
class MPCore {
 public:
  static void Reset();

  static GameTurnMessage _CreateGameTurnMessage(GP::GPMainLogic* gameLogic, int32_t index, bool isUsedSkill,
                                                GP::BubbleType previewBubble,
                                                std::span<const GP::ATBData> atbData,
                                                std::span<const GP::BubbleBigData> bubbleData,
                                                std::vector<uint8_t> additionalGPData);
  static CharacterTurnMessage _CreateCharacterTurnMessage(int32_t index, bool isUsedSkill, bool isStart,
                                                          int32_t value1);
  // With `init` only the random cursors, and no battle is needed.
  static CoreInfoMessage _CreateCoreInfoMessage(GP::GPMainLogic* gamelogic, bool init);
  static GP::SyncDatas _CreateCharacterStatus(GP::GPMainLogic* gameLogic) { return GP::SyncDatas(gameLogic); }
  static ActiveTimeBattleMessage _CreateActiveTimeBattleMessage(std::span<const GP::ATBData> atbData);
  static BubbleDetailMessage _CreateBubbleDetailMessage(std::span<const GP::BubbleBigData> bubbleData);
  static PlayerShootMessage _CreatePlayerShootMessage(const GP::StartShootData& shootData);
  static TurnActionMessage _CreateTurnActionmessage(const GP::StartShootData& shootData);
  static TurnActionMessage _CreateTurnActionmessage(int32_t skillIndex);

  static std::vector<GP::ATBData> _ExtractActiveTimeBattleMessage(const ActiveTimeBattleMessage& message);
  static std::vector<GP::BubbleBigData> _ExtractBubbleDetailMessage(const BubbleDetailMessage& message);
  static GP::StartShootData _ExtractPlayerShootMessage(const PlayerShootMessage& message);
};

}  // namespace MPGame
