#pragma once

#include "engine/drawing/Renderer.h"

struct RendererLib {
  // Gives the renderer copies of its materials with another shader. What others share with it stays as it is.
  static void ChangeShader(const engine::Ref<engine::Renderer>& r,
                           const std::shared_ptr<engine::Shader>& shader);
};
