/*
 * Runs a player's character through set-up, damage, healing, death, revival and the saving of its
 * state. A hit goes through CalcDmg, where listeners may change it, and then through TakeDmg,
 * which lowers the HP, shows the result and calls Die at 0 HP. Die and Resurrect mirror each
 * other: what one pauses or disables, the other starts again. HP, the bar and the HP event are
 * kept in step here, so changes should go through these methods and not straight to the field.
 */
#include "battle/flow/characters/Player.h"

#include "app/sound/SoundManager.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/FloatingNumbers.h"
#include "battle/flow/characters/PlayerAtkIDHandler.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/bars/XBar.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/animators/PlayerIconAnim.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/player/PlayerSkills.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/cards/CardInfoController.h"
#include "data/game/MasterData.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"

namespace GP {

using engine::Vector3;

namespace {

constexpr int32_t BurnStatus = 10;
constexpr double FallTime = 0.7;

std::vector<GPEffectType> ProjectilesOf(int32_t slot) {
  using enum GPEffectType;
  static constexpr std::array<std::array<GPEffectType, 3>, PlayerSlots> bySlot = {
      {{player0AtkA, player0AtkB, player0AtkC},
       {player1AtkA, player1AtkB, player1AtkC},
       {player2AtkA, player2AtkB, player2AtkC},
       {player3AtkA, player3AtkB, player3AtkC}}};
  const auto& types = bySlot.at(static_cast<size_t>(slot));
  return {types.begin(), types.end()};
}

}  // namespace

Player::Player(GPMainLogic* gp_, GPPlayerData* data)
    : Character(gp_, data, true),
      maxResurrectTimeManager(gp, 9),
      statuses(std::make_unique<PlayerStatuses>()),
      passiveSkills(std::make_shared<PlayerPassiveSkills>(this, *data)),
      activeSkills(std::make_shared<PlayerActSkills>(this, *data)),
      ui(std::make_unique<PlayerUI>()),
      spineMonsterEffect(std::make_unique<PlayerSpineMonsterEffect>()),
      _playerAtkIDHandler(std::make_unique<PlayerAtkIDHandler>(element(), ProjectilesOf(index()))) {
  // The base class has a `statuses` pointer of its own, which the member here hides. Both must
  // point to the same object, or code that holds a Character would not find this player's
  // statuses.
  Character::statuses = statuses.get();
  // A long press opens the buff menu and a click goes to ButtonClicked; the other gestures do
  // nothing.
  engine::Action<> nothing, onLongPress(this, [this] { gp->mainUI->BuffMenu2(this); });
  playerIcon = std::make_unique<PlayerIcon>(gp, this, nothing, nothing, nothing, onLongPress, nothing,
                                            engine::Action<>(this, &Player::ButtonClicked));
}

Player::~Player() = default;

void Player::Init() {
  Character::Init();
  auto first = GpUiHandler::uiBuilderBattle().GetInfo("_1P_BG_UPPER");
  myT = engine::SceneObject::Create("Player " + std::to_string(index()), GPObjs::myT());
  // The slots are a quarter of the camera's width apart, counted from the first player's panel:
  // slot 2 lies half a width to the right of slot 0. The icon and the panel are attached to this
  // object, so it has to exist before them.
  myT->SetPosition({first->x + static_cast<float>(index()) * SymbolicConstant::gpCamWidth * 0.25f, first->y,
                    ZLayer2D::playerFace});
  playerIcon->Init(myT);
  ui->Init(this, gp);
  spineMonsterEffect->Init(this);
  ui->myT->SetParent(myT);

  passiveSkills->Init();
  activeSkills->Init();
  statuses->Init(this);
  _MakeTextPools(5, 5);
  gp->eventSystem->playerAddStatusEvent.Add({this, &Player::_OnStatusChanged}, this);
  gp->eventSystem->playerRemoveStatusEvent.Add({this, &Player::_OnStatusChanged}, this);
  SetIsLocalPlayerStatus();
}

void Player::SetIsLocalPlayerStatus() {
  oriColor = gp->IsCharacterLocalPlayer(this) ? engine::Color() : engine::Color::FromBytes(150, 150, 150);
}

void Player::Enable() {
  passiveSkills->Enable();
  activeSkills->Enable();
}

void Player::Disable() {
  HideSkillUsePopup();
  passiveSkills->Disable();
  activeSkills->Disable();
  statuses->Disable();
  Character::Disable();
}

void Player::Destroy() {
  playerIcon->Destroy();
  ui->Destroy();
  spineMonsterEffect->Destroy();
  // Null if SetAnimGO was never called.
  if (playerIconAnim) playerIconAnim->Destroy();
  passiveSkills->Destroy();
  activeSkills->Destroy();
  statuses->Destroy();
  maxResurrectTimeManager.Reset();
  Character::Destroy();
}

int32_t Player::arrayIndex() const {
  return static_cast<const GPPlayerData*>(charData)->arrayIndex;
}

int32_t Player::maxResurrectTime() const {
  return maxResurrectTimeManager.GetVal();
}

const CatcherData* Player::GetCatcher() const {
  if (!charData->card) return nullptr;
  // Stays 0 if the card isn't found in its table. Heroes and other cards keep the id in different
  // places, and any id below 1 means that there is no catcher.
  int32_t catcherId = 0;
  if (charData->card->IsHero()) {
    if (auto hero = MasterData::Instance()->GetHeroMasterData(monsterID))
      catcherId = hero->warriorData().catcherId;
  } else if (auto tutor = CardInfoController::GetInstance()->GetCardInfoWithId(monsterID)) {
    catcherId = tutor->CatcherId;
  }
  return catcherId < 1 ? nullptr : MasterData::Instance()->GetCatcherMasterData(catcherId);
}

void Player::_OnStatusChanged(PlayerStatus* status) {
  // The event reports status changes of the whole team, so those of other players are passed over.
  if (status->player() == this) ui->ShowStatusIcon(this);
}

// ---- Damage

EO_PlayerTakeDmg& Player::CalcDmg(Character* attacker, Long atkValue, TakeDmgType atkType,
                                  int32_t overrideElement, DmgEffectType effectType, DmgTextType textType) {
  // Listeners to the calculation, such as MaxDmgHandler, may still change the value. The record
  // takes over the result before `calc` goes back to its pool. No HP is lost yet: the caller has
  // to hand the record to TakeDmg, which also frees it.
  EO_CalcPlayerTakeDmg& calc = EventObj::calcPlayerTakeDmg().GetItem()->Set(
      attacker, this, atkType, atkValue, _WithElement(atkValue, attacker, overrideElement));
  gp->eventSystem->playerCalcTakeDmgEvent.Invoke(calc);
  EO_PlayerTakeDmg& record = EventObj::playerTakeDmg().GetItem()->Set(calc, effectType, textType);
  calc.Free();
  return record;
}

void Player::CalcAndApplyDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                             DmgEffectType effectType, DmgTextType textType) {
  TakeDmg(CalcDmg(attacker, atkValue, atkType, overrideElement, effectType, textType), true);
}

