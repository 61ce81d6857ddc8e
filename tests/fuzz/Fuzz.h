#pragma once

#include <string_view>

// One way for outside input into the program, to be tried with damaged bytes:
//
//   FUZZ(Tables) { Table::Read(bytes); }
//
// A line in tests/fuzz/CMakeLists.txt names the files that it exercises and its valid seeds.
#define FUZZ(name)                                            \
  static void Fuzz##name(std::string_view bytes);             \
  static const fuzz::Target target##name(#name, &Fuzz##name); \
  static void Fuzz##name([[maybe_unused]] std::string_view bytes)

namespace fuzz {

struct Target {
  Target(const char* name, void (*run)(std::string_view bytes));
};

}  // namespace fuzz
