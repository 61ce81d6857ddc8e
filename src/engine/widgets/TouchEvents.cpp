/*
 * Passes touches on to lists of actions, and asks for drags just when a list needs them.
 */
#include "engine/widgets/TouchEvents.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(TouchEvents, TouchHandler, {"onPress", &TouchEvents::onPress},
         {"onRelease", &TouchEvents::onRelease}, {"onClick", &TouchEvents::onClick},
         {"onDragStart", &TouchEvents::onDragStart}, {"onDrag", &TouchEvents::onDrag},
         {"onDragEnd", &TouchEvents::onDragEnd}, {"onDragOver", &TouchEvents::onDragOver},
         {"onDragOut", &TouchEvents::onDragOut})

bool TouchEvents::TakesDrags() const {
  // The lists for dragging over and out don't count: they concern a finger that may have come down
  // elsewhere.
  return !onDragStart.Empty() || !onDrag.Empty() || !onDragEnd.Empty();
}

}  // namespace engine
