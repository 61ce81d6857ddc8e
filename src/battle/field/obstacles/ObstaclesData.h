#pragma once

#include <map>
#include <span>
#include <string_view>
#include <vector>

#include "battle/field/bubbles/BubbleControlData.h"
#include "battle/field/obstacles/ObstacleTypes.h"
#include "engine/math/Curve.h"
#include "foundation/numbers/Long.h"

// One block of a layout. Its line has the kind, the length, and entries that begin with a letter.
struct ObstacleData {
  using Fields = std::span<const std::string_view>;
  using Keys = std::vector<engine::Curve::Key>;

  // Both throw std::invalid_argument for what no block can be made of.
  explicit ObstacleData(Fields data);
  void SetDataEntry(Fields data);

  ObstacleType type;
  int32_t obstacleLength;  // tiles side by side

  engine::Vector3 scale, position;  // "n", with the angle
  float angle = 0;
  int32_t anchor = 4;  // "a": it turns about its first tile (3), its middle (4) or its last tile (5)
  int32_t zIndex = 0;  // "c"
  int32_t maxHP = -1;  // "d": hit points, damage or `ObstacleSlide`; -1 never breaks
  ObstacleAddStatusType addStatusType = ObstacleAddStatusType::Atk;  // "e"
  Keys rotateAnimKeys, translateXAnimKeys, translateYAnimKeys;       // "r", "x", "y": how it moves
  bool isAnimBasedOnGPTime = false;                                  // "b": by turns, not by seconds
  std::vector<engine::Vector3> points;                               // "v"
};

// The layout of a wave: its blocks, its spawn areas and its fever points. The built text has these three
// sections between carriage returns, "~" for an empty one, and a record with '|' between its fields a line.
class ObstaclesData {
 public:
  // Fever points, in hundredths.
  enum class StageSettingKey : int32_t {
    FEVER_GAGE_OBSTACLE = 1,
    FEVER_GAGE_OBSTACLE_BREAK = 2,
    FEVER_GAGE_BUBBLE = 3
  };

  // False, and nothing in it, for a layout that is missing or damaged; the latter is logged.
  bool Load(int32_t id);
  void Read(std::string_view text);  // throws std::invalid_argument

  Long GetHash() const { return _hash + 11; }
  float FeverPoints(StageSettingKey key) const;  // 1 unless set

  std::vector<ObstacleData> data;
  std::vector<BubbleControlData> bubbleControlData;
  std::map<StageSettingKey, int32_t> stageSettings;

 private:
  Long _hash;
};
