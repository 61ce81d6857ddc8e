/*
 * Implements the items that animations move and fade, and their lookup by name. The base class
 * takes the renderer and shader from the object once, at construction; the `TexObj` kind forwards
 * colour, alpha and destruction.
 */
#include "ui/anim/AEItem.h"

#include "render2d/sprites/TexObj.h"

using engine::Ref;

AEItemInfo::AEItemInfo(const PsdUIRectInfo& layer, const std::string& overrideName)
    : PsdUICamera(layer),
      uiGroupName(layer.uiGroupName),
      texName(overrideName.empty() ? layer.texName : overrideName),
      x(layer.x),
      y(layer.y),
      width(layer.width()),
      height(layer.height()) {}

AEItem::AEItem(Ref<engine::SceneObject> object, AEItemInfo info_)
    : info(std::move(info_)), _object(object), _renderer(object->GetComponent<engine::Renderer>()) {
  // Without a renderer or a shared material the shader stays null.
  if (_renderer && _renderer->SharedMaterial()) _shader = _renderer->SharedMaterial()->GetShader();
}

AEItem_TexObj::AEItem_TexObj(Ref<TexObj> to, AEItemInfo info_)
    : AEItem(to->Object(), std::move(info_)), _to(to) {}

engine::Color AEItem_TexObj::color() const {
  return _to->color32();
}
void AEItem_TexObj::SetColor(engine::Color color) {
  _to->SetColor32(engine::Color32(color));
}
float AEItem_TexObj::alpha() const {
  return _to->alpha();
}
void AEItem_TexObj::SetAlpha(float alpha) {
  _to->SetAlpha(alpha);
}
void AEItem_TexObj::Destroy() {
  engine::Destroy(myGO());
}

std::shared_ptr<AEItem> AEItems::GetItemByName(const std::string& texName) const {
  // Where several items have the same name, the first in the list is returned.
  for (const auto& item : aeItem)
    if (item->info.texName == texName) return item;
  return nullptr;
}

void AEItems::Destroy() {
  for (const auto& item : aeItem) item->Destroy();
}
