/*
 * Decides whether a skill's outcome may act. Some conditions work out the answer from the battle
 * each time they are asked; others listen to events from _Enable on and return what they have
 * stored. Those that judge shots share a base, which hands the eaten bubbles to _Judge and keeps
 * its answer until a later shot or the enemy's turn changes it. The constructors pass the values
 * and conditions they are built from to SetGPValObjs.
 */
#include "battle/skills/values/Conditions.h"

#include <bitset>

#include "battle/EnumExtenstion.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/statuses/Statuses.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

using GPExtension::EnumExtenstion;

// Null stands for no condition, so callers can ask the result without a null check.
Condition OrAlways(Condition condition) {
  return condition ? std::move(condition) : std::make_shared<SC_Const>(true);
}

SC_Chance::SC_Chance(Value chance) : _chance(std::move(chance)) {
  SetGPValObjs({_chance});
}

bool SC_Chance::IsConditionMet() {
  // A chance of 0.25 gives a limit of 250, which draws from 0 to 249 meet; at 0 no draw does. The
  // draw is made even when the outcome is certain, so the sequence moves on alike for every
  // chance.
  return RandLib::Range(0, 1000, _skill->randSequence) < _chance->GetVal() * 1000;
}

SC_HPPercent::SC_HPPercent(Value hpRate, CompareMethod compareMethod)
    : _hpRate(std::move(hpRate)), _compareMethod(compareMethod) {
  SetGPValObjs({_hpRate});
}

bool SC_HPPercent::IsConditionMet() {
  // The rate is a fraction, not a percentage: 50 of 200 HP is compared as 0.25.
  return EnumExtenstion::Compare(_compareMethod, _character->currentHP() / _character->maxHP(),
                                 _hpRate->GetVal());
}

bool SC_MPFull::IsConditionMet() {
  return _character->currentMP() >= _character->maxMP();
}

bool SC_EnemyHasBadStatus::IsConditionMet() {
  auto hasOne = [](Enemy* enemy) { return enemy->statuses->HasBadStatus(); };
  // Reversed, it is met when no enemy has a bad status, and so also when there are no enemies.
  return std::ranges::any_of(_gp->enemyTeam->enemies(), hasOne) != _isReverse;
}

bool SC_HasSameElementPlayer::IsConditionMet() {
  return std::ranges::any_of(_gp->playerTeam->players(), [this](Player* player) {
    // The owner is left out, or a player would always match itself. The test for a different
    // element needs no such exception.
    return player != _character.Get() && player->element() == _character->element();
  });
}

bool SC_HasDifferentElementPlayer::IsConditionMet() {
  return std::ranges::any_of(_gp->playerTeam->players(),
                             [this](Player* player) { return player->element() != _character->element(); });
}

SC_EvenySeconds::SC_EvenySeconds(Value second) : _second(std::move(second)) {
  SetGPValObjs({_second});
}

bool SC_EvenySeconds::IsConditionMet() {
  int32_t period = _second->GetInt();
  // Turns count from one: with a period of 3 it is met at 2, 5 and 8 elapsed turns. A period of 0
  // is never met, which also avoids dividing by zero, and the wider type keeps the addition from
  // overflowing.
  return period != 0 && (_character->elapsedTurnFromStart + int64_t{1}) % period == 0;
}

void SC_GPSecondPassed::SetParam(SkillArgsData& args) {
  timePassed = args.GetNext();
}

bool SC_GPSecondPassed::IsConditionMet() {
  return _character->elapsedTurnFromStart >= timePassed;
}

SC_MultiAnd::SC_MultiAnd(std::vector<Condition> sc) : _sc(std::move(sc)) {
  SetGPValObjs({_sc.begin(), _sc.end()});
}

bool SC_MultiAnd::IsConditionMet() {
  // An empty list is met. The order matters beside SC_Chance: behind an unmet condition it isn't
  // asked and draws nothing from the sequence.
  return std::ranges::all_of(_sc, &SkillCondition::IsConditionMet);
}

SC_TakenDmg::SC_TakenDmg(Selector defenderSelector)
    : _defenderSelector(OrOwner(std::move(defenderSelector))) {
  SetGPValObjs({_defenderSelector});
}

// Hits count only from enabling on. Nothing here sets the flag back, so it outlasts being disabled
// and enabled again.
void SC_TakenDmg::_Enable() {
  SkillCondition::_Enable();
  _ListenToDmg(_character->isPlayer, [this](EO_CharTakeDmg& hit) {
    if (_defenderSelector->IsValid(hit.defender.Get())) _takenHit = true;
  });
}

ShotCondition::ShotCondition(Value threshold, CompareMethod compareMethod, bool resetInEnemyRoundOnly,
                             bool atFirst)
    : _threshold(std::move(threshold)),
      _resetInEnemyRoundOnly(resetInEnemyRoundOnly),
      _compareMethod(compareMethod),
      _atFirst(atFirst) {
  // The same value is the answer before the first shot and the one that _Reset returns to.
  _isConditionMet = atFirst;
  SetGPValObjs({_threshold});
}

