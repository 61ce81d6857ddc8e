/*
 * Ways to win a floor: last out the time, or eat enough bubbles in one move. Each rule takes its
 * numbers in SetParam and hooks an event in _Init that leads to Victory. PreInit has to come
 * before both, since they reach the battle through _gp.
 */
#include "battle/field/FloorAttributes.h"

#include <algorithm>

#include "battle/field/bubbles/Bubble.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"

namespace GP {

void FA_TimeUntilWin::SetParam(std::span<const Long> args) {
  if (!args.empty()) _gp->timeHandler->SetInititalTime(args[0]);
}

void FA_TimeUntilWin::_Init() {
  _gp->eventSystem->timeUpEvent.Add({_gp, &GPMainLogic::Victory}, this);
}

void FA_Combo::SetParam(std::span<const Long> args) {
  if (args.size() < 2) return;
  _numCombo = args[0];
  _element = args[1];
}

void FA_Combo::_Init() {
  _gp->eventSystem->playerEndEatBubbleEvent.Add({this, &FA_Combo::_PlayerEndEatComboFunc}, this);
}

void FA_Combo::_PlayerEndEatComboFunc(const EO_EndEatBubble& arg) {
  // With _numCombo 5 and _element 2, seven bubbles win if five of them are of element 2.
  auto counts = [this](const Bubble* bubble) { return _element < 1 || bubble->element == _element; };
  if (std::count_if(arg.bubbles.begin(), arg.bubbles.end(), counts) >= _numCombo) _gp->Victory();
}

void FloorAttributes::Init() {
  for (const auto& attribute : attributes) attribute->Init();
}

void FloorAttributes::Disable() {
  for (const auto& attribute : attributes) attribute->Disable();
}

void FloorAttributes::Destroy() {
  for (const auto& attribute : attributes) attribute->Destroy();
  attributes.clear();
}

}  // namespace GP
