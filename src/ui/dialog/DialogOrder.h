#pragma once

#include "engine/scene/SceneObject.h"

// The dialogs of both front ends: the newest one lies on top and takes the touches. Canvases lie above
// widgets, so the dialogs of the first front end are raised above them, up to the next canvas dialog.
struct DialogOrder {
  static void OpenedOnWidgets(engine::Ref<engine::SceneObject> dialog);
  static void OpenedOnCanvas(engine::Ref<engine::SceneObject> dialog);
  // After a canvas dialog has gone.
  static void Update();

  static engine::Ref<engine::SceneObject> Top();  // none without an open dialog
  static bool IsCanvasOnTop();
};
