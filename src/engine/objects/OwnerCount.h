#pragma once

#include <cstddef>

namespace engine {

// How many owners exist: objects, components, routines, tweens and all others. For finding leaks.
size_t OwnerCount();

}  // namespace engine
