#include "engine/math/Random.h"

#include <cmath>
#include <random>

#include "engine/objects/Global.h"

namespace engine::Random {

namespace {
struct State {
  std::mt19937 numbers{std::random_device()()};
};
Global<State> state;
}  // namespace

void Seed(uint32_t seed) {
  state->numbers.seed(seed);
}

// The standard library's distributions differ from one library to the next, so a seed would not.
int Range(int lowest, int end) {
  if (end <= lowest) return lowest;
  auto span = static_cast<uint64_t>(int64_t{end} - lowest);
  return static_cast<int>(lowest + static_cast<int64_t>(state->numbers() * span >> 32));
}
float Value() {
  return static_cast<float>(state->numbers() >> 8) * 0x1p-24F;
}
float Range(float lowest, float end) {
  float value = lowest + (end - lowest) * Value();
  return value < end ? value : std::nextafter(end, lowest);  // rounding may have reached the end
}

}  // namespace engine::Random
