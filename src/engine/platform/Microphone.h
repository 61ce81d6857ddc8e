#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace engine {

// The device's microphone, open for as long as this object lives. Without one it gives no samples.
class Microphone {
 public:
  static constexpr int Frequency = 48000;  // one channel

  Microphone();
  ~Microphone();
  Microphone(const Microphone&) = delete;

  void Read(std::vector<int16_t>* samples);  // appends what has come since

  // For tests: what microphones hear from now on, from -1 to 1 at each second of the real time.
  static void Replace(std::function<double(double seconds)> signal);
  static bool IsAnyOpen();

 private:
  uint32_t _device = 0;
  int64_t _nextSample = 0;  // of a replaced one
};

}  // namespace engine
