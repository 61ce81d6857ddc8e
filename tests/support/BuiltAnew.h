#pragma once

#include "support/Drive.h"

// What is drawn is kept from frame to frame, and drawn again until something changes. This fails if the
// screen would look otherwise had it just been built; both pictures are in build/pictures/ then. A screen
// that moves can't be told.
//
// Leftovers of a frame need that frame to be drawn:
//
//   drive.beforeFrame = [] { engine::Window::SetDrawing(true); };
testing::AssertionResult LooksBuiltAnew(Drive& drive);
