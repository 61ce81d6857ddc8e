#pragma once

#include "battle/field/moves/FingerMovingData.h"
#include "battle/field/shot/StartShootData.h"
#include "multiplayer/records/TurnMessages.h"

// What the acting player does, for the other devices to show.
namespace MPGame {

// The aiming finger.
struct PlayerMoveMessage : ByteRecord<PlayerMoveMessage> {
  void Travel(Wire& wire);
  std::string ToString() const;

  GP::MovePhase phase = GP::MovePhase::WaitFingerDown;
  float directionX = 0, directionY = 0;  // -1 to 1
  float scale = 0;                       // 0 to 1
};

// The same as it goes down, with the bubbles at that moment.
struct PlayerStartMoveMessage : ByteRecord<PlayerStartMoveMessage> {
  void Travel(Wire& wire);
  std::string ToString() const { return "PlayerStartMoveMessage - " + playerMove.ToString(); }

  PlayerMoveMessage playerMove;
  BubbleStatusMessage bubbleStatus;
};

// Places and angles travel with two decimals, lengths with three.
struct PlayerShootMessage : ByteRecord<PlayerShootMessage> {
  using ShootData = GP::StartShootLineData;
  void Travel(Wire& wire);
  void Reset() { *this = {}; }

  float lineLength = 0;
  int32_t numBound = 0;
  bool feverAtk = false;
  std::vector<ShootData> data;
};

struct TurnActionMessage : ByteRecord<TurnActionMessage> {
  static constexpr int32_t Shoot = 0, UseSkill = 1, RunOut = 2, StartFever = 3, EndFeverTaps = 4;
  void Travel(Wire& wire);

  int32_t currentTurn = 0;
  int32_t action = Shoot;
  int32_t skillIndex = 0;  // but for a shot: the taps of a fever, else how many shots of the turn came before
  PlayerShootMessage shootData{};

  // Behind a shot travel these, and each of its segments' hits and split mark.
  int32_t shotNumber = 0;  // in the turn
  std::vector<float> poses{};
};

enum class Emoji : uint8_t { Emoji_1, Emoji_2, Emoji_3, Emoji_4, Emoji_5, Emoji_6, Voice };

struct EmojiMessage : ByteRecord<EmojiMessage> {
  void Travel(Wire& wire);

  int32_t characterIndex = 0;
  Emoji emoji = Emoji::Emoji_1;
};

struct TalkingMessage : ByteRecord<TalkingMessage> {
  void Travel(Wire& wire);

  int32_t characterIndex = 0;
  bool isTalking = false;
};

}  // namespace MPGame
