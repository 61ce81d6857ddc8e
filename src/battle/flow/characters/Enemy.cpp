/*
 * Runs an enemy through its turns, its wounds and its death, and keeps its figure, bar and camera
 * shake in step. A turn goes from StartTurn to a normal attack or a skill, then through
 * _EndProcessTurn and _EndTurnLogic to the shared end of turn. Damage is first worked out into a
 * pooled record and then applied by TakeDmg, which frees the record. The event system's locks hold
 * the turn back while a death is played out. Init has to come before the other steps, since it
 * prepares the figure, the text pools and the camera's resting place.
 */
#include "battle/flow/characters/Enemy.h"

#include "app/sound/SoundManager.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/EnemyAI.h"
#include "battle/flow/characters/FloatingNumbers.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/bars/XBar.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/animators/EnemyIconAnim.h"
#include "battle/presentation/animators/GPAnimatorController.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/cutins/ActiveSkillCutInHandler.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "battle/skills/enemy/EnemySkills.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/game/GameConst.h"
#include "data/game/MasterData.h"
#include "engine/animation/Tween.h"
#include "engine/drawing/Mesh.h"
#include "engine/drawing/Renderer.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/Tex.h"
#include "render2d/sprites/TexObj.h"
#include "tutorial/TutorialController.h"

