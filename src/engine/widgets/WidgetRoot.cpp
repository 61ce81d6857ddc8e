/*
 * Builds a widget screen with a camera of its own and scales it to the window. Make puts the
 * camera below a new root object; Fit reads it and derives the root's scale from what it shows.
 * The pixels per unit are shared by all roots, so the last one fitted decides what PixelsPerUnit
 * tells.
 */
#include "engine/widgets/WidgetRoot.h"

#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/WidgetInput.h"

namespace engine {

DESCRIBE(WidgetRoot, Component, {"width", &WidgetRoot::width}, {"height", &WidgetRoot::height})

namespace {
struct Scale {
  float pixelsPerUnit = static_cast<float>(Window::Height()) / 1136;
};
Global<Scale> scale;
}  // namespace

Ref<WidgetRoot> WidgetRoot::Make(std::string name, int layer) {
  Ref<SceneObject> object = SceneObject::Create(std::move(name));
  Ref<SceneObject> eye = SceneObject::Create("Camera", object);
  object->SetLayerOfTree(layer);
  Ref<Camera> camera = eye->AddComponent<Camera>();
  camera->size = 1;
  camera->near = -10;
  camera->far = 10;
  camera->layers = 1u << layer;
  eye->AddComponent<WidgetInput>();
  // Added last, since Fit looks for the camera below the object and does nothing without one.
  return object->AddComponent<WidgetRoot>();
}

void WidgetRoot::Fit() {
  Ref<Camera> camera = GetCamera();
  if (!camera) return;
  float shownHeight = 2 * camera->size, shownWidth = shownHeight * camera->Aspect();
  // With camera size 1 in a window of 640 by 1280, 1 by 2 is shown; 1 / 640 is the smaller
  // quotient, and 1280 / 2 / 640 gives 1 pixel per unit.
  float unit = std::min(shownWidth / static_cast<float>(width), shownHeight / static_cast<float>(height));
  Object()->SetLocalScale({unit, unit, unit});
  scale->pixelsPerUnit = camera->PixelRect().height / shownHeight * unit;
}

float WidgetRoot::PixelsPerUnit() {
  return scale->pixelsPerUnit;
}

}  // namespace engine
