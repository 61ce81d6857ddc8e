/*
 * Prints one line per call to standard error, prefixed for warnings and errors; the length is
 * passed along, so the text needs no closing null.
 */
#include "engine/Log.h"

#include <cstdio>

namespace engine::Log {

namespace {

void Write(const char* kind, std::string_view text) {
  std::fprintf(stderr, "%s%.*s\n", kind, static_cast<int>(text.size()), text.data());
}

}  // namespace

void Info(std::string_view text) {
  Write("", text);
}
void Warning(std::string_view text) {
  Write("warning: ", text);
}
void Error(std::string_view text) {
  Write("error: ", text);
}

}  // namespace engine::Log
