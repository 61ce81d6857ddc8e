/*
 * Builds the two fever bars and shows how full they are by sliding a mask across the picture. The
 * constructor prepares picture, mask and object, and _ShowWidth moves the mask.
 */
#include "render2d/bars/CustomBar.h"

#include "app/resource/ResourceManager.h"
#include "render2d/bars/BarPlace.h"
#include "render2d/shading/ShaderLib.h"

CustomBar::CustomBar(Type type) {
  // Other types get no object and no quad here.
  if (type != Type::GPFeverBar && type != Type::GPFeveringBar) return;
  bool isRunning = type == Type::GPFeveringBar;
  auto resources = CV::ResourceManager::GetInstance();
  auto picture =
      resources->Load<engine::Texture>(isRunning ? "GPTextures/FEVER_GAGE_MAX" : "GPTextures/FEVER_GAGE");
  auto material = engine::Material::Make(*ShaderLib::maskShader, picture);
  material->SetTexture("_AlphaTex", picture);
  material->SetTexture("_MaskTex", resources->Load<engine::Texture>("GPTextures/maskRight"));

  BarPlace layer = BarPlace::Of(Tex::main::FEVER_GAGE_MAX, false);
  _widthWhenZero = isRunning ? 0.001f : 0;
  _widthWhenOne = layer.size.x;
  _myT = engine::SceneObject::Create("CustomBar");
  barTO = CustomTexObj::Create(_widthWhenOne, material);
  barTO->myT()->SetParent(_myT);
  _quads.emplace_back(barTO);
  // Both bars take the place of the same layer, so the 0.1 between their depths keeps them apart.
  _myT->SetPosition({layer.center.x, layer.center.y, isRunning ? -65.9f : -66});
  _ChangeMesh(_widthWhenOne);
}

void CustomBar::_ShowWidth() {
  // The offset falls as the bar fills: MASK_OFFSET - 0.5 at half the full width, MASK_OFFSET - 1
  // at the full width.
  barTO->myR()->SharedMaterial()->SetTextureOffset("_MaskTex",
                                                   {MASK_OFFSET - currentWidth() / _widthWhenOne, 0});
}
