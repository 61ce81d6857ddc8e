/*
 * Plays silent clips built in memory on a dummy audio device and checks lengths, positions and
 * memory use. The playing time follows the engine's clock, which the first test moves by hand, so
 * nothing waits for real sound. Engine::Stop closes each round.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "engine/platform/Audio.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

using namespace engine;

namespace {

// Silence as a WAV file.
std::string Wave(uint32_t samples, uint32_t rate, uint16_t channels = 1) {
  // Copies the number as it lies in memory, which fits the little-endian WAV format on
  // little-endian machines.
  auto bytes = [](auto value) { return std::string(reinterpret_cast<const char*>(&value), sizeof value); };
  const auto frameSize = static_cast<uint16_t>(channels * 2);
  uint32_t size = samples * frameSize;
  // The 36 bytes counted besides the samples are WAVE (4), the format chunk (8 + 16) and the head
  // of the data chunk (8).
  return "RIFF" + bytes(size + 36) + "WAVEfmt " + bytes(16u) + bytes(uint16_t{1}) + bytes(channels) +
         bytes(rate) + bytes(rate * frameSize) + bytes(frameSize) + bytes(uint16_t{16}) + "data" +
         bytes(size) + std::string(size, '\0');
}

TEST(Audio, TimePassesWithoutADevice) {
  // Must be set before the first sound opens the audio device.
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  ManualClock clock;
  Time::SetClock(&clock);
  {
    for (const char* bytes : {"", "no sound"}) EXPECT_FALSE(AudioClip::ReadResource(bytes, ""));
    auto clip = AudioClip::ReadResource(Wave(22050, 22050), "");
    ASSERT_TRUE(clip);
    EXPECT_NEAR(clip->Length(), 1, 0.01);
    auto source = SceneObject::Create("source")->AddComponent<AudioSource>();
    source->SetClip(clip);
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    clock.seconds += 0.6;
    Time::Advance();
    source->Pause();
    // Paused time doesn't count: the position stays at 0.6 despite these five seconds. The next
    // 0.6 bring it to 1.2, past the end of the one-second clip.
    clock.seconds += 5;
    Time::Advance();
    source->Resume();
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->Position(), 0.6, 0.01);
    clock.seconds += 0.6;
    Time::Advance();
    EXPECT_FALSE(source->IsPlaying());
  }
  Engine::Stop();
}

TEST(Audio, AClipLastsAsLongInEveryFormatAndInSilence) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  for (bool silence : {false, true}) {
    AudioClip::SetSilence(silence);
    for (const std::string& file : {Wave(22050, 22050), Wave(44100, 44100, 2), Wave(48000, 48000, 2)}) {
      auto clip = AudioClip::ReadResource(file, "");
      ASSERT_TRUE(clip);
      EXPECT_NEAR(clip->Length(), 1, 0.01);
      // Whatever the rate and channels of the file, a second is held as about 44100 frames of four
      // bytes. The tolerance leaves room for resampling.
      EXPECT_NEAR(static_cast<double>(clip->MemorySize()), 44100 * 4, 2000);
      auto source = SceneObject::Create("source")->AddComponent<AudioSource>();
      source->SetClip(clip);
      source->Play();
      EXPECT_TRUE(source->IsPlaying());
    }
    Engine::Stop();
  }
}

}  // namespace
