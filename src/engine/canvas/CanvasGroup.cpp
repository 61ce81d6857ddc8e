/*
 * A change to a group makes every canvas look through its tree again, while masks work out their
 * area when asked, each one passing the question on to the mask around it.
 */
#include "engine/canvas/CanvasGroup.h"

#include "engine/canvas/Canvas.h"

namespace engine {

DESCRIBE(CanvasGroup, Component, {"alpha", &CanvasGroup::Alpha, &CanvasGroup::SetAlpha},
         {"takesTouches", &CanvasGroup::TakesTouches, &CanvasGroup::SetTakesTouches})
DESCRIBE(CanvasMask, Component, {"softness", &CanvasMask::softness})

void CanvasGroup::SetAlpha(float alpha) {
  if (alpha == _alpha) return;
  _alpha = alpha;
  Canvas::LookAgain();
}

void CanvasGroup::SetTakesTouches(bool takes) {
  if (takes == _takesTouches) return;
  _takesTouches = takes;
  Canvas::LookAgain();
}

bool CanvasMask::Shows(Vector3 world) const {
  Ref<CanvasRect> rect = Object()->GetComponent<CanvasRect>();
  if (rect && !rect->Covers(world)) return false;
  return !_outer || _outer->Shows(world);
}

// Refreshes the whole chain outwards. The result points into this mask, so it lasts no longer than
// the mask, and the next call overwrites it.
const Clip* CanvasMask::_UpdateClip() const {
  Ref<CanvasRect> rect = Object()->GetComponent<CanvasRect>();
  _clip = Clip::Around(rect ? rect->GetRect() : Rect(), softness, Object()->ToWorld());
  _clip.outer = _outer ? _outer->_UpdateClip() : nullptr;
  return &_clip;
}

}  // namespace engine