void Player::CalcDamageSpot(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                            DmgEffectType effectType, DmgTextType textType) {
  EO_PlayerTakeDmg& record = CalcDmg(attacker, atkValue, atkType, overrideElement, effectType, textType);
  // Must be set before TakeDmg, since the HP is taken off there by way of this record.
  record.SetIsForceHP1OnlyWhenDie(true);
  TakeDmg(record, true);
}

void Player::TakeDmg(EO_PlayerTakeDmg& record, bool playEffect) {
  // The record is freed on this way out too, or its pool would not get it back.
  if (gp->isEndingGameOrRetry) return record.Free();
  gp->eventSystem->playerTakeDmgEvent.Invoke(record);
  // The bar shows by how much the HP really fell, while the floating number shows the damage of
  // the record.
  const Long before = _currentHP;
  _LoseHP(record.finalDmg, record);
  ui->DmgHPEffect(before - _currentHP, this);  // less than the damage if it survives
  gp->eventSystem->playerHPChangeEvent.Invoke(this);

  if ((record.atkType == TakeDmgType::Norm || playEffect) && record.enemy)
    gp->effectHandler->Get(GPEffectType::enemyAtk, record.enemy->element(), this, playerIcon->pos());
  // While this player is the one waiting for input, the number is drawn on the front layer.
  bool isAiming =
      gp->playerTeam->currentPlayer.Get() == this && gp->phase == GPMainLogic::Phase::WaitPlayerInput;
  _ShowDmg(record, record.finalDmg, _TextPosition(isAiming ? ZLayer2D::dmgTextFront : ZLayer2D::dmgText));
  auto sounds = SoundManager::GetInstance();
  if (record.IsAttack() && !sounds->isVoicePlaying()) {
    using enum CharaVoiceId;
    // A voice is played only for attacks and only if none is being heard. The HP is already
    // lowered here, so a hit that takes a player from 60 % to 40 % plays one of the low-HP voices.
    if (_currentHP < maxHP() / 2)
      sounds->PlayRandomCharaVoice(monsterID, {VO_Battle_Damage_03, VO_Battle_Damage_04});
    else
      sounds->PlayRandomCharaVoice(monsterID, {VO_Battle_Damage_01, VO_Battle_Damage_02});
  }
  if (!isDead) playerIconAnim->PlayTakeDmg();
  playerIcon->isCurrent = false;  // the clip has ended its acting look

  // Comes after the hit has been shown and reported, so listeners hear of the HP change before the
  // death. The record is still in use until then and is freed last.
  if (_currentHP <= 0) Die(false);
  record.Free();
}

