/*
 * Fills one cell of a card grid: it borrows an icon from the screen, takes over the entry it is
 * given and lets the screen dress it, and it hands taps back to that screen.
 */
#include "screens/inventory/grids/HeroInventoryViewUnit.h"

#include "screens/inventory/grids/HeroInventoryView.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIconManager.h"

using Unit = HeroInventoryViewUnit;

DESCRIBE(HeroInventoryViewUnit, SimpleGridItem, {"cardWidth", &Unit::cardWidth},
         {"cardHeight", &Unit::cardHeight}, {"inventory", &Unit::inventory}, {"bigX", &Unit::bigX},
         {"offerTick", &Unit::offerTick}, {"selectingLBL", &Unit::selectingLBL})

void Unit::ItemCreate(const engine::Value& data) {
  // A cell filled again without ItemClearUp keeps its icon, so the handler is added once per icon.
  if (!cardIcon) {
    cardIcon = inventory->BorrowIcon(Object(), static_cast<float>(cardWidth), 10);
    cardIcon->buttonExtra()->onClick.Add({this, &Unit::_OnClick});
  }
  unitdata = *data.Get<HeroInventoryViewUnitData>();
  bigX->SetActive(unitdata.isBigX());
  cardIcon->Object()->SetActive(!unitdata.isBigX());
  inventory->FillCell(*this);
}

void Unit::ItemClearUp() {
  cardIcon = {};  // the screen gives it back
  unitdata = {};
}

void Unit::_OnClick(engine::Ref<engine::SceneObject>) {
  inventory->OnClickButton(cardIcon->Object());
}
