#pragma once

#include "engine/math/Math.h"

namespace engine::Wheel {

// The mouse's wheel turned by so many notches, up and to the right: scrolls the list that lies at that point
// of the window.
void Turn(Vector2 point, Vector2 notches);

}  // namespace engine::Wheel
