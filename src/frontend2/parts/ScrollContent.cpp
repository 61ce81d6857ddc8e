/*
 * Sets the gaps and margins of a scrolling list. Only the vertical spacing takes a value, as the
 * rows lie below each other.
 */
#include "frontend2/parts/ScrollContent.h"

DESCRIBE(ScrollContent, engine::Component, {"size", &ScrollContent::sizeDelta},
         {"rows", &ScrollContent::parent}, {"layout", &ScrollContent::verticalLayout})

void ScrollContent::SetUp(float spacing, float top, float bottom, float left, float right) {
  verticalLayout->SetSpacing({0, spacing});
  engine::Sprite::Edges padding;
  padding.top = top;
  padding.bottom = bottom;
  padding.left = left;
  padding.right = right;
  verticalLayout->SetPadding(padding);
}
