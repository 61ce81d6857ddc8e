/*
 * Routes the taps of a four-entry menu: the hero entry opens a list for choosing one hero, the
 * other three switch to the screen that a table names, and the back button leads to TeamMainView.
 */
#include "screens/cards/raising/ReinforceMenuView.h"

#include "app/view/ViewController.h"
#include "screens/cards/CardScreens.h"

DESCRIBE(ReinforceMenuView, SlidingMenuView)

bool ReinforceMenuView::OnBackButtonEvent() {
  CV::ViewController::GetInstance()->SwitchView("TeamMainView");
  return true;
}

void ReinforceMenuView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  constexpr std::pair<const char*, const char*> TutorScreens[] = {{"BTNR_TEAM", "TutorReinforceView"},
                                                                  {"BTNR_LIST", "TutorSkillReinforceView"},
                                                                  {"BTNR_SELL", "TutorLimitBreakView"}};
  if (button->Name() == "BTNR_REINFORCE") CardScreens::OpenHeroList(InventoryLayout::ChooseOne);
  // BTNR_REINFORCE has no row here, so its tap matches nothing in this loop.
  for (auto [name, screen] : TutorScreens)
    if (button->Name() == name) CV::ViewController::GetInstance()->SwitchView(screen);
}
