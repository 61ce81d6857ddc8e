#pragma once

#include <memory>

#include "engine/drawing/Shader.h"
#include "engine/objects/Global.h"
#include "render2d/shading/BlendMode.h"

// The shaders of the battle's 2D drawing by their roles. They are there once `Init` has run; one that can't
// be found stays null.
class ShaderLib {
 public:
  using ShaderPtr = std::shared_ptr<engine::Shader>;
  using Role = engine::Global<ShaderPtr>;

  static inline Role singleTexShader, normalShader, shapeShader, shineShader, flashShader, playerIconShader;
  static inline Role maskShader, duoMaskedShader, xMaskShader, yMaskShader, fadeBorderShader, depthMaskShader;
  static inline Role greyScaleShader, greyScaleFlashShader, glowShader, lerpTexShader;
  static inline Role additiveShader, additiveWithMask, lightenShader, screenShader, darkenShader,
      linearBurnShader, multiplyShader;
  static inline Role linearDodgeShader;  // always null
  static inline Role vertexColorShader, vertexColorAddShader;
  static inline Role monsterShader, monsterGreyScaleShader, spineRGBAShader;

  // Finds them all, at the first call.
  static void Init();
  static const ShaderPtr& GetByBlendMode(BlendMode blendMode);
};
