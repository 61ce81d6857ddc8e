#pragma once

#include "render2d/sprites/TexObj.h"

// A sprite that stretches while its edges keep their size. It is cut once: into three columns, or into nine
// cells. The `norm…` values tell where the part that stretches begins and ends, as shares of the picture.
class ScalableTexObj : public TexObj {
 public:
  static const engine::ClassInfo& Class();

  float newWidth = 0, newHeight = 0;  // as it was stretched last
  float normStartScaleXPos = 0.4f, normEndScaleXPos = 0.6f;
  float normStartScaleYPos = 0.4f, normEndScaleYPos = 0.6f;

  void ScaleX(float toWidth);  // only once
  void ScaleX(float toWidth, float startX, float endX);
  void ScaleXY(float toWidth, float toHeight);
  void ScaleXY(float toWidth, float toHeight, float startX, float endX, float startY, float endY);

 private:
  void _CutInNine();

  bool _meshBreaked = false;
};
