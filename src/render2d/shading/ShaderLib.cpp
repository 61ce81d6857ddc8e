/*
 * Looks shaders up by name once and hands them out through global slots. Init fills the slots from
 * a table, and GetByBlendMode picks one of them for a layer of a drawing. Before Init has run the
 * slots hold null, so it must come before whatever makes materials from them.
 */
#include "render2d/shading/ShaderLib.h"

#include <utility>

namespace {
engine::Global<bool> inited;
}  // namespace

void ShaderLib::Init() {
  // The flag is set before the search, so a shader that wasn't found is not looked for again by a
  // later call.
  if (std::exchange(*inited, true)) return;
  // A new role needs its slot in the header and a row here; without a row it stays null.
  const std::pair<Role*, const char*> names[] = {
      {&playerIconShader, "Custom/Sprite/AlphaMap_PlayerIcon"},
      {&singleTexShader, "Custom/Sprite/Tex_A"},
      {&normalShader, "Custom/Sprite/AlphaMap_A"},
      {&shapeShader, "Custom/Sprite/AlphaMap_Shape"},
      {&shineShader, "Custom/Sprite/AlphaMap_Shine"},
      {&flashShader, "Custom/Sprite/AlphaMap_Flash"},
      {&maskShader, "Custom/Sprite/AlphaMap_Masked"},
      {&duoMaskedShader, "Custom/Sprite/AlphaMap_DuoMask"},
      {&greyScaleShader, "Custom/Sprite/AlphaMap_GreyScaleLerp"},
      {&greyScaleFlashShader, "Custom/Sprite/AlphaMap_GreyScaleFlash"},
      {&additiveShader, "Custom/Sprite/AlphaMap_Additive"},
      {&additiveWithMask, "Custom/Sprite/AlphaMap_Additive_Masked"},
      {&lightenShader, "Custom/Sprite/AlphaMap_Lighten"},
      {&screenShader, "Custom/Sprite/AlphaMap_A"},
      {&darkenShader, "Custom/Sprite/AlphaMap_Darken"},
      {&linearBurnShader, "Custom/Sprite/AlphaMap_LinearBurn"},
      {&multiplyShader, "Custom/Sprite/AlphaMap_Multiply"},
      {&vertexColorShader, "Custom/Sprite/VertexColor"},
      {&vertexColorAddShader, "Custom/Sprite/VertexColorAdd"},
      {&monsterShader, "Custom/Monster/Monster"},
      {&monsterGreyScaleShader, "Custom/Monster/GPMonster_Greyscale"},
      {&fadeBorderShader, "Custom/Sprite/AlphaMap_FadeBorder"},
      {&depthMaskShader, "Custom/Sprite/DepthMask"},
      {&xMaskShader, "Custom/Sprite/AlphaMap_XMask"},
      {&yMaskShader, "Custom/Sprite/AlphaMap_YMask"},
      {&glowShader, "Custom/Sprite/AlphaMap_Glow"},
      {&spineRGBAShader, "Sprite"},
      {&lerpTexShader, "Custom/Sprite/AlphaMap_LerpTex"},
  };
  // The first star reaches the global slot, the second the pointer in it.
  for (auto [role, name] : names) **role = engine::Shader::Find(name);
}

// Returns a reference to the slot itself, not a copy, so nothing is counted up unless the caller
// keeps the pointer.
const ShaderLib::ShaderPtr& ShaderLib::GetByBlendMode(BlendMode blendMode) {
  switch (blendMode) {
    case BlendMode::Additive:
    // Shares the additive shader, as linearDodgeShader has no row in the table.
    case BlendMode::LinearDodge:
      return *additiveShader;
    case BlendMode::Lighten:
      return *lightenShader;
    // Its slot is filled with the same shader name as normalShader.
    case BlendMode::Screen:
      return *screenShader;
    case BlendMode::Darken:
      return *darkenShader;
    case BlendMode::LinearBurn:
      return *linearBurnShader;
    case BlendMode::Multiply:
      return *multiplyShader;
    default:
      return *normalShader;
  }
}
