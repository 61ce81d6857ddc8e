#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "battle/BattleEnums.h"
#include "foundation/numbers/Long.h"

// Where bubbles stand, and the records that carry them into saved progress and to other devices.
namespace GP {

// A bubble lives as long as its battle's field.
class Bubble;
using BubbleList = std::vector<Bubble*>;
using Bubbles = std::span<Bubble* const>;
int32_t CountNormBubbles(Bubbles bubbles);

// One of the places of a spawn area's grid.
struct BubblePlacement {
  // What an area with the factors 1 covers, in field units.
  static constexpr float WIDTH_RANGE = 3.399994f, HEIGHT_RANGE = 6;

  int32_t Id = 0;  // of the area
  Long2 BubblePos;
  float BubblePosLeftUpperConrnerX = 0, BubblePosLeftUpperConrnerY = 0;
  float BubblePosAreaWidthPercentage = 0, BubblePosAreaHeightPercentage = 0;

  engine::Rect Area() const;  // in field units
};

// How a bubble lies and sways, each number within a byte. Positions count across its area; the flags say that
// it lies one area further.
struct BubbleSmallData {
  bool up = false, down = false, left = false, right = false;
  int32_t posX = 0, posY = 0;
  int32_t period = 0, elapsed = 0;
  int32_t rotationZ = 0;

  void SetupFromBubble(const Bubble& bubble);
  void SetupFromRemote(int32_t px, int32_t py, int32_t rz, int32_t pi, int32_t el, bool u, bool d, bool l,
                       bool r);

  // What the numbers stand for.
  engine::Vector2 Center(const BubblePlacement& placement) const;
  float PeriodSeconds() const;
  float ElapsedSeconds() const;
  float Degrees() const;

  friend bool operator==(const BubbleSmallData&, const BubbleSmallData&) = default;
};

// The same, and which bubble it is.
struct BubbleBigData : BubbleSmallData {
  int32_t id = 0;
  BubbleSize size = BubbleSize::Small;
  BubbleType type = BubbleType::None;
  int32_t element = 0;
  int32_t placementId = 0;  // its area

  void SetupFromBubble(const Bubble& bubble);
  void SetupFromRemote(int32_t id, int32_t px, int32_t py, int32_t rz, int32_t pi, int32_t el, bool u, bool d,
                       bool l, bool r, uint8_t s, uint8_t t, uint8_t e);

  friend bool operator==(const BubbleBigData&, const BubbleBigData&) = default;
};

}  // namespace GP
