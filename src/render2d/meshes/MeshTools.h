#pragma once

#include <span>

#include "engine/drawing/Renderer.h"

struct MeshUtil {
  // For a rectangle whose lower left corner is the origin.
  static engine::Vector2 GetUVOfAVertex(std::span<const engine::Vector3> vertices,
                                        std::span<const engine::Vector2> uv, engine::Vector3 targetVertex);
  // By degrees, against the clock.
  static engine::Vector3 RotateAroundIn2D(engine::Vector3 point, engine::Vector3 pivot, float angle);
};

namespace GP {

// A square region of a square texture, in pixels, for the shared mesh of its object.
class TextureRegion : public engine::Component {
 public:
  using MyRect = engine::Rect;
  static const engine::ClassInfo& Class();

  float wholeTexWidth = 0, texWidth = 0;
  float texX = 0, texY = 0;  // its middle

  static MyRect _CalculateUVRect(float texWidth, float uvTexWidth, float x, float y);
  static engine::Vector2 _Calculate2(const MyRect& targetUVRect, engine::Vector2 oriUVPos);  // into it
  static engine::Vector2 _Calculate(const MyRect& oriUVRect, engine::Vector2 oriUVPos);      // out of it

 protected:
  MyRect _Region() const { return _CalculateUVRect(wholeTexWidth, texWidth, texX, texY); }
  engine::Mesh& _Mesh() const;
};

// Moves the mesh's texture coordinates into the region, once; the former ones become its second ones.
class ChangeUV : public TextureRegion {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override;
};

// Gives a mesh that shows the region second texture coordinates that run from 0 to 1 across it.
class ChangeUV2 : public TextureRegion {
 public:
  static const engine::ClassInfo& Class();
  void OnCreated() override;
};

// Gives a bullet the picture of the monster that fires it.
class BulletMeshHandler : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  engine::Ref<engine::Renderer> myR;
  void UpdateAppearance(int monsterID);
};

// Lets go of its object's mesh when it is destroyed.
class AutoDestroyMesh : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnDestroyed() override;
};

}  // namespace GP
