#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/objects/Owner.h"
#include "render2d/sprites/Tex.h"

// The battle's atlases: where a sprite of `Tex` lies, its shape, and one material for each atlas and shader.
// An atlas is loaded at its first use and stays. An id that names no sprite throws.
class TexManager {
 public:
  using UV = std::array<engine::Vector2, 4>;  // lower left, upper left, upper right, lower right

  static constexpr int maskForGettingTexId = -65536, maskForGettingUVId = 65535;
  static constexpr const char* filePath = "GPPackedTextures/";

  static const UV& GetUV(int id);
  // The other side of a sprite that keeps its shape.
  static float GetWidth(int id, float height);
  static float GetHeight(int id, float width);

  // Makes the mesh's four corners a rectangle around the origin that shows the sprite.
  static void SetMesh(int id, engine::Mesh& mesh, float width, float height);
  static void SetMesh(int id, engine::Mesh& mesh, float width);
  static void SetMeshRelateToheight(int id, engine::Mesh& mesh, float height);
  static void SetUV(int id, engine::Mesh& mesh);  // the corners stay where they are

  // `key` is noted as an owner of the sprite's atlas.
  static std::shared_ptr<engine::Texture> GetTexture(int id, engine::Identity key);
  static std::shared_ptr<engine::Texture> GetAlphaTexture(int id, engine::Identity key);  // null for some
  static std::shared_ptr<engine::Material> GetSharedMat(int id, engine::Identity key,
                                                        std::shared_ptr<engine::Shader> shader = {});
  static int CountOwners(int id);  // those that live
  static void Release(int /*id*/, engine::Identity /*key*/) {}
  static void ReleaseAll() {}

  static void PreloadTexs(const std::vector<int>& ids);

  static std::string GetCollectionName(int id);
  static const std::string& GetTexName(int id);
  static int CountSprites(int id);  // of its atlas
};
