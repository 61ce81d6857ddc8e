#pragma once

#include <cstddef>
#include <string>

namespace engine {

// Of resources with this extension only so many bytes of the file are loaded, until the engine stops: for
// tests that seldom need more. `Resources::ReadFile` still gives all of them.
void ReadOnlyHeads(std::string extension, size_t size);

}  // namespace engine
