/*
 * Builds a stack of sprites and lets a single animation clip move them all. Init creates the
 * pieces under one root and leaves it switched off; Display switches it on and plays the sound.
 * The clip doesn't touch the pieces: it writes the fields of GameOverAnimatorInterface, a
 * component on the same root, whose OnLateUpdate carries them over to offsets, alphas and scales.
 * Init must therefore run before Display and Destroy, and the pieces must be complete before the
 * component gets to know the cut-in.
 */
#include "battle/presentation/cutins/GameOverCutIn.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/cutins/MaskedMaterial.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Animator.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/CustomTexObj.h"

using engine::Ref;

namespace GP {

using Clip = GameOverAnimatorInterface;
// Binds the names used for animation to the fields. A name changed here alone would no longer
// match the clip, and its field would keep its value of 0.
DESCRIBE(GameOverAnimatorInterface, engine::Component, {"lightningMaskXOffset", &Clip::lightningMaskXOffset},
         {"textHighlightMaskXOffset", &Clip::textHighlightMaskXOffset},
         {"textMaskOffsetY", &Clip::textMaskOffsetY}, {"redSmokeMaskOffsetX", &Clip::redSmokeMaskOffsetX},
         {"backgroundAlpha", &Clip::backgroundAlpha}, {"backgroundScale", &Clip::backgroundScale},
         {"oriTextAlpha", &Clip::oriTextAlpha}, {"textScale", &Clip::textScale})

void GameOverCutIn::Init() {
  using Design = SymbolicConstant;
  using Sprite = Tex::Cutin;
  // A smaller z lies nearer to the viewer: the pieces run from Z + 0.6 at the back to Z - 0.2 in
  // front.
  constexpr float Z = ZLayer2D::endGameCutIn;
  const GPUIBuilder& layout = GpUiHandler::uiBuilderGameOver();
  // Each such sprite gets a material of its own, which lets OnLateUpdate shift its mask without
  // moving that of another piece.
  auto masked = [&layout](int texID, float z, const char* mask) {
    Ref<TexObj> quad = layout.CreateTex(texID, z);
    MaskedMaterial::Give(*quad, mask);
    return quad;
  };

  redSmokeShadowTO = layout.CreateTex(Sprite::TIMESUP_REDSHADOW, Z + 0.6f);
  blackSmokeShadowTO = layout.CreateTex(Sprite::TIMESUP_BACKSHADOW, Z + 0.5f);
  darkenScreenMaskTO = CustomTexObj::Create(Design::gpCamWidth, Design::gpCamHeight,
                                            engine::Material::Make(*ShaderLib::vertexColorShader));
  darkenScreenMaskTO->myT()->SetPosition({Design::gpCamX, Design::gpCamY, Z + 0.4f});
  darkenScreenMaskTO->SetColor32({0, 0, 0, 128});
  backgroundTO = layout.CreateTex(Sprite::TIMESUP_BACKGROUND, Z + 0.3f);
  textTO = layout.CreateTex(Sprite::TIMESUP_ORITEXT, Z + 0.2f);
  redLightSmokeTO = layout.CreateTex(Sprite::TIMESUP_REDLIGHTSMOKE, Z + 0.1f);
  redLightSmokeTO->SetColor32({86, 16, 20});
  lightningTO = masked(Sprite::TIMESUP_LIGHTING, Z + 0.1f, "maskRight");

  auto place = layout.GetInfo("TIMESUP_REDSMOKE");
  auto smoke = MaskedMaterial::Make("TIMESUP_REDSMOKE", "TIMESUP_REDSMOKEMASK");
  // The clip shifts this picture beneath its mask, so it has to wrap around; otherwise the smoke
  // would run out at the picture's edge.
  smoke->GetTexture()->SetRepeat(true);
  redSmokeBackTO = CustomTexObj::Create(place->width(), place->height(), smoke);
  redSmokeBackTO->myT()->SetPosition({place->x, place->y, Z});

  maskedTextTO = masked(Sprite::TIMESUP_ORITEXT, Z - 0.1f, "TIMESUP_TEXTMASK");
  const auto& glowing = maskedTextTO->myR()->SharedMaterial();
  // The text's own picture moves to _AlphaTex to give the shape, and the colour picture then takes
  // its place as the main texture. The order matters: after the next line GetTexture would return
  // the colours.
  glowing->SetTexture("_AlphaTex", glowing->GetTexture());
  glowing->SetTexture(MaskedMaterial::LoadPicture("gameOverMaskTextColor"));
  textHighlightTO = masked(Sprite::TIMESUP_TEXTHIGHTLIGHT, Z - 0.2f, "WAVECUTIN_RigthMASK");

  _myT = engine::SceneObject::Create("GameOverCutIn", GPObjs::myT());
  // Display and Destroy reach the pieces only through the root, so a new piece has to be added to
  // this list as well.
  for (const auto& piece : {redSmokeShadowTO, blackSmokeShadowTO, darkenScreenMaskTO, backgroundTO, textTO,
                            redLightSmokeTO, lightningTO, redSmokeBackTO, maskedTextTO, textHighlightTO})
    piece->myT()->SetParent(_myT);
  // Switched off before the animator is added, so that the clip doesn't run before Display.
  _myT->SetActive(false);
  _myT->AddComponent<GameOverAnimatorInterface>()->Init(this);
  _myT->AddComponent<engine::Animator>()->SetController(
      CV::ResourceManager::GetInstance()->Load<engine::AnimatorController>(
          "GPAniamtion/gameOverCutinAnimController"));
}

void GameOverCutIn::Display() {
  _myT->SetActive(true);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2008);
}

