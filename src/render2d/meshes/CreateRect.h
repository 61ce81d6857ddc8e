#pragma once

#include <memory>
#include <span>

#include "engine/drawing/Renderer.h"
#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"

// Makes rectangles of two triangles. Their corners go clockwise from the lower left one, and so do texture
// coordinates; without any, they show the whole texture.
class CreateRect {
 public:
  using MeshPtr = std::shared_ptr<engine::Mesh>;
  using MaterialPtr = std::shared_ptr<engine::Material>;
  using Object = engine::Ref<engine::SceneObject>;
  using UV = std::span<const engine::Vector2>;

  static MeshPtr CreateMesh(float halfSize, UV uv = {}) { return CreateMesh(halfSize, halfSize, uv); }
  static MeshPtr CreateMesh(float halfWidth, float halfHeight, UV uv = {});

  // Objects that show one. With six coordinates, its lower left and its upper right half have three each.
  static Object Create(float halfSize, MaterialPtr material, UV uv = {});
  static Object Create(float halfWidth, float halfHeight, MaterialPtr material, UV uv = {});
  static Object Create(std::span<const engine::Vector3> vertices, MaterialPtr material, UV uv = {});
  // With a material of its own.
  static Object Create(std::span<const engine::Vector3> vertices, std::shared_ptr<engine::Texture> texture,
                       UV uv = {});

  // What was made last.
  static inline engine::Global<MeshPtr> tmpMesh;
  static inline engine::Global<engine::Ref<engine::MeshRenderer>> tmpR;
  static inline engine::Global<Object> tmpGO;

 private:
  static MeshPtr _Make(std::span<const engine::Vector3> vertices, UV uv);
  static Object _Show(MeshPtr mesh, MaterialPtr material);
};
