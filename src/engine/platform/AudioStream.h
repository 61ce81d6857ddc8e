#pragma once

#include <memory>
#include <span>

#include "engine/scene/Component.h"

namespace engine {

// Sound that comes in pieces, as the device's thread takes it.
class StreamBuffer {
 public:
  static constexpr int Frequency = 48000;  // one channel

  // After a gap it begins a little later, so that uneven arrivals don't tear it. What would be heard too late
  // is dropped.
  void Add(std::span<const int16_t> samples);
  // Adds its next stretch to sound with two channels.
  void MixInto(std::span<int16_t> stereo, int frequency, float gain);

 private:
  std::vector<int16_t> _samples;
  double _position = 0;
};

// Plays what it is fed, beside all clips.
class AudioStream : public Component {
 public:
  static const ClassInfo& Class();

  float Volume() const { return _volume; }  // 0 to 1
  void SetVolume(float volume);
  bool Muted() const { return _muted; }
  void SetMuted(bool muted);

  void Feed(std::span<const int16_t> samples);
  // How loud it is just now, from 0 to 1. By the clock, not by the device, so that it is the same everywhere.
  float Loudness() const;

  void OnDisabled() override;

 private:
  float _Gain() const { return _muted ? 0 : _volume; }
  void _ApplyGain() const;

  float _volume = 1, _lastPeak = 0;
  bool _muted = false;
  double _lastFed = 0;  // real time
};

}  // namespace engine
