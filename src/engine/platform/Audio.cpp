/*
 * Reads sounds into chunks for SDL_mixer and plays them through components that share 48 channels.
 * Reading takes the quickest way that fits: a length alone in silence, the file's own samples
 * where the device takes their format, doubled samples for voices, and SDL's decoder for the rest.
 * A source remembers the number of its channel, and the device's `users` tells whether it still
 * owns it. What is playing, and how far, is reckoned from real time alone, so a source without a
 * channel behaves like one that is heard.
 */
#include "engine/platform/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <optional>
#include <string_view>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/resources/Heads.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/Time.h"

namespace engine {

namespace {

void IgnoreComplaint(const char*, int, const char*, int, const char*, ...) {}

// Without a sound card ALSA prints a page of complaints, though the game simply runs in silence.
void QuietAlsa() {
  using Handler = decltype(&IgnoreComplaint);
  auto setHandler = reinterpret_cast<int (*)(Handler)>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
  if (setHandler) setHandler(&IgnoreComplaint);
}

constexpr int Frequency = 44100, Channels = 2, BytesPerSample = 2, Voices = 48;

// The sound device, opened at the first sound. Without one, SDL's silent driver takes its place.
class Device {
 public:
  Device() {
    if (!_Open()) {
      // The hint counts when the subsystem starts, and the failed `_Open` has left it shut down,
      // so the second try picks its driver anew.
      SDL_SetHint(SDL_HINT_AUDIODRIVER, "dummy");
      _Open();
    }
    if (_open)
      Mix_AllocateChannels(Voices);
    else
      Log::Warning(std::string("no sound: ") + Mix_GetError());
  }
  ~Device() {
    if (!_open) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  // Only compared with `this`, so an entry may outlast its source.
  std::array<const AudioSource*, Voices> users{};  // the last one of each channel

 private:
  bool _Open() {
    QuietAlsa();
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    // Always in this format: SDL converts for devices that have another.
    _open = Mix_OpenAudioDevice(Frequency, AUDIO_S16SYS, Channels, 1024, nullptr, 0) == 0;
    if (!_open) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return _open;
  }
  bool _open = false;
};
Global<Device> device;
Global<bool> isSilent;

template <class Number>
Number NumberAt(std::string_view bytes, size_t place) {
  Number number;
  std::memcpy(&number, bytes.data() + place, sizeof number);
  return number;
}

// The 16-bit samples of a WAV file.
struct Wave {
  bool IsWhole() const { return samples.size() == size; }
  // As long as the device's would be.
  size_t PlayedSize() const {
    // A second at 22050 Hz in one channel has 44100 bytes: its 22050 frames become 44100, at 4
    // bytes each 176400.
    const uint64_t frames = size / BytesPerSample / channels;
    return frames * Frequency / rate * Channels * BytesPerSample;
  }
  std::string_view samples;
  size_t size = 0;  // of the samples, more than there are where the file is cut off
  uint32_t rate = 0;
  uint16_t channels = 0;
};

std::optional<Wave> FindWave(std::string_view file) {
  constexpr size_t HeadSize = 12, ChunkHeadSize = 8, FormatSize = 16;
  if (file.size() < HeadSize || !file.starts_with("RIFF") || file.substr(8, 4) != "WAVE") return {};
  Wave wave;
  for (size_t place = HeadSize; place + ChunkHeadSize <= file.size();) {
    const std::string_view kind = file.substr(place, 4), chunk = file.substr(place + ChunkHeadSize);
    const size_t size = NumberAt<uint32_t>(file, place + 4);
    if (kind == "fmt ") {
      const bool isPlain = std::min(size, chunk.size()) >= FormatSize && NumberAt<uint16_t>(chunk, 0) == 1 &&
                           NumberAt<uint16_t>(chunk, 14) == BytesPerSample * 8;
      if (!isPlain) return {};
      wave.channels = NumberAt<uint16_t>(chunk, 2);
      wave.rate = NumberAt<uint32_t>(chunk, 4);
    } else if (kind == "data") {
      wave.samples = chunk.substr(0, size);
      wave.size = size;
      // The format has to come before the samples; without it both numbers are still 0.
      if (wave.channels == 0 || wave.rate == 0) return {};
      return wave;
    }
    // Chunks are padded to an even size: one of 5 bytes takes 8 + 5 + 1 = 14.
    place += ChunkHeadSize + size + size % 2;
  }
  return {};
}

bool DevicePlaysAsItIs(const Wave& wave) {
  int frequency = 0, channels = 0;
  uint16_t format = 0;
  return Mix_QuerySpec(&frequency, &format, &channels) != 0 && format == AUDIO_S16LSB &&
         frequency == static_cast<int>(wave.rate) && channels == wave.channels &&
         wave.samples.size() % (BytesPerSample * wave.channels) == 0;
}

// Voices have one channel and half of the device's samples: those between are the means of their neighbours.
// SDL would take a hundred times as long.
bool IsHalf(const Wave& wave) {
  return wave.channels == 1 && wave.rate * 2 == Frequency;
}
std::string Doubled(std::string_view half) {
  const size_t count = half.size() / BytesPerSample;
  std::string all(count * 2 * Channels * BytesPerSample, '\0');
  for (size_t i = 0; i < count; ++i) {
    const auto sample = NumberAt<int16_t>(half, i * BytesPerSample);
    // After the last sample comes silence: 100, 200 turn into 100, 150, 200, 100, each written for
    // both sides.
    const int next = i + 1 < count ? NumberAt<int16_t>(half, (i + 1) * BytesPerSample) : 0;
    const auto between = static_cast<int16_t>((sample + next) / 2);
    const int16_t both[] = {sample, sample, between, between};
    std::memcpy(all.data() + i * sizeof both, both, sizeof both);
  }
  return all;
}

}  // namespace

std::shared_ptr<AudioClip> AudioClip::ReadResource(std::string bytes, const std::string& path) {
  const std::optional<Wave> wave = FindWave(bytes);
  std::shared_ptr<AudioClip> clip;
  // Short texts move with their owner, so the chunk is made where the samples have come to rest.
  auto play = [&clip](std::string all, size_t start, size_t size) {
    clip = Loaded::Make<AudioClip>(nullptr, size, std::move(all));
    auto* samples = reinterpret_cast<uint8_t*>(clip->_samples.data() + start);
    // SDL does not copy these samples, so they must live in the clip as long as its chunk.
    clip->_chunk = Mix_QuickLoad_RAW(samples, static_cast<uint32_t>(size));
  };
  // Silence is asked about first, as the next branch opens the device with `*device`; that has to
  // happen before `Mix_QuerySpec` can tell its format.
  if (wave && *isSilent) {
    clip = Loaded::Make<AudioClip>(nullptr, wave->PlayedSize());
  } else if (*device; wave && wave->IsWhole() && DevicePlaysAsItIs(*wave)) {
    // An offset, since moving `bytes` may leave the view pointing at the old place.
    const auto start = static_cast<size_t>(wave->samples.data() - bytes.data());
    play(std::move(bytes), start, wave->samples.size());
  } else if (wave && wave->IsWhole() && IsHalf(*wave)) {
    std::string samples = Doubled(wave->samples);
    const size_t size = samples.size();
    play(std::move(samples), 0, size);
  } else {
    // WAV files that are cut off or in other formats come here too. The chunk comes out in the
    // device's format, so `alen` fits the length reckoned from it.
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (!source) return nullptr;  // an empty file
    Mix_Chunk* chunk = Mix_LoadWAV_RW(source, 0);
    SDL_RWclose(source);
    if (!chunk) return nullptr;
    clip = Loaded::Make<AudioClip>(chunk, chunk->alen);
  }
  clip->name = path;
  return clip;
}

void AudioClip::SetSilence(bool silence) {
  constexpr size_t HeadSize = 256;
  *isSilent = silence;
  // A WAV file's length is reckoned from the size its data chunk states, so the first bytes are
  // enough if that chunk's head is among them.
  if (silence) ReadOnlyHeads(Extension, HeadSize);
}

AudioClip::AudioClip(Mix_Chunk* chunk, size_t bytes, std::string samples)
    : _samples(std::move(samples)),
      _chunk(chunk),
      _size(bytes),
      _length(static_cast<double>(bytes) / (Frequency * Channels * BytesPerSample)) {}

AudioClip::~AudioClip() {
  // SDL halts the channels that play the chunk before freeing it, and `_samples` goes only after
  // this body.
  if (_chunk) Mix_FreeChunk(_chunk);
}

DESCRIBE(AudioSource, Component, {"clip", &AudioSource::_clip},
         {"volume", &AudioSource::Volume, &AudioSource::SetVolume},
         {"muted", &AudioSource::Muted, &AudioSource::SetMuted}, {"loop", &AudioSource::_loop},
         {"Play", &AudioSource::Play}, {"Stop", &AudioSource::Stop})

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  Stop();
  _clip = std::move(clip);
}

void AudioSource::SetVolume(float volume) {
  _volume = Clamp01(volume);
  _ApplyVolume();
}

void AudioSource::SetMuted(bool muted) {
  _muted = muted;
  _ApplyVolume();
}

void AudioSource::SetLoop(bool loop) {
  _loop = loop;
}

// Once its clip has ended, another source may have got the channel.
bool AudioSource::_HasChannel() const {
  return _channel >= 0 && device.Exists() && device->users[static_cast<size_t>(_channel)] == this;
}

// Half volume is 64 of 128. Without a channel the setting waits for `Play`, which applies it.
void AudioSource::_ApplyVolume() const {
  if (_HasChannel())
    Mix_Volume(_channel, _muted ? 0 : static_cast<int>(std::lround(_volume * MIX_MAX_VOLUME)));
}

void AudioSource::Play() {
  Stop();
  if (!_clip) return;
  _playing = true;
  _startedAt = Time::RealNow();
  if (!_clip->_chunk) return;
  // -1 takes the first free channel. If all 48 are busy it returns -1, and the clip runs on by the
  // clock unheard.
  _channel = Mix_PlayChannel(-1, _clip->_chunk, _loop ? -1 : 0);
  if (_channel >= 0) device->users[static_cast<size_t>(_channel)] = this;
  // A channel keeps the volume of its last user, so it is set each time.
  _ApplyVolume();
}

void AudioSource::Stop() {
  // A channel that has passed to another source must not be halted here.
  if (_HasChannel()) Mix_HaltChannel(_channel);
  _channel = -1;
  _playing = _paused = false;
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  _paused = true;
  _pausedAt = Time::RealNow();
  if (_HasChannel()) Mix_Pause(_channel);
}

void AudioSource::Resume() {
  if (!_paused) return;
  _paused = false;
  // The start moves by the length of the pause: started at 10, paused at 12 and resumed at 15, it
  // becomes 13, and the position is still 2.
  _startedAt += Time::RealNow() - _pausedAt;
  if (_HasChannel()) Mix_Resume(_channel);
}

// By the clock, not by the device, so that it is the same everywhere.
bool AudioSource::IsPlaying() const {
  return _playing && !_paused && (_loop || Time::RealNow() - _startedAt < _clip->_length);
}

double AudioSource::Position() const {
  if (!_playing || _clip->_length <= 0) return 0;
  double passed = (_paused ? _pausedAt : Time::RealNow()) - _startedAt;
  // After 7.5 seconds a clip of 3 is at 1.5 if it loops, and at 3 if not.
  return _loop ? std::fmod(passed, _clip->_length) : std::min(passed, _clip->_length);
}

}  // namespace engine
