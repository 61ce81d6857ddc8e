#include "core/Dice.h"

#include <numeric>
#include <stdexcept>

namespace services {

void Dice::Follow(int64_t seed) {
  if (seed == _seed) return;
  _seed = seed;
  _numbers.seed(seed != 0 ? seed : std::random_device{}());
}

// Without the standard's distributions, whose results differ from library to library.
size_t Dice::Below(size_t count) {
  if (count == 0) throw std::logic_error("nothing to draw from");
  return _numbers() % count;
}

size_t Dice::Weighted(const std::vector<int64_t>& weights) {
  auto rest = static_cast<int64_t>(Below(std::accumulate(weights.begin(), weights.end(), int64_t{0})));
  size_t index = 0;
  while ((rest -= weights[index]) >= 0) ++index;
  return index;
}

}  // namespace services
