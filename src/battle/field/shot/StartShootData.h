#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/math/Math.h"

// The record of a shot. Another device shows it as it stands and computes nothing.
namespace GP {

class ShootingLineSegment;

// One straight piece of it.
struct StartShootLineData {
  std::vector<float> lengthToStartPoint;  // of each bubble that it touches
  std::vector<int32_t> bubbleIDs;
  bool isLastLineSegment = false;
  float availableLength = 0;
  // How long the whole line is when the piece begins to grow, and when it is complete.
  float lineLengthWhenSegmentLength0 = 0, lineLengthWhenSegmentLengthMax = 0;
  float angleZ = 0;
  float startPosX = 0, startPosY = 0, endPosX = 0, endPosY = 0;
  std::vector<std::vector<int32_t>> bubblesCollectedByNet;  // for each net its id, then those that it caught
  int32_t obstacleID = -1;                                  // of the block at its end,
  int32_t hits = 1;                                         // and how often that is hit
  bool isSplit = false;                                     // it lies behind a fork

  engine::Vector2 startPos() const { return {startPosX, startPosY}; }
  engine::Vector2 endPos() const { return {endPosX, endPosY}; }
  void Set(const ShootingLineSegment& lineSegment);

  friend bool operator==(const StartShootLineData&, const StartShootLineData&) = default;
};

struct StartShootData {
  float lineLength = 0;
  std::vector<StartShootLineData> lineData = std::vector<StartShootLineData>(50);
  int32_t lineDataCount = 0;   // those beyond it are spare
  int32_t numBound = 0;        // off the walls
  bool feverAtk = false;       // no line: it took all bubbles
  std::vector<float> poses{};  // of the moving blocks, see `ObstacleHandler::GetPoses`

  std::span<const StartShootLineData> segments() const {
    return std::span(lineData).first(static_cast<size_t>(lineDataCount));
  }
  // Makes room for so many segments and gives them to be filled.
  std::span<StartShootLineData> Resize(size_t count) {
    if (lineData.size() < count) lineData.resize(count);
    lineDataCount = static_cast<int32_t>(count);
    return std::span(lineData).first(count);
  }
  void Set(float totalLineLength, std::span<const std::unique_ptr<ShootingLineSegment>> lineSegment,
           int32_t bounces);
  void SetFever() { feverAtk = true; }
};

}  // namespace GP
