#pragma once

#include "engine/SceneObject.h"

// Small operations on what was built from layouts.
class PsdUITools {
 public:
  // Adds to the depth of every panel on and below an object; of every widget where the object has no panel.
  static void AdjustDepth(engine::Ref<engine::SceneObject> go, int adjustment);
  // In front of everything else below the root.
  static void BringForward(engine::Ref<engine::SceneObject> go, engine::Ref<engine::SceneObject> root);
  // Renumbers the panels on and below the root from 0; equal depths stay equal.
  static void NormalizePanelDepths(engine::Ref<engine::SceneObject> root);
};
