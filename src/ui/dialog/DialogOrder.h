#pragma once

#include "engine/scene/SceneObject.h"

// The dialogs of both front ends: of all dialogs, the newest one lies on top and takes the touches. Canvases
// lie above widgets, so those that are open when a dialog of the first front end opens go right beneath it,
// with their masks. Among the widgets that dialog has the place that its depth gives it.
struct DialogOrder {
  static void OpenedOnWidgets(engine::Ref<engine::SceneObject> dialog);
  static void OpenedOnCanvas(engine::Ref<engine::SceneObject> dialog);

  static engine::Ref<engine::SceneObject> Top();  // none without an open dialog
  static bool IsCanvasOnTop();
};
