/*
 * Leads the player past a new hero's card to the home state, into the first cell of a grid, and to
 * the controls of a reinforcement. The overlays find their control through the base class and lay
 * a clone, a bare button or a copied one over it. In the first two, the press closes the overlay
 * and the work then goes to the controllers or to the covered grid.
 */
#include "tutorial/overlays/CardOverlays.h"

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "growth/run/GrowthController.h"
#include "screens/cards/detail/HeroCardView.h"

using CV::ViewController;
using engine::Routine;

DESCRIBE(TutorialHeroCardView, TutorialOverlay)
DESCRIBE(TutorialTutorInventoryView, TutorialOverlay)
DESCRIBE(TutorialReinforceInventoryView, TutorialOverlay)
DESCRIBE(TutorialReinforceView, TutorialReinforceInventoryView)

std::string TutorialGridCell(int column) {
  // The row is fixed at 0 and columns count from 0: 3 gives `listItem - 0/gridItem - 3`, the
  // fourth cell.
  return "GroupMid/SimpleGridPrefab(Clone)/Scroll View/StartPoint/listItem - 0/gridItem - " +
         std::to_string(column);
}

TutorialOverlay::Control TutorialPickerCard(int column) {
  return {"SimpleTutorInventoryView", TutorialGridCell(column) + "/CardIcon(Clone)/BASE/Monster"};
}

// ---- The new hero

Routine TutorialHeroCardView::OnTransitionIn() {
  // Without such a view `card` is null and the words start at once.
  const auto card = ViewController::GetInstance()->GetView("HeroCardView").As<HeroCardView>();
  while (card && card->isAnimation()) co_await engine::NextFrame();
  PlayMessage("UI_Y01_2", {this, &TutorialHeroCardView::SetHeroCard}, true, true);
  co_await BringColorLayerTop();
}

void TutorialHeroCardView::SetHeroCard() {
  PointAtClone({"HeroCardView", "FRONT/PANEL/confirmButton"});
}

void TutorialHeroCardView::OnClickButton(Thing) {
  Close();
  // The card screen gets no press; the hero is cleared here, before the home state takes over.
  Growth::GrowthController::GetInstance()->CleanUpGrowthHero();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
}

// ---- The look

Routine TutorialTutorInventoryView::OnTransitionIn() {
  When({"TutorInventoryView", TutorialGridCell(0)}, [this](Thing cell) {
    Spotlight(PlaceOf(cell), false);
    _btn = AddButton(PlaceOf(cell));
    _arrow = AddArrow(_btn);
  });
  co_return;
}

void TutorialTutorInventoryView::OnClickButton(Thing) {
  const engine::Ref<BaseView> grid = ViewController::GetInstance()->GetView("TutorInventoryView");
  Close();
  // The grid is given its own card icon, not the overlay's button that was pressed.
  grid->OnClickButton(grid->Object()->Find(TutorialGridCell(0) + "/CardIcon(Clone)"));
}

// ---- Reinforcing

void TutorialReinforceInventoryView::SetSelectReinforceSrcTutor() {
  PointAtCopy(TutorialPickerCard(3), false);
}

void TutorialReinforceView::SetSelectTutor() {
  // Points in the callback, so the spotlight waits for the end of the words.
  _Explain("TUTORIAL_MES_REINFORCE", [this] {
    PointAtCopy({"TutorReinforceView", "TUTOR/ICON_BG_01"}, false);
  });
}

void TutorialReinforceView::SetSelectReinforceItem() {
  _Explain("TUTORIAL_MES_REINFORCE_2", [this] {
    PointAtCopy(
        {"HelperListView", "MID/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 1/BTN_FRAME"},
        false);
  });
}
