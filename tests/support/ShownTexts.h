#pragma once

#include <string>
#include <vector>

// Reads the texts of the running scene, in both toolkits and in the world, as a proof-reader would.
namespace ShownTexts {

// A line for each that is a raw key, holds an unfilled placeholder, or is cut off although it has no limit of
// lines. What players wrote (texts without marks) may say anything.
std::vector<std::string> Mistakes();

}  // namespace ShownTexts
