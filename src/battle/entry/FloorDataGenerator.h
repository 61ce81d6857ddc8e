#pragma once

#include <memory>

#include "foundation/objects/Singleton.h"

class FloorData;

// For trials without a server: a floor of four waves, each with one enemy of the table "FloorEnemy".
class FloorDataGenerator : public Singleton<FloorDataGenerator> {
 public:
  std::shared_ptr<FloorData> GenerateFloorData(int32_t targetFloorId) const;  // no waves without the table
};
