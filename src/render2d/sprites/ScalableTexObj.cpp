/*
 * Stretches a sprite's quad by cutting its mesh along one or both axes, so that the outer strips
 * keep their size and the middle takes up the difference. The two helpers give four lines for an
 * axis, one set for positions and one for uv, from the same shares. `ScaleX` cuts and places in
 * one go, while `ScaleXY` cuts once and afterwards only moves the vertices.
 */
#include "render2d/sprites/ScalableTexObj.h"

#include "foundation/system/Debug.h"

using engine::Vector2;

DESCRIBE(ScalableTexObj, TexObj)

namespace {

using Lines = std::array<float, 4>;  // the two edges and the two cuts between them

// With naturalSize 100, size 200 and cuts at 0.4 and 0.6 it gives -100, -60, 60, 100: the edges
// stay 40 wide and the middle grows from 20 to 120. Below a size of 80 the two cuts would cross.
Lines Stretched(float naturalSize, float size, float start, float end) {
  return {-size / 2, -size / 2 + start * naturalSize, size / 2 - (1 - end) * naturalSize, size / 2};
}

Lines Between(float from, float to, float start, float end) {
  return {from, from + (to - from) * start, from + (to - from) * end, to};
}

}  // namespace

void ScalableTexObj::ScaleX(float toWidth, float startX, float endX) {
  normStartScaleXPos = startX, normEndScaleXPos = endX;
  ScaleX(toWidth);
}

void ScalableTexObj::ScaleX(float toWidth) {
  if (std::exchange(_meshBreaked, true)) return Debug::LogError("function waiting to be implemented");
  // The old quad has to be read before `Clear`. Corner 0 is the lower left, 1 the upper left, 2
  // the upper right.
  Vector2 uvFrom = myMesh->uv[0][0], uvTo = myMesh->uv[0][2];
  float lower = myMesh->vertices[0].y, upper = myMesh->vertices[1].y, z = myMesh->vertices[0].z;
  Lines x = Stretched(_width, toWidth, normStartScaleXPos, normEndScaleXPos);
  Lines u = Between(uvFrom.x, uvTo.x, normStartScaleXPos, normEndScaleXPos);

  // Clockwise from the lower left corner.
  constexpr std::pair<size_t, bool> ColumnAndUp[] = {{0, false}, {0, true},  {1, true},  {2, true},
                                                     {3, true},  {3, false}, {2, false}, {1, false}};
  myMesh->Clear();
  for (auto [column, up] : ColumnAndUp) {
    myMesh->vertices.emplace_back(x[column], up ? upper : lower, z);
    myMesh->uv[0].emplace_back(u[column], up ? uvTo.y : uvFrom.y);
  }
  myMesh->triangles = {0, 1, 2, 0, 2, 7, 7, 2, 3, 7, 3, 6, 6, 3, 4, 6, 4, 5};
  SetColor32(color32());
  newWidth = toWidth, newHeight = _height;
}

void ScalableTexObj::ScaleXY(float toWidth, float toHeight, float startX, float endX, float startY,
                             float endY) {
  normStartScaleXPos = startX, normEndScaleXPos = endX;
  normStartScaleYPos = startY, normEndScaleYPos = endY;
  ScaleXY(toWidth, toHeight);
}

void ScalableTexObj::ScaleXY(float toWidth, float toHeight) {
  if (!std::exchange(_meshBreaked, true)) _CutInNine();
  myMesh->vertices.clear();
  for (float y : Stretched(_height, toHeight, normStartScaleYPos, normEndScaleYPos))
    for (float x : Stretched(_width, toWidth, normStartScaleXPos, normEndScaleXPos))
      myMesh->vertices.emplace_back(x, y);
  SetColor32(color32());
  newWidth = toWidth, newHeight = toHeight;
}

void ScalableTexObj::_CutInNine() {
  Vector2 from = myMesh->uv[0][0], to = myMesh->uv[0][2];
  myMesh->Clear();
  for (float v : Between(from.y, to.y, normStartScaleYPos, normEndScaleYPos))
    for (float u : Between(from.x, to.x, normStartScaleXPos, normEndScaleXPos))
      myMesh->uv[0].emplace_back(u, v);
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      // Vertices lie four to a row from the bottom up, so b is the cell's lower left corner and b
      // + 4 the one above it: row 1, column 2 gives b = 6 and the triangles 6, 10, 11 and 6, 11,
      // 7.
      int b = 4 * row + column;
      myMesh->triangles.insert(myMesh->triangles.end(), {b, b + 4, b + 5, b, b + 5, b + 1});
    }
}
