#pragma once

#include <cstdint>

// The tutors that the tutorial of raising points at, in fixed cells of the grids.
namespace Game::Tutorial {
inline constexpr uint32_t SkinTutorId = 1001, PickedTutorId = 1009;
}
