/*
 * Outcomes that hand out statuses, shorten bad ones or strip good ones. A giver collects its
 * `StatusInfo` in stages: the constructor sets the id, `SetParam` the place of the arguments,
 * `_Init` the source character and skill. Only then can an event, the start of a wave or the
 * enabling itself pass that record to the `statuses` of each target. Adding and taking back use
 * the same record, so it has to stay unchanged in between. What still waits for its moment, and
 * where a block stands, goes through the sync data.
 */
#include "battle/skills/statuses/StatusOutcomes.h"

#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/statuses/Statuses.h"
#include "battle/skills/values/Conditions.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

namespace {

// Indexed by the order of the enum, so a new type needs its id at the same position: value 1 gives
// 40067. Past the end, or negative and thus huge after the cast, it gives 0, the id of an empty
// status.
int32_t StatusOfBlock(ObstacleAddStatusType type) {
  constexpr int32_t byType[] = {40065, 40067, 40066, 40071, 40072};
  auto index = static_cast<size_t>(type);
  return index < std::size(byType) ? byType[index] : 0;
}

}  // namespace

// The base goes first, because its reading moves the counter to where the status's own arguments
// begin.
void StatusGiver::SetParam(SkillArgsData& args) {
  SkillOutcome::SetParam(args);
  _statusInfo.SetArgCounter(args.GetCurrentCounterIndex());
}

// The id is passed back to itself, since `SetCharacterData` writes all three fields. The argument
// counter from `SetParam` stays as it is.
void StatusGiver::_Init() {
  SkillOutcome::_Init();
  _statusInfo.SetCharacterData(_statusInfo.id, _character->characterID(), _skill->skillIndex());
}

// The label comes once, before the selection, however many are chosen. Those who don't stand get
// nothing.
void StatusGiver::_GiveTo(CharacterSelector& selector, bool isAddAndRemoveSameStatus) {
  _PlayCutInIfFlagged();
  for (Character* character : selector.GetValidCharacters())
    if (IsStanding(*character)) character->statuses->AddStatus(_statusInfo, isAddAndRemoveSameStatus);
}

// For an enemy the action runs inside this call, so whatever it reads must be set before.
void StatusGiver::_AtStart(const engine::Action<>& action) {
  _character->isPlayer ? _ListenToNextWave(action) : action();
}

SO_AddStatusWhenConditionMet::SO_AddStatusWhenConditionMet(int32_t statusID, Condition sc,
                                                           UpdateFrequency checkFrequency, Selector cSelector,
                                                           bool isSelfRoundOnly, bool checkRemove,
                                                           bool addAndRemoveSameStatus, bool addAtStart)
    : StatusGiver(statusID),
      _sc(OrAlways(std::move(sc))),
      _checkFrequency(checkFrequency),
      _cSelector(OrOwner(std::move(cSelector))),
      _isSelfRoundOnly(isSelfRoundOnly),
      _isCheckRemove(checkRemove),
      _isAddAndRemoveSameStatus(addAndRemoveSameStatus),
      _isAddAtStart(addAtStart) {
  // Neither part is null here: a missing condition has become one that always holds, a missing
  // selector the owner.
  SetGPValObjs({_sc, _cSelector});
}

void SO_AddStatusWhenConditionMet::_Enable() {
  StatusGiver::_Enable();
  _Listen(_checkFrequency, [this] { _AddStatusIfConditionMet(); });
  if (_isSelfRoundOnly) {
    // Enabled in the middle of its own turn, it stays silent until the next one starts.
    _isOwnTurn = false;
    _Listen(UpdateFrequency::SelfStartTurn, [this] { _isOwnTurn = true; });
    _ListenToOwnTurnEnd([this] { _isOwnTurn = false; });
  }
  // This first giving asks neither the condition nor whose turn it is.
  if (_isAddAtStart) _AtStart([this] { _AddStatus(); });
}

void SO_AddStatusWhenConditionMet::_AddStatusIfConditionMet() {
  // Outside its own turn it doesn't take back either: what was given stays until a check within an
  // own turn fails.
  if (_gp->isRestoring || (_isSelfRoundOnly && !_isOwnTurn)) return;
  if (_sc->IsConditionMet())
    _AddStatus();
  else if (_isCheckRemove)
    _RemoveStatus();
}

void SO_AddStatusWhenConditionMet::_AddStatus() {
  _GiveTo(*_cSelector, _isAddAndRemoveSameStatus);
}

// Goes through both teams instead of the selector, which may choose others now than when the
// status was given.
void SO_AddStatusWhenConditionMet::_RemoveStatus() {
  for (Player* player : _gp->playerTeam->players()) player->statuses->RemoveStatus(_statusInfo);
  for (Enemy* enemy : _gp->enemyTeam->enemies()) enemy->statuses->RemoveStatus(_statusInfo);
}

void SO_AddStatusAtStart::_Enable() {
  WholeListGiver::_Enable();
  _GiveAtStart();
}

void SO_AddStatusAtStart::_GiveAtStart() {
  // Set before `_AtStart`, whose action clears it. For an enemy it is false from the beginning, as
  // nothing is awaited.
  _isAwaited = _character->isPlayer;
  _AtStart([this] {
    // Cleared before the condition is asked, so a failed condition ends the waiting too. The
    // condition counts as it is when the wave comes, not when the skill was enabled.
    _isAwaited = false;
    if (!IsSkillConditionMet()) return;
    _PlayCutInIfFlagged();
    _character->statuses->AddStatus(_statusInfo);
  });
}

