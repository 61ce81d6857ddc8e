#pragma once

#include <optional>
#include <string>

#include "engine/math/Math.h"
#include "engine/scene/SceneObject.h"

// What is shown now, found as people name it.
namespace OnScreen {

std::string AllTexts();  // a line for each
// Where a finger reaches what says this: the whole text, or else a part of it.
std::optional<engine::Vector2> PlaceOf(const std::string& text);
// The only running object whose path ends like this; none without one.
engine::Ref<engine::SceneObject> Find(const std::string& pathEnd);

}  // namespace OnScreen
