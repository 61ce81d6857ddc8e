// The flows Pvp and Other, and the steps that no flow has.
#include "data/player/UserTeam.h"
#include "data/stages/ZoneInfo.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/adventure/rankings/AdventureRankingView.h"
#include "screens/inventory/teams/MixTeamView.h"
#include "server/logic/UserStageLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialCards.h"
#include "tutorial/overlays/AdventureOverlays.h"
#include "tutorial/overlays/CardOverlays.h"
#include "tutorial/steps/Steps.h"

using engine::Routine;

Routine TutorialStepPvpStart::RunStep() {
  co_await WaitingForGameState(State::MyPageMainState, true);
  co_await WaitingForView("BredStoryView", true);
  Chain()
      .BringColorLayer()
      .Message("UI_Y04_21")
      .WaitForSecond(0.5f)
      .MakeButtonAndArrow(Tab("ADVENTURE"))
      .NextStep()
      .Run();
}

Routine TutorialStepClickRanking::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  co_await WaitingForView("AdventureMapView", true);
  // The option tells the overlay which of its lessons to give.
  Push<TutorialAdventureMapView>({{"step", std::string("Ranking")}});
}

Routine TutorialStepOtherStart::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  co_await WaitingForView("AdventureMapView", true);
  // The unlocking waits until the explanation has been read, and comes before the next step
  // starts.
  Chain().Explain("UI_Y04_31").Do([](auto&) { Controller().SetOtherUnLock(); }).NextStep().Run();
}

// ---- Spare steps

Routine TutorialStepAdventureRanking::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  const auto zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(Game::ZoneType::Normal);
  // With no normal zone there is no ranking to show, so the step passes on at once.
  if (!zone) co_return Controller().NextStep();
  // The id is copied into the callback, which runs when the ranking has arrived and so can't count
  // on this routine's locals.
  UserStageLogic::GetInstance()->RequestZoneRanking(zone->id, [id = zone->id] {
    KOVA_Manager::Instance()->ViewDelete();
    Views().SwitchView(
        "AdventureRankingView",
        {{"IS_EVENT", false}, {"RankType", AdventureRankingView::RankType::normalRank}, {"zoneId", id}});
  });
  // Not forced: the view is opened by the callback above with the options it needs, and a plain
  // switch would come without them.
  co_await WaitingForView("AdventureRankingView");
  Push<TutorialAdventureRankingView>();
}

Routine TutorialStepClickHero::RunStep() {
  co_await WaitingForDialogs();
  // Unlike its neighbours this step doesn't end in NextStep; the chain's last act is the call to
  // the server.
  Chain()
      .BringColorLayer()
      .WaitForSecond(0.5f)
      .MakeButtonAndArrow(Tab("CARACTER"))
      .WaitClickButton()
      .CallTutorialStepApi(0)
      .Run();
}

Routine TutorialStepClickHeroTeam::RunStep() {
  co_await WaitingForGameState(State::TeamMainState, true);
  co_await WaitingForView("TeamMainView", true);
  PointOnwards({"TeamMainView", "HERO/BTNR_TEAM"});
}

Routine TutorialStepClickTutor::RunStep() {
  co_await WaitingForGameState(State::ShopMainState, true);
  PointOnwards(Tab("CARACTER"));
}

Routine TutorialStepEditHeroTeam::RunStep() {
  constexpr const char* Editor = "MixTeamView";
  co_await WaitingForGameState(State::EditMixTeamState, true);
  co_await WaitingForView(Editor);
  // A team that already holds the drawn tutor, as on a second run of the step, goes straight to
  // the decision.
  if (!UserTeamLogic::GetInstance()->currentEditUserHeroTeam()->Contains(Game::Tutorial::DrawnTutorId,
                                                                         nullptr)) {
    // A fixed place on the screen, which has to follow the editor's layout.
    Chain().WaitForSecond(0.5f).MakeHole({-250, -195}, {110, 110}).Run();
    co_await WaitingForView("SimpleTutorInventoryView");
    // Nothing here puts a card in by its id, as the tutors' team step does. The routine waits for
    // the editor to come back.
    Chain().MakeColliderWithArrow(TutorialPickerCard(3), true).Run();
    co_await WaitingForView(Editor);
  }
  // The tap is passed on by calling the editor's own handler for the decide button.
  Chain()
      .BringColorLayer()
      .MakeButtonAndArrow({Editor, "PARTY/BTN_DECISION"})
      .WaitClickButton()
      .Do([](auto&) { Views().GetView(Editor).As<MixTeamView>()->OnClickDecideBtn(); })
      .Run();
  // The editor closes in its own time after the decision, and the step ends once it has gone.
  co_await WaitingForViewExit(Editor);
  Controller().NextStep();
}

Routine TutorialStepEnd::RunStep() {
  co_await WaitingForGameState(State::MainMapState, true);
  co_await WaitingForView("AdventureMapView", true);
  // The overlay has the last word here: RunStep neither calls NextStep nor waits for it to close.
  Push<TutorialEndView>();
}
