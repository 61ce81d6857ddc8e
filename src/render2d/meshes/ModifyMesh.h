#pragma once

#include <array>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/drawing/Mesh.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/MathLib.h"

namespace engine {
class Material;
class Texture;
}  // namespace engine

// Changes meshes in place. Rectangles have their corners in the order of `CreateRect`. Operations on an
// object that say "shared" change the mesh for everyone who shows it.
class ModifyMesh {
 public:
  using Object = engine::Ref<engine::SceneObject>;
  using MaterialPtr = std::shared_ptr<engine::Material>;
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

  // Cuts an object's rectangle into pieces: new objects at its place, column by column from the lower left.
  // Without a material each has one of its own with the object's texture; without `uv` they share the mesh's.
  static std::vector<Object> SplitToSquare(const Object& t, int numRow, int numCol,
                                           const MaterialPtr& material, std::optional<Float4> uv,
                                           float zOffset);
  // The same with crooked cuts, like shards.
  static std::vector<Object> Split(const Object& t, int numRow, int numCol, const MaterialPtr& material,
                                   std::optional<Float4> uv, float zOffset);
  static std::vector<Object> Split(const Object& t);  // four shards, clockwise from the lower left one

  // Makes its rectangle a grid of triangles, and keeps those on which its texture is visible: all over with
  // `containLessArea`, else anywhere. Throws unless the texture's pixels can be read.
  static void TrimMesh(const Object& t, int xPortion, int yPortion, bool containLessArea, float alphaCutoff);

  // One of these triangles.
  struct MeshInfo {
    using Pixels = std::span<const engine::Color32>;

    // At a corner or in the middle.
    bool haveVerticesPosTransparent(const engine::Texture& tex, float alphaCutoff) const;
    bool haveVerticesPosNotTransparent(const engine::Texture& tex, float alphaCutoff) const;
    // At a corner: a clear pixel, or a nearly white one.
    bool haveVerticesPosTransparent(Pixels pixels, int texWidth, int texHeight) const;
    bool haveVerticesPosNotTransparent(Pixels pixels, int texWidth, int texHeight) const;

    static std::shared_ptr<Mesh> CreateMeshWithFixedLengthContent(std::span<const MeshInfo> meshInfo);
    static bool HaveToBeDiscardMeshInfo(std::span<const MeshInfo> meshInfo);

    std::array<Vector3, 3> vertices;
    std::array<Vector2, 3> uvs;
    std::array<int, 3> triangles{0, 1, 2};
    bool toBeUsed = true;
  };
};
