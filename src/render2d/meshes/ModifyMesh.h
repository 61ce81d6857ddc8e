#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/scene/SceneObject.h"

// Changes meshes in place. Rectangles have their corners in the order of `CreateRect`. Operations on an
// object that say "shared" change the mesh for everyone who shows it.
class ModifyMesh {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using Mesh = engine::Mesh;
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  // A whole texture, from the lower left corner on.
  static constexpr std::array<Vector2, 4> standardUV{{{0, 0}, {0, 1}, {1, 1}, {1, 0}}};

  // Moves the mesh so that one of nine points of its bounds lies on the origin: 0 is the upper left one, 8
  // the lower right one, others leave it alone. Returns the way.
  static Vector3 ChangePivotPoint(Mesh& mesh, int anchor);
  // For a row of rectangles: the middle of the first one (3), of the row (4) or of the last one (5).
  static Vector3 ChangePivotPoint_Obstacles(Mesh& mesh, int anchor);
  static void ChangePivotPoint(Mesh& mesh, Vector3 offset);
  static void AddVerticeOffset(Mesh& mesh, Vector3 position) { mesh.vertices.push_back(position); }
  static Vector3 GetCenterPoint(const Mesh& mesh);  // the mean of its vertices
  static void RotateAround(Mesh& mesh, engine::Quaternion rotation);

  // Puts a part of the object's place into its mesh.
  static void FreezeScale(const Object& t);           // shared
  static void FreezeRotation(const Object& t);        // shared
  static void FreezeLocalTransform(const Object& t);  // the object moves to the middle of its vertices

  // Puts the corners of a sprite's rectangle, which come row by row, into the order of this kit.
  static void FromBrillMesh(const Object& t);
  static void FlipHorizontal(Mesh& mesh);

  // Keeps only strips of a rectangle, by their part of its width or height.
  static void TrimBottomRight(Mesh& mesh, float borderWidthRate, float borderHeightRate);
  static void TrimBottom(Mesh& mesh, float leftBorderRate, float topBorderRate, float rightBorderRate);
  // Cuts a rectangle along an outline.
  static void CraftMesh(Mesh& mesh, std::span<const Vector3> newVertices);
  static std::vector<int>& ReverseTriangleFace(std::vector<int>& triangle);

  static void MultiplyUV(Mesh& mesh, Vector2 v);
  static void AddUV(Mesh& mesh, Vector2 v);
  static void ModifyColor(Mesh& mesh, engine::Color32 color);
  static void AddColorAttribute(Mesh& mesh);  // white, unless it has colours
  static void ModifyAlpha(Mesh& mesh, uint8_t alpha);
};
