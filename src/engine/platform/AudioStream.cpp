/*
 * Mixes sound that arrives in pieces into SDL's output after the clips. `Feed` puts samples into
 * the stream's channel, while SDL's own thread calls `_Mix` to take them out; `lock` guards the
 * channels between the two. `Loudness` needs neither, as it rests on the peak and the time of the
 * last piece.
 */
#include "engine/platform/AudioStream.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <mutex>
#include <unordered_map>

#include "engine/objects/Global.h"
#include "engine/scene/Time.h"

namespace engine {
namespace {

constexpr size_t Lead = StreamBuffer::Frequency * 80 / 1000, Longest = StreamBuffer::Frequency * 300 / 1000;
constexpr double Fading = 0.15;  // seconds for which the last piece counts as being heard

// Adds the streams to what the sound device has mixed of the clips.
class Mixer {
 public:
  struct Channel {
    StreamBuffer buffer;
    float gain = 0;
  };

  Mixer() {
    uint16_t format = 0;
    int outputs = 0;
    _isHeard = Mix_QuerySpec(&_frequency, &format, &outputs) && format == AUDIO_S16SYS && outputs == 2;
    if (_isHeard) Mix_SetPostMix(&_Mix, this);
  }
  ~Mixer() {
    if (_isHeard) Mix_SetPostMix(nullptr, nullptr);
  }
  Mixer(const Mixer&) = delete;

  std::mutex lock;
  std::unordered_map<Identity, Channel> channels;

 private:
  static void _Mix(void* self, uint8_t* bytes, int count) {
    auto* mixer = static_cast<Mixer*>(self);
    const std::span stereo(reinterpret_cast<int16_t*>(bytes), static_cast<size_t>(count) / sizeof(int16_t));
    std::scoped_lock hold(mixer->lock);
    for (auto& [stream, channel] : mixer->channels)
      channel.buffer.MixInto(stereo, mixer->_frequency, channel.gain);
  }

  int _frequency = 0;
  bool _isHeard = false;
};
Global<Mixer> mixer;

}  // namespace

void StreamBuffer::Add(std::span<const int16_t> samples) {
  if (_samples.empty()) _samples.resize(Lead);
  _samples.insert(_samples.end(), samples.begin(), samples.end());
  // At 48000 a second, more than 14400 waiting samples are cut to the newest 3840: with 14000
  // there, a piece of 960 makes 14960, and 11120 go.
  if (_samples.size() > Longest) _samples.erase(_samples.begin(), _samples.end() - Lead);
}

void StreamBuffer::MixInto(std::span<int16_t> stereo, int frequency, float gain) {
  // At 44100 Hz each output frame moves on by about 1.088 samples; at position 1.25 it hears three
  // quarters of sample 1 and a quarter of sample 2.
  const double step = static_cast<double>(Frequency) / frequency;
  for (size_t i = 0; i + 1 < stereo.size(); i += 2, _position += step) {
    const auto at = static_cast<size_t>(_position);
    // Two samples are needed to blend. When they run out, the rest of the stretch stays as it was,
    // and the next `Add` begins with 3840 of silence again.
    if (at + 1 >= _samples.size()) {
      _samples.clear();
      _position = 0;
      return;
    }
    const double between = _position - static_cast<double>(at);
    const auto level = static_cast<int>((_samples[at] * (1 - between) + _samples[at + 1] * between) * gain);
    for (size_t side : {i, i + 1})
      stereo[side] = static_cast<int16_t>(std::clamp(stereo[side] + level, INT16_MIN, INT16_MAX));
  }
  const size_t played = std::min(static_cast<size_t>(_position), _samples.size());
  _samples.erase(_samples.begin(), _samples.begin() + static_cast<ptrdiff_t>(played));
  // The fraction is kept, so that stretches join without a jump.
  _position -= static_cast<double>(played);
}

DESCRIBE(AudioStream, Component, {"volume", &AudioStream::Volume, &AudioStream::SetVolume},
         {"muted", &AudioStream::Muted, &AudioStream::SetMuted})

void AudioStream::SetVolume(float volume) {
  _volume = Clamp01(volume);
  _ApplyGain();
}

void AudioStream::SetMuted(bool muted) {
  _muted = muted;
  _ApplyGain();
}

void AudioStream::_ApplyGain() const {
  // Indexing makes a missing channel, so streams that don't run must stop here.
  if (!mixer.Exists() || !Running()) return;
  std::scoped_lock hold(mixer->lock);
  mixer->channels[this].gain = _Gain();
}

void AudioStream::Feed(std::span<const int16_t> samples) {
  if (!Running()) return;
  int peak = 0;
  for (int16_t sample : samples) peak = std::max(peak, std::abs(int{sample}));
  // Divided by 32768, so the lowest sample, -32768, gives exactly 1.
  _lastPeak = static_cast<float>(peak) / -INT16_MIN;
  _lastFed = Time::RealNow();

  std::scoped_lock hold(mixer->lock);
  Mixer::Channel& channel = mixer->channels[this];
  channel.gain = _Gain();
  channel.buffer.Add(samples);
}

float AudioStream::Loudness() const {
  return Time::RealNow() - _lastFed < Fading ? _lastPeak * _Gain() : 0;
}

void AudioStream::OnDisabled() {
  _lastPeak = 0;
  if (!mixer.Exists()) return;
  std::scoped_lock hold(mixer->lock);
  // The key is the stream's address, so the channel must not outlast it. Samples not yet heard go
  // too.
  mixer->channels.erase(this);
}

}  // namespace engine
