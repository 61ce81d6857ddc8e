/*
 * Changes the stats of characters and the damage they deal or take while an outcome is enabled.
 * Stats with a manager get an entry under the outcome's own key, which is removed when the outcome
 * ends or is applied anew. Damage is changed in listeners while a hit is being calculated, so it
 * leaves no entry on the characters. SO_AlterAttribute also follows its selector and modifier: it
 * notes the maximum HP of everybody, then undoes its entries and applies them again.
 */
#include "battle/skills/outcomes/AttributeOutcomes.h"

#include "battle/EnumExtenstion.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/skills/core/ManagedLong.h"
#include "battle/skills/core/MaxLong.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

namespace {

// The replacement lets the damage outcomes call the filter without a null check.
DmgFilter OrAll(DmgFilter filter) {
  return filter ? std::move(filter) : std::make_shared<CalcDmg_All>();
}

// The whole list is compared, so only a single attribute gets a colour of its own: {HP} is green,
// but {HP, Atk} is magenta, as is {dodge}.
SkillColorType ColorOf(const std::vector<CharacterAttrType>& types) {
  if (types == std::vector{CharacterAttrType::HP}) return SkillColorType::Green;
  if (types == std::vector{CharacterAttrType::Atk}) return SkillColorType::Red;
  if (types == std::vector{CharacterAttrType::Spd}) return SkillColorType::Yellow;
  return SkillColorType::Magenta;
}

}  // namespace

SO_AlterAttribute::SO_AlterAttribute(Selector charSelector, Value modifier,
                                     std::vector<CharacterAttrType> attrType, ModifyAttrType modifyType,
                                     int32_t priority)
    : _charSelector(OrOwner(std::move(charSelector))),
      _modifier(std::move(modifier)),
      _attrType(std::move(attrType)),
      _modifyType(modifyType),
      _priority(priority) {
  SetGPValObjs({_charSelector, _modifier});
  skillColorType = ColorOf(_attrType);
}

Outcome SO_AlterAttribute::SetDisplayCutin(bool isSkipCutinWhenEnable) {
  _isSkipCutinWhenEnable = isSkipCutinWhenEnable;
  return SetDisplayCutin();
}

void SO_AlterAttribute::_Enable() {
  SkillOutcome::_Enable();
  // This has to come before _Apply, which divides by the noted maxima.
  _SetMaxHPValBeforeUpdateAttributes();
  // The skip flag counts only here. Later changes of a value go through _UpdateAttributes, which
  // does not look at it.
  _Apply(_isDisplayCutin && !_isSkipCutinWhenEnable);
  // The first callback notes the maxima that the second one divides by, so it has to see them as
  // they were before the change.
  for (GPValObj* followed : std::initializer_list<GPValObj*>{_charSelector.get(), _modifier.get()})
    followed->AddValueChangedListener({this, &SO_AlterAttribute::_SetMaxHPValBeforeUpdateAttributes},
                                      {this, &SO_AlterAttribute::_UpdateAttributes});
}

void SO_AlterAttribute::_Disable() {
  // The pairs must be the ones that _Enable added. They go before the base winds up, so a value
  // that changes during that can no longer apply the entries again.
  for (GPValObj* followed : std::initializer_list<GPValObj*>{_charSelector.get(), _modifier.get()})
    followed->RemoveValueChangedListener({this, &SO_AlterAttribute::_SetMaxHPValBeforeUpdateAttributes},
                                         {this, &SO_AlterAttribute::_UpdateAttributes});
  SkillOutcome::_Disable();
}

void SO_AlterAttribute::_SetMaxHPValBeforeUpdateAttributes() {
  _maxHPBefore.clear();
  // Everybody is noted, not just the selected, because the selector may choose others after the
  // change.
  for (Player* player : _gp->playerTeam->players()) _maxHPBefore.emplace_back(player, player->maxHP());
  for (Enemy* enemy : _gp->enemyTeam->enemies()) _maxHPBefore.emplace_back(enemy, enemy->maxHP());
}

void SO_AlterAttribute::_Apply(bool withCutIn) {
  // The shares are taken before _Undo, which lowers the maximum and may cut the current HP with
  // it. Say the base is 1000, the maximum 2000 and 1000 are left, and the new maximum is 3000: the
  // share is 0.5 and gives 1500. Taken after _Undo it would be 1000 of 1000 and give 3000. A
  // character whose maximum was not noted gets no share and no change.
  std::vector<std::pair<Character*, Long>> hpRates;
  for (Character* character : _charSelector->GetValidCharacters())
    for (auto [identity, maxHP] : _maxHPBefore)
      if (identity == character->GetIdentity())
        hpRates.emplace_back(character, character->currentHP() / maxHP);
  _Undo();
  for (auto [character, hpRate] : hpRates) {
    if (withCutIn) _PlayCutIn();
    for (CharacterAttrType type : _attrType) _UpdateAttribute(character, type, hpRate);
  }
}