void GameOverCutIn::Destroy() {
  engine::Destroy(_myT);
}

void GameOverAnimatorInterface::Init(GameOverCutIn* gameOverCutin) {
  _gameOverCutin = gameOverCutin;
  // Remembers the dark layer's alpha of 128 / 255, about 0.5, as its full strength. It has to be
  // read before the first OnLateUpdate, which overwrites it.
  oriDarkenScreenMaskAlpha = gameOverCutin->darkenScreenMaskTO->alpha();
}

void GameOverAnimatorInterface::OnLateUpdate() {
  if (!_gameOverCutin) return;
  const GameOverCutIn& cutIn = *_gameOverCutin;
  // Writes to the material that the renderer already has, so that material must belong to this
  // piece alone; Init sees to that for the four pieces below.
  auto shift = [](const Ref<TexObjParent>& piece, const char* texture, engine::Vector2 offset) {
    piece->myR()->SharedMaterial()->SetTextureOffset(texture, offset);
  };
  // Three pieces keep their picture still while the mask passes over it, two sideways and the text
  // upright. The red smoke does the opposite: its picture moves and its mask stays.
  shift(cutIn.lightningTO, "_MaskTex", {lightningMaskXOffset, 0});
  shift(cutIn.textHighlightTO, "_MaskTex", {textHighlightMaskXOffset, 0});
  shift(cutIn.maskedTextTO, "_MaskTex", {0, textMaskOffsetY});
  shift(cutIn.redSmokeBackTO, "_MainTex", {redSmokeMaskOffsetX, 0});

  for (const auto& smoke :
       {cutIn.blackSmokeShadowTO, cutIn.redSmokeShadowTO, cutIn.redLightSmokeTO, cutIn.redSmokeBackTO})
    smoke->SetAlpha(backgroundAlpha);
  // Scaled by the remembered strength so that the field stays visible: a backgroundAlpha of 1
  // gives about 0.5, and 0.5 gives about 0.25.
  cutIn.darkenScreenMaskTO->SetAlpha(backgroundAlpha * oriDarkenScreenMaskAlpha);
  cutIn.textTO->SetAlpha(oriTextAlpha);

  cutIn.backgroundTO->myT()->SetLocalScale({backgroundScale, backgroundScale, backgroundScale});
  // The glowing text lies over the plain one, so both need the same scale to stay in line.
  for (const auto& text : {cutIn.textTO, cutIn.maskedTextTO})
    text->myT()->SetLocalScale({textScale, textScale, textScale});
}

}  // namespace GP
