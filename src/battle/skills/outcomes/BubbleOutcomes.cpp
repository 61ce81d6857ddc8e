/*
 * Lets skills act on the field: spawn or gather bubbles, shift what spawns in the owner's turns,
 * ban a kind, or put blocks along the walls. The outcomes with Activate do their work once and
 * report the end through endAction; the others start in _Enable. The biases, the ban and the
 * blocks leave entries under `this` and take them out by the same key, so several outcomes can be
 * active side by side. The numbers of bubbles to spawn pass through _Count, which bounds them.
 */
#include "battle/skills/outcomes/BubbleOutcomes.h"

#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/JPConfig.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/skills/core/Skill.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/values/ValueObjects.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

BubbleHandler& BubbleOutcome::_Field() const {
  return *_gp->bubbleHandler;
}

int32_t BubbleOutcome::_Count(const Value& number) {
  // A skill's number may be anything: -2 becomes 0, and 250 becomes 100.
  return std::clamp(number->GetInt(), 0, maxBubbles);
}

// The element matters only for normal bubbles. A Heal bubble asked for with element 3 is still
// spawned with -1.
void BubbleOutcome::_Spawn(const Value& number, BubbleType type, int32_t element) {
  if (type != BubbleType::Norm)
    _Field().ShowMultipleBubble(_Count(number), type, JPConfig::specialBubbleSize, -1);
  else if (element == -1)
    _Field().ShowMultipleBubble(_Count(number), type, JPConfig::normBubbleSize);
  else
    _Field().ShowMultipleBubble(_Count(number), type, JPConfig::normBubbleSize, element);
}

SOA_SpwanBubbleWithElement::SOA_SpwanBubbleWithElement(Value numBubbleSpawn, Value element,
                                                       BubbleType bubbleType, Value element2)
    : _numBubbleSpawn(std::move(numBubbleSpawn)),
      _element(std::move(element)),
      _element2(std::move(element2)),
      _bubbleType(bubbleType) {
  SetGPValObjs({_element, _element2, _numBubbleSpawn});
}

void SOA_SpwanBubbleWithElement::Activate(engine::Action<> endAction) {
  _Spawn(_numBubbleSpawn, _bubbleType, _element->GetInt());
  // The full number is spawned again and not shared out: 5 with two elements gives ten bubbles.
  if (_element2 && _bubbleType == BubbleType::Norm) _Spawn(_numBubbleSpawn, _bubbleType, _element2->GetInt());
  bool isPlayer = _character->isPlayer;
  // The player's skill goes on at once, while an enemy's is held back for a moment after its
  // bubbles were spawned. The screen brightens later in both cases, so for the player that happens
  // after endAction.
  if (isPlayer)
    endAction();
  else
    UpdateControl::CallFuncAfter(endAction, 1);
  UpdateControl::CallFuncAfter({this, &SOA_SpwanBubbleWithElement::_UnDarken}, isPlayer ? 0.6 : 1);
}

void SOA_SpwanBubbleWithElement::_UnDarken() {
  _gp->mainUI->wholeScreenMask->PlayUnDarkenAnim();
}

SOA_SpwanBubbleWithProb::SOA_SpwanBubbleWithProb(BubbleType bubbleType, Value numBubbleSpawn)
    : _bubbleType(bubbleType), _numBubbleSpawn(std::move(numBubbleSpawn)) {
  SetGPValObjs({_numBubbleSpawn});
}

void SOA_SpwanBubbleWithProb::Activate(engine::Action<> endAction) {
  _Field().SpawnWithProb(_bubbleType, 100, _Count(_numBubbleSpawn));
  endAction();
}

void SOA_ConcentrateBubbles::Activate(engine::Action<> endAction) {
  _Field().ConcentrateBubbles();
  endAction();
}

SO_SpawnBubbleDuringUpdate::SO_SpawnBubbleDuringUpdate(Value spawnEveryTurn, Value numSpawn,
                                                       BubbleType bubbleType)
    : _spawnEveryTurn(std::move(spawnEveryTurn)), _numSpawn(std::move(numSpawn)), _bubbleType(bubbleType) {
  SetGPValObjs({_spawnEveryTurn, _numSpawn});
}

