/*
 * Sizes two equal bars from the window's current shape, converting the height into design units by
 * letting the design's width fill the window.
 */
#include "render2d/screen/testCanvas.h"

#include <cmath>

#include "engine/platform/Window.h"
#include "foundation/numbers/SymbolicConstant.h"

DESCRIBE(testCanvas, engine::Component, {"top", &testCanvas::_up_image},
         {"bottom", &testCanvas::_bottm_image})

void testCanvas::SetMaskImage() {
  using Design = SymbolicConstant;
  // Its canvas keeps the design's width.
  auto ratio = static_cast<float>(engine::Window::Height()) / static_cast<float>(engine::Window::Width());
  float rest = ratio * Design::WidaCamWidth - Design::WidaCamHeight;
  // Rounded up, plus one unit to leave no gap: a rest of 101 gives 51 + 1 = 52. Other screens get
  // bars of height 0.
  float height = ratio > Design::camWidthToHeight ? std::ceil(rest * 0.5f) + 1 : 0;
  _up_image->SetHeight(height);
  _bottm_image->SetHeight(height);
}
