#pragma once

#include "render2d/sprites/TexObj.h"

// A rectangle of any size with the caller's material and texture coordinates.
class CustomTexObj : public TexObjParent {
 public:
  using MaterialPtr = std::shared_ptr<engine::Material>;
  using UV = std::span<const engine::Vector2>;
  static const engine::ClassInfo& Class();

  // Its object also gets a component of `animComponentType`.
  static engine::Ref<CustomTexObj> Create(float width, float height, MaterialPtr mat, UV uv = {},
                                          const engine::ClassInfo* animComponentType = nullptr);
  static engine::Ref<CustomTexObj> Create(float width, MaterialPtr mat, UV uv = {},
                                          const engine::ClassInfo* animComponentType = nullptr);

  // The mesh stays as it is.
  void SetWidth(float width) override { _width = width; }
  void SetHeight(float height) override { _height = height; }

  engine::Ref<TexObjParent> Clone() const override;
  bool Equals(const engine::Ref<TexObjParent>& other) const override;
};

// A plain rectangle that follows its fields, for clips to move.
class CustomPlane : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  float width = 1, height = 1;
  engine::Color color;
  std::shared_ptr<engine::Mesh> mesh;

  void OnCreated() override;
  void OnUpdate() override;
};
