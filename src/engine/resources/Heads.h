#pragma once

#include <cstddef>
#include <string>

namespace engine {

// Of resource files with this extension only so many bytes are read, until the engine stops: for tests that
// need no more of them.
void ReadOnlyHeads(std::string extension, size_t size);

}  // namespace engine
