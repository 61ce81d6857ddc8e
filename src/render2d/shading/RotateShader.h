#pragma once

#include <memory>

#include "engine/drawing/Material.h"
#include "engine/scene/Component.h"

// Turns everything that shares its renderer's material, by the material's "_RotateAngle".
class RotateShader : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void OnCreated() override;
  void OnUpdate() override;

 private:
  std::shared_ptr<engine::Material> _sharedMat;
};
