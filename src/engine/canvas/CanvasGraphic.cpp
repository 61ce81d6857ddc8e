/*
 * The setters skip equal values and otherwise clear only the painted flag, not the filled one, as
 * a new colour or tint leaves the shape unchanged.
 */
#include "engine/canvas/CanvasGraphic.h"

namespace engine {

DESCRIBE(CanvasGraphic, CanvasRect, {"color", &CanvasGraphic::GetColor, &CanvasGraphic::SetColor},
         {"alpha", &CanvasGraphic::Alpha, &CanvasGraphic::SetAlpha},
         {"takesTouches", &CanvasGraphic::takesTouches})

void CanvasGraphic::SetColor(Color color) {
  if (color == _color) return;
  _color = color;
  _painted = false;
  ColorChanged();
}

void CanvasGraphic::SetTint(Color tint) {
  if (tint == _tint) return;
  _tint = tint;
  _painted = false;
}

}  // namespace engine
