/*
 * Writes the calls on the stack as text, and keeps for each thread the addresses of its last
 * throw. To get at these it defines `__cxa_throw`, which a `throw` expression calls: it notes the
 * bare addresses and passes the error on. They are turned into names when `StackTraceOfLastError`
 * is called.
 */
#include "engine/platform/StackTrace.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <typeinfo>

namespace engine {

namespace {

struct Calls {
  static constexpr int Most = 32;
  void* addresses[Most];
  int count = 0;
};
thread_local Calls lastError;

std::string Describe(void* address) {
  Dl_info found{};
  if (!dladdr(address, &found) || !found.dli_fname) return "?";
  if (found.dli_sname) {
    int status = 0;
    char* name = abi::__cxa_demangle(found.dli_sname, nullptr, nullptr, &status);
    std::string text = name ? name : found.dli_sname;
    std::free(name);
    return text;
  }
  // Without a symbol the file's name and the offset in it must do: loaded at 0x1000, the address
  // 0x1234 becomes "+0x234".
  const char* slash = std::strrchr(found.dli_fname, '/');
  char offset[32];
  std::snprintf(offset, sizeof offset, "+0x%zx",
                static_cast<size_t>(static_cast<char*>(address) - static_cast<char*>(found.dli_fbase)));
  return (slash ? slash + 1 : found.dli_fname) + std::string(offset);
}

std::string Describe(const Calls& calls) {
  std::string text;
  // Entry 0 is the function that called `backtrace` itself.
  for (int i = 1; i < calls.count; ++i) text += Describe(calls.addresses[i]) + "\n";
  return text;
}

}  // namespace

std::string StackTrace() {
  Calls calls;
  calls.count = backtrace(calls.addresses, Calls::Most);
  return Describe(calls);
}

std::string StackTraceOfLastError() {
  return Describe(lastError);
}

}  // namespace engine

// Stands before the C++ library's own function: once an error is caught, the calls that led to it are gone.
extern "C" void __cxa_throw(void* error, std::type_info* type, void (*destroy)(void*)) {
  using Throw = void (*)(void*, std::type_info*, void (*)(void*));
  // `RTLD_NEXT` finds the definition after this one, the library's.
  static const auto throwError = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  engine::lastError.count = backtrace(engine::lastError.addresses, engine::Calls::Most);
  throwError(error, type, destroy);
  std::abort();
}
