// The flow Growth: a short raising run, from the tutors' team to the new hero's card.
#include "app/state/GameStateController.h"
#include "data/game/GameConst.h"
#include "growth/GrowthInfoController.h"
#include "growth/UserTutorTeam.h"
#include "growth/run/GrowthController.h"
#include "screens/inventory/teams/TutorEditTeamView.h"
#include "screens/menu/frame/FooterView.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/overlays/CardOverlays.h"
#include "tutorial/overlays/GrowthOverlays.h"
#include "tutorial/steps/Steps.h"

using engine::Routine;
using Game::Tutorial::GrowthStoryId;
using Growth::GrowthController;

// Puts the tutorial's own events into the first two slots of the run, and does nothing in any
// other flow.
void TutorialController::GrowthTutorialStorySetting() const {
  if (!IsRunning(Flow::Growth)) return;
  GrowthController* run = GrowthController::GetInstance();
  for (int32_t slot = 0; int32_t eventId : {998, 999}) {
    // Only the event is replaced; the tutors already in the slot are read from it and put back
    // with the new one.
    if (auto info = Growth::GrowthInfoController::GetInstance()->GetEvent(eventId))
      run->SetGrowthEvent(slot, info, Growth::Tutors(run->GetGrowthEvent(slot)->currentTutors()));
    // Counts on even when an event is not found: without 998, slot 0 keeps what it has and 999
    // still goes to slot 1.
    ++slot;
  }
}

// ---- The team

Routine TutorialStepGrowthStart::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  co_await WaitingForView("AdventureMapView", true);
  auto unlock = [](auto&) {
    Controller().SetFooterUnLock();
    FooterView::Get()->PlayGrowthUnlockAnimation();
  };
  // The footer is unlocked between the two messages, and two seconds pass for its animation before
  // the tab is pointed at.
  Chain()
      .Explain("UI_Y04_11")
      .Do(unlock)
      .WaitForSecond(2)
      .BringColorLayer()
      .Message("UI_Y04_11B")
      .MakeButtonAndArrow(Tab("CARACTER"))
      .WaitClickButton()
      .NextStep()
      .Run();
}

Routine TutorialStepClickTutorTeam::RunStep() {
  co_await WaitingForGameState(State::TutorMainState, true);
  co_await WaitingForView("TutorMainView");
  PointOnwards({"TutorMainView", "TUTOR/BTN_TEAM"});
}

Routine TutorialStepEditTutorTeam::RunStep() {
  constexpr const char* Editor = "TutorEditTeamView";
  constexpr uint32_t Picked = Game::Tutorial::PickedTutorId;
  co_await WaitingForGameState(State::EditTutorTeamState, true);
  co_await WaitingForView(Editor);
  // A step that is run again may find the tutor already in the team. The choice is then left out
  // and the way back follows at once.
  if (!UserTeamLogic::GetInstance()->currentEditUserTutorTeam()->Contains(Picked, nullptr)) {
    // A fixed place on the screen instead of a control's path, so it has to follow any change in
    // the editor's layout.
    Chain().MakeHole({20, 224}, {110, 280}).Run();
    co_await WaitingForView("SimpleTutorInventoryView");
    // The tap on the picker's card is answered by putting in the tutor with this fixed id,
    // whichever card lies at that place.
    Chain()
        .MakeColliderWithArrow(TutorialPickerCard(1), true)
        .WaitClickButton()
        .Do([](auto&) { UserTeamLogic::GetInstance()->ChangeEditTutorTeamMember(Picked, 2); })
        .Run();
    co_await WaitingForView(Editor);
  }
  // The title bar keeps its back button hidden; the header shows one in its place.
  auto pointBack = [](TutorialGenerialView& overlay) {
    // Goes by the object itself, because a control given by path is found only while it is shown.
    overlay.PointAtHidden(Views().GetTitleBarView()->Object()->Find("TITLE_BAR/BTNR_BACK"));
  };
  Chain()
      .BringColorLayer()
      .Do(pointBack)
      .WaitClickButton()
      .Do([](auto&) { Views().GetView(Editor).As<TutorEditTeamView>()->BackLogic(); })
      .Run();
  // The next step must not begin while the editor is still closing, so NextStep waits for its exit
  // and is not part of the chain.
  co_await WaitingForViewExit(Editor);
  Controller().NextStep();
}

// ---- The story

Routine TutorialStepClickBred::RunStep() {
  co_await WaitingForGameState(State::TutorMainState, true);
  PointOnwards(Tab("ADVENTURE"), "UI_Y04_12");
}

