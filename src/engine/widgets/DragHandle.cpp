/*
 * Moves `target` along with the finger, by the distance converted for the target's parent and
 * scaled in each direction by `follow`.
 */
#include "engine/widgets/DragHandle.h"

#include "engine/input/TouchPresses.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(DragHandle, TouchHandler, {"target", &DragHandle::target}, {"follow", &DragHandle::follow})

void DragHandle::OnMove(Vector2 by) {
  if (target)
    target->SetLocalPosition(target->LocalPosition() + TouchPresses::Distance(by, target->Parent()) * follow);
}

}  // namespace engine
