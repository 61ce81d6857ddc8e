/*
 * Changes state that outlives a single action: locks on the owner, and settings of time, aiming,
 * shots and resurrection. Each change is registered under the outcome's own pointer, so several
 * outcomes can act on the same lock or setting and each withdraws only its own entry. _Enable
 * makes the entry, and where the change is temporary it also registers the withdrawal through
 * _OnDisable. The last outcome changes nothing and only plays a cut-in.
 */
#include "battle/skills/outcomes/SettingOutcomes.h"

#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/skills/core/ManagedLong.h"
#include "battle/skills/core/MaxLong.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

// Derived classes only choose the lock. Locking and unlocking are paired here, with the same key,
// so a new kind of lock needs no clean-up of its own.
void LockOutcome::_Enable() {
  SkillOutcome::_Enable();
  _Lock().Lock(this);
  _OnDisable([this] { _Lock().UnLock(this); });
}

ManagedLock& SO_BlockHeal::_Lock() const {
  return _character->healLock;
}

ManagedLock& SO_LockActiveSkill::_Lock() const {
  return _character->activeSkillLock;
}

ManagedLock& SO_LockAtk::_Lock() const {
  return _character->atkLock;
}

ManagedLock& SO_LockRecoverMP::_Lock() const {
  return _character->recoverMPLock;
}

SO_AlterGameSetting::SO_AlterGameSetting(Value modifier, GPSettingAttrType attrType,
                                         ModifyAttrType modifyType, int32_t priority)
    : _modifier(std::move(modifier)), _attrType(attrType), _modifyType(modifyType), _priority(priority) {
  SetGPValObjs({_modifier});
}

void SO_AlterGameSetting::_Enable() {
  SkillOutcome::_Enable();
  // The label waits for the start of the game, while the setting below changes at once.
  if (_isDisplayCutin) _Listen(_Events().startGameEvent, [this] { _PlayCutIn(); });
  _SetAttribute(true);
  // The exception makes the time change permanent: no withdrawal is registered for it.
  if (_attrType != GPSettingAttrType::GPTime) _OnDisable([this] { _SetAttribute(false); });
}

void SO_AlterGameSetting::_SetAttribute(bool isOn) {
  auto set = [&](ManagedLong& stack) {
    // Removing first makes enabling repeatable: a bonus of 5 enabled twice counts as 5, not 10.
    // When switched off, this is all that happens.
    stack.Remove(this);
    // Hands over the value object and not a number read from it.
    if (isOn) stack.ModifyVal(_modifier, _modifyType, this, _priority);
  };
  PlayerEatBubbleHandler* shot = PlayerEatBubbleHandler::GetInstance();
  switch (_attrType) {
    case GPSettingAttrType::GPTime:
      set(*_gp->timeHandler->maxGPTimeManager);
      // Must follow the change of the stack, or the display would be updated from the old maximum.
      return _gp->timeHandler->UpdateTimeDisplay();
    case GPSettingAttrType::ShootLineLength:
      return set(*shot->shootLineLengthManager);
    case GPSettingAttrType::ShootLineWidth:
      set(*shot->shootLineWidthManager);
      // The width needs this extra step after its stack changes; the length above has none.
      return shot->UpdateLineWidth();
  }
}

SO_AlterPreviewLineLength::SO_AlterPreviewLineLength(Value lengthRatio)
    : _lengthRatio(std::move(lengthRatio)) {
  SetGPValObjs({_lengthRatio});
}

void SO_AlterPreviewLineLength::_Enable() {
  SkillOutcome::_Enable();
  // The ratio is read once, here. A later change of the value has no effect until the outcome is
  // enabled again.
  PlayerEatBubbleHandler::GetInstance()->SetPreviewLineLength(_lengthRatio->GetVal(), this);
  _OnDisable([this] { PlayerEatBubbleHandler::GetInstance()->RemoveSetPreviewLineLength(this); });
}

SO_NumShootPerRound::SO_NumShootPerRound(Value numShoot) : _numShoot(std::move(numShoot)) {
  SetGPValObjs({_numShoot});
}

void SO_NumShootPerRound::_Enable() {
  SkillOutcome::_Enable();
  // Like the preview length, this stores the number read now, under this outcome's key.
  PlayerEatBubbleHandler::GetInstance()->numShoot->Add(_numShoot->GetVal(), this);
  _OnDisable([this] { PlayerEatBubbleHandler::GetInstance()->numShoot->Remove(this); });
}

SO_ModifyResurrectTimeForWholeGame::SO_ModifyResurrectTimeForWholeGame(PlayerSelector pSelector,
                                                                       Value modifyVal)
    : _pSelector(std::move(pSelector)),
      _modifyVal(modifyVal ? std::move(modifyVal) : std::make_shared<LongObjConst>(true, false, false)) {
  SetGPValObjs({_pSelector, _modifyVal});
}

void SO_ModifyResurrectTimeForWholeGame::_Enable() {
  SkillOutcome::_Enable();
  for (Player* player : _gp->playerTeam->players()) {
    // Done for all players before the selector is asked, so one who no longer matches loses an
    // earlier entry when this is enabled again, and one who still matches doesn't get two.
    player->maxResurrectTimeManager.Remove(this);
    if (_pSelector->IsValid(player)) player->maxResurrectTimeManager.Add(_modifyVal, this);
  }
}

SO_DisplayPassiveCutIn::SO_DisplayPassiveCutIn(SkillColorType colorType, UpdateFrequency updateFrequency,
                                               bool displayOnceOnly)
    : _updateFrequency(updateFrequency), _isDisplayOnceOnlye(displayOnceOnly) {
  skillColorType = colorType;
}

void SO_DisplayPassiveCutIn::_Enable() {
  SkillOutcome::_Enable();
  _Listen(_updateFrequency, [this] {
    // A failed condition doesn't use up the single display, because the mark is set only after
    // this test. Once it has been shown, the condition isn't asked any more.
    if ((_isDisplayOnceOnlye && _isDisplayed) || !IsSkillConditionMet()) return;
    _isDisplayed = true;
    _PlayCutIn();
  });
}

}  // namespace GP
