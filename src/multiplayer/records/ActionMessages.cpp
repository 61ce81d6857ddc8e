/*
 * Turns the acting player's aiming, shots, skills and emojis into bytes and back. One Travel
 * serves both directions, so the order and width of its fields are the format itself, and both
 * devices must agree on them. Larger messages call the Travel of the smaller ones they hold.
 */
#include "multiplayer/records/ActionMessages.h"

#include "engine/objects/EnumNames.h"
#include "foundation/numbers/NumberText.h"

namespace MPGame {

void PlayerMoveMessage::Travel(Wire& wire) {
  wire.As<uint8_t>(phase);
  // Any byte can arrive, so the phase is checked against the last one accepted.
  wire.Require(phase <= GP::MovePhase::Blocking);
  wire.Rounded(directionX, 1, 100);
  wire.Rounded(directionY, 1, 100);
  wire.Rounded(scale, 0, 255);
}

std::string PlayerMoveMessage::ToString() const {
  return "PlayerMoveMessage - " + EnumName(phase) + ", " + FloatText(directionX) + ", " +
         FloatText(directionY) + ", " + FloatText(scale);
}

void PlayerStartMoveMessage::Travel(Wire& wire) {
  playerMove.Travel(wire);
  bubbleStatus.Travel(wire);
}

void PlayerShootMessage::Travel(Wire& wire) {
  // Three decimals in 16 signed bits: 1.234 becomes 1234, and 32.767 is the largest length that
  // fits.
  auto length = [&](float& value) { wire.Scaled<int16_t>(value, 1000); };
  wire.Real(lineLength);
  wire.As<uint8_t>(numBound);
  wire.Flag(feverAtk);
  wire.List(data, [&](ShootData& segment) {
    wire.Numbers<int16_t>(segment.bubbleIDs);
    wire.List(segment.lengthToStartPoint, length);
    // The two lists run in parallel, one length for each bubble, but each travels with its own
    // size.
    wire.Require(segment.bubbleIDs.size() == segment.lengthToStartPoint.size());
    for (float* place : {&segment.startPosX, &segment.startPosY, &segment.endPosX, &segment.endPosY})
      wire.Scaled<int16_t>(*place, 100);
    length(segment.availableLength);
    length(segment.lineLengthWhenSegmentLength0);
    length(segment.lineLengthWhenSegmentLengthMax);
    wire.Flag(segment.isLastLineSegment);
    // Unsigned, so the angle must lie between 0 and 655.35.
    wire.Scaled<uint16_t>(segment.angleZ, 100);
    wire.List(segment.bubblesCollectedByNet, [&](std::vector<int32_t>& ids) { wire.Numbers<int16_t>(ids); });
    wire.As<int16_t>(segment.obstacleID);
  });
}

void TurnActionMessage::Travel(Wire& wire) {
  wire.As<uint16_t>(currentTurn);
  wire.As<uint8_t>(action);
  // Anything but a shot ends here. The action goes first since the reader chooses its branch by
  // it; for a shot, skillIndex isn't sent.
  if (action != Shoot) return wire.As<uint8_t>(skillIndex);

  constexpr float LongestLine = 1000;  // a shot takes as long as it is
  shootData.Travel(wire);
  wire.Require(shootData.lineLength <= LongestLine);
  wire.As<uint8_t>(shotNumber);
  // The reader has these segments only once shootData has travelled, so this loop can't move above
  // it.
  for (PlayerShootMessage::ShootData& segment : shootData.data) {
    wire.As<uint8_t>(segment.hits);
    wire.Flag(segment.isSplit);
  }
  wire.List(poses, [&](float& pose) { wire.Real(pose); });
}

void EmojiMessage::Travel(Wire& wire) {
  wire.As<uint8_t>(characterIndex);
  wire.As<uint8_t>(emoji);
  wire.Require(emoji <= Emoji::Voice);
}

void TalkingMessage::Travel(Wire& wire) {
  int32_t state = isTalking;
  wire.As<uint8_t>(characterIndex);
  wire.As<uint8_t>(state);
  // When reading, 1 means talking and any other value not.
  isTalking = state == 1;
}

}  // namespace MPGame
