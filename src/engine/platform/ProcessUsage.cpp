#include "engine/platform/ProcessUsage.h"

#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <fstream>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#else
#include <malloc.h>
#endif

namespace engine::ProcessUsage {

uint64_t CpuNanoseconds() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<uint64_t>(time.tv_sec) * 1'000'000'000 + static_cast<uint64_t>(time.tv_nsec);
}

size_t RamBytes() {
  size_t all = 0, resident = 0, shared = 0;  // pages
  std::ifstream("/proc/self/statm") >> all >> resident >> shared;
  return (resident - shared) * static_cast<size_t>(sysconf(_SC_PAGESIZE));
}

Heap MeasureHeap() {
#if __has_feature(address_sanitizer)
  const size_t allocated = __sanitizer_get_current_allocated_bytes();
  return {allocated, std::max(allocated, __sanitizer_get_heap_size())};
#else
  const struct mallinfo2 heap = mallinfo2();
  return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd};
#endif
}

}  // namespace engine::ProcessUsage
