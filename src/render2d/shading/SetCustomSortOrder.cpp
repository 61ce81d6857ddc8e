/*
 * Writes one sorting order to the renderers found at the time of the call; one added later needs
 * another call to get it.
 */
#include "render2d/shading/SetCustomSortOrder.h"

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"

DESCRIBE(SetCustomSortOrder, engine::Component, {"customSortOrder", &SetCustomSortOrder::customSortOrder})

void SetCustomSortOrder::SetSortingOrder(int newCustomSortOrder) {
  customSortOrder = newCustomSortOrder;
  for (const auto& renderer : Object()->GetComponentsBelow<engine::Renderer>())
    renderer->sortingOrder = customSortOrder;
}