Routine TutorialStepBredStory::RunStep() {
  co_await WaitingForGameState(State::MainMapState, true);
  co_await WaitingForView("BredStoryView", true);
  // RunStep ends here without NextStep; going on is left to the overlay.
  Push<TutorialBredStoryView>();
}

Routine TutorialStepGrowthEntry::RunStep() {
  using Overlay = TutorialGrowthEntryView;
  // The story's id goes along if this step has to ask for the state itself. If the game is already
  // heading there, the id from that request counts.
  const StateOptions options{{"StoryId", GrowthStoryId}};
  co_await WaitingForGameState(State::GrowthPreparationState, true, options);
  co_await WaitingForView("GrowthEntryView");
  // The entry is taught view by view in a fixed order. Each view gets a new overlay once it is at
  // rest, and the next wait begins straight after the push, while the player is still busy with
  // the lesson.
  Push<Overlay>()->SetGrowthEntry();
  co_await WaitingForView("GrowthNameingView");
  Push<Overlay>()->SetGrowthNameing();
  co_await WaitingForView("GrowthTeamView");
  Push<Overlay>()->SetGrowthTeam();
  co_await WaitingForView("GrowthChooseItemView");
  Push<Overlay>()->SetGrowthItem();
}

// ---- The run

Routine TutorialStepGrowthMain::RunStep() {
  using Main = TutorialGrowthMainView;
  using Result = TutorialGrowthResultView;
  co_await WaitingForDialogs();
  const TutorialController::GrowthSetting hero = Controller().GetGrwothSetting();
  // The hero put together in the step before is sent off here. Success leads into the run's state
  // through the callback; a failure restarts this step.
  GrowthController::GetInstance()->StartGrowthHero(
      GrowthStoryId, *LocalPlayer::Profile().currentTutorTeam(), hero.heroName, hero.monsterId, hero.itemList,
      true, [] { CV::GameStateController::GetInstance()->RunState(State::GrowthState); },
      {&Controller(), &TutorialController::RetryStepAfter});
  // Not forced, since the state belongs to a run that has been started, and the callback above is
  // what asks for it.
  co_await WaitingForGameState(State::GrowthState, false);

  // The player taps through the opening and the scenes as through any story; an overlay would pause them.
  for (void (Main::*round)() :
       {&Main::SetGrowthMainTurn1A, &Main::SetGrowthMainTurn2A, &Main::SetGrowthMainTurn3}) {
    *TutorialBaseView::skip_touche_conttolle = 1;
    while (!Views().GetView("GrowthMainView")) co_await engine::NextFrame();
    *TutorialBaseView::skip_touche_conttolle = 0;
    // Touches pass freely until the view exists, then are taken back while it comes to rest, so
    // that the player can't act before the lesson lies over it.
    co_await WaitingForView("GrowthMainView");
    (Push<Main>().Get()->*round)();
    // Without this wait the next round would find the same view still up and give its lesson a
    // turn too early.
    co_await WaitingForViewExit("GrowthMainView");
  }

  *TutorialBaseView::skip_touche_conttolle = 1;  // the ending is a story too
  // RunStep doesn't clear the flag again after this; OnExit does.
  co_await WaitingForView("GrowthResultView");
  Push<Result>()->SetGrowthResult();
  co_await WaitingForView("GrowthSkillView");
  Push<TutorialGrowthSkillView>();
  // The result view is waited for three times, with the skill view and the inventory in between.
  // Waiting for each of these to leave keeps the next result lesson from starting too soon.
  co_await WaitingForViewExit("GrowthSkillView");
  co_await WaitingForView("GrowthResultView");
  Push<Result>()->SetGrowthResult2();
  co_await WaitingForView("TutorInventoryView");
  Push<TutorialTutorInventoryView>();
  co_await WaitingForViewExit("TutorInventoryView");
  co_await WaitingForView("GrowthResultView");
  Push<Result>()->SetGrowthResult3();
  // A refusal leads back to the stories.
  while (!Views().GetView("HeroCardView")) {
    // Checked each frame beside the hero's card, since that card doesn't come after a refusal. The
    // step then counts as done, without the lesson on the card.
    if (CV::GameStateController::GetInstance()->IsHeadingFor(State::MainMapState))
      co_return Controller().NextStep();
    co_await engine::NextFrame();
  }
  co_await WaitingForView("HeroCardView");
  Push<TutorialHeroCardView>();
  co_await WaitingForViewExit("HeroCardView");
  Controller().NextStep();
}

Routine TutorialStepGrowthEnd::RunStep() {
  co_await WaitingForGameState(State::MainMapState, true);
  co_await WaitingForView("BredStoryView", true);
  Chain().BringColorLayer().Message("UI_Y04_13").WaitForSecond(0.5f).NextStep().Run();
}