namespace GP {

using engine::Action;
using engine::Routine;
using engine::Vector2;
using engine::Vector3;

namespace {

// BlowTime is slightly longer than BlowDelay, so the damage lands before the attack's end action
// runs.
constexpr double BlowDelay = 0.3, BlowTime = 0.32;  // from its blow
constexpr float BarTime = 0.3f;

// Falls back to the plain script for an id below 1, during the Basic tutorial, and when the master
// data has no entry. The view points to a literal or into the master data, so it outlasts this
// call.
std::string_view ScriptOf(int32_t conditionId) {
  constexpr std::string_view onlyAttacks = "1=mod:[1],HP:[],[0],[100],";
  if (conditionId < 1 || TutorialController::GetInstance()->IsRunning(TutorialController::Flow::Basic))
    return onlyAttacks;
  const EnemyConditionalActions* script = MasterData::Instance()->GetEnemyConditionalActions(conditionId);
  return script ? script->data : onlyAttacks;
}

// There may be no battle progress to write to; then the turn isn't noted.
void NoteEnemyTurn(int32_t turn) {
  if (const auto& progress = GameBattleLogic::GetInstance()->battleProgress()) progress->enemyTurn = turn;
}

}  // namespace

Enemy::Enemy(GPMainLogic* gp_, GPEnemyData* data)
    : Character(gp_, data, false),
      statuses(std::make_unique<EnemyStatuses>()),
      activeSkills(std::make_shared<EnemyActiveSkills>(this, *data)),
      passiveSkills(std::make_shared<EnemyPassiveSkills>(this, *data)),
      ai(std::make_unique<EnemyAI_Random>(gp, this)),
      spineMonster(std::make_unique<SpineMonster>(monsterID)),
      _enemyAction(std::make_unique<Gorsefin::EnemyAction>(ScriptOf(data->ConditionId))) {
  // The base has its own pointer of the same name, hidden here by the unique_ptr. The shared
  // saving and restoring go through it.
  Character::statuses = statuses.get();
  // The base version on purpose: the override would move the HP bar and raise an event before
  // SetEnemyUI has run. Remaining HP above the maximum is cut to it.
  Character::ModifyCurrentHP(data->remainHp);
  gp->mainUI->SetEnemyUI(this);
}

Enemy::~Enemy() = default;

void Enemy::Init() {
  Character::Init();
  spineMonster->Init();
  spineMonster->myGO->SetLayer(SymbolicConstant::GPEnemyMonsterLayer);
  // Must precede the next two steps: the shadow divides by the figure's scale, and atkPos3D is
  // taken from its position.
  MoveToBack();
  _AddShadow();
  atkPos3D = spineMonster->myT->Position() + Vector3{0, 25, 0};

  passiveSkills->Init();
  activeSkills->Init();
  statuses->Init(this);
  ai->Init();
  ai->Enable();
  _MakeTextPools(20, 5);
  // The camera's resting place, to which _ShakeCamera returns it. Init must therefore run while
  // the camera is at rest.
  _caminiPos = gp->cam3D->myT->LocalPosition();
  enemyIconAnim = gp->playerIconsAnim->enemyIconAnim.get();
  enemyIconAnim->animatorInterface->SetEnemy(this);
}

// The AI isn't switched on here, because Init has already done so.
void Enemy::Enable() {
  activeSkills->Enable();
  passiveSkills->Enable();
}

void Enemy::Disable() {
  passiveSkills->Disable();
  activeSkills->Disable();
  statuses->Disable();
  ai->Disable();
  Character::Disable();
}

void Enemy::Destroy() {
  // Finishing the shake runs its callback, which puts the camera back, while this enemy still
  // exists.
  if (_hitCamShake) _hitCamShake->Complete();
  spineMonster->Destroy();
  passiveSkills->Destroy();
  activeSkills->Destroy();
  statuses->Destroy();
  ai->Destroy();
  Character::Destroy();
}

int32_t Enemy::wave() const {
  // The cast holds because the constructor accepts nothing but GPEnemyData.
  return static_cast<const GPEnemyData*>(charData)->wave;
}

// ---- Its figure

void Enemy::MoveToBack() {
  auto placement = SpineMonsterPosition::GetOffset(monsterID);
  spineMonster->myT->SetPosition(SymbolicConstant::gpEnemySpawnPos + placement->GetEnemyOffset());
  spineMonster->myT->SetLocalScale(placement->GetEnemyScale());
}

void Enemy::MoveToFront() {
  constexpr float SceneToField = 17;
  auto placement = SpineMonsterPosition::GetOffset(monsterID);
  // Offset and scale shrink by the same factor, so the figure keeps its proportions: an offset of
  // 34 becomes 2. atkPos3D isn't updated and stays at the place set in Init.
  spineMonster->myT->SetPosition(Vector3{-200, 0.35f, -69} + placement->GetEnemyOffset() / SceneToField);
  spineMonster->myT->SetLocalScale(placement->GetEnemyScale() / SceneToField);
}

void Enemy::_AddShadow() {
  auto shadow = TexObj::Create(Tex::Cutin::enemyShadow, 40, *ShaderLib::multiplyShader);
  // Without the sprite's rim, which would darken the ground in a rectangle.
  constexpr Vector2 kept{236.0f / 240, 75.0f / 79};
  engine::Mesh& mesh = *shadow->myMesh;
  Vector2 center;
  // The average of the corners is the middle of the sprite within its texture.
  for (Vector2 uv : mesh.uv[0]) center += uv / static_cast<float>(mesh.uv[0].size());
  // Pulls the texture coordinates towards that middle, which cuts the rim off evenly: 236 of 240
  // parts of the width remain, 2 lost on either side.
  for (Vector2& uv : mesh.uv[0])
    uv = center + Vector2{(uv.x - center.x) * kept.x, (uv.y - center.y) * kept.y};
  // The mesh shrinks by the same fractions, otherwise the trimmed picture would be stretched.
  for (Vector3& vertex : mesh.vertices) vertex = {vertex.x * kept.x, vertex.y * kept.y, vertex.z};

  auto placement = SpineMonsterPosition::GetOffset(monsterID);
  shadow->myT()->GetComponent<engine::Renderer>()->queue = 2999;  // between the scene and the figure
  shadow->myT()->SetParent(spineMonster->myT, engine::SceneObject::Keep::Local);
  shadow->myT()->SetLocalPosition(placement->GetShadowOffset() + Vector3{0, 0, 8});
  // Divides out the parent's scale: for a wanted 3 under a figure scaled by 2, the local scale is
  // 1.5. Using x alone relies on the figure being scaled evenly.
  shadow->myT()->SetLocalScale(placement->GetShadowScale() / spineMonster->myT->LocalScale().x);
}

// The hit point lies in the 3D scene, so it is converted for the 2D camera before being scattered.
Vector3 Enemy::_TextPosition(float spread) const {
  return _Near(gp->cam3D->Cam3DTo2DPos(atkPos3D, -1), spread, ZLayer2D::dmgText);
}

// ---- Its turn

void Enemy::StartTurn(bool isAfterSkillUsed) {
  if (isDead || gp->isEndingGameOrRetry) {
    // The end of the action is reported even when nothing was done, as _EndTurnLogic does for a
    // full turn.
    gp->OnCharacterEndAction(this);
    return StartEndCharacterTurn();
  }
  // Held until _EndCharacterTurn releases it.
  gp->eventSystem->endWaveLock.Lock(this);
  GameBattleLogic::GetInstance()->StartCharacterTurn(Game::Const::GP::StatisticsEnemyIndex,
                                                     gp->bubbleHandler->ActiveBubbleCount());
  gp->eventSystem->enemyStartTurnEvent.Invoke(this);
  // Of something that hurts at a turn's start. Only on a room's master has it fallen already.
  if (isDead || (_currentHP <= 0 && !gp->IsLocalPlayerMaster())) return _EndProcessTurn();

  _enemyActionNo = 0;
  // After a skill or under activeSkillLock the script isn't asked and the turn isn't counted, so
  // the action stays 0, a normal attack. The counter rises first: the first question is for turn
  // 1.
  if (!isAfterSkillUsed && !activeSkillLock) {
    NoteEnemyTurn(++enemyTurn);
    _enemyActionNo = _AskScript(enemyTurn);
  }
  if (_enemyActionNo > activeSkills->Count()) {
    Debug::LogWarning("スキル数より大きい行動を取ろうとしたので、通常攻撃にします。_enemyActionNo=" +
                      std::to_string(_enemyActionNo));
    _enemyActionNo = 0;
  }
  if (_enemyActionNo < 1) return _NormalAttack();

  usedActiveSkill = false;  // an enemy gets no extra turn
  // The MP is emptied here and once more when the skill has finished, so that MP gained in between
  // doesn't remain.
  _SetMP(0);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2034);
  ActiveSkillCutInHandler::GetInstance()->Play(PlayerSlots + wave(),
                                               activeSkills->Item(_enemyActionNo - 1)->name());
  UpdateControl::CallFuncAfter({this, &Enemy::_UseActiveSkill}, CutInTime);
}

