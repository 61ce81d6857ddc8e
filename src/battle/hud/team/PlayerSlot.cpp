#include "battle/hud/team/PlayerSlot.h"

#include "battle/presentation/layout/GPUIBuilder.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

using engine::Ref;
using engine::Vector3;

namespace GP {

using Sprite = Tex::main;

Vector3 PlayerSlot::PlaceOf(const std::string& layer, float z) const {
  return GpUiHandler::uiBuilderBattle().GetInfo(layer)->GetPos(z) +
         Vector3(static_cast<float>(_index) * Step, 0);
}

Ref<TexObj> PlayerSlot::Quad(int32_t texID, float z) const {
  return Quad(TexManager::GetTexName(texID), texID, z);
}

Ref<TexObj> PlayerSlot::Quad(const std::string& layer, int32_t texID, float z,
                             const ShaderPtr& shader) const {
  Ref<TexObj> quad = GpUiHandler::uiBuilderBattle().CreateTex(layer, texID, shader, z);
  quad->myT()->SetPosition(PlaceOf(layer, z));
  quad->myT()->SetParent(_parentT);
  return quad;
}

Ref<TexObj> PlayerSlot::Border(float z, const ShaderPtr& shader) const {
  constexpr Vector3 SupportLift{0, 0.071f};  // its border is higher, and ends where the others do
  Ref<TexObj> border =
      Quad("_1P_BG_UPPER", _IsSupport() ? Sprite::_4P_BG_UPPER : Sprite::_1P_BG_UPPER, z, shader);
  if (_IsSupport()) border->myT()->SetPosition(border->myT()->Position() + SupportLift);
  return border;
}

Ref<TexObj> PlayerSlot::Pocket(float z) const {
  return Quad("_1P_BG_DOWNER", _IsSupport() ? Sprite::_4P_BG_DOWNER : Sprite::_1P_BG_DOWNER, z);
}

// Each number has a layer in its own slot.
Ref<TexObj> PlayerSlot::Number(float z) const {
  constexpr int32_t Numbers[] = {Sprite::_1P_GP, Sprite::_2P_GP, Sprite::_3P_GP, Sprite::_5P_GP};
  return PlayerSlot(0, _parentT).Quad(Numbers[_index], z);
}

}  // namespace GP
