#pragma once

#include <cstdint>

namespace engine {

// How a value runs from its start to its end: "In" begins slowly, "Out" ends slowly, "InOut" both. "Back"
// swings beyond the end that it names.
enum class Ease : uint8_t {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InExpo,
  OutExpo,
  InOutExpo,
  InBack,
  OutBack,
  InOutBack
};

// The share of the way, 0 at time 0 and 1 at time 1.
double Eased(Ease ease, double time);

}  // namespace engine
