/*
 * Sizes the top and bottom images to cover the strips that a tall screen leaves over.
 */
#include "frontend2/testCanvas.h"

#include <cmath>

#include "foundation/SymbolicConstant.h"

DESCRIBE(testCanvas, engine::Component, {"canvas", &testCanvas::_canvas}, {"top", &testCanvas::_up_image},
         {"bottom", &testCanvas::_bottm_image})

void testCanvas::SetMaskImage() {
  engine::Vector2 size = _canvas->Size();
  bool isTall = size.y / size.x > SymbolicConstant::camWidthToHeight;
  // The surplus is split in two and rounded up, with one unit more: a surplus of 101 gives 52 for
  // each image. On wider screens both shrink to 0.
  float height = isTall ? std::ceil((size.y - SymbolicConstant::WidaCamHeight) * 0.5f) + 1 : 0;
  _up_image->SetHeight(height);
  _bottm_image->SetHeight(height);
}
