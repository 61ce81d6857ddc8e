#pragma once

#include <cstdint>
#include <random>
#include <vector>

namespace services {

// All chance in the game's rules; the setting "seed" makes it repeat. Secrets come from `Random` in Crypto.h.
class Dice {
 public:
  // Begins anew whenever the seed changes. With 0, nobody can tell what comes.
  void Follow(int64_t seed);

  size_t Below(size_t count);
  // An index, each as often as its weight says.
  size_t Weighted(const std::vector<int64_t>& weights);

 private:
  int64_t _seed = 0;
  std::mt19937_64 _numbers{std::random_device{}()};
};

}  // namespace services
