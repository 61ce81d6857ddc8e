/*
 * Overlays that lead the player through the adventure screens, to the first battle and later
 * around the world map, the ranking and the end of the tutorial. Each one shows its pointers or
 * messages and hands control back through NextStep of the controller, from a button or from the
 * callback of its last message. The map overlay serves several steps and picks its part by the
 * view option "step".
 */
#include "tutorial/overlays/AdventureOverlays.h"

#include "app/view/ViewController.h"
#include "screens/adventure/explore/AdventureExploreView.h"
#include "tutorial/TutorialController.h"

using CV::ViewController;
using engine::Routine;

DESCRIBE(TutorialAdventureExploreView, TutorialOverlay)
DESCRIBE(TutorialAdventureMapView, TutorialOverlay)
DESCRIBE(TutorialAdventureRankingView, TutorialOverlay)
DESCRIBE(TutorialEndView, TutorialOverlay)

namespace {

void NextStep() {
  TutorialController::GetInstance()->NextStep();
}

}  // namespace

// ---- To the first battle

void TutorialAdventureExploreView::SetExploreView() {
  constexpr const char* Floors = "AdventureExploreView";
  ViewController::GetInstance()->GetView(Floors).As<AdventureExploreView>()->tutorial_touche_enable = true;
  PointAtCopy({Floors, "QUEST_LIST/STAGE1/BUTTON1"}, false);
}

void TutorialAdventureExploreView::SetDialogBaseView() {
  const Control firstRow{"HelperListView",
                         "MID/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0/BTN_FRAME"};
  When(firstRow, [this, firstRow](Thing row) {
    // The row is explained first; only the end of that message makes the button available.
    _ExplainPart(LookOf(row), "TUTORIAL_MES_FRIEND", [this, firstRow] { PointAtCopy(firstRow, false); });
  });
}

void TutorialAdventureExploreView::SetTeamView() {
  StartRoutine(BringColorLayerTop());
  // The name is the link to OnClickButton, which moves on for "Enter" alone and ignores other
  // buttons.
  PointAtClone({"AdventureTeamView", "PARTY/BTN_DECISION"}, [](Thing clone) { clone->SetName("Enter"); });
}

void TutorialAdventureExploreView::OnClickButton(Thing button) {
  if (button->Name() == "Enter") NextStep();
}

// ---- The world

Routine TutorialAdventureMapView::OnTransitionIn() {
  const auto step = viewOptions().Get<std::string>("step");
  // Runs as a routine of its own, so the transition doesn't wait for the pauses in it.
  if (step == "Ranking") StartRoutine(_OpenRanking());
  if (step == "BasicEnd") {
    co_await BringColorLayerTop();
    // The guide enters with the first message and leaves with the second, so she stays in place
    // between the two.
    PlayMessage(
        "UI_Y04_5", [this] { PlayMessage("UI_Y04_6", &NextStep, false, true); }, true, false);
  }
  if (step == "Explore") {
    // The world's picture lies on a canvas, of which no copy could be shown here: it gets a spotlight.
    constexpr engine::Vector2 Middle{0, 170}, Size{440, 440};
    AddMask(Middle, Size, false);
    co_await FadeMaskIn(0.5f, animationDuration);
    // The rectangle starts at its lower left corner: the middle {0, 170} less half of 440 gives
    // {-220, -50}.
    _btn = AddButton({Middle.x - Size.x / 2, Middle.y - Size.y / 2, Size.x, Size.y});
    _arrow = AddArrow(_btn);
  }
}

Routine TutorialAdventureMapView::_OpenRanking() {
  co_await engine::Seconds(0.5);
  // Opens the lock in memory only; the save in NextStep, after the message, makes it last.
  TutorialController::GetInstance()->SetPvpUnLock();
  co_await engine::Seconds(2);
  co_await BringColorLayerTop();
  PlayMessage("UI_Y04_22", &NextStep, true, true);
}

void TutorialAdventureMapView::OnClickButton(Thing) {
  NextStep();
}

Routine TutorialAdventureRankingView::OnTransitionIn() {
  // Started before the dimming is awaited, so the guide and the dark layer appear together.
  PlayMessage("UI_Y01_3", &NextStep, true, true);
  co_await BringColorLayerTop();
}

Routine TutorialEndView::OnTransitionIn() {
  // The copy is switched on explicitly, so that it shows even if it was made inactive.
  CopyGameObject(ViewController::GetInstance()->GetTitleBarView()->Object()->Find("TITLE_BAR/BTNR_INFO"),
                 Object())
      ->SetActive(true);
  PlayMessage("UI_Y01_4", &NextStep, true, true);
  co_await BringColorLayerTop();
}
