/*
 * Appends a sprite to a mesh as coloured, textured quads. Width and height are handled apart, each
 * as a span that pairs a stretch of the place with a stretch of the texture. Slicing splits the
 * spans, filling shortens them, and each pairing of a column with a row becomes one quad. Flipping
 * comes last and moves only the vertices added by this call.
 */
#include "engine/SpriteShape.h"

namespace engine {

namespace {

float Mix(float from, float to, float t) {
  return from + (to - from) * t;
}

// The part of a line that shows, and where its texture lies.
struct Span {
  float from, to;
  float uvFrom, uvTo;
};

// Keeps both borders and stretches what lies between them; of a line too short for them, both shrink.
std::array<Span, 3> Slice(Span line, float first, float last, float textureLength) {
  // Borders 8 and 12 on a line of 10 shrink by 0.5 to 4 and 6, which leaves the middle empty.
  // Their share of the texture is not shortened.
  float room = line.to - line.from, wanted = first + last;
  float shrink = wanted > room && wanted > 0 ? room / wanted : 1;
  float uvUnit = textureLength > 0 ? (line.uvTo - line.uvFrom) / textureLength : 0;
  float left = line.from + first * shrink, right = line.to - last * shrink;
  float uvLeft = line.uvFrom + first * uvUnit, uvRight = line.uvTo - last * uvUnit;
  return {{{line.from, left, line.uvFrom, uvLeft},
           {left, right, uvLeft, uvRight},
           {right, line.to, uvRight, line.uvTo}}};
}

// With a place from 0 to 100, a line from 10 to 90 and amount 0.25, the part is 10 to 25, or 75 to
// 90 when inverted. The texture is cut in the same proportion, so the picture is uncovered and not
// squeezed.
Span Filled(Span line, float from, float to, float amount, bool inverted) {
  // Of the whole line, the transparent edges included.
  float begin = inverted ? Mix(to, from, amount) : from, end = inverted ? to : Mix(from, to, amount);
  begin = std::clamp(begin, line.from, line.to);
  end = std::clamp(end, line.from, line.to);
  float length = line.to - line.from;
  if (length <= 0) return line;
  return {begin, end, Mix(line.uvFrom, line.uvTo, (begin - line.from) / length),
          Mix(line.uvFrom, line.uvTo, (end - line.from) / length)};
}

}  // namespace

void AddRect(Mesh& mesh, Rect place, Rect uv, Color color) {
  // Indices count from here, as the mesh may already hold other quads.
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
  // The texture holds the sprite without its transparent edges.
  Sprite::Edges cut = sprite.cut, border = sprite.border;
  bool sliced = kind == Kind::Sliced;
  // Sliced sprites keep their edges at their own size; the others stretch them along with the
  // picture.
  float scaleX = sliced || sprite.size.x <= 0 ? 1 : place.width / sprite.size.x;
  float scaleY = sliced || sprite.size.y <= 0 ? 1 : place.height / sprite.size.y;
  Span x{place.Left() + cut.left * scaleX, place.Right() - cut.right * scaleX, sprite.uv.Left(),
         sprite.uv.Right()};
  Span y{place.Bottom() + cut.bottom * scaleY, place.Top() - cut.top * scaleY, sprite.uv.Bottom(),
         sprite.uv.Top()};

  size_t first = mesh.vertices.size();
  auto add = [&](const Span& across, const Span& up) {
    // Drops empty pieces, such as a missing border or a fill of 0.
    if (across.to <= across.from || up.to <= up.from) return;
    AddRect(mesh, {across.from, up.from, across.to - across.from, up.to - up.from},
            {across.uvFrom, up.uvFrom, across.uvTo - across.uvFrom, up.uvTo - up.uvFrom}, color);
  };
  if (sliced) {
    // Borders are measured from the full sprite, but the texture lacks the cut edge: a border of
    // 10 with a cut of 3 leaves 7.
    auto inner = [](float wanted, float off) { return std::max(wanted - off, 0.0f); };
    auto columns = Slice(x, inner(border.left, cut.left), inner(border.right, cut.right),
                         sprite.size.x - cut.left - cut.right);
    auto rows = Slice(y, inner(border.bottom, cut.bottom), inner(border.top, cut.top),
                      sprite.size.y - cut.bottom - cut.top);
    for (const Span& row : rows)
      for (const Span& column : columns) add(column, row);
  } else if (kind == Kind::Filled) {
    float part = Clamp01(amount);
    // A flipped picture fills from the same side of the screen.
    if (direction == Direction::Horizontal)
      add(Filled(x, place.Left(), place.Right(), part, inverted != flippedX), y);
    else
      add(x, Filled(y, place.Bottom(), place.Top(), part, inverted != flippedY));
  } else {
    add(x, y);
  }
  for (size_t i = first; i < mesh.vertices.size(); ++i) {
    Vector3& vertex = mesh.vertices[i];
    // Mirrors about the middle of the place: between 10 and 30, 12 becomes 28. The texture
    // coordinates stay with their vertices, so the picture turns over.
    if (flippedX) vertex.x = place.Left() + place.Right() - vertex.x;
    if (flippedY) vertex.y = place.Bottom() + place.Top() - vertex.y;
  }
}

}  // namespace engine
