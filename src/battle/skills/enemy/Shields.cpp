/*
 * Puts up, redraws and takes down the shields of enemies: an icon on every enemy, a picture run
 * through the single EnemyShieldHandler, and a separate shield that depends on gems on the field.
 * The first two ask the skill's condition when the player has finished eating gems and go away if
 * the shield is broken, and both come back at the start of the enemies' turn. The gem shield asks
 * the field instead. After a restore, the icons are dressed again and the picture is matched to
 * the condition.
 */
#include "battle/skills/enemy/Shields.h"

#include "app/resource/ResourceManager.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/effects/EnemyShieldHandler.h"
#include "battle/skills/statuses/Statuses.h"
#include "battle/skills/values/ValueObjects.h"
#include "engine/scene/Template.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexManager.h"

namespace GP {

namespace {

constexpr const char* gemShieldPath = "NewGameplayEffect/ReduceDmgGemShield";

}  // namespace

SO_AddShieldStatus::SO_AddShieldStatus(int32_t statusID, Value textNum, Value textElement,
                                       BubbleType bubbleType, BubbleSize bubbleSize, bool isBound,
                                       int32_t overrideMainTexID, int32_t overrideAdditionalTexID,
                                       int32_t overrideLowerLeftTex)
    : WholeListGiver(statusID),
      _textNum(std::move(textNum)),
      _textElement(std::move(textElement)),
      _bubbleType(bubbleType),
      _bubbleSize(bubbleSize),
      _isBound(isBound),
      _overrideMainTexID(overrideMainTexID),
      _overrideAdditionalTexID(overrideAdditionalTexID),
      _overrideLowerLeftTex(overrideLowerLeftTex) {
  SetGPValObjs({_textNum, _textElement});
}

void SO_AddShieldStatus::_Enable() {
  WholeListGiver::_Enable();
  // The status is given at once as well, so the icon does not wait for the first enemy turn.
  _AddStatus();
  _Listen(UpdateFrequency::EnemyStartTurn, [this] { _AddStatus(); });
  _Listen(UpdateFrequency::PlayerEndEatGem, [this] {
    // The test is virtual, so a condition with the opposite meaning can reuse this listener.
    if (!_IsBroken()) return;
    for (Enemy* enemy : _gp->enemyTeam->enemies()) enemy->statuses->RemoveStatus(_statusInfo);
  });
}

void SO_AddShieldStatus::_AddStatus() {
  for (Enemy* enemy : _gp->enemyTeam->enemies()) {
    std::shared_ptr<EnemyStatus> status = EnemyStatus::Create(_statusInfo);
    // The icon is dressed before the status is handed over, so AddStatus already gets its final
    // sprites and numbers.
    _Dress(status->iconInfo);
    enemy->statuses->AddStatus(status, true);
  }
}

// The main sprite and the one above it.
std::pair<int32_t, int32_t> SO_AddShieldStatus::_ChooseSprites() const {
  using T = Tex::main;
  // The index is the element: 0 is the plain shield, 1 water, 2 fire, 3 grass, 4 light and 5 dark.
  // A sprite of -1 means none.
  constexpr std::pair<int32_t, int32_t> byElement[] = {
      {T::shieldIconSpecial, -1},         {T::shieldIconWater, T::iconWater},
      {T::shieldIconFire, T::iconFire},   {T::shieldIconGrass, T::iconGrass},
      {T::shieldIconLight, T::iconLight}, {T::shieldIconDark, T::iconDark}};
  // No element counts as 0. A negative one turns into a huge size_t and fails the range check
  // below, just as 6 does.
  auto element = static_cast<size_t>(_textElement ? _textElement->GetInt() : 0);
  // The first match wins, so the order is a ranking: bound, then size, then kind. A large normal
  // bubble of element 2 gets iconLarge and not the fire icon; its element then shows only through
  // SetTextElement.
  if (_isBound) return {T::shieldIconSpecial, T::iconBound};
  if (_bubbleSize == BubbleSize::Small) return {T::shieldIconSpecial, -1};
  if (_bubbleSize == BubbleSize::Large) return {T::shieldIconSpecial, T::iconLarge};
  if (_bubbleType == BubbleType::Special) return {T::shieldIconSpecial, T::iconSpecial};
  if (_bubbleType == BubbleType::Norm && element < std::size(byElement)) return byElement[element];
  // With no match both sprites are none, and _Dress leaves the icon's own ones unless there is an
  // override.
  return {-1, -1};
}

void SO_AddShieldStatus::_Dress(StatusIconInfo& icon) const {
  auto [main, additional] = _ChooseSprites();
  // The override stands second, so it is set last and wins. With shieldIconFire and an override of
  // -1, the fire icon stays.
  for (int32_t sprite : {main, _overrideMainTexID})
    if (sprite != -1) icon.SetTexID(sprite);
  for (int32_t sprite : {additional, _overrideAdditionalTexID})
    if (sprite != -1) icon.SetAdditionalTexID(sprite);
  icon.SetLowerLeftTexID(_overrideLowerLeftTex);
  // A count below zero is shown as 0: -3 gives 0.
  if (_textNum) icon.SetTextNum(std::max(_textNum->GetInt(), 0));
  if (_textElement) icon.SetTextElement(_textElement->GetInt());
}

void SO_AddShieldStatus::SaveSyncData(SyncData& data) {
  // The base writes first and the condition second; RestoreSyncData has to read in the same order.
  WholeListGiver::SaveSyncData(data);
  if (_skillCondition) _skillCondition->SaveSyncData(data);
}

// A status that the restore has rebuilt has the plain icon of its type.
void SO_AddShieldStatus::RestoreSyncData(SyncData& data) {
  WholeListGiver::RestoreSyncData(data);
  if (_skillCondition) _skillCondition->RestoreSyncData(data);
  // This comes after the base and the condition have read their data, because _Dress asks for the
  // current values. Enemies that do not have the status are passed over.
  for (Enemy* enemy : _gp->enemyTeam->enemies())
    if (CharacterStatus* status =
            enemy->statuses->GetStatusFrom(_statusInfo.characterID, _statusInfo.skillIndex))
      _Dress(status->iconInfo);
  _gp->mainUI->ShowStatusIcon();
}

void SO_EnemyShieldEffect::Preload(bool) {
  TexManager::PreloadTexs({Tex::enemyShield::bossshield_eletric_01});
}

void SO_EnemyShieldEffect::_Init() {
  SkillOutcome::_Init();
  EnemyShieldHandler::GetInstance()->Init(_gp.Get());
}

void SO_EnemyShieldEffect::_Enable() {
  SkillOutcome::_Enable();
  _isHidden = false;
  // The handler gets this outcome as the owner of the picture, and ClearShield below names the
  // same one.
  EnemyShieldHandler::GetInstance()->InitShield(this);
  _OnDisable([this] { EnemyShieldHandler::GetInstance()->ClearShield(this); });
  _Listen(UpdateFrequency::PlayerEndEatGem, [this] { _HideIfBroken(); });
  _ListenToDmg(false, [this](EO_CharTakeDmg&) {
    if (IsSkillConditionMet() == _isInverse) EnemyShieldHandler::GetInstance()->HitShield();
  });
  _Listen(UpdateFrequency::EnemyStartTurn, [this] {
    // A dead owner's shield is not started again, and its _isHidden keeps its value.
    if (_character->isDead) return;
    _isHidden = false;
    EnemyShieldHandler::GetInstance()->StartShield();
  });
}

void SO_EnemyShieldEffect::_HideIfBroken() {
  if (IsSkillConditionMet()) return;
  // RestoreSyncData needs this flag to know that the picture has to be built anew.
  _isHidden = true;
  EnemyShieldHandler::GetInstance()->HideShield(this);
}

void SO_EnemyShieldEffect::RestoreSyncData(SyncData& data) {
  SkillOutcome::RestoreSyncData(data);
  if (!isEnabled()) return;
  // The exchange runs only if the condition is met, so the flag falls only when the picture is
  // rebuilt. A picture that was never hidden is left alone.
  if (IsSkillConditionMet() && std::exchange(_isHidden, false)) {
    EnemyShieldHandler::GetInstance()->ClearShield(this);
    EnemyShieldHandler::GetInstance()->InitShield(this);
  }
  // After a rebuild this does nothing, as the condition is met; it acts when the restored state
  // says that the shield is broken.
  _HideIfBroken();
}

void SO_EnemyShieldEffect::_Destroy() {
  SkillOutcome::_Destroy();
  EnemyShieldHandler::GetInstance()->Destroy();
}

void SO_ReduceDmgGem::SetParam(SkillArgsData& args) {
  StatusGiver::SetParam(args);
  _statusInfo.SetArgCounter(2);
}

void SO_ReduceDmgGem::Preload(bool) {
  CV::ResourceManager::GetInstance()->Preload(gemShieldPath);
}

void SO_ReduceDmgGem::_Init() {
  StatusGiver::_Init();
  auto shield = CV::ResourceManager::GetInstance()->Load(gemShieldPath);
  // Without the prefab _effectGO stays empty, and the status works without a picture.
  if (!shield) return;
  _effectGO = shield->Make(GPObjs::myT());
  _effectGO->SetPosition({0, 336.4f, 135});
}

void SO_ReduceDmgGem::_Enable() {
  StatusGiver::_Enable();
  for (auto moment : {UpdateFrequency::EndTurn, UpdateFrequency::PlayerEndEatGem, UpdateFrequency::StartTurn})
    _Listen(moment, [this] { _CheckHasGem(); });
  // The picture appears without a look at the field; the first check comes at the next of the
  // three moments.
  _ShowShield(true);
  _OnDisable([this] { _ShowShield(false); });
}

// The field alone decides about the status, while the picture also needs a living owner. HasStatus
// keeps the repeated checks in one turn from adding the status again.
void SO_ReduceDmgGem::_CheckHasGem() {
  const BubbleList& bubbles = _gp->bubbleHandler->activeBubbles;
  bool hasGem = std::ranges::find(bubbles, BubbleType::ReduceDmg, &Bubble::bubbleType) != bubbles.end();
  _ShowShield(hasGem && !_character->isDead);
  if (!hasGem)
    _character->statuses->RemoveStatus(_statusInfo);
  else if (!_character->statuses->HasStatus(_statusInfo.characterID, _statusInfo.skillIndex))
    _character->statuses->AddStatus(_statusInfo);
}

void SO_ReduceDmgGem::_ShowShield(bool isShown) {
  if (_effectGO) _effectGO->SetActive(isShown);
}

void SO_ReduceDmgGem::_Destroy() {
  StatusGiver::_Destroy();
  engine::Destroy(_effectGO);
}

}  // namespace GP
