#pragma once

#include "engine/drawing/Camera.h"

namespace engine {

// Texts are sharp where their pixels are those of the window: this moves them there, by less than a pixel.
class PixelGrid {
 public:
  // `natural` is the place of an object in whose scale the texts were painted.
  PixelGrid(const Camera& camera, const Matrix4& natural);

  // Texts that are turned or scaled stay as they are.
  Matrix4 Snap(Matrix4 text) const;

 private:
  Matrix4 _natural, _toPixels, _toWorld;
};

}  // namespace engine
