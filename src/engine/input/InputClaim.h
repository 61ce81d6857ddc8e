#pragma once

#include <vector>

#include "engine/input/Input.h"

// For what lies above the game and keeps its input to itself, also from code that asks `Input` directly.
namespace engine::InputClaim {

// `Input::Touches` leaves this one out, until it is lifted. The toolkits still get it.
void ClaimTouch(int id);
// In this frame no key went down and none is held. What is typed still reaches the field that has the focus.
void ClaimKeys();

const std::vector<Touch>& AllTouches();  // the claimed ones too

}  // namespace engine::InputClaim
