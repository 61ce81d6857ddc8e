#pragma once

#include <filesystem>
#include <vector>

#include "content_builder/Builder.h"

namespace content {

// What is to be made from a content folder. The path of a source below its kind's folder is the path by which
// the game loads what is made from it.
std::vector<Step> FindSteps(const std::filesystem::path& content);

}  // namespace content
