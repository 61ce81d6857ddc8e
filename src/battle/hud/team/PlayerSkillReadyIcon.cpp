#include "battle/hud/team/PlayerSkillReadyIcon.h"

#include "battle/flow/characters/Player.h"
#include "battle/hud/team/PlayerSlot.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "engine/animation/Tween.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "render2d/text/MText.h"

namespace GP {

void PlayerSkillReadyIcon::Init(Player* player, engine::Ref<engine::SceneObject> parentT) {
  PlayerSlot slot(player->index(), parentT);
  skillReadyTO = slot.Quad(Tex::main::_1P_SKILL_BUTTON_ACTIVE, -80.2f);
  skillBaseTO = slot.Quad(Tex::main::_1P_SKILL_BUTTON, -79.6f);

  skillCDText = GpUiHandler::uiBuilderBattle().CreateTxtWithImageLayer("_1P_SKILL_TURN0_TXT",
                                                                       MFont::FontType::Timer, 4, 0, 1);
  skillCDText->myT()->SetParent(skillBaseTO->myT());
  skillCDText->myT()->SetLocalPosition({0, 0, -0.1f});
  skillCDText->SetText(player->cdAfterSkill().ToString());

  _Build({skillReadyTO}, parentT);
}

void PlayerSkillReadyIcon::UseSkill() {
  _unshowTween->Restart();
}

void PlayerSkillReadyIcon::ActiveSkillCanPress(bool canPress) {
  (canPress ? _darkenTween : _brightenTween)->Pause();
  if (canPress)
    _brightenTween->Restart();
  else if (_canPress)
    _darkenTween->Restart();
  _canPress = canPress;
}

void PlayerSkillReadyIcon::_SetGrey(engine::Color32 color) {
  ReadyIcon::_SetGrey(color);
  skillBaseTO->SetColor32(color);
  skillCDText->SetColor32(color);
}

}  // namespace GP
