#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace content {

// A recipe for music or an effect: parts, each played by an instrument. Times are in beats.
struct Score {
  struct Note {
    double start, length;
    double pitch;  // half tones; 69 is the A of 440 hertz
    double volume;
  };
  struct Part {
    int line;
    std::string instrument;
    double volume = 1, place = 0;  // from −1, the left, to 1
    std::vector<Note> notes;
  };

  double beatsPerMinute = 120, beats = 0;
  double volume = 1, echo = 0, echoSeconds = 1;
  bool loop = false;
  std::vector<Part> parts;
};

Score ReadScore(const std::filesystem::path& file);

}  // namespace content
