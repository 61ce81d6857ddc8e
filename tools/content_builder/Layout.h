#pragma once

#include <filesystem>

#include "content_builder/Builder.h"

namespace content {

// Turns a layout that people write into the one that the game reads. `texts` is the table of all texts.
// Atlases must have been built into `output`.
Step LayoutStep(const std::filesystem::path& layout, const std::string& name,
                const std::filesystem::path& texts, const std::filesystem::path& output);

}  // namespace content
