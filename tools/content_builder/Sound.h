#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content_builder/Builder.h"

namespace content {

// Plays a recipe into a WAV file. `instruments` lists what may play in it.
Step SoundStep(const std::filesystem::path& recipe, const std::filesystem::path& instruments,
               const std::string& path);

// Each line of `list` is a voice that speaks all texts of the table whose key begins with its name: the
// folder for the sounds, the beginning of the keys, the pitch, a syllable's length and the size of the mouth.
void AddVoices(const std::filesystem::path& list, const std::filesystem::path& texts,
               std::vector<Step>* steps);

}  // namespace content
