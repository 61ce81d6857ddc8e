/*
 * Delivers mono 16-bit samples, either from SDL's recording queue or from a replacement signal
 * computed by the clock. The constructor opens a device only if there is no replacement, and a
 * device of 0 means that none is open. Read appends what has gathered since the last call.
 */
#include "engine/platform/Microphone.h"

#include <SDL.h>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"
#include "engine/scene/Time.h"

namespace engine {
namespace {

struct MicrophoneState {
  std::function<double(double)> replacement;
  int open = 0;
};
Global<MicrophoneState> microphoneState;

int64_t SampleOfNow() {
  return static_cast<int64_t>(Time::RealNow() * Microphone::Frequency);
}

}  // namespace

Microphone::Microphone() : _nextSample(SampleOfNow()) {
  ++microphoneState->open;
  if (microphoneState->replacement || SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
  SDL_AudioSpec wanted{};
  wanted.freq = Frequency;
  wanted.format = AUDIO_S16SYS;
  wanted.channels = 1;
  wanted.samples = 512;
  // Without a callback SDL queues the recording for Read to fetch, and with no changes allowed it
  // converts to the wanted format.
  _device = SDL_OpenAudioDevice(nullptr, 1, &wanted, nullptr, 0);
  if (_device != 0) {
    SDL_PauseAudioDevice(_device, 0);
  } else {
    Log::Warning(std::string("no microphone: ") + SDL_GetError());
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
}

Microphone::~Microphone() {
  // The shared state may be gone before the last microphone.
  if (microphoneState.Exists()) --microphoneState->open;
  if (_device == 0) return;
  SDL_CloseAudioDevice(_device);
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Microphone::Read(std::vector<int16_t>* samples) {
  if (microphoneState->replacement) {
    // Catches up with the clock: from 1.00 to 1.02 seconds, samples 48000 to 48959 are made, 960
    // in all.
    for (const int64_t end = SampleOfNow(); _nextSample < end; ++_nextSample) {
      const double level = microphoneState->replacement(static_cast<double>(_nextSample) / Frequency);
      // A level beyond -1 to 1 wouldn't fit into 16 bits.
      samples->push_back(static_cast<int16_t>(level * INT16_MAX));
    }
  } else if (_device != 0) {
    const size_t before = samples->size(), count = SDL_GetQueuedAudioSize(_device) / sizeof(int16_t);
    samples->resize(before + count);
    SDL_DequeueAudio(_device, samples->data() + before, static_cast<uint32_t>(count * sizeof(int16_t)));
  }
}

void Microphone::Replace(std::function<double(double)> signal) {
  microphoneState->replacement = std::move(signal);
}

bool Microphone::IsAnyOpen() {
  return microphoneState->open > 0;
}

}  // namespace engine