void SO_SpawnBubbleDuringUpdate::_Init() {
  BubbleOutcome::_Init();
  // The pool is made ahead of the first spawn. Any kind other than DmgX2 gets the shield effect.
  if (_bubbleType == BubbleType::DmgX2)
    _gp->effectHandler->AddPool(GPEffectType::Peal_Effect_blow_DmgX2, -1, 3);
  else
    _gp->effectHandler->AddPool(GPEffectType::Peal_Effect_blow_Shield, -1, 4);
}

void SO_SpawnBubbleDuringUpdate::_Enable() {
  BubbleOutcome::_Enable();
  _ListenToOwnTurnStart([this] {
    // The counter goes up before it is compared. With 3, the first two starts leave it at 1 and 2,
    // and the third spawns and sets it back to 0; with 1 or less every start spawns. The check for
    // death comes first, so turns of a dead owner do not count.
    if (_character->isDead || ++_numTurnPassed < _spawnEveryTurn->GetInt()) return;
    _numTurnPassed = 0;
    _Spawn(_numSpawn, _bubbleType);
  });
}

// Subclasses supply only the two changes, and the timing is here. Enabled in the middle of a turn,
// a bias first works at the owner's next start. _ChangeDisable also runs when nothing has been
// set, at the first start or after the turn has ended, so it must cope with that.
void SpawnBias::_Enable() {
  BubbleOutcome::_Enable();
  // A turn starts again without having ended when a teammate uses a skill in it.
  _Listen(UpdateFrequency::SelfStartTurnBeforeSpawnBubbleEvent, [this] {
    _ChangeDisable();
    _ChangeEnable();
  });
  _ListenToOwnTurnEnd([this] { _ChangeDisable(); });
  _OnDisable([this] { _ChangeDisable(); });
}

SO_IncreaseBubbleElementProb::SO_IncreaseBubbleElementProb(Value element, Value chance)
    : _element(std::move(element)), _chance(std::move(chance)) {
  SetGPValObjs({_element, _chance});
}

// Both values are read at each start of the turn, so a changed chance works from the next one on.
void SO_IncreaseBubbleElementProb::_ChangeEnable() {
  _Field().SetElementProb(_element->GetInt(), _chance->GetVal(), this);
}

void SO_IncreaseBubbleElementProb::_ChangeDisable() {
  _Field().ResetElementProb(this);
}

SO_IncreaseBubbleSizeProb::SO_IncreaseBubbleSizeProb(BubbleSize size, Value chance)
    : _size(size), _chance(std::move(chance)) {
  SetGPValObjs({_chance});
}

void SO_IncreaseBubbleSizeProb::_ChangeEnable() {
  _Field().SetSizeProb(_size, _chance->GetVal(), this);
}

void SO_IncreaseBubbleSizeProb::_ChangeDisable() {
  _Field().ResetSizeProb(this);
}

SO_IncreaseBubbleSpawnNum::SO_IncreaseBubbleSpawnNum(Value numBubbleSpawn, bool isNorm)
    : _numBubbleSpawn(std::move(numBubbleSpawn)), _isNorm(isNorm) {
  SetGPValObjs({_numBubbleSpawn});
}

void SO_IncreaseBubbleSpawnNum::_ChangeEnable() {
  int32_t count = _Count(_numBubbleSpawn);
  // Extra normal and extra special bubbles are counted apart. _isNorm has to choose the same side
  // here and in _ChangeDisable, or the entry would stay.
  _isNorm ? _Field().AddNormalAdd(count, this) : _Field().AddSpecialAdd(count, this);
}

void SO_IncreaseBubbleSpawnNum::_ChangeDisable() {
  _isNorm ? _Field().ResetNormalAdd(this) : _Field().ResetSpecialAdd(this);
}

