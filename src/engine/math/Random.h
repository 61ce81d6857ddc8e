#pragma once

#include <cstdint>
#include <memory>

// Uniform random numbers for what no other device and no later run has to repeat. Tests seed them.
namespace engine::Random {

void Seed(uint32_t seed);
int Range(int lowest, int end);        // below `end`; `lowest` if there is nothing between them
float Range(float lowest, float end);  // below `end`
float Value();                         // from 0, below 1

// The same for one purpose alone, so that no other draw shifts its numbers.
class Stream {
 public:
  Stream();
  ~Stream();

  void Seed(uint32_t seed);
  int Range(int lowest, int end);
  float Range(float lowest, float end);
  float Value();

 private:
  struct Numbers;
  std::unique_ptr<Numbers> _numbers;
};

}  // namespace engine::Random
