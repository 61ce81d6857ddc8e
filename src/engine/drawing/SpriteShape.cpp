/*
 * Lays a sprite into a rectangle of a mesh, partly filled, stretched or with its borders kept.
 * Each axis is handled alone, as a Span that pairs a stretch of the place with one of the texture;
 * AddTo then crosses the spans of both axes and adds a rectangle for each pair. Flipping comes
 * last, on the finished vertices, so the steps before it needn't know of it except for the side
 * from which the shape fills.
 */
#include "engine/drawing/SpriteShape.h"

namespace engine {

namespace {

// The part of a line that shows, and where its texture lies.
struct Span {
  float from, to;
  float uvFrom, uvTo;
};

// Keeps both borders and stretches what lies between them; of a line too short for them, both shrink.
std::array<Span, 3> Slice(Span line, float first, float last, float textureLength) {
  float room = line.to - line.from, wanted = first + last;
  // Borders of 8 and 12 on a length of 10 shrink by half, to 4 and 6, and the middle becomes
  // empty. The test for more than 0 keeps the division from a zero.
  float shrink = wanted > room && wanted > 0 ? room / wanted : 1;
  float uvUnit = textureLength > 0 ? (line.uvTo - line.uvFrom) / textureLength : 0;
  float left = line.from + first * shrink, right = line.to - last * shrink;
  // Not shrunk: a narrower border still shows its whole part of the texture.
  float uvLeft = line.uvFrom + first * uvUnit, uvRight = line.uvTo - last * uvUnit;
  return {{{line.from, left, line.uvFrom, uvLeft},
           {left, right, uvLeft, uvRight},
           {right, line.to, uvRight, line.uvTo}}};
}

// The part of a length that is filled.
std::pair<float, float> Filled(float from, float to, float amount, bool inverted) {
  // From 0 to 100, an amount of 0.25 gives 0 to 25, or inverted 75 to 100.
  return inverted ? std::pair(Lerp(to, from, amount), to) : std::pair(from, Lerp(from, to, amount));
}

Span Cut(Span line, std::pair<float, float> part) {
  float length = line.to - line.from;
  // Avoids a division by zero; AddTo drops such a line anyway.
  if (length <= 0) return line;
  // The texture is cut in proportion: a line from 10 to 90 with a part from 0 to 50 becomes 10 to
  // 50 and keeps the first half of its texture.
  float begin = std::clamp(part.first, line.from, line.to), end = std::clamp(part.second, line.from, line.to);
  return {begin, end, Lerp(line.uvFrom, line.uvTo, (begin - line.from) / length),
          Lerp(line.uvFrom, line.uvTo, (end - line.from) / length)};
}

}  // namespace

// Appends to the vertices, the first texture coordinates and the fine colours together. They are
// matched by index, so vertices already in the mesh must have theirs in these lists as well.
void AddRect(Mesh& mesh, Rect place, Rect uv, Color color) {
  auto first = static_cast<int>(mesh.vertices.size());
  auto add = [&](float x, float y, float u, float v) {
    mesh.vertices.emplace_back(x, y);
    mesh.uv[0].emplace_back(u, v);
    mesh.floatColors.push_back(color);
  };
  add(place.Left(), place.Bottom(), uv.Left(), uv.Bottom());
  add(place.Left(), place.Top(), uv.Left(), uv.Top());
  add(place.Right(), place.Top(), uv.Right(), uv.Top());
  add(place.Right(), place.Bottom(), uv.Right(), uv.Bottom());
  for (int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
}

void SpriteShape::AddTo(Mesh& mesh, const Sprite& sprite, Rect place, Color color) const {
  // What is flipped is mirrored at last, but fills from the same side of the screen.
  Rect part = place;
  if (direction == Direction::Horizontal) {
    // A flipped shape is filled from the opposite side, because the mirroring brings it back: a
    // quarter of 0 to 100 is first 75 to 100 and ends as 0 to 25.
    auto [from, to] = Filled(place.Left(), place.Right(), Clamp01(amount), inverted != flippedX);
    part = {from, place.y, to - from, place.height};
  } else {
    auto [from, to] = Filled(place.Bottom(), place.Top(), Clamp01(amount), inverted != flippedY);
    part = {place.x, from, place.width, to - from};
  }
  bool sliced = kind == Kind::Sliced;
  // A sliced sprite is fitted into the filled part, so its borders stay whole as it grows. A
  // simple one is laid over the full place and cut off where the filling ends.
  const Rect& whole = sliced ? part : place;

  // The texture holds the sprite without its transparent edges.
  Sprite::Edges cut = sprite.cut, border = sprite.border;
  // Edges are measured in the sprite's own size. A sprite 50 wide on a place of 100 doubles them,
  // so a cut of 5 takes 10; a sliced one keeps them as they are.
  float scaleX = sliced || sprite.size.x <= 0 ? 1 : place.width / sprite.size.x;
  float scaleY = sliced || sprite.size.y <= 0 ? 1 : place.height / sprite.size.y;
  Span x{whole.Left() + cut.left * scaleX, whole.Right() - cut.right * scaleX, sprite.uv.Left(),
         sprite.uv.Right()};
  Span y{whole.Bottom() + cut.bottom * scaleY, whole.Top() - cut.top * scaleY, sprite.uv.Bottom(),
         sprite.uv.Top()};

  size_t first = mesh.vertices.size();
  auto add = [&](const Span& across, const Span& up) {
    // Leaves out pieces without area, such as those of a missing border or an amount of 0.
    if (across.to <= across.from || up.to <= up.from) return;
    AddRect(mesh, {across.from, up.from, across.to - across.from, up.to - up.from},
            {across.uvFrom, up.uvFrom, across.uvTo - across.uvFrom, up.uvTo - up.uvFrom}, color);
  };
  if (sliced) {
    // Borders count from the sprite's full edge, but the spans start behind the cut: a border of
    // 12 with a cut of 4 leaves 8, and one of 3 leaves 0.
    auto inner = [](float wanted, float off) { return std::max(wanted - off, 0.0f); };
    auto columns = Slice(x, inner(border.left, cut.left), inner(border.right, cut.right),
                         sprite.size.x - cut.left - cut.right);
    auto rows = Slice(y, inner(border.bottom, cut.bottom), inner(border.top, cut.top),
                      sprite.size.y - cut.bottom - cut.top);
    for (const Span& row : rows)
      for (const Span& column : columns) add(column, row);
  } else {
    add(Cut(x, {part.Left(), part.Right()}), Cut(y, {part.Bottom(), part.Top()}));
  }
  // Starts at `first`, so that shapes added to the mesh earlier stay put. In a place from 0 to
  // 100, a vertex at 25 goes to 75 and takes its texture coordinates along, which mirrors the
  // picture.
  for (size_t i = first; i < mesh.vertices.size(); ++i) {
    Vector3& vertex = mesh.vertices[i];
    if (flippedX) vertex.x = place.Left() + place.Right() - vertex.x;
    if (flippedY) vertex.y = place.Bottom() + place.Top() - vertex.y;
  }
}

}  // namespace engine
