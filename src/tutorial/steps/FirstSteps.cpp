// A new player's first minutes: a hero, the world, and a battle.
#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/player/PlayerReplies.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/menu/home/MyPageMainView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/overlays/AdventureOverlays.h"
#include "tutorial/overlays/BattleOverlays.h"
#include "tutorial/steps/Steps.h"

using Common::Locale;
using engine::Routine;
using LocalPlayer::Profile;
using Server::Json::GenericJson;

// ---- The hero

Routine TutorialStepSelectHro::RunStep() {
  co_await WaitingForGameState(State::MyPageMainState, true);
  // RunStep ends here with the choice still on screen. The flow moves on from the reply in
  // CallApi, and OnExit then removes what _shown holds.
  _shown = MyPageMainView::AskForFirstHero({&Controller(), &TutorialController::ChooseFirstHero});
}

bool TutorialStepSelectHro::TakeFirstHero(const GenericJson& reply) {
  // Tested before the first update, so that a refused reply, or one without a user, leaves the
  // profile as it was.
  if (reply.respond != 1 || !reply.user) return false;
  Profile().UpdateBasicProfile(*reply.user, true);
  Profile().inventory.UpdateHeroEX(reply.heroInventory);
  Profile().inventory.UpdateTutorEX(reply.tutorInventory);
  Profile().UpdateTeams(*reply.user);
  // The reply may come when another view is current; then there is no hero to refresh.
  if (const auto home = Views().currentView().As<MyPageMainView>()) home->ShowHero();
  return true;
}

void TutorialStepSelectHro::CallApi(int32_t hero_id) {
  API::TutorialNextStep(hero_id, [](const GenericJson& reply) {
    // The condition does the work: the profile is filled first, and only then does the next step
    // start, so that later steps find the hero and the teams in place.
    TakeFirstHero(reply) ? Controller().NextStep()
                         : Controller().RetryStepAfter(API::GetErrorMessageFromJson(reply));
  });
}

Routine TutorialStepHello::RunStep() {
  co_await WaitingForDialogs();
  auto skip = [] {
    API::TutorialSkip([](const GenericJson& reply) {
      // The reply can arrive after the flow has ended by another way, and must then neither end
      // nor restart anything.
      if (!Controller().IsRunning(TutorialFlow::Basic)) return;
      reply.respond == 1 ? Controller().ForceExitTutorial()
                         : Controller().RetryStepAfter(API::GetErrorMessageFromJson(reply));
    });
  };
  auto goOn = [] {
    Controller().RunTutorial(TutorialFlow::Basic, TutorialController::BASIC_TUTORIAL_FIRST_TIPS);
  };
  const auto dialog = KOVA_Manager::Instance()->DialogPush(Locale::Get("TUTORIAL_SKIP_TITLE"),
                                                           Locale::Get("TUTORIAL_SKIP_MES"));
  // The callbacks stand in the order of the labels below: yes skips the tutorial, no goes on to
  // the first tips.
  dialog->SetUpChoice(skip, goOn);
  dialog->SetUpDialogButtonText(Locale::Get("LABEL_YES"), Locale::Get("LABEL_NO"), "");
  dialog->HighlightButtons(false, true);  // who is new here presses the bright one
  // The player has to pick one of the two answers, since closing the dialog would start neither
  // callback.
  dialog->CloseButtonActive(false);
  // OnExit finds the dialog component on this object and pops it instead of destroying it.
  _shown = dialog->Object();
}

// ---- The world

Routine TutorialStepSkipConfirm::RunStep() {
  // The guide stays up after the last tap; leaving the step is what removes it.
  co_await Talk("UI_Y04_1");
  Controller().RunTutorial(TutorialFlow::Basic, TutorialController::BASIC_TUTORIAL_WORLD_MAP);
}

Routine TutorialStepClickAdventure::RunStep() {
  co_await WaitingForGameState(State::MyPageMainState, true);
  PointOnwards(Tab("ADVENTURE"));
}

Routine TutorialStepTalkWorld::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  // Nothing is taught here. The step passes on as soon as the adventure screen has settled.
  Controller().NextStep();
}

// A restart comes here from home.
Routine TutorialStepAdventureMap::RunStep() {
  co_await WaitingForGameState(State::AdventureMainState, true);
  co_await Talk("TUTORIAL_MES_WORLD");
  Controller().RunTutorial(TutorialFlow::Basic, TutorialController::BASIC_TUTORIAL_BATTES_STEP);
}

Routine TutorialStepAdventureExplorer::RunStep() {
  using Overlay = TutorialAdventureExploreView;
  const StateOptions options{
      {"IS_EVENT", false}, {"IS_TUTORIAL", true}, {"TARGET_VIEW", std::string("AdventureExploreView")}};
  // Asked for outright, because the wait below makes no request when the game is already heading
  // for this state, and these options would then go unused. The wait repeats them in case the
  // state is lost on the way.
  co_await RunState(State::AdventureState, options);
  co_await WaitingForGameState(State::AdventureState, true, options);
  co_await WaitingForView("AdventureExploreView");
  co_await engine::Seconds(0.5);
  co_await WaitingForDialogs();
  Push<Overlay>()->SetExploreView();
  // Where nobody lends a card, the list leads on by itself.
  while (!IsAtRest("HelperListView") && !IsAtRest("AdventureTeamView")) co_await engine::NextFrame();
  // The loop above ends with either view at rest. The helper lesson is given if the list is there;
  // otherwise the team view is already next.
  if (IsAtRest("HelperListView")) Push<Overlay>()->SetDialogBaseView();
  co_await WaitingForView("AdventureTeamView");
  Push<Overlay>()->SetTeamView();
}

// ---- The battle

Routine TutorialStepBattle::RunStep() {
  co_await WaitingForDialogs();
  Views().SwitchView("EmptyView");
  GameEnterLogic::GetInstance()->SetIsMultiplay(false);
  GameEnterLogic::GetInstance()->EnterTutorial();
  // The watch below retries the step as soon as the game is not heading for the battle, so it must
  // not start before the game is.
  while (!CV::GameStateController::GetInstance()->IsHeadingFor(State::GameplayState))
    co_await engine::NextFrame();
  // Runs beside the lessons and restarts the step if the player drops out of the battle. Started
  // on the controller, so that OnExit stops it too.
  const auto watch = Routine::Start(&Controller(), RetryingOutside(State::GameplayState));
  co_await WaitingForGameState(State::GameplayState, false);
  co_await WaitingForView("GameplayView");
  const auto lessons = Push<TutorialBattleView>();
  co_await WaitingForView("BattleVictoryView");
  // Stopped once the battle is won, since the usual way home would otherwise look like dropping
  // out and start the battle again.
  watch->Stop();
  lessons->Close();
  Controller().OnStepCompletePoint();
  Push<TutorialBattleResultView>();
  // The battle leads home by itself.
  while (CV::GameStateController::GetInstance()->IsHeadingFor(State::GameplayState))
    co_await engine::NextFrame();
  Controller().NextStep();
}

// Runs twice in the flow Basic: as step 9, and through TutorialStepEndMyPage as step 16. A change
// here has to suit both.
Routine TutorialStepBasicEnd::RunStep() {
  co_await WaitingForGameState(State::MyPageMainState, true);
  Chain()
      .WaitForSecond(0.5f)
      .Explain("TUTORIAL_MES_MYPAGE_END")
      .Do([](auto&) { Controller().NextStepMyPageEnd(); })
      .CallTutorialStepApi(0)
      .Run();
}