void SO_AlterAttribute::_UpdateAttribute(Character* character, CharacterAttrType type, Long hpRate) {
  // Each entry is added together with its removal, so that applying again replaces it and does not
  // pile up.
  auto modify = [&](ManagedLong& stack) {
    stack.ModifyVal(_modifier, _modifyType, this, _priority);
    _OnDisable({&stack, [this, &stack] { stack.Remove(this); }});
  };
  switch (type) {
    case CharacterAttrType::HP:
      // The dead stay dead: with 0 HP the share is 0 and the lower bound is min(0, 1) = 0. Someone
      // with 1 HP left keeps at least 1.
      modify(character->maxHpManager);
      // Setting the current HP to itself cuts it down to the lowered maximum: 1500 become 1000 if
      // the maximum falls back to 1000.
      _OnDisable({character, [character] { character->ModifyCurrentHP(character->currentHP()); }});
      // Rounding must not fell anybody who had a hit point left.
      character->ModifyCurrentHP(
          std::max(character->maxHP() * hpRate, std::min(character->currentHP(), Long(1))));
      break;
    case CharacterAttrType::Atk:
      // Attack goes into no stack. The modifier is read anew for each hit.
      _ListenToDmgCalc(!character->isPlayer, [this](EO_CalcCharTakeDmg& calc) {
        if (calc.attackingChar == _character) calc.ModifyValue(_modifyType, _modifier->GetVal());
      });
      break;
    case CharacterAttrType::Spd:
      modify(character->spdManager);
      // The turn order has to hear of the speed both when the entry comes and when it goes.
      _OnDisable({character, [character] { character->gp->aTBHandler->ChangeCharSpd(character); }});
      _gp->aTBHandler->ChangeCharSpd(character);
      break;
    case CharacterAttrType::dodge:
      modify(character->dodgeManager);
      break;
    case CharacterAttrType::statusResist:
      modify(character->statusResistManager);
      break;
    default:
      // The remaining attributes belong to the one shared PlayerEatBubbleHandler and not to a
      // character, so they may be set only while the owner has its turn.
      _HoldInOwnTurns(type);
  }
}

void SO_AlterAttribute::_HoldInOwnTurns(CharacterAttrType type) {
  if (!_character->isPlayer) return;
  bool isPreview = type == CharacterAttrType::previewLineLength;
  _Listen(
      UpdateFrequency::SelfStartTurn, [this, type] { _SetShotAttribute(type, isEnabled()); },
      isPreview ? EventPriority::PreviewLineLength : EventPriority::Default);
  _ListenToOwnTurnEnd([this, type] { _SetShotAttribute(type, false); });
  // The end of the turn is not enough, as the outcome can be disabled in the middle of it.
  _OnDisable([this, type] { _SetShotAttribute(type, false); });
}

// A turn starts again without having ended when a teammate uses a skill in it, so what is there goes first.
void SO_AlterAttribute::_SetShotAttribute(CharacterAttrType type, bool isOn) {
  PlayerEatBubbleHandler* shot = PlayerEatBubbleHandler::GetInstance();
  if (type == CharacterAttrType::previewLineLength) {
    shot->RemoveSetPreviewLineLength(this);
    if (isOn) shot->SetPreviewLineLength(_modifier->GetVal(), this);
  } else if (type == CharacterAttrType::NumShoot) {
    shot->numShoot->Remove(this);
    if (isOn) shot->numShoot->Add(_modifier->GetVal(), this);
  } else {
    // Whatever is neither the preview nor the number of shots arrives here, and what is not the
    // width is taken as the length.
    bool isWidth = type == CharacterAttrType::shootingLineWidth;
    ManagedLong& stack = isWidth ? *shot->shootLineWidthManager : *shot->shootLineLengthManager;
    stack.Remove(this);
    if (isOn) stack.ModifyVal(_modifier, _modifyType, this, _priority);
    // The line is refreshed after a removal too, or it would keep the old width.
    if (isWidth) shot->UpdateLineWidth();
  }
}

SO_AddAtk::SO_AddAtk(Value multiplier, Selector attacker, DmgFilter calcDmg, ModifyAttrType modifyType)
    : _multiplier(std::move(multiplier)),
      _attacker(OrOwner(std::move(attacker))),
      _calcDmg(OrAll(std::move(calcDmg))),
      _modifyType(modifyType) {
  SetGPValObjs({_multiplier, _attacker, _calcDmg});
  skillColorType = SkillColorType::Red;
}