void SO_NotSpawnBubbleTypeDuringEnemyRound::_Enable() {
  BubbleOutcome::_Enable();
  // Unlike a SpawnBias, the ban does not wait for a turn: it holds from the moment of enabling
  // until the outcome is disabled.
  _Field().excludeBubbleTypeHandler->AddExcludeBubbleType(_bubbleType, this);
  _OnDisable([this] { _Field().excludeBubbleTypeHandler->RemoveExcludeBubbleType(this); });
}

SO_EnemyAbsorbSpecialBubble::SO_EnemyAbsorbSpecialBubble(Value type) : _type(std::move(type)) {
  SetGPValObjs({_type});
}

void SO_EnemyAbsorbSpecialBubble::_Enable() {
  BubbleOutcome::_Enable();
  constexpr BubbleType kinds[] = {BubbleType::Split, BubbleType::Heal, BubbleType::ChangeDirection,
                                  BubbleType::Net};
  // 0 is Split, 1 Heal, 2 ChangeDirection and 3 Net. Others claim nothing; a negative number
  // becomes a huge size_t and fails the check like 4 does.
  auto kind = static_cast<size_t>(_type->GetInt());
  if (kind < std::size(kinds)) _Field().EnemyAbsorbSpecialBubble(kinds[kind], _skill.As<Skill>().Get());
}

SO_EnemyEatBubbleTime::SO_EnemyEatBubbleTime(Value num) : _num(std::move(num)) {
  SetGPValObjs({_num});
}

void SO_EnemyEatBubbleTime::_Enable() {
  EnemySkillOutcome::_Enable();
  // The number is read once, at enabling, and stays until the removal below.
  enemy()->_numEatBubbleBeforeAtk.Add(_num->GetVal(), this);
  _OnDisable({_character, [this] { enemy()->_numEatBubbleBeforeAtk.Remove(this); }});
}

SO_AddNormObstacle::SO_AddNormObstacle(Value num) : _num(std::move(num)) {
  SetGPValObjs({_num});
}

void SO_AddNormObstacle::_Enable() {
  SkillOutcome::_Enable();
  // There can be no more blocks than places. Each slot then keeps the place that AddObstacle
  // chose, which is what gets saved.
  _obstaclePosIndex.resize(static_cast<size_t>(std::clamp(_num->GetInt(), 0, ObstacleHandler::NumPlaces)));
  for (int32_t& place : _obstaclePosIndex)
    place = _gp->obstacleHandeler->AddObstacle(ObstacleType::Square, this, ObstacleAddStatusType::Atk, {});
  // One call is enough for all the blocks, as they were added under the same key.
  _OnDisable([this] { _gp->obstacleHandeler->RemoveObstacle(this); });
}

void SO_AddNormObstacle::SaveSyncData(SyncData& data) {
  SkillOutcome::SaveSyncData(data);
  // The count goes first, because the reader needs it to know how many places follow.
  data.SetIntData(static_cast<int32_t>(_obstaclePosIndex.size()));
  for (int32_t place : _obstaclePosIndex) data.SetIntData(place);
}

void SO_AddNormObstacle::RestoreSyncData(SyncData& data) {
  SkillOutcome::RestoreSyncData(data);
  int32_t count = data.GetIntData();
  // The count is checked before it sizes the list. With a bad one nobody can tell how many numbers
  // to read, so the places are not read at all.
  if (count < 0 || count > ObstacleHandler::NumPlaces) return ReportSkippedRecord("the number of blocks");
  // The places go into a list of their own first, so a record that is turned down leaves the
  // present blocks and their list as they were.
  std::vector<int32_t> places(static_cast<size_t>(count));
  for (int32_t& place : places) place = data.GetIntData();
  if (!std::ranges::all_of(places, &ObstacleHandler::IsPlace))
    return ReportSkippedRecord("the place of a block");
  // If the blocks already stand where the record says, nothing is moved.
  if (places == _obstaclePosIndex) return;
  _obstaclePosIndex = std::move(places);
  _gp->obstacleHandeler->MoveObstacle(this, _obstaclePosIndex);
}

}  // namespace GP
