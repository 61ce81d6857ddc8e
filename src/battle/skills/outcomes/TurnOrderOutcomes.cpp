/*
 * Turns skill outcomes into calls on the battle's ATB handler, which keeps the turn order.
 * Constructors only store their values and register them with SetGPValObjs; the values are read
 * later. Advancing and delaying happen in Activate, which ends by calling endAction, while head
 * starts and the pause take effect on enabling. The advance also keeps a label per player slot,
 * built on enabling, replayed by Activate and ended on destruction.
 */
#include "battle/skills/outcomes/TurnOrderOutcomes.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/skills/values/Selectors.h"
#include "foundation/events/Ani.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

SOA_AlterATB::SOA_AlterATB(Selector cSelector, Value second)
    : _cSelector(std::move(cSelector)), _second(std::move(second)) {
  SetGPValObjs({_cSelector, _second});
}

void SOA_AlterATB::_Enable() {
  SkillOutcome::_Enable();
  for (Player* player : _gp->playerTeam->players()) {
    Label& label = _labels.at(static_cast<size_t>(player->index()));
    // A second enabling keeps the label that the slot already has.
    if (label.anim) continue;
    engine::Ref<TexObj> quad = label.quad = TexObj::Create(Tex::main::DELAY1SEC, 0.4f);
    quad->myT()->SetParent(GPObjs::myT());
    quad->SetAlpha(0);
    quad->Disable();
    // Its rise, its alpha and its size.
    auto show = [quad, face = player->playerIcon->pos()](engine::Vector3 v) {
      quad->myT()->SetPosition({face.x, face.y + v.x, -106});
      quad->SetAlpha(v.y);
      quad->myT()->SetLocalScale({v.z, v.z, v.z});
    };
    label.anim = std::make_shared<CurveAniV3>();
    // The three curves feed v.x, v.y and v.z of show: the label pops to 1.4 of its size, settles
    // at 1, then rises by 0.3 while it fades out.
    label.anim->Init({quad, show}, {{0, 0}, {0.6f, 0}, {1, 0.3f}}, {{0, 0.5f}, {0.2f, 1}, {0.6f, 1}, {1, 0}},
                     {{0, 0}, {0.2f, 1.4f}, {0.4f, 1}});
    label.anim->CreateEnd({quad, &TexObj::Disable});
  }
}

void SOA_AlterATB::Activate(engine::Action<> endAction) {
  for (Character* character : _cSelector->GetValidCharacters()) {
    // The fallen are neither advanced nor labelled.
    if (character->currentHP() <= 0) continue;
    _gp->aTBHandler->AdvanceCharacter(character, _second->GetVal());
    // Labels exist for player slots alone, so an enemy's index must not reach the array.
    if (character->isPlayer) _ShowLabel(_labels.at(static_cast<size_t>(character->index())));
  }
  endAction();
}

void SOA_AlterATB::_ShowLabel(Label& label) {
  Long second = _second->GetVal();
  // Each bound passed moves one texture on from Sec1: 1 gives Sec1, 2 the next, and 4 or more the
  // fourth, where it stops.
  label.quad->SetTexID(Tex::main::Sec1 + (second > 1) + (second > 2) + (second > 3));
  label.quad->Commit();
  label.anim->Play();
  // Sets the first pose before the quad is enabled, so the end of the previous run is not seen.
  label.anim->EvaluateTo(0);
  label.quad->Enable();
}

void SOA_AlterATB::_Destroy() {
  SkillOutcome::_Destroy();
  // The slot is emptied before End runs, so the label no longer holds an animation by then.
  for (Label& label : _labels)
    if (label.anim) std::exchange(label.anim, nullptr)->End();
}

SOA_DelayATB::SOA_DelayATB(Value seconds) : _seconds(std::move(seconds)) {
  SetGPValObjs({_seconds});
}

void SOA_DelayATB::Activate(engine::Action<> endAction) {
  // The flag names the side to delay, the one opposite the owner: true when the owner is an enemy.
  _gp->aTBHandler->DelayChar(_seconds->GetVal(), !_character->isPlayer);
  endAction();
}

SO_HeadStartATB::SO_HeadStartATB(Value number) : _number(std::move(number)) {
  SetGPValObjs({_number});
}

void SO_HeadStartATB::_Enable() {
  SkillOutcome::_Enable();
  _gp->aTBHandler->headStart(_character->index(), _number->GetInt(), 1);
  // The cut-in is put off in both cases: a player's waits for the next wave, an enemy's goes
  // through UpdateControl with no delay.
  engine::Action<> announce(this, [this] { _PlayCutIn(); });
  if (_character->isPlayer)
    _ListenToNextWave(announce);
  else
    UpdateControl::CallFuncAfter(announce, 0);
}

SO_EnemyHeadStartATB::SO_EnemyHeadStartATB(Value number, Value percent)
    : _number(std::move(number)), _percent(std::move(percent)) {
  SetGPValObjs({_number, _percent});
}

void SO_EnemyHeadStartATB::_Enable() {
  SkillOutcome::_Enable();
  _gp->aTBHandler->headStart(PlayerSlots, _number->GetInt(), _percent->GetVal());
  UpdateControl::CallFuncAfter({this, [this] { _PlayCutIn(); }}, 0);
}

void SO_PauseATB::_Enable() {
  SkillOutcome::_Enable();
  _gp->aTBHandler->PauseChar(_character.Get());
  // Registered together with the pause, so that disabling this outcome lets the owner's turns run
  // again.
  _OnDisable([this] { _gp->aTBHandler->PlayChar(_character.Get()); });
}

}  // namespace GP
