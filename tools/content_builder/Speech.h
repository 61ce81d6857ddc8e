#pragma once

#include <string_view>

#include "content_builder/Instrument.h"

namespace content {

// Who babbles. Nobody understands the words, but their sounds, pauses and questions are there.
struct Voice {
  double pitch = 300;     // in hertz
  double syllable = 0.1;  // seconds
  double size = 0.85;     // of the speaker's mouth; 1 is a grown-up's
};

// Japanese text: each kana is a syllable of its own, other characters get one that stays the same for them.
Samples Speak(const Voice& voice, std::string_view text);

}  // namespace content
