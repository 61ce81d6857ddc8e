#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "content_builder/Builder.h"
#include "content_builder/Family.h"

namespace content {

// Plays a recipe into a WAV file. `instruments` lists what may play in it.
Step SoundStep(const std::filesystem::path& recipe, const std::filesystem::path& instruments,
               const std::string& path);

// Each line of `list` is a voice: the folder for its sounds, the beginning of the keys that it speaks, the
// pitch, a syllable's length and the size of the mouth. It reads the tables `texts`, or one that it names
// last.
void AddVoices(const Source& list, const std::vector<std::filesystem::path>& texts, std::vector<Step>* steps);

}  // namespace content
