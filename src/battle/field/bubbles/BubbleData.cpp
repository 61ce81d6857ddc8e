/*
 * Packs how a bubble lies and sways into numbers from 0 to 255 and unpacks them again. One setup
 * method reads a live bubble, the other takes numbers that are already packed, and the reading
 * methods turn them back into field units, seconds and degrees. Both directions share the
 * constants and the area, so they must change together.
 */
#include "battle/field/bubbles/BubbleData.h"

#include "battle/field/bubbles/Bubble.h"

namespace GP {

namespace {

constexpr float ShortestPeriod = 3, PeriodRange = 0.5f;

// Cuts off rather than rounds, so a value may come back up to 1/255 smaller. Parts outside 0 to 1
// end at the nearest bound.
int32_t ToCode(float part) {
  return part > 0 ? static_cast<int32_t>(std::min(part, 1.0f) * 255) : 0;
}

float FromCode(int32_t code) {
  return static_cast<float>(code) / 255;
}

// A position along one side of an area, which it may have left by that side's length.
int32_t CodeAlong(float position, float start, float length, bool* before, bool* beyond) {
  *before = position < start;
  *beyond = position > start + length;
  // With start 0 and length 2, a position of -0.5 sets `before` and moves to 1.5, which gives the
  // code 191. `Center` takes the length off again and gets about -0.5. Anything further out than
  // one length is clamped.
  if (*before) position += length;
  if (*beyond) position -= length;
  return ToCode((position - start) / length);
}

}  // namespace

int32_t CountNormBubbles(Bubbles bubbles) {
  auto isNorm = [](const Bubble* bubble) { return bubble->bubbleType == BubbleType::Norm; };
  return static_cast<int32_t>(std::count_if(bubbles.begin(), bubbles.end(), isNorm));
}

// The stored corner is the upper one and y grows upwards, so the height is subtracted to reach the
// lower edge.
engine::Rect BubblePlacement::Area() const {
  float height = BubblePosAreaHeightPercentage * HEIGHT_RANGE;
  return {BubblePosLeftUpperConrnerX, BubblePosLeftUpperConrnerY - height,
          BubblePosAreaWidthPercentage * WIDTH_RANGE, height};
}

void BubbleSmallData::SetupFromBubble(const Bubble& bubble) {
  engine::Rect area = bubble.BubblePlacement.Area();
  posX = CodeAlong(bubble.floatCenter.x, area.x, area.width, &left, &right);
  posY = CodeAlong(bubble.floatCenter.y, area.y, area.height, &down, &up);
  period = ToCode((bubble.floatPeriod - ShortestPeriod) / PeriodRange);
  // Kept as a part of the period, so `ElapsedSeconds` needs the decoded period to get seconds.
  elapsed = ToCode(bubble.floatElapsed / bubble.floatPeriod);
  rotationZ = ToCode(bubble.Angle() / 360);
}

void BubbleSmallData::SetupFromRemote(int32_t px, int32_t py, int32_t rz, int32_t pi, int32_t el, bool u,
                                      bool d, bool l, bool r) {
  *this = {u, d, l, r, px, py, pi, el, rz};
}

engine::Vector2 BubbleSmallData::Center(const BubblePlacement& placement) const {
  engine::Rect area = placement.Area();
  float x = FromCode(posX) + (left ? -1.0f : right ? 1.0f : 0.0f);
  float y = FromCode(posY) + (up ? 1.0f : down ? -1.0f : 0.0f);
  return {area.x + x * area.width, area.y + y * area.height};
}

float BubbleSmallData::PeriodSeconds() const {
  return FromCode(period) * PeriodRange + ShortestPeriod;
}

float BubbleSmallData::ElapsedSeconds() const {
  return FromCode(elapsed) * PeriodSeconds();
}

float BubbleSmallData::Degrees() const {
  return FromCode(rotationZ) * 360;
}

void BubbleBigData::SetupFromBubble(const Bubble& bubble) {
  BubbleSmallData::SetupFromBubble(bubble);
  id = bubble.id;
  size = bubble.bubbleSize;
  type = bubble.bubbleType;
  element = bubble.element;
  placementId = bubble.BubblePlacement.Id;
}

void BubbleBigData::SetupFromRemote(int32_t bubbleId, int32_t px, int32_t py, int32_t rz, int32_t pi,
                                    int32_t el, bool u, bool d, bool l, bool r, uint8_t s, uint8_t t,
                                    uint8_t e) {
  BubbleSmallData::SetupFromRemote(px, py, rz, pi, el, u, d, l, r);
  id = bubbleId;
  size = BubbleSize{s};
  type = BubbleType{t};
  element = e;
}

}  // namespace GP
