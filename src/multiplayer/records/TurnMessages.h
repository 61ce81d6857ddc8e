#pragma once

#include "battle/field/bubbles/BubbleData.h"
#include "battle/skills/core/SyncData.h"
#include "multiplayer/records/Wire.h"

// The state of a battle at the start of a turn. A room's master sends it to the others, and a battle that is
// played alone stores it.
namespace MPGame {

struct CharacterTurnMessage : ByteRecord<CharacterTurnMessage> {
  static const engine::ClassInfo& Class();
  void Travel(Wire& wire);
  std::string ToString() const;

  int32_t currentTurn = 0;
  int32_t index = 0;         // the `atbIndex` of whose turn it is
  bool isUsedSkill = false;  // it follows a skill
  bool isStart = false;      // else it tells of the turn's end
  int32_t syncValue1 = 0;    // at the start the next gimmick, at the end the seconds until the next turn
};

struct CoreInfoMessage : ByteRecord<CoreInfoMessage> {
  static const engine::ClassInfo& Class();
  void Travel(Wire& wire);
  std::string ToString() const;

  int32_t gameTimeMillisecond = 0, gamePassedSecond = 0;
  std::vector<int32_t> randomSeed;  // the cursors of `RandLib`
  int32_t bubbleIdGenerateSeed = 0;
};

struct ActiveTimeBattle {
  static const engine::ClassInfo& Class();
  float timeLeft = 0;
  bool isPause = false;
};

struct ActiveTimeBattleMessage : ByteRecord<ActiveTimeBattleMessage> {
  using ActiveTimeBattle = MPGame::ActiveTimeBattle;
  static const engine::ClassInfo& Class();
  void Travel(Wire& wire);
  std::string ToString() const;

  std::vector<ActiveTimeBattle> data;
};

// Every bubble of the field.
struct BubbleDetailMessage : ByteRecord<BubbleDetailMessage> {
  using BubbleStatus = GP::BubbleBigData;
  static const engine::ClassInfo& Class();
  void Travel(Wire& wire);

  std::vector<BubbleStatus> data;
};

// Only how they lie and sway.
struct BubbleStatusMessage : ByteRecord<BubbleStatusMessage> {
  using BubbleStatus = GP::BubbleSmallData;
  void Travel(Wire& wire);

  std::vector<BubbleStatus> data;
};

// The characters. Of a `Long` only the whole part travels.
struct CharacterData {
  static std::string ToByteArray(std::vector<GP::CharacterSyncData> characters);
  static std::optional<std::vector<GP::CharacterSyncData>> FromByteArray(std::string_view bytes);
  static void Travel(Wire& wire, std::vector<GP::CharacterSyncData>& characters);
};

// The blocks. They are stored, but not sent.
struct AdditionalGPMessage {
  static const engine::ClassInfo& Class();
  static AdditionalGPMessage FromList(std::vector<uint8_t> list) { return {std::move(list)}; }

  std::vector<uint8_t> data;
};

struct GameTurnMessage : ByteRecord<GameTurnMessage> {
  static const engine::ClassInfo& Class();
  void Travel(Wire& wire);
  static std::string Pack(std::string_view bytes);
  static std::optional<std::string> Unpack(std::string_view bytes);

  CharacterTurnMessage turn;
  // The rest only at a turn's start.
  CoreInfoMessage coreInfo;
  GP::SyncDatas characterData;
  ActiveTimeBattleMessage activeTimeBattle;
  BubbleDetailMessage bubbleDetail;
  AdditionalGPMessage additionalGPData;
};

// The slots in which the parts of a received record wait for the battle.
struct StartTurnParam {
  enum { CoreInfo, Turn, ATBData, BubbleData, CharacterStatus, COUNT };
};
struct EndActionParam {
  enum { CharacterStatus, COUNT };
};
struct EndTurnParam {
  enum { CharacterIndex, timeUntilNextTurn, COUNT };
};

}  // namespace MPGame
