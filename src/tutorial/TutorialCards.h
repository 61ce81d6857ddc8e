#pragma once

#include <cstdint>

// The tutors that the tutorial points at, in fixed cells of the grids, and the one that its free draw shows.
namespace Game::Tutorial {
inline constexpr uint32_t SkinTutorId = 1001, PickedTutorId = 1009, DrawnTutorId = 1017;
}
