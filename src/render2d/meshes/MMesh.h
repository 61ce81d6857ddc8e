#pragma once

#include <memory>

#include "engine/drawing/Mesh.h"
#include "engine/scene/Component.h"

// Tints a mesh through its vertices, so that it can go on sharing its material.
class MeshTint {
 public:
  std::shared_ptr<engine::Mesh> myMesh;

  engine::Color32 color32() const { return _color32; }
  void SetColor32(engine::Color32 color);
  float alpha() const { return static_cast<float>(_color32.a) / 255; }
  void SetAlpha(float alpha);

  // Two values for the shader, in the second texture coordinates. The mesh has none until one is set.
  float flashValue() const { return _shaderValues.x; }
  void SetFlashValue(float value) { _SetShaderValues({value, _shaderValues.y}); }
  float customShaderVal() const { return _shaderValues.y; }
  void SetCustomShaderVal(float value) { _SetShaderValues({_shaderValues.x, value}); }

 protected:
  ~MeshTint() = default;
  void _SetAlphaByte(uint8_t alpha);

 private:
  void _SetShaderValues(engine::Vector2 values);

  engine::Color32 _color32;
  engine::Vector2 _shaderValues{-1, -1};
};

// The same for any object whose owner hands it the mesh.
class MMesh : public engine::Component, public MeshTint {
 public:
  static const engine::ClassInfo& Class();
};
