#pragma once

#include <filesystem>

#include "content_builder/Builder.h"

namespace content {

// Turns the layout of a wave that people write, "7-vault.field", into the text that the game reads,
// "ObstacleData/7".
Step ObstaclesStep(const std::filesystem::path& file);

}  // namespace content