void Player::AddBurn(Player* target) {
  StatusInfo burn;
  burn.SetCharacterData(BurnStatus, 0, GPData::BurnSkillIndex);
  if (!target->isDead) target->statuses->AddStatus(PlayerStatus::Create(burn), true);
  gp->effectHandler->Get(GPEffectType::Enemy_Buff_effect_burn, -1, this);
}

void Player::PlayMiss() {
  GetDmgText()->PlayMiss(_TextPosition(ZLayer2D::dmgText));
}

Vector3 Player::_TextPosition(float depth) const {
  return _Near(playerIcon->pos(), 0.25f, depth);
}

// ---- HP and MP

void Player::Heal(Long healVal) {
  if (isDead || gp->isEndingGameOrRetry) return;
  // From here on `healVal` is what _GainHP returns, and that is the number shown, not the amount
  // asked for.
  healVal = _GainHP(healVal);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2007);
  hpBarChangeTo(_HPRate());
  GetHealText()->PlayAnim(healVal, _TextPosition(ZLayer2D::dmgText));
  gp->eventSystem->playerHPChangeEvent.Invoke(this);
  auto effect = gp->effectHandler->Get(GPEffectType::HP_recover_Player, -1, this)->myT();
  // The effect keeps its own height and takes only x from the icon. Subtracting the slot gives
  // each player's effect a depth of its own.
  effect->SetPosition(
      {playerIcon->pos().x, effect->Position().y, ZLayer2D::playerFaceEffect - static_cast<float>(index())});
}

void Player::ModifyCurrentHP(Long newValue) {
  Character::ModifyCurrentHP(newValue);
  hpBarChangeTo(_HPRate());
  gp->eventSystem->playerHPChangeEvent.Invoke(this);
}

void Player::ModifyCurrentMP(Long MPVal) {
  Character::ModifyCurrentMP(MPVal);
  // The icon of the skill follows each change of MP; false means that this is no restore.
  _ShowSkillReady(false);
  gp->eventSystem->playerMPChangeEvent.Invoke(this);
}

void Player::ModifyMPWithEffect(Long modifyVal) {
  Character::ModifyMPWithEffect(modifyVal);
  // This number comes from the pool that all characters share, not from the text pools made in
  // Init.
  MPTextPool::Display(modifyVal, _TextPosition(ZLayer2D::dmgText));
}

void Player::hpBarChangeTo(float value) {
  ui->hpBar->ChangeTo(value, 0.3f);
}

void Player::_hpBarChangeToInstantly(float value) {
  ui->hpBar->ChangeToInstantly(value);
}

// ---- Its fall and its rise

