/*
 * Gives a character an allowance of damage for each turn and cuts hits down to what is left of it.
 * Init must come before Add and Remove, which reach the event system through the character.
 * _Process listens to the damage calculation only while there is a share to apply. _StartTurn
 * works out the allowance, and _Limit uses it up hit by hit.
 */
#include "battle/flow/characters/MaxDmgHandler.h"

#include <algorithm>
#include <cmath>

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Character.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"

namespace GP {

void MaxDmgHandler::Init(Character* character) {
  _character = character;
  GPEventSystem& events = *character->gp->eventSystem;
  events.AddEvent({this, &MaxDmgHandler::_StartTurn}, character, UpdateFrequency::StartTurn, this);
  events.AddEvent({this, &MaxDmgHandler::_EndTurn}, character, UpdateFrequency::EndNormTurn, this);
}

void MaxDmgHandler::Destroy() {
  if (!_character) return;
  GPEventSystem& events = *_character->gp->eventSystem;
  events.RemoveEvent(UpdateFrequency::StartTurn, this);
  events.RemoveEvent(UpdateFrequency::EndNormTurn, this);
  // With no shares left, _Process only takes _Limit off the damage events.
  _percents.clear();
  _Process();
}

void MaxDmgHandler::Add(Long percent, engine::Identity key) {
  std::pair entry(key, percent);
  // The same key with the same share counts once. A key may hold several different shares, and
  // Remove drops them together.
  if (std::ranges::find(_percents, entry) == _percents.end()) _percents.push_back(entry);
  _Process();
}

void MaxDmgHandler::Remove(engine::Identity key) {
  std::erase_if(_percents, [key](const auto& entry) { return entry.first == key; });
  _Process();
}

void MaxDmgHandler::_Process() {
  GPEventSystem& events = *_character->gp->eventSystem;
  // Taking it off both events first keeps repeated calls from registering _Limit twice.
  events.playerCalcTakeDmgEvent.Remove(this);
  events.enemyCalcTakeDmgEvent.Remove(this);
  if (_percents.empty()) return;

  // Starting from 1 means that a share above 100 % counts as 100 %.
  _lowestPercent = 1;
  for (const auto& [key, percent] : _percents) _lowestPercent = std::min(_lowestPercent, percent);
  if (_character->isPlayer)
    events.playerCalcTakeDmgEvent.Add({this, &MaxDmgHandler::_Limit}, this, EventPriority::LimitDmgPerTurn);
  else
    events.enemyCalcTakeDmgEvent.Add({this, &MaxDmgHandler::_Limit}, this, EventPriority::LimitDmgPerTurn);
}

void MaxDmgHandler::_StartTurn() {
  if (!_character->gp->aTBHandler->isExtraTurnAfterActiveSkill)
    _dmgTakenThisTurn = 0;
  else if (_isDuringTurn)
    return;  // it is the same turn; only a battle that is taken up begins with it
  _isDuringTurn = true;
  // Rounds up: 30 % of 1001 HP is 300.3, so 301 may be taken.
  double allowance = std::ceil(static_cast<float>(_character->maxHP() * _lowestPercent));
  _dmgCanTakeThisTurn = static_cast<int32_t>(std::clamp<double>(allowance, 0, INT32_MAX));
}

void MaxDmgHandler::_Limit(EO_CalcCharTakeDmg& calc) {
  if (!_isDuringTurn || calc.defendingChar.Get() != _character) return;
  int32_t left = _dmgCanTakeThisTurn - _dmgTakenThisTurn;
  int32_t dmg = calc.finalAtkValue();
  // With an allowance of 300 and 250 taken, a hit of 80 is set to 50. The count is then 300, and
  // the next hit is set to 0.
  if (dmg > left) calc.ModifyValue(ModifyAttrType::SetAbs, left);
  _dmgTakenThisTurn += std::min(dmg, left);
}

}  // namespace GP
