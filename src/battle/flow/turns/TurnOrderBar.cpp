/*
 * Draws a column with one icon and one warning sign per upcoming turn. The constructor creates and
 * places them all, hidden; afterwards showing a slot only swaps its texture and switches its sign,
 * so nothing is created during the battle.
 */
#include "battle/flow/turns/TurnOrderBar.h"

#include "battle/presentation/ZLayer.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

namespace {

// The top slot's height and the step down to the next: slot 0 sits at 2.07, slot 1 at 1.796 and
// slot 5 at 0.7.
constexpr float HIGH_END_POS = 2.07f, DISP_ONE_TURN_LENGTH = 0.274f;
constexpr float IconDepth = -32.7f, NoticeDepth = -32.8f, NoticeOffset = 0.15f;
// Indexed by player index; `at` throws for an index of 4 or more.
constexpr std::array<int, 4> ICON_TEX_TBL = {Tex::main::ATB_1P_ICON, Tex::main::ATB_2P_ICON,
                                             Tex::main::ATB_3P_ICON, Tex::main::ATB_4P_ICON};

engine::Ref<TexObj> Quad(int texID, float depth) {
  engine::Ref<TexObj> quad = GpUiHandler::uiBuilderBattle().CreateTex(texID, depth);
  quad->myT()->SetParent(GPObjs::myT());
  return quad;
}

}  // namespace

TurnOrderBar::TurnOrderBar() : _bar(Quad(Tex::main::ATB_BAR, ZLayer2D::aTBBar)) {
  for (size_t slot = 0; slot < _dotAndIcons.size(); ++slot) {
    // The names bind in the order the members are declared, notice before icon; swapping the
    // members would silently swap them here.
    auto& [notice, icon] = _dotAndIcons[slot];
    // Any icon texture will do here, as _Show sets the right one before the slot appears.
    icon = Quad(ICON_TEX_TBL[0], IconDepth);
    notice = Quad(Tex::main::ENEMY_SKILL_ICON, NoticeDepth);
    engine::Vector3 place = icon->myT()->LocalPosition();
    place.y = HIGH_END_POS - DISP_ONE_TURN_LENGTH * static_cast<float>(slot);
    icon->myT()->SetLocalPosition(place);
    notice->myT()->SetLocalPosition({place.x + NoticeOffset, place.y, NoticeDepth});
  }
  Hide();
}

void TurnOrderBar::ShowPlayer(size_t slot, int32_t playerIndex) {
  _Show(slot, ICON_TEX_TBL.at(static_cast<size_t>(playerIndex)), false);
}

void TurnOrderBar::ShowEnemy(size_t slot, bool usesSkill) {
  _Show(slot, Tex::main::ATB_ENEMY_ICON, usesSkill);
}

void TurnOrderBar::_Show(size_t slot, int texID, bool warns) {
  auto& [notice, icon] = _dotAndIcons.at(slot);
  icon->SetTexID(texID);
  icon->Commit();
  icon->Enable();
  // Set on every call, so that a player taking over an enemy's slot clears its warning.
  notice->myT()->SetActive(warns);
}

void TurnOrderBar::Hide() {
  for (auto& [notice, icon] : _dotAndIcons) {
    notice->Disable();
    icon->Disable();
  }
}

void TurnOrderBar::SetAlpha(float alpha) {
  for (auto& [notice, icon] : _dotAndIcons) {
    notice->SetAlpha(alpha);
    icon->SetAlpha(alpha);
  }
  _bar->SetAlpha(alpha);
}

}  // namespace GP