int32_t Enemy::_AskScript(int32_t turn) {
  return _enemyAction->GetAction(turn, _currentHP, static_cast<int64_t>(maxHP()));
}

// Looks at neither activeSkillLock nor the number of skills, so StartTurn may still settle on a
// normal attack. The answer depends on the HP at the moment of asking.
bool Enemy::willUseSkill(int32_t turn) {
  return _AskScript(turn) >= 1;
}

const Enemy::ActionCache& Enemy::GetEnemyActionCache() const {
  return _enemyAction->enemyActionCache;
}

void Enemy::SetEnemyActionCache(ActionCache cache) {
  _enemyAction->enemyActionCache = std::move(cache);
}

void Enemy::_NormalAttack() {
  // Even without a blow the turn has to end.
  if (atkLock) return UpdateControl::CallFuncAfter({this, &Enemy::_EndProcessTurn}, 0);
  std::vector<Player*> targets = ai->GetTargets(1);
  // Varies the blow between 90 and 110 percent: an attack of 200 gives roughly 180 to 220.
  Long value = atk() * BattleRandom::Shared().Range(90, 110) / 100;
  Attack(std::move(targets), value, TakeDmgType::Norm, OwnElement, {this, &Enemy::_EndProcessTurn}, true);
}

void Enemy::_UseActiveSkill() {
  gp->eventSystem->enemyUseActiveSkillEvent.Invoke(this);
  // Actions count from 1 and skills from 0.
  activeSkills->Item(_enemyActionNo - 1)->Activate({this, [this] {
                                                      _SetMP(0);
                                                      _EndProcessTurn();
                                                    }});
}

void Enemy::Attack(std::vector<Player*> targets, std::vector<Long> atkVal, TakeDmgType enemyAtkType,
                   int32_t overrideElement, Action<> endAction, bool playAnim) {
  if (gp->isEndingGameOrRetry || isDead) return;
  // With nobody to hit, the end action still runs, otherwise the turn would stop here.
  if (targets.empty()) return endAction();
  // Takes its own copies, since the animation may call it after this method has returned.
  auto strike = [=, this, targets = std::move(targets), atkVal = std::move(atkVal),
                 endAction = std::move(endAction)] {
    for (size_t i = 0; i < targets.size(); ++i) {
      // Damage is fixed at the moment of the blow but applied BlowDelay later. Until then the
      // pooled record must stay in use, so nothing here frees it. There must be a value for each
      // target, in the same order.
      EO_PlayerTakeDmg* record = &targets[i]->CalcDmg(this, atkVal.at(i), enemyAtkType, overrideElement,
                                                      DmgEffectType::Normal, DmgTextType::Normal);
      UpdateControl::CallFuncAfter(
          {targets[i], [record, playAnim] { record->player->TakeDmg(*record, playAnim); }}, BlowDelay);
      _PlayElementSound();
    }
    // One end action for the whole blow, however many targets it had.
    if (endAction) UpdateControl::CallFuncAfter(endAction, BlowTime);
  };
  if (playAnim)
    spineMonster->PlayAttackAni({this, std::move(strike)});
  else
    strike();
}

