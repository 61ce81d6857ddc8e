#include "screens/cards/pickers/ReinforceTutorInventoryView.h"

#include "server/logic/LocalPlayer.h"

DESCRIBE(ReinforceTutorInventoryView, SimpleTutorInventoryView)

void ReinforceTutorInventoryView::SetLayout(InventoryLayout layout) {
  SimpleTutorInventoryView::SetLayout(layout);
  if (layout == InventoryLayout::SkillRainForce || layout == InventoryLayout::ChooseTeam)
    _ShowBar(Bar::Confirm);
}

bool ReinforceTutorInventoryView::_CanSell(const Card& card) const {
  return !card.IsProtected();
}

bool ReinforceTutorInventoryView::_IsDisabled(const Card& card) const {
  return _IsSource(card) || card.IsInUse() || LocalPlayer::Profile().IsHelperCard(&card) ||
         HeroInventoryView::_IsDisabled(card);
}
