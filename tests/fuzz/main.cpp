#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <string>

#include "engine/platform/Log.h"
#include "fuzz/Fuzz.h"

// One program holds all targets; the environment variable FUZZER names the one to run:
//
//   mkdir -p build/fuzz/Reply
//   FUZZER=Reply build/dev/fuzzers -max_total_time=600 build/fuzz/Reply tests/fuzz/seeds

static std::map<std::string, void (*)(std::string_view)>& Targets() {
  static std::map<std::string, void (*)(std::string_view)> targets;
  return targets;
}
static void (*chosen)(std::string_view);

fuzz::Target::Target(const char* name, void (*run)(std::string_view)) {
  Targets()[name] = run;
}

extern "C" int LLVMFuzzerInitialize(int*, char***) {
  const char* name = std::getenv("FUZZER");
  auto found = Targets().find(name ? name : "");
  if (found == Targets().end()) {
    std::fputs("Set FUZZER to one of these:\n", stderr);
    for (const auto& [known, run] : Targets()) std::fprintf(stderr, "  %s\n", known.c_str());
    std::exit(2);
  }
  chosen = found->second;
  engine::Log::SetEnabled(false);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* bytes, size_t size) {
  chosen({reinterpret_cast<const char*>(bytes), size});
  return 0;
}
