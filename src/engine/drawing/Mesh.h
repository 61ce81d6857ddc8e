#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/math/Math.h"

namespace engine {

// A shape of triangles. Every list may be changed at any time, in every frame too. Missing texture
// coordinates count as (0, 0), but the fourth set as the first; missing colours as white; triangles that name
// a missing vertex are not drawn.
struct Mesh {
  // Wavefront's text format: positions, texture coordinates and faces.
  static constexpr const char* Extension = ".obj";
  static std::shared_ptr<Mesh> ReadResource(std::string bytes, const std::string& path);
  // Around the origin, lower left corner first, then clockwise.
  static std::shared_ptr<Mesh> Rectangle(float width, float height);
  static std::shared_ptr<Mesh> Cube();    // sides of 1
  static std::shared_ptr<Mesh> Sphere();  // 1 across

  std::string name;
  std::vector<Vector3> vertices;
  std::array<std::vector<Vector2>, 4> uv;  // texture coordinates; (0, 0) is the lower left corner
  std::vector<Color32> colors;
  std::vector<Color> floatColors;  // in place of `colors`, where they have to be finer or above 1
  std::vector<int> triangles;      // three indices each, clockwise from the front; both sides are drawn

  Bounds GetBounds() const;
  void Clear();
};

}  // namespace engine
