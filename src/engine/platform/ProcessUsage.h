#pragma once

#include <cstddef>
#include <cstdint>

// What this process takes of the machine.
namespace engine::ProcessUsage {

uint64_t CpuNanoseconds();  // of all its threads, since its start
size_t RamBytes();          // that lie in memory and are its own

// The allocator's figures, in bytes.
struct Heap {
  size_t allocated = 0, reserved = 0;
};
Heap MeasureHeap();

}  // namespace engine::ProcessUsage
