#pragma once

#include <filesystem>
#include <vector>

#include "content_builder/Builder.h"

namespace content {

// The built table of all texts, below the output folder.
constexpr const char* BuiltTexts = "Localization.txt";

// Joins the texts of all features into the one table. Every file begins with the same row of column names,
// and no key may stand twice. `moreRows` are texts that were written elsewhere.
Step TextsStep(std::vector<std::filesystem::path> files, const std::string& moreRows = "");

}  // namespace content
