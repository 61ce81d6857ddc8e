#include <stdexcept>

#include "battle/field/bubbles/SpawnAreas.h"
#include "battle/field/obstacles/ObstaclesData.h"
#include "fuzz/Fuzz.h"

// A layout that is accepted must be one that a wave can be started with.
FUZZ(Obstacles) {
  ObstaclesData layout;
  try {
    layout.Read(bytes);
  } catch (const std::invalid_argument&) {
    return;
  }
  for (const ObstacleData& block : layout.data) engine::Curve(block.rotateAnimKeys, true).At(100);
  GP::SpawnAreas areas;
  areas.Set(layout.bubbleControlData);
  areas.BuildGrids();
  if (auto area = areas.GetBubbleControlId(GP::BubbleType::Net)) areas.Placement(*area, areas.Take(*area));
}
