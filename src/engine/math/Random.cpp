#include "engine/math/Random.h"

#include <cmath>
#include <random>

#include "engine/objects/Global.h"

namespace engine::Random {

struct Stream::Numbers {
  std::mt19937 next{std::random_device()()};
};

Stream::Stream() : _numbers(std::make_unique<Numbers>()) {}
Stream::~Stream() = default;

void Stream::Seed(uint32_t seed) {
  _numbers->next.seed(seed);
}

// The standard library's distributions differ from one library to the next, so a seed would not.
int Stream::Range(int lowest, int end) {
  if (end <= lowest) return lowest;
  auto span = static_cast<uint64_t>(int64_t{end} - lowest);
  return static_cast<int>(lowest + static_cast<int64_t>(_numbers->next() * span >> 32));
}
float Stream::Value() {
  return static_cast<float>(_numbers->next() >> 8) * 0x1p-24F;
}
float Stream::Range(float lowest, float end) {
  float value = lowest + (end - lowest) * Value();
  return value < end ? value : std::nextafter(end, lowest);  // rounding may have reached the end
}

static Global<Stream> common;

void Seed(uint32_t seed) {
  common->Seed(seed);
}
int Range(int lowest, int end) {
  return common->Range(lowest, end);
}
float Range(float lowest, float end) {
  return common->Range(lowest, end);
}
float Value() {
  return common->Value();
}

}  // namespace engine::Random
