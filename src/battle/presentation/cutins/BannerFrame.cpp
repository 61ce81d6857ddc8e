/*
 * Puts together the pieces of a banner and poses them from three numbers. Build makes the sprites
 * and two quads that carry the same band picture, each behind its own mask, and hangs them on the
 * caller's root. Show then sets slide, glow and scale at once and keeps no time itself, so the
 * caller's curves drive it. Build must come first, as Show uses the sprites and materials
 * unchecked.
 */
#include "battle/presentation/cutins/BannerFrame.h"

#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cutins/MaskedMaterial.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/CustomTexObj.h"

namespace GP {

void BannerFrame::Preload() {
  for (const char* picture : {"WAVECUTIN_MAIN", "WAVECUTIN_leftMASK", "WAVECUTIN_RigthMASK"})
    MaskedMaterial::LoadPicture(picture);
}

void BannerFrame::Build(engine::Ref<engine::SceneObject> root) {
  constexpr float Z = ZLayer2D::waveCutin;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderWave();
  _backgroundShadowTO = layout.CreateTex(Tex::Cutin::WAVECUTIN_BACKGROUNDSHADOW, Z + 0.1f);
  _backgroundTO = layout.CreateTex(Tex::Cutin::WAVECUTIN_BACKGROUND, Z);
  _effectTO = layout.CreateTex(Tex::Cutin::WAVECUTIN_EFFECT, *ShaderLib::additiveShader, Z - 0.2f);
  for (const auto& quad : {_backgroundShadowTO, _backgroundTO, _effectTO}) quad->myT()->SetParent(root);

  _leftMainMat = MaskedMaterial::Make("WAVECUTIN_MAIN", "WAVECUTIN_leftMASK");
  _rightMainMat = MaskedMaterial::Make("WAVECUTIN_MAIN", "WAVECUTIN_RigthMASK");
  auto band = layout.GetInfo("WAVECUTIN_MAIN");
  for (const auto& material : {_leftMainMat, _rightMainMat}) {
    auto half = CustomTexObj::Create(band->width(), material)->myT();
    half->SetPosition({band->x, band->y, Z - 0.1f});
    half->SetParent(root);
  }
  // Leaves the banner unseen until the first call from outside: band out, glow transparent, plate
  // at scale zero.
  Show(Out, 0, 0);
}

// The halves move by their texture offsets while their quads stand still. A slide of 0.3 shifts
// the left picture by (0.3, -0.3) and the right one by (-0.3, 0.3); at 0 the two meet as one band.
void BannerFrame::Show(float slide, float glow, float show) {
  _backgroundTO->myT()->SetLocalScale({show, show, show});
  _backgroundShadowTO->SetAlpha(glow);
  _effectTO->SetAlpha(glow);
  _leftMainMat->SetTextureOffset("_MainTex", {slide, -slide});
  _rightMainMat->SetTextureOffset("_MainTex", {-slide, slide});
}

}  // namespace GP
