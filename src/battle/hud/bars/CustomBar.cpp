/*
 * Builds a fever gauge at the place and size of the battle layout's gauge layer, then shows its
 * level by sliding a mask texture over a picture that keeps its size.
 */
#include "battle/hud/bars/CustomBar.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "render2d/shading/ShaderLib.h"

CustomBar::CustomBar(Type type) {
  if (type != Type::GPFeverBar && type != Type::GPFeveringBar) return;
  bool isRunning = type == Type::GPFeveringBar;
  auto resources = CV::ResourceManager::GetInstance();
  auto picture =
      resources->Load<engine::Texture>(isRunning ? "GPTextures/FEVER_GAGE_MAX" : "GPTextures/FEVER_GAGE");
  auto material = engine::Material::Make(*ShaderLib::maskShader, picture);
  material->SetTexture("_AlphaTex", picture);
  material->SetTexture("_MaskTex", resources->Load<engine::Texture>("GPTextures/maskRight"));

  auto layer = GpUiHandler::uiBuilderBattle().GetInfo(Tex::main::FEVER_GAGE_MAX);
  _widthWhenZero = isRunning ? 0.001f : 0;
  _widthWhenOne = layer->width();
  _myT = engine::SceneObject::Create("CustomBar");
  barTO = CustomTexObj::Create(_widthWhenOne, material);
  barTO->myT()->SetParent(_myT);
  _quads.emplace_back(barTO);
  // The running gauge lies 0.1 behind the filling one, which has to be emptied before the running
  // one can be seen.
  _myT->SetPosition(layer->GetPos(isRunning ? -65.9f : -66));
  _ChangeMesh(_widthWhenOne);
}

void CustomBar::_ShowWidth() {
  // The offset is 0.48 for an empty gauge, -0.02 at half width and -0.52 when full.
  barTO->myR()->SharedMaterial()->SetTextureOffset("_MaskTex",
                                                   {MASK_OFFSET - currentWidth() / _widthWhenOne, 0});
}
