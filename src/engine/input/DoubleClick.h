#pragma once

// Many who play with the mouse double-click everything. What the first click has opened or uncovered never
// gets the second one.
namespace engine::DoubleClick {

bool IsSecond();  // the latest touch. False for fingers, which are quick

}  // namespace engine::DoubleClick
