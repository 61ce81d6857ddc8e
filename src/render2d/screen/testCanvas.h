#pragma once

#include "engine/canvas/CanvasRect.h"
#include "foundation/objects/SceneSingleton.h"

// On screens that are taller than the design: bars above and below it, over everything of the canvas front
// end.
class testCanvas : public SceneSingleton<testCanvas> {
 public:
  static const engine::ClassInfo& Class();

  void SetMaskImage();  // after a change of the screen's size

  engine::Ref<engine::CanvasRect> _up_image, _bottm_image;
};
