#pragma once

#include <memory>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/scene/SceneObject.h"

// For whoever builds scenes: shows the corners of its object's rectangle as small spheres. Where they are
// moved, the corners follow, and the picture on it stays where it is.
class ModifyMeshObj : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  std::vector<engine::Ref<engine::SceneObject>> handleT;  // empty until they are made
  float handlerSize = 0.1f;

  void CreateHandle();
  void MoveVertex(int index, engine::Vector2 newPos);
  engine::Vector2 GetUV(engine::Vector2 pos) const;

  void OnCreated() override;
  void OnUpdate() override;

 private:
  std::shared_ptr<engine::Mesh> _mesh;
  engine::Vector2 _vertexPosAtUVMin, _vertexMaxLength;  // where (0, 0) lies, and the length of 1
};
