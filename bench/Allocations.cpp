/*
 * Replaces the global allocation operators so that each thread counts its own calls of new; the
 * difference between two readings is what the code between them allocated.
 */
#include "Allocations.h"

#include <cstdlib>
#include <new>

static thread_local size_t count;

size_t AllocationCount() {
  return count;
}

void* operator new(size_t size, const std::nothrow_t&) noexcept {
  ++count;
  return std::malloc(size > 0 ? size : 1);
}
void* operator new(size_t size) {
  if (void* memory = operator new(size, std::nothrow)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
  std::free(memory);
}
void operator delete(void* memory, size_t) noexcept {
  std::free(memory);
}
