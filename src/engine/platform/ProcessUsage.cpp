#include "engine/platform/ProcessUsage.h"

#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <climits>
#include <cstdlib>
#include <ctime>
#include <fstream>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
#else
#include <malloc.h>
#endif

namespace engine::ProcessUsage {

#if !__has_feature(address_sanitizer)
namespace {

// Freed memory stays with the process, in large pages. The system gives memory page by page, with a fault for
// each: without this, a piece of music that comes and goes would pay for thousands of them each time.
const bool keepsMemory = [] {
  constexpr int Room =
      256 << 20;  // for the first screens; from there on the heap grows by a large page at a time
  constexpr uintptr_t LargePage = 2 << 20;
  mallopt(M_MMAP_THRESHOLD, 32 << 20);  // the most that it takes
  mallopt(M_TRIM_THRESHOLD, INT_MAX);
  mallopt(M_TOP_PAD, Room);
  const auto before = reinterpret_cast<uintptr_t>(sbrk(0));
  void* volatile block = std::malloc(LargePage);  // makes the heap grow
  std::free(block);
  const uintptr_t start = (before + LargePage - 1) / LargePage * LargePage,
                  end = reinterpret_cast<uintptr_t>(sbrk(0));
  mallopt(M_TOP_PAD, LargePage);
  return end > start && madvise(reinterpret_cast<void*>(start), end - start, MADV_HUGEPAGE) == 0;
}();

}  // namespace
#endif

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
