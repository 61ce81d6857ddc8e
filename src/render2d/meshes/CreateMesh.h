#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/MathLib.h"

// Makes objects of less regular shapes than `CreateRect`.
class CreateMesh {
 public:
  using MaterialPtr = std::shared_ptr<engine::Material>;
  using TexturePtr = std::shared_ptr<engine::Texture>;
  using Object = engine::Ref<engine::SceneObject>;
  using UV = std::span<const engine::Vector2>;

  // A grid of cells around the origin, over the part of the texture whose corners `innerUV` gives.
  static Object CreateRects(float totalWidth, float totalHeight, int widthPortion, int heightPortion,
                            MaterialPtr mat, UV innerUV);
  static Object CreateCustom(std::span<const engine::Vector3> vertices, std::span<const int> triangles,
                             MaterialPtr mat, UV uv = {});
  // A convex polygon, clockwise.
  static Object CreatePoly(std::span<const engine::Vector3> vertices, MaterialPtr mat, UV uv = {});
  static Object CreatePoly(std::span<const engine::Vector3> vertices, TexturePtr texture, UV uv = {});

  // Black around a clear window with a soft edge. Rectangles are left, top, right and bottom.
  static Object CreateMask(const Float4& outterRect, const Float4& innerRect, float innerMaskWidth,
                           float alpha);

  // A bar of three parts: only the middle one stretches, once it was frozen.
  static Object CreateHPBarRect(float halfWidth, float halfHeight, TexturePtr texture);
  // Builds the shape anew in the size that it has in the world, and takes back the object's scale and
  // rotation. Returns the width of the bar's middle.
  static float FreezeHPBarTransform(const Object& t);
  static void FreezeRectTransform(const Object& t);

  // Makes the diamond in a widget's rectangle, or one of this size, touchable. What is touchable already
  // stays as it is.
  static void AddRhombusCollider(const Object& obj);
  static void AddRhombusCollider(const Object& obj, engine::Vector3 center, engine::Vector3 size);

 private:
  static Object _Show(std::shared_ptr<engine::Mesh> mesh, MaterialPtr material);
  static engine::Mesh& _Freeze(const Object& t, engine::Vector2* halfSize);
};
