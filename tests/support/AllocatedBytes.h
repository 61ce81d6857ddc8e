#pragma once

#include <cstddef>

#if __has_feature(address_sanitizer)
#include <sanitizer/allocator_interface.h>
// How much memory the program holds.
inline size_t AllocatedBytes() {
  return __sanitizer_get_current_allocated_bytes();
}
#else
#include <malloc.h>
inline size_t AllocatedBytes() {
  return mallinfo2().uordblks;
}
#endif