void SO_AddStatusAtStart::SaveSyncData(SyncData& data) {
  WholeListGiver::SaveSyncData(data);
  data.SetBoolData(_isAwaited);
}

// A battle that is taken up again has started its wave anew, which is not the one that was awaited.
void SO_AddStatusAtStart::RestoreSyncData(SyncData& data) {
  WholeListGiver::RestoreSyncData(data);
  // The record is read first in the test, so its bool is consumed whatever the rest says. It
  // listens again only if the record was still waiting and this one no longer is; a second
  // listener beside a waiting one would give the status twice.
  if (data.GetBoolData() && !_isAwaited && isEnabled()) _GiveAtStart();
}

void SO_AddEnemyStatus::_Enable() {
  WholeListGiver::_Enable();
  for (Enemy* enemy : _gp->enemyTeam->enemies()) enemy->statuses->AddStatus(_statusInfo);
}

SO_AddStatusObstalce::SO_AddStatusObstalce(ObstacleAddStatusType type, PlayerSelector pSelector)
    : StatusGiver(StatusOfBlock(type)), _pSelector(std::move(pSelector)), _addStatusType(type) {
  SetGPValObjs({_pSelector});
}

// The block works whether its skill is enabled or not.
void SO_AddStatusObstalce::_Init() {
  StatusGiver::_Init();
  // A touch only leaves a note. However often one shot touches the block, the status is given
  // once, when the eating ends.
  _obstaclePosIndex = _gp->obstacleHandeler->AddObstacle(ObstacleType::AddStatus, this, _addStatusType,
                                                         {this, [this] { _willAddStatus = true; }});
  _Events().AddEvent({this, &SO_AddStatusObstalce::_CheckAddStatus}, _character.Get(),
                     UpdateFrequency::PlayerEndEatGem, this);
}

void SO_AddStatusObstalce::_CheckAddStatus() {
  // The note is wiped as it is read, so the next shot must touch the block again.
  if (std::exchange(_willAddStatus, false)) _GiveTo(*_pSelector, true);
}

void SO_AddStatusObstalce::SaveSyncData(SyncData& data) {
  StatusGiver::SaveSyncData(data);
  data.SetIntData(_obstaclePosIndex);
}

void SO_AddStatusObstalce::RestoreSyncData(SyncData& data) {
  StatusGiver::RestoreSyncData(data);
  // Read before any return, so the record is consumed in the order in which it was saved.
  int32_t place = data.GetIntData();
  // A battle that is taken up again in a later wave has placed it anew.
  if (_gp->waveLogic->currentWave > 0) return _gp->obstacleHandeler->RemoveObstacle(this);
  if (place == _obstaclePosIndex) return;
  // With a place that doesn't exist, the block stays where `_Init` has put it.
  if (!ObstacleHandler::IsPlace(place)) return ReportSkippedRecord("the place of a block");
  _obstaclePosIndex = place;
  _gp->obstacleHandeler->MoveObstacle(this, place);
}

SO_ReduceBadStatusTime::SO_ReduceBadStatusTime(Value modifier, bool isAbsolte)
    : _modifier(std::move(modifier)), _isAbsolte(isAbsolte) {
  SetGPValObjs({_modifier});
}

void SO_ReduceBadStatusTime::_Enable() {
  SkillOutcome::_Enable();
  // A listener before this one may have ended the status already.
  auto shorten = [this](engine::Ref<CharacterStatus> status) {
    // The event tells of every status on this side, so the receiver must be compared to keep to
    // the owner's.
    if (status && status->isBadStatus && status->receiver() == _character.Get() && !_gp->isRestoring)
      status->ReduceTime(_modifier->GetVal(), _isAbsolte);
  };
  if (_character->isPlayer)
    _Listen(_Events().playerAddStatusEvent, shorten);
  else
    _Listen(_Events().enemyAddStatusEvent, shorten);
}

SOA_ReduceAllNewBadStatusTime::SOA_ReduceAllNewBadStatusTime(Selector cSelector, Value modifier,
                                                             bool isAbsolte)
    : _cSelector(OrOwner(std::move(cSelector))), _modifier(std::move(modifier)), _isAbsolte(isAbsolte) {
  SetGPValObjs({_cSelector, _modifier});
}

void SOA_ReduceAllNewBadStatusTime::Activate(engine::Action<> endAction) {
  // The amount is asked anew for each character. The end action follows even if nobody was
  // selected, so that the skill can go on.
  for (Character* character : _cSelector->GetValidCharacters())
    character->statuses->RedeuceBadStatusTime(_modifier->GetVal(), _isAbsolte);
  endAction();
}

SOA_RemoveGoodStatus::SOA_RemoveGoodStatus(Selector cSelector) : _cSelector(OrOwner(std::move(cSelector))) {
  SetGPValObjs({_cSelector});
}

void SOA_RemoveGoodStatus::Activate(engine::Action<> endAction) {
  for (Character* character : _cSelector->GetValidCharacters()) character->statuses->RemoveGoodStatus();
  endAction();
}

}  // namespace GP