void ShotCondition::_Enable() {
  SkillCondition::_Enable();
  // Take a condition that starts met and wants at least 3 bubbles in a shot. A shot of 5 leaves it
  // open, one of 1 makes it unmet, and a following shot of 4 isn't even judged until the reset.
  // Without the flag each shot is judged anew.
  _Listen(_Events().playerEndEatBubbleEvent, [this](const EO_EndEatBubble& shot) {
    if (!_resetInEnemyRoundOnly || _isConditionMet == _atFirst) _isConditionMet = _Judge(shot.bubbles);
  });
  // Without the flag nothing resets the answer, which then stands until the next shot.
  if (_resetInEnemyRoundOnly) _Listen(UpdateFrequency::EnemyStartTurn, [this] { _Reset(); });
}

bool ShotCondition::_Compare(int32_t observed) const {
  return EnumExtenstion::Compare(_compareMethod, Long(observed), _threshold->GetVal());
}

SC_EatenBubbleThisRound::SC_EatenBubbleThisRound(Value element, Value numRequire, CompareMethod compareMethod,
                                                 bool resetInEnemyRoundOnly, bool isCountAllUntilReset)
    : ShotCondition(std::move(numRequire), compareMethod, resetInEnemyRoundOnly, true),
      _element(std::move(element)),
      _isCountAllUntilReset(isCountAllUntilReset) {
  SetGPValObjs({_element, _threshold});
}

SC_EatenBubbleThisRound::SC_EatenBubbleThisRound(BubbleType bubbleType, BubbleSize bubbleSize,
                                                 Value numRequire, CompareMethod compareMethod,
                                                 bool resetInEnemyRoundOnly, bool isCountAllUntilReset)
    : SC_EatenBubbleThisRound(std::make_shared<LongObjConst>(-1, false), std::move(numRequire), compareMethod,
                              resetInEnemyRoundOnly, isCountAllUntilReset) {
  // The constructor called above leaves the defaults, normal bubbles of any size, so the kind is
  // set afterwards. Its element of -1 lets _Counts accept every element.
  _bubbleType = bubbleType;
  _bubbleSize = bubbleSize;
}

void SC_EatenBubbleThisRound::_Enable() {
  // Each enabling starts as met, whatever answer was left from before.
  _isConditionMet = true;
  ShotCondition::_Enable();
}

bool SC_EatenBubbleThisRound::_Counts(const Bubble& bubble) const {
  // Special stands for a whole group of types, while other types must match exactly. Type, size
  // and element must all agree for a bubble to count.
  bool isOfType = _bubbleType == BubbleType::Any || bubble.bubbleType == _bubbleType ||
                  (_bubbleType == BubbleType::Special && EnumExtenstion::IsSpecial(bubble.bubbleType));
  return isOfType && (_bubbleSize == BubbleSize::Any || bubble.bubbleSize == _bubbleSize) &&
         (_element->GetInt() == -1 || bubble.element == _element->GetInt());
}

bool SC_EatenBubbleThisRound::_Judge(Eaten bubbles) {
  // The total runs on only with both flags set. With a limit of at most 5, shots of 2 and 4 add up
  // to 6 and fail; counted singly, both pass.
  if (!_resetInEnemyRoundOnly || !_isCountAllUntilReset) _numBubbleEaten = 0;
  for (Bubble* bubble : bubbles) _numBubbleEaten += _Counts(*bubble);
  return _Compare(_numBubbleEaten);
}

void SC_EatenBubbleThisRound::_Reset() {
  ShotCondition::_Reset();
  // Without this, the bubbles of the last round would count towards the next.
  _numBubbleEaten = 0;
}

bool SC_NumElementEatenThisRound::_Judge(Eaten bubbles) {
  std::bitset<Element::Heart + 1> elements;
  for (Bubble* bubble : bubbles) {
    // A negative element becomes a huge unsigned number, so the one comparison below keeps out
    // both ends; set would throw on an index out of range. Repeats count once: elements 1, 1 and 3
    // make 2.
    auto element = static_cast<size_t>(bubble->element);
    if (bubble->bubbleType == BubbleType::Norm && element < elements.size()) elements.set(element);
  }
  return _Compare(static_cast<int32_t>(elements.count()));
}

bool SC_NumShootBoundThisRound::_Judge(Eaten) {
  // With "at least 2", a shot of 3 bounces makes it unmet and one of 1 leaves it met. The number
  // is read when the eating ends, so the bubbles don't matter.
  return !_Compare(PlayerEatBubbleHandler::GetInstance()->numBound());
}

bool SC_NumShootBoundThisRoundPlayer::_Judge(Eaten) {
  // The same count without the negation. As this condition starts unmet, a shot has to earn it.
  return _Compare(PlayerEatBubbleHandler::GetInstance()->numBound());
}

SC_EnemyEatenBubbleThisRound::SC_EnemyEatenBubbleThisRound(Value element, Value numEaten, CompareMethod) {
  // The element is null when the bubble's type and size were given instead. Nothing here overrides
  // or sets the answer, so it remains that of the base class.
  SetGPValObjs({std::move(element), std::move(numEaten)});
}

}  // namespace GP