void SO_AddAtk::_Enable() {
  SkillOutcome::_Enable();
  // The side is that of the character being hit, so an attacker listens to the opposite one.
  // SO_AlterDmg passes its own.
  _ListenToDmgCalc(!_character->isPlayer, {this, &SO_AddAtk::_CalcTakeDmgFunc});
  if (!_character->isPlayer || !_isDisplayCutin) return;
  _Listen(UpdateFrequency::PlayerStartTurn, [this] {
    _isDuringPlayerTurn = true;
    _isDisplayedCutinThisTurn = false;
  });
  _Listen(UpdateFrequency::PlayerEndTurn,
          [this] { _isDuringPlayerTurn = _isDisplayedCutinThisTurn = false; });
}

void SO_AddAtk::_CalcTakeDmgFunc(EO_CalcCharTakeDmg& calc) {
  // A hit without an attacker is left as it is.
  if (!IsSkillConditionMet() || !calc.attackingChar) return;
  if (!_attacker->IsValid(calc.attackingChar.Get()) || !_calcDmg->IsValid(calc)) return;
  // In the player's turn the first matching hit finds false, asks for the cut-in and leaves true,
  // so the next hits are silent. Outside it the flag is set to false each time, so it holds back
  // no hit.
  if (!std::exchange(_isDisplayedCutinThisTurn, _isDuringPlayerTurn)) _PlayCutInIfFlagged();
  // The 1 is added only for MulToCurr, where the value is an extra share; the other types get the
  // plain number.
  calc.ModifyValue(_modifyType, _multiplier->GetVal() + (_modifyType == ModifyAttrType::MulToCurr ? 1 : 0));
}

SO_AlterDmg::SO_AlterDmg(Value multiplier, Selector dmgTaker, DmgFilter calcDmg, CheckTakeDmgType takeDmgType,
                         ModifyAttrType modifyAttrType)
    : _multiplier(std::move(multiplier)),
      _dmgTaker(OrOwner(std::move(dmgTaker))),
      _calcDmg(OrAll(std::move(calcDmg))),
      _takeDmgType(takeDmgType),
      _modifyAttrType(modifyAttrType) {
  SetGPValObjs({_multiplier, _dmgTaker, _calcDmg});
}

void SO_AlterDmg::_Enable() {
  SkillOutcome::_Enable();
  _ListenToDmgCalc(_character->isPlayer, {this, &SO_AlterDmg::_CalcTakeDmgFunc});
  if (_isDisplayCutin) _Listen(UpdateFrequency::StartNormTurn, [this] { _isDisplayedCutinThisTurn = false; });
}

void SO_AlterDmg::_CalcTakeDmgFunc(EO_CalcCharTakeDmg& calc) {
  if (!IsSkillConditionMet() || !GPExtension::EnumExtenstion::Contains(_takeDmgType, calc.atkType)) return;
  if (!_dmgTaker->IsValid(calc.defendingChar.Get()) || !_calcDmg->IsValid(calc)) return;
  // This stands behind the filters, so a hit that is not changed does not use up the turn's
  // cut-in.
  if (!std::exchange(_isDisplayedCutinThisTurn, true)) _PlayCutInIfFlagged();
  calc.ModifyValue(_modifyAttrType, _multiplier->GetVal());
}

MaxDmgTakenPerTurn::MaxDmgTakenPerTurn(Value hpPercent) : _hpPercent(std::move(hpPercent)) {
  SetGPValObjs({_hpPercent});
}

void MaxDmgTakenPerTurn::_Enable() {
  SkillOutcome::_Enable();
  // The share is read once, so a later change of the value does not move the cap until the outcome
  // is enabled again.
  _character->maxDmgHandler.Add(_hpPercent->GetVal(), this);
  _OnDisable([this] { _character->maxDmgHandler.Remove(this); });
}

void MaxDmgTakenPerTurn::SaveSyncData(SyncData& data) {
  SkillOutcome::SaveSyncData(data);
  // What is saved is the running total of the turn, not the cap, which comes from _Enable.
  data.SetIntData(_character->maxDmgHandler.dmgTakenThisTurn());
}

void MaxDmgTakenPerTurn::RestoreSyncData(SyncData& data) {
  SkillOutcome::RestoreSyncData(data);
  // The number is read even if there is no owner, or whatever reads next would get it. A negative
  // total counts as 0.
  const int32_t taken = std::max(data.GetIntData(), 0);
  if (_character) _character->maxDmgHandler.RestoreDmgTaken(taken);  // a rebuilt status has no owner yet
}

}  // namespace GP