// Actions queued for before the turn's end go first; the rest of the turn starts once they are
// done.
void Enemy::_EndProcessTurn() {
  // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage): `this` is never null
  preEndTurnActionManager.Process({this, [this] { Routine::Start(this, _EndTurnLogic()); }});
}

Routine Enemy::_EndTurnLogic() {
  // Damage and deaths that hold this lock finish before listeners hear that the turn is over.
  GPEventSystem& events = *gp->eventSystem;
  while (events.endTurnLock) co_await engine::NextFrame();
  events.enemyEndTurnEvent.Invoke(this);
  gp->OnCharacterEndAction(this);
  while (events.endMPTurnLock) co_await engine::Seconds(0.1);
  // Checks the locks again, as the event above may have led to new ones.
  StartEndCharacterTurn();
}

// ---- Damage

EO_EnemyTakeDmg& Enemy::CalcDmg(Character* attacker, Long atkValue, TakeDmgType atkType,
                                int32_t overrideElement, DmgEffectType effectType, DmgTextType textType) {
  // Carries the value both before and after the element, so that the difference can be shown
  // later.
  EO_CalcEnemyTakeDmg& calc = EventObj::calcEnemyTakeDmg().GetItem()->Set(
      attacker, this, atkType, atkValue, _WithElement(atkValue, attacker, overrideElement));
  // Must come before the final record is made from calc, so that changes by listeners count. calc
  // is freed only after that.
  gp->eventSystem->enemyCalcTakeDmgEvent.Invoke(calc);
  EO_EnemyTakeDmg& record = EventObj::enemyTakeDmg().GetItem()->Set(calc, effectType, textType);
  calc.Free();
  return record;
}

void Enemy::CalcAndApplyDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                            DmgEffectType /*effectType*/, DmgTextType /*textType*/) {
  // Both types passed in are ignored in favour of Normal. The caller of CalcDmg has to hand the
  // record on to TakeDmg, which gives it back to the pool.
  TakeDmg(CalcDmg(attacker, atkValue, atkType, overrideElement, DmgEffectType::Normal, DmgTextType::Normal),
          true, false);
}

void Enemy::CalcAndApplyDmgTutorial(Character* attacker, Long atkValue, TakeDmgType atkType,
                                    int32_t overrideElement, DmgEffectType /*effectType*/,
                                    DmgTextType /*textType*/) {
  TakeDmg(CalcDmg(attacker, atkValue, atkType, overrideElement, DmgEffectType::Normal, DmgTextType::Normal),
          true, true);
}

// Applies a finished record and frees it on each way out, so the caller must not use it
// afterwards.
void Enemy::TakeDmg(EO_EnemyTakeDmg& record, bool callDie, bool instantDeath) {
  if (gp->isEndingGameOrRetry) return record.Free();
  // An instant death swaps the calculated damage for the whole maximum HP.
  Long dmg = static_cast<int64_t>(instantDeath ? maxHP() : record.finalDmg);
  spineMonster->PlayGetHitAni();
  _ShakeCamera();
  _ShowDmg(record, dmg, _TextPosition(0.5f));
  // A late blow on a fallen enemy still shows its hit and number but no longer touches HP or
  // raises events.
  if (isDead) return record.Free();

  // Comes before the loss, so listeners still see the old HP.
  gp->eventSystem->enemyTakeDmgEvent.Invoke(record);
  const Long before = _currentHP;
  _LoseHP(dmg, record);
  // With 50 HP, damage of 80 and a forced 1 HP, this is 49.
  const Long lost = before - _currentHP;  // less than the damage if it survives
  gp->eventSystem->enemyHPChangeEvent.Invoke(this);
  gp->mainUI->DmgHPEffect(lost, this);

  // Only the room's master starts the death here.
  if (_currentHP <= 0 && callDie && !isDead && gp->IsLocalPlayerMaster()) {
    Routine::Start(this, Die());
    // Silent in the last wave: of three waves, 0 and 1 pass this test and 2 doesn't. Damage
    // without an attacker has no one to speak.
    if (wave() + 1 < gp->waveLogic->totalWave() && record.IsAttack() && record.attacker)
      SoundManager::GetInstance()->PlayRandomCharaVoice(
          record.attacker->monsterID, {CharaVoiceId::VO_Battle_Crush_01, CharaVoiceId::VO_Battle_Crush_02});
  }
  record.Free();
}

