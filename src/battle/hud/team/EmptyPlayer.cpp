#include "battle/hud/team/EmptyPlayer.h"

#include "battle/hud/team/PlayerSlot.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

void EmptyPlayer::Init(engine::Ref<engine::SceneObject> parentT) {
  using Sprite = Tex::main;
  myT = engine::SceneObject::Create("EmptyPlayer " + std::to_string(_index), parentT);
  PlayerSlot slot(_index, myT);
  myT->SetPosition(slot.PlaceOf("_1P_BG_UPPER", -54));

  for (const auto& quad :
       {slot.Border(-54.1f), slot.Number(-54.2f), slot.Quad(Sprite::_1P_ELEMENT_ICON_BG, -54.2f)})
    quad->myT()->SetPosition(quad->myT()->Position() - engine::Vector3(0, PlayerSlot::RestDrop));
  slot.Quad(Sprite::_6P_FACE1, -54)->myT()->SetPosition(slot.PlaceOf("_1P_FACE", -54));
  slot.Pocket(-54.2f);
  for (int32_t texID : {Sprite::_1P_BUFF_ICON_BG, Sprite::_1P_DEBUFF_ICON_BG, Sprite::_1P_SKILL_BUTTON})
    slot.Quad(texID, -54.3f);
  for (const auto& quad : myT->GetComponentsBelow<TexObj>()) quad->SetColor32({125, 125, 125});

  slot.Quad(Sprite::EMPTY_LOGO_00, -54.4f)->myT()->SetPosition(slot.PlaceOf("EMPTY_LOGO_02", -54.4f));
}

}  // namespace GP
