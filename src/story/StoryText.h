#pragma once

#include <string>

#include "engine/math/Math.h"

// The texts of lines and options.
namespace StoryText {

// Fills the tags: "#hunter#" is the hero's name, "#hunter4003#" that of a certain hero, "#v7#" a variable of
// the story and "#c1001#" the name of a card. Other tags are removed; what is put in stays as it is. Throws
// std::invalid_argument for a number that can't be read.
std::string ReplaceString(const std::string& text);

// What a player wrote, for a text with colour marks: those in it stay as they are.
std::string Literally(std::string written);

std::string ApplyStringColor(const std::string& text, engine::Color color);

}  // namespace StoryText
