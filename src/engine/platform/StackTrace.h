#pragma once

#include <string>

namespace engine {

// The calls that led here, the innermost first, one a line: a name, or a place for addr2line.
std::string StackTrace();
// The same for the place where this thread last threw an error.
std::string StackTraceOfLastError();

}  // namespace engine
