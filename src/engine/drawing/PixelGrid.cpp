/*
 * Finds how far a text's origin lies from a whole pixel of the window and moves the text by that
 * much in the world.
 */
#include "engine/drawing/PixelGrid.h"

#include <cmath>

namespace engine {

PixelGrid::PixelGrid(const Camera& camera, const Matrix4& natural) : _natural(natural) {
  Rect window = camera.PixelRect();
  Vector2 half = window.Size() / 2;
  _toPixels = Matrix4::Placement(window.Center(), {}, {half.x, half.y, 1}) * camera.ToScreen();
  _toWorld = _toPixels.Inverse();
}

Matrix4 PixelGrid::Snap(Matrix4 text) const {
  // Compares the x and y axes with the natural ones, within a thousandth of the scale.
  for (size_t i : {0, 1, 4, 5})
    if (std::abs(text.m[i] - _natural.m[i]) > std::abs(_natural.m[0]) * 0.001f) return text;
  Vector2 at = _toPixels.Point(text.Point({})).xy();
  // An origin at pixel (10.3, 20.8) moves by (-0.3, 0.2).
  Vector3 by = _toWorld.Direction(Vector2(std::round(at.x) - at.x, std::round(at.y) - at.y));
  text.m[12] += by.x;
  text.m[13] += by.y;
  text.m[14] += by.z;
  return text;
}

}  // namespace engine
