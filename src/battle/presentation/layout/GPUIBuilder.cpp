/*
 * Places quads and texts where a named layer of a layout says. The shorter overloads of
 * `CreateTex` fill in the layer's name or an empty shader and end in the first one, which does the
 * work. `GpUiHandler` keeps one builder per layout and reads it on first use.
 */
#include "battle/presentation/layout/GPUIBuilder.h"

#include <optional>

#include "battle/presentation/cameras/CamControl.h"
#include "engine/objects/Global.h"
#include "foundation/system/Debug.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"
#include "ui/layout/PsdUIInfoGroup.h"

using engine::Ref;

GPUIBuilder::GPUIBuilder(const std::string& name)
    : _infoGroup(PsdUIInfoLoader::LoadUIInfoGroup(name, SymbolicConstant::gpCamWidth,
                                                  SymbolicConstant::gpCamHeight, SymbolicConstant::gpCamX,
                                                  SymbolicConstant::gpCamY)) {}

GPUIBuilder::Info GPUIBuilder::GetInfo(const std::string& name) const {
  return _infoGroup->GetUIInfo(name);
}

GPUIBuilder::Info GPUIBuilder::GetInfo(int32_t texID) const {
  // Works for sprites whose name is also that of a layer.
  return GetInfo(TexManager::GetTexName(texID));
}

Ref<TexObj> GPUIBuilder::CreateTex(const std::string& name, int32_t texID, const ShaderPtr& shader,
                                   float zPos, Cam3DControl* cam3D) const {
  Info layer = GetInfo(name);
  // With a 3D camera the width is scaled for the depth `zPos`, and the position is converted from
  // the flat layout to match, so both have to use the same `zPos`.
  Ref<TexObj> quad =
      TexObj::Create(texID, layer->width() * (cam3D ? cam3D->Cam2DTo3DScale(zPos) : 1), shader);
  quad->myT()->SetPosition(cam3D ? cam3D->Cam2DTo3DPos(layer->GetPos(0), zPos) : layer->GetPos(zPos));
  return quad;
}

Ref<TexObj> GPUIBuilder::CreateTex(int32_t texID, const ShaderPtr& shader, float zPos,
                                   Cam3DControl* cam3D) const {
  // The sprite's name serves as the layer's name; use the overload with `name` where they differ.
  return CreateTex(TexManager::GetTexName(texID), texID, shader, zPos, cam3D);
}

Ref<TexObj> GPUIBuilder::CreateTex(const std::string& name, int32_t texID, float zPos,
                                   Cam3DControl* cam3D) const {
  return CreateTex(name, texID, ShaderPtr(), zPos, cam3D);
}

Ref<TexObj> GPUIBuilder::CreateTex(int32_t texID, float zPos, Cam3DControl* cam3D) const {
  return CreateTex(texID, ShaderPtr(), zPos, cam3D);
}

Ref<MText> GPUIBuilder::CreateTxtWithImageLayer(const std::string& name, MFont::FontType fontType,
                                                int textPoolSize, float zPos, float scale) const {
  Info layer = GetInfo(name);
  // The layer's height sets the size of the text; its width isn't used.
  Ref<MText> text = MText::Create(layer->height() * scale, textPoolSize, MFont::Create(fontType));
  text->myT()->SetPosition(layer->GetPos(zPos));
  return text;
}

Ref<MText> GPUIBuilder::CreateTxtWithFontLayer(const std::string& name, MFont::FontType fontType,
                                               int textPoolSize, float zPos, float scale) const {
  using Align = engine::Label::Align;
  // The cast also gives null for a layer that exists but isn't a text layer.
  auto layer = std::dynamic_pointer_cast<PsdUITextInfo>(GetInfo(name));
  if (!layer) {
    Debug::Log("failed to load " + name + " , during create MText");
    // The caller still gets an object, with height 0, and needn't test for null.
    return MText::Create(0, textPoolSize, MFont::Create(fontType));
  }
  // A share of the layer's width, by which the text is moved sideways. Right-aligned in a layer of
  // 100 by 20 at scale 1, it moves by -50 and -8; with neither centre nor right alignment by 40
  // and -8.
  float shift = layer->alignment == Align::Center ? 0 : layer->alignment == Align::Right ? -0.5f : 0.4f;
  Ref<MText> text = CreateTxtWithImageLayer(name, fontType, textPoolSize, zPos, scale);
  // Replaces the position that `CreateTxtWithImageLayer` has just set.
  text->myT()->SetPosition(layer->GetPos(zPos) +
                           engine::Vector3(shift * layer->width(), -0.4f * layer->height()) * scale);
  return text;
}

namespace {

using Layout = engine::Global<std::optional<GPUIBuilder>>;
Layout battle, places, wave, gameOver;

const GPUIBuilder& Read(Layout& layout, const char* name) {
  // Filled by the first call and not reset here, so the returned reference stays usable for later
  // calls.
  if (!*layout) layout->emplace(name);
  return **layout;
}

}  // namespace

const GPUIBuilder& GpUiHandler::uiBuilderBattle() {
  // The first call bears the cost of loading; this holds for the three below as well.
  return Read(battle, "5_ui_battle_00_06");
}

const GPUIBuilder& GpUiHandler::uiBuilder() {
  return Read(places, "GP_Main");
}

const GPUIBuilder& GpUiHandler::uiBuilderWave() {
  return Read(wave, "GP_Wave");
}

const GPUIBuilder& GpUiHandler::uiBuilderGameOver() {
  return Read(gameOver, "GP_GameOver");
}
