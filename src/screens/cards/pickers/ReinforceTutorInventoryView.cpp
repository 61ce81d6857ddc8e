/*
 * Adapts the simple tutor list to picking several tutors as material: its own rules are set after
 * the base class has read the options, so they prevail, and two of the layouts get the bar for
 * confirming.
 */
#include "screens/cards/pickers/ReinforceTutorInventoryView.h"

DESCRIBE(ReinforceTutorInventoryView, SimpleTutorInventoryView)

void ReinforceTutorInventoryView::_ReadOptions(const CV::ViewOptions& options) {
  SimpleTutorInventoryView::_ReadOptions(options);
  _rule.guards = CardRule::Guards::Helper;
  _rule.oneOfAGroup = false;
}

void ReinforceTutorInventoryView::SetLayout(InventoryLayout layout) {
  SimpleTutorInventoryView::SetLayout(layout);
  if (layout == InventoryLayout::SkillRainForce || layout == InventoryLayout::ChooseTeam)
    _ShowBar(Bar::Confirm);
}
