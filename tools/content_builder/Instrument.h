#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace content {

constexpr int SamplesPerSecond = 44100;

// Two channels of samples between −1 and 1, left and right by turns.
using Samples = std::vector<float>;

enum class Wave { Sine, Triangle, Square, Saw, Pluck, Noise };

// How a note sounds. Times are in seconds.
struct Instrument {
  Wave wave = Wave::Sine;
  double attack = 0.005, decay = 0.3, sustain = 0.6, release = 0.15;  // `sustain` is a share of the peak
  double ratio = 1, depth = 0, fade = 0.3;  // a second sine, `ratio` times as fast, that bends the wave
  double players = 1, spread = 0;           // who play the same a little out of tune, in cents
  double cutoff = 0, opening = 0;           // a low-pass at a multiple of the note, wider at its start
  double vibrato = 0;                       // cents
  double slide = 0, slideTime = 0.05;       // begins so many half tones off
  double breath = 0;                        // a share of noise
  double octave = 0;
  double volume = 1;
};

// Each line is an instrument: its name, its wave, then pairs of a field above and its value.
std::map<std::string, Instrument> ReadInstruments(const std::filesystem::path& file);

// Adds a note to what sounds already. `place` goes from −1, the left, to 1.
void PlayNote(const Instrument& instrument, double frequency, double start, double length, double volume,
              double place, uint32_t seed, Samples* samples);

// Random numbers that are the same in every build.
class Noise {
 public:
  explicit Noise(uint32_t seed) : _state(seed * 2654435761U + 1) {}
  double Next() {  // −1 to 1
    _state ^= _state << 13, _state ^= _state >> 17, _state ^= _state << 5;
    return _state / 2147483648.0 - 1;
  }

 private:
  uint32_t _state;
};

// A filter that lets low frequencies through, those near its own, or high ones.
class Filter {
 public:
  void Set(double frequency, double sharpness);
  void Feed(double sample);
  double Low() const { return _low; }
  double Band() const { return _band; }
  double High() const { return _high; }

 private:
  double _slope = 0, _damping = 1, _scale = 1;
  double _memory1 = 0, _memory2 = 0, _low = 0, _band = 0, _high = 0;
};

}  // namespace content
