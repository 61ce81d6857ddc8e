/*
 * Measures the bounds afresh from the vertices at each call, and empties vertex data and triangles
 * together.
 */
#include "engine/Mesh.h"

namespace engine {

Bounds Mesh::GetBounds() const {
  Bounds bounds;
  for (Vector3 vertex : vertices) bounds.Include(vertex);
  return bounds;
}

void Mesh::Clear() {
  vertices.clear();
  for (auto& set : uv) set.clear();
  colors.clear();
  floatColors.clear();
  triangles.clear();
}

}  // namespace engine