void Enemy::_ShakeCamera() {
  // Ends a running shake first, so that blows in quick succession don't add up their shifts.
  if (_hitCamShake) _hitCamShake->Complete();
  _hitCamShake = engine::Tween::Shake(gp->cam3D->myT, {2, 2, 2}, 0.3, {.perSecond = 15, .fadesOut = false})
                     ->SetEase(engine::Ease::Linear)
                     ->OnComplete({this, [this] { gp->cam3D->myT->SetLocalPosition(_caminiPos); }});
}

void Enemy::PlayMiss() {
  GetDmgText()->PlayMiss(_TextPosition(0.5f));
}

// Plays the death over about two seconds, holding endTurnLock from beginning to end so that no
// turn closes in the middle. _EndCharacterTurn relies on this when it tries again.
Routine Enemy::Die() {
  NoteEnemyTurn(0);
  gp->eventSystem->endTurnLock.Lock(this);
  statuses->RemoveAllStatuses(true);
  gp->mainUI->HideStatusInfoView(false);
  // Set before the first wait, so that blows and healing arriving during the animation already
  // find it dead.
  isDead = true;
  co_await engine::Seconds(0.5);

  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2018);
  gp->effectHandler->Get(GPEffectType::Death_Effect_V2, -1, this, SymbolicConstant::gpEnemySpawnPos);
  co_await engine::Seconds(1);

  int32_t box = GameEnterLogic::GetInstance()->GetCurrentGameEnterData()->GetRewardBoxIcon(wave());
  if (box > 0) gp->mainUI->StartDropEffect(box);
  // The figure is just moved out of sight; Destroy disposes of it.
  spineMonster->myT->SetPosition(SymbolicConstant::hidedPos);
  co_await engine::Seconds(0.5);
  gp->eventSystem->endTurnLock.UnLock(this);
}

// ---- HP and MP

void Enemy::Heal(Long healVal) {
  if (isDead || gp->isEndingGameOrRetry) return;
  // Under healLock this is 0, yet the sound, the number and the effect still play.
  healVal = _GainHP(healVal);
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2007);
  gp->mainUI->hpBar->ChangeTo(_HPRate(), BarTime);
  GetHealText()->PlayAnim(healVal, _TextPosition(0.25f));
  gp->eventSystem->enemyHPChangeEvent.Invoke(this);
  gp->effectHandler->Get(GPEffectType::HP_recover_Monster, -1, this);
}

// For changes that aren't blows: the bar and the listeners follow, but nobody falls here, even at
// zero.
void Enemy::ModifyCurrentHP(Long newValue) {
  Character::ModifyCurrentHP(newValue);
  gp->mainUI->hpBar->ChangeTo(_HPRate(), BarTime);
  gp->eventSystem->enemyHPChangeEvent.Invoke(this);
}

void Enemy::ModifyCurrentMP(Long MPVal) {
  Character::ModifyCurrentMP(MPVal);
  gp->eventSystem->enemyMPChangeEvent.Invoke(this);
}

void Enemy::ModifyMPWithEffect(Long modifyVal) {
  // The base calls the virtual ModifyCurrentMP, so the event is raised too. The number shows the
  // change asked for: +30 at 80 of 100 reads 30, though only 20 fit.
  Character::ModifyMPWithEffect(modifyVal);
  MPTextPool::Display(modifyVal, _TextPosition(0.5f));
}

// ---- Its record

void Enemy::SaveSyncData(CharacterSyncData& data) {
  // The script's remembered answers aren't part of this record; they pass through
  // GetEnemyActionCache and SetEnemyActionCache.
  Character::SaveSyncData(data);
  activeSkills->SaveSyncData(data.activeSkillData);
  passiveSkills->SaveSyncData(data.passiveSkillData);
}

void Enemy::RestoreSyncData(const CharacterSyncData& data, bool isCheckError) {
  Character::RestoreSyncData(data, isCheckError);
  activeSkills->RestoreSyncData(data.activeSkillData);
  passiveSkills->RestoreSyncData(data.passiveSkillData);
  // The base sets the HP directly, without this class's override, so the bar has to be corrected
  // here. It jumps, since a restored state is no loss to animate.
  gp->mainUI->hpBar->ChangeToInstantly(_HPRate());
}

}  // namespace GP
