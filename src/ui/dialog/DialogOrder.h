#pragma once

#include "engine/scene/SceneObject.h"

// The dialogs of both front ends: of all dialogs, the newest one lies on top and takes the touches. Canvases
// lie above widgets, so those that are open when a dialog of the first front end opens go right beneath it,
// with their masks, and so does a screen that opens later: the one before it may still ask something. Among
// the widgets that dialog has the place that its depth gives it, but it lies above the raised parts of
// screens.
struct DialogOrder {
  static void OpenedOnWidgets(engine::Ref<engine::SceneObject> dialog);
  static void OpenedOnCanvas(engine::Ref<engine::SceneObject> dialog);
  static void HasEntered(engine::Ref<engine::SceneObject> view);      // with the screen beneath it
  static void OpenedScreen(engine::Ref<engine::SceneObject> screen);  // on a canvas

  // A screen that the player opens from a dialog lies over that one, until it closes.
  static void Raise(engine::Ref<engine::SceneObject> screen);
  static void Lower(engine::Ref<engine::SceneObject> screen);
  static bool IsScreenOnTop();

  // An opaque screen switches the dialogs beneath it off, and covers what they covered, but for the header.
  static void WillHideScreens(engine::Ref<engine::SceneObject> view);
  static void HasLeft(engine::Ref<engine::SceneObject> view);

  static engine::Ref<engine::SceneObject> Top();  // none without an open dialog
  static bool IsCanvasOnTop();
  static int64_t CountOpened();                  // since the start
  static bool IsOpenSince(int64_t countOpened);  // any that came later
};
