// A player's active skill: its cool-down, the tap that asks for it, and its course.

#include "app/sound/SoundManager.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/skills/player/PlayerSkills.h"
#include "data/cards/Card.h"
#include "foundation/events/UpdateControl.h"
#include "render2d/text/MText.h"
#include "server/logic/UserSettingLogic.h"
#include "ui/DialogController.h"

namespace GP {

namespace {

bool IsFeverPlaying() {
  const auto* timedStyle = PlayerEatBubbleHandler_JP::Current();
  return timedStyle && timedStyle->isFeverPlaying();
}

std::vector<CharaVoiceId> VoicesOf(int32_t effect) {
  using enum CharaVoiceId;
  // Effect 8 lies in the gap between the two tests, so it gets the buff voices at the end.
  if (effect == 6) return {VO_Battle_Skill_01, VO_Battle_Skill_02, VO_Battle_Skill_03};
  if (effect == 7 || (effect >= 9 && effect <= 15))
    return {VO_Battle_debuff_01, VO_Battle_debuff_02, VO_Battle_debuff_03};
  return {VO_Battle_buff_01, VO_Battle_buff_02, VO_Battle_buff_03};
}

bool DarkensScreen(int32_t effect) {
  return effect == 30 || effect == 32;
}

}  // namespace

// ---- The cool-down

void Player::ModifyCurrentCD(Long newValue) {
  using enum CharaVoiceId;
  // Speaks only on the step from exactly 1 to zero. A jump from 3 to 0 is silent, and so is a
  // further step down from 0.
  if (_currentCDRemain == 1 && newValue <= 0)
    SoundManager::GetInstance()->PlayRandomCharaVoice(
        monsterID, {VO_Battle_Lose_01, VO_Battle_Lose_02, VO_Battle_Lose_03});
  // StartTurn takes off 1 even when nothing is left, so 0 - 1 has to end as 0 here.
  _currentCDRemain = std::max(newValue, Long());
  if (const auto& progress = GameBattleLogic::GetInstance()->battleProgress())
    progress->skillCoolTime.at(static_cast<size_t>(index())) = _currentCDRemain;
  _ShowSkillReady(!gp->waveLogic->isDuringWave);  // before it only where a battle is taken up again
  ui->skillReadyIcon->skillCDText->SetText(_currentCDRemain.ToString());
}

// UseActiveSkill sets this on the team's first player, whoever used the skill. The next StartTurn,
// of any player, finds it there, clears it and skips its own cool-down step.
void Player::SetIsUsingActiveSkill_ForCoolTime(bool value) {
  _isUsingActiveSkill = value;
  if (const auto& progress = GameBattleLogic::GetInstance()->battleProgress())
    progress->isUsingActiveSkill = value;
}

void Player::_ShowSkillReady(bool isRestore) {
  if (CanUseActiveSkill())
    ui->skillReadyIcon->ShowCanUseActiveSkill(isRestore);
  else
    ui->skillReadyIcon->UnShowCanUseActiveSkill();
}

// ---- Asking for it

// In a shared battle only to whoever acts.
bool Player::_IsSkillOffered() const {
  return !gp->IsShared() || (gp->playerTeam->currentPlayer.Get() == this && gp->IsCharacterLocalPlayer(this));
}

// Asked twice: at the tap, and again when the dialog is confirmed, since the move goes on behind
// it. An open dialog counts as a refusal, so a second tap can't open another.
bool Player::_MayUseSkill() const {
  const PlayerEatBubbleHandler& move = *PlayerEatBubbleHandler::GetInstance();
  bool awaitsAim = move.phase == MovePhase::WaitFingerDown || move.phase == MovePhase::HasFingerDown;
  return _IsSkillOffered() && awaitsAim && !move.isDisplayingPreviewLine() && gp->waveLogic->isDuringWave &&
         !_isPopupSkillUse && CanUseActiveSkill() && !isDead && !activeSkillLock;
}

void Player::ButtonClicked() {
  if (!_MayUseSkill()) return;
  if (UserSettingLogic::GetInstance()->GetSkillUseConfirmEnabled())
    ShowSkillUsePopup();
  else
    UseActiveSkill();
}

void Player::ShowSkillUsePopup() {
  if (IsFeverPlaying()) return;
  _SetPopupOpen(true);
  gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();

  using Alignment = DialogItem::Alignment;
  using Type = DialogButton::ButtonType;
  auto aboutSkill = [](const std::string& text) {
    return DialogLabel::Make(text, 20)->SetAlignment(Alignment::Left)->SetPadding(0, 0, 90, 0);
  };
  auto info = DialogInfo::Make();
  info->minHeight = 280;
  info->title = "Skill発動確認";
  auto name = DialogLabel::Make(charData->card ? charData->card->name() : "");
  name->marks = false;
  info->AddLine({name->SetAlignment(Alignment::Center)});
  info->AddLine({std::make_shared<DialogDividingLine>()});
  info->AddLine({aboutSkill(activeSkills->Item(0)->name())});
  info->AddLine({DialogLabel::Make("", 10)->SetAlignment(Alignment::Center)});
  info->AddLine({aboutSkill(activeSkills->Item(0)->desc())});
  info->AddBottomButton("LABEL_CLOSE", Type::BottomCancel);
  info->AddBottomButton("TEAM_BTN_LABEL_DECIDE", Type::BottomOK,
                        {this, [this](const std::string&) {
                           // Has to come before the check, because _MayUseSkill refuses as long as
                           // the dialog counts as open.
                           _SetPopupOpen(false);
                           if (_MayUseSkill()) UseActiveSkill();  // the move may have run out meanwhile
                         }});
  // This may run after the OK button or HideSkillUsePopup has closed the dialog already;
  // _SetPopupOpen then finds no change and does nothing.
  info->dismissCallback = {this, [this] { _SetPopupOpen(false); }};
  _skillUseDialogHandler = DialogController::Show(info);
}

void Player::HideSkillUsePopup() {
  if (!_isPopupSkillUse) return;
  // A copy, because _SetPopupOpen(false) clears the member. The flag falls before the dialog is
  // hidden, so a dismiss callback during Hide has nothing left to do.
  auto dialog = _skillUseDialogHandler;
  _SetPopupOpen(false);
  if (dialog) DialogController::Hide(dialog);
}

void Player::_SetPopupOpen(bool open) {
  // Returns when the state stays the same, which keeps BeginMenu and EndMenu in pairs however many
  // callers report the same closing.
  if (std::exchange(_isPopupSkillUse, open) == open) return;
  if (open) return gp->mainUI->BeginMenu(this);
  gp->mainUI->EndMenu(this);
  _skillUseDialogHandler = nullptr;
}

// ---- Its course

void Player::UseActiveSkill() {
  if (IsFeverPlaying()) return;
  auto sounds = SoundManager::GetInstance();
  int32_t effect = activeSkills->Item(0)->id();
  gp->eventSystem->endWaveLock.Lock(this);
  playerIconAnim->PlayUseActiveSkill();
  usedActiveSkill = true;
  sounds->PlaySoundEffect(SfxId::SE_2034);

  PlayerEatBubbleHandler::GetInstance()->EndWithoutShoot();
  gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
  gp->bubbleHandler->StartFloat(EO_PlayerEndMove{this, false});
  gp->eventSystem->playerActiveSkillClickEvent.Invoke(this);

  isUsingActiveSkill = true;
  // Makes the next StartTurn leave the cool-down alone, as the turn given to a skill is not to
  // count as a step.
  gp->playerTeam->Item(0)->SetIsUsingActiveSkill_ForCoolTime(true);
  UpdateControl::CallFuncAfter({this, &Player::_UseActiveSkillAfterCutin}, CutInTime);
  // Must follow the PlayUnDarkenAnim above, which would otherwise lift the mask again for effects
  // 30 and 32.
  if (DarkensScreen(effect)) gp->mainUI->wholeScreenMask->PlayDarkenAnim();
  ui->skillReadyIcon->UseSkill();
  sounds->PlayRandomCharaVoice(monsterID, VoicesOf(effect));
}

void Player::_UseActiveSkillAfterCutin() {
  gp->eventSystem->playerUseActiveSkillEvent.Invoke(this);
  // Noted before Activate, whose callback leads to _EndTurnLogic, where the number is reported and
  // set back to 0.
  _usedSkillIDThisRound = activeSkills->Item(0)->id();
  // The turn goes on only when the skill calls _EndUseActiveSkill, so each skill has to call it in
  // the end.
  activeSkills->Item(0)->Activate({this, &Player::_EndUseActiveSkill});
}

void Player::_EndUseActiveSkill() {
  isUsingActiveSkill = false;
  // Starts the wait anew. With a value of 5, the player still has 5 after the next StartTurn,
  // because the flag set in UseActiveSkill uses up that step.
  ModifyCurrentCD(cdAfterSkill());
  playerIconAnim->UnPlayPlayerSkillFireEffect();
  _EndProcessTurn();
}

}  // namespace GP