void Player::Die(bool /*isRestore*/) {
  // A second call does nothing, so a player who is already dead doesn't fire the event or play the
  // sound again.
  if (isDead || gp->isEndingGameOrRetry) return;
  // The statuses go and the event fires while `isDead` is still false, so listeners that check it
  // see a living player.
  statuses->RemoveAllStatuses();
  _dieTimePassed = 0;
  gp->eventSystem->playerDieEvent.Invoke(this);
  _HoldEndTurn(FallTime);
  GameBattleLogic::GetInstance()->CharacterDie(index());
  isDead = true;
  _ShowDead();
  _SetMP(0);  // the fallen keep theirs, but listeners hear of it
  // The cool-down starts again as if the skill had just been used, and Resurrect sets it once
  // more.
  ModifyCurrentCD(cdAfterSkill());
  // Only the passive skills are disabled. The active skills stay enabled, and just their icon
  // stops taking presses.
  passiveSkills->Disable();
  gp->mainUI->HideStatusInfoView(false);
  gp->aTBHandler->PauseChar(this);
  ui->skillReadyIcon->ActiveSkillCanPress(false);
}

void Player::_ShowDead() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2010);
  playerIconAnim->PlayDie();
  playerIcon->DisplayDead(true, maxResurrectTime());
  ui->ToDieHPBar();
  _hpBarChangeToInstantly(0);
}

void Player::Resurrect() {
  if (!isDead || gp->isEndingGameOrRetry) return;
  // Cleared before the event, so its listeners see a living player, and before the healing below.
  isDead = false;
  gp->eventSystem->playerResurrectEvent.Invoke(this);
  Vector3 face = playerIcon->pos();
  gp->effectHandler->Get(GPEffectType::Player_Icon_Alive, element(), this)
      ->myT()
      ->SetPosition({face.x, face.y, ZLayer2D::playerFaceEffect});
  playerIconAnim->PlayResurrect();
  playerIcon->DisplayDead(false, 0);
  // The base method is called directly to leave out the HP event and the bar's step of the
  // override. _ShowAlive fills the bar below, once it has its normal look again.
  Character::ModifyCurrentHP(maxHP());
  _SetMP(0);
  ModifyCurrentCD(cdAfterSkill());
  _ShowAlive();
  passiveSkills->Enable();
  gp->aTBHandler->PlayChar(this);
}

// Unlike Resurrect it sets neither MP nor `isDead` and fires no resurrect event. The cool-down of
// 0 is what CanUseActiveSkill asks for.
void Player::Heal2() {
  ModifyCurrentHP(maxHP());
  ModifyCurrentCD(0);
  _ShowAlive();
  passiveSkills->Enable();
}

void Player::_ShowAlive() {
  // The bar leaves its dead look first and then fills up to 1, which is full HP.
  ui->ToNormHPBar();
  hpBarChangeTo(1);
}

// ---- Its record

void Player::SaveSyncData(CharacterSyncData& data) {
  Character::SaveSyncData(data);
  // -1 stands for a living player; RestoreSyncData tells the two cases apart by it.
  data.dieTimePassed = isDead ? _dieTimePassed : -1;
  activeSkills->SaveSyncData(data.activeSkillData);
  passiveSkills->SaveSyncData(data.passiveSkillData);
}

void Player::RestoreSyncData(const CharacterSyncData& data, bool isCheckError) {
  // Has to come before the values are restored, because Resurrect sets full HP, no MP and a new
  // cool-down, which the record then replaces. It does nothing for a player who is alive.
  if (data.dieTimePassed == -1) Resurrect();  // it may have fallen on this device alone
  Character::RestoreSyncData(data, isCheckError);
  activeSkills->RestoreSyncData(data.activeSkillData);
  passiveSkills->RestoreSyncData(data.passiveSkillData);
  // The bar jumps to the restored value instead of moving there.
  _hpBarChangeToInstantly(_HPRate());
  if (data.dieTimePassed != -1) {
    // Die sets the time to 0, so the stored one is written after it. If the player is already dead
    // here, Die returns at once and only the time is taken over.
    Die(false);
    _dieTimePassed = data.dieTimePassed;
  }
  _ShowSkillReady(true);
}

}  // namespace GP
