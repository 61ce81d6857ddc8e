#pragma once

#include <filesystem>

#include "content_builder/Builder.h"

namespace content {

// Builds a content folder. The path of a source below its kind's folder is the path by which the game loads
// what is made from it.
void BuildAll(const std::filesystem::path& content, Builder* builder);

}  // namespace content
