#pragma once

#include <cstdint>

// Uniform random numbers for what no other device and no later run has to repeat. Tests seed them.
namespace engine::Random {

void Seed(uint32_t seed);
int Range(int lowest, int end);        // below `end`; `lowest` if there is nothing between them
float Range(float lowest, float end);  // below `end`
float Value();                         // from 0, below 1

}  // namespace engine::Random
