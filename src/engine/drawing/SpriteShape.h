#pragma once

#include "engine/drawing/Atlas.h"
#include "engine/drawing/Mesh.h"

namespace engine {

// How a sprite fills a rectangle, for the pictures of every toolkit.
struct SpriteShape {
  enum class Kind : uint8_t {
    Plain,  // stretched
    Sliced  // its borders keep their size, only the rest is stretched
  };
  enum class Direction : uint8_t { Horizontal, Vertical };

  Kind kind = Kind::Plain;
  bool flippedX = false, flippedY = false;
  // For bars, how much of it shows, from the left or from below: a plain one is cut off, a sliced one
  // shorter.
  float amount = 1;
  Direction direction = Direction::Horizontal;
  bool inverted = false;  // from the right or from above

  // Adds rectangles of four vertices each, lower left first, then clockwise, with their triangles.
  void AddTo(Mesh& mesh, const Sprite& sprite, Rect place, Color color) const;

  friend bool operator==(const SpriteShape&, const SpriteShape&) = default;
};

// A rectangle with its texture coordinates, as the shape adds them.
void AddRect(Mesh& mesh, Rect place, Rect uv, Color color);

}  // namespace engine
