/*
 * Opens the screens before, during and after a growth run. The preparation screens get the same
 * fixed story, name and gender; the others go through WithRun, which makes sure that there is a
 * run first.
 */
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/HeroFigure.h"
#include "debug/DirectToScreen.h"
#include "growth/run/GrowthController.h"
#include "server/logic/LocalPlayer.h"

namespace {

using Growth::GrowthController;
using Sample = DirectToScreen::Sample;

constexpr int32_t StoryId = 1;

void Prepare(const char* screen) {
  CV::ViewController::GetInstance()->SwitchView(
      screen, {{"StoryId", StoryId}, {"HeroName", "こむぎ"}, {"Gender", Game::Gender::Male}});
}

// The run that is stored, or else one that the server doesn't know.
void WithRun(const engine::Action<>& open) {
  // A stored run is used as it is and open is called at once. Otherwise open is handed to
  // StartGrowthHero as its last argument, and the current tutor team is dereferenced, so there
  // must be one.
  if (GrowthController::GetInstance()->IsGrowthProgressExist()) return open();
  GrowthController::GetInstance()->StartGrowthHero(StoryId, *LocalPlayer::Profile().currentTutorTeam(),
                                                   "こむぎ", HeroFigure::Boy, {}, false, open);
}

void EnterRun() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::GrowthState);
}

// Changes the stored run itself: its phase is set and saved before the state is entered. Opening
// GrowthIntroMovieView afterwards therefore finds this run at its end story.
void EnterEndOfRun() {
  const auto run = GrowthController::GetInstance()->GetProgress();
  run->isStarted = run->isEntered = true;
  run->currentPhase = Game::Growth::Phase::EndStory;
  GrowthController::GetInstance()->SaveGrowthProgress(true);
  EnterRun();
}

const Sample preparationSamples[] = {
    {"GrowthEntryView", [] { Prepare("GrowthEntryView"); }},
    {"GrowthNameingView", [] { Prepare("GrowthNameingView"); }},
    {"GrowthTeamView", [] { Prepare("GrowthTeamView"); }},
    {"GrowthChooseItemView", [] { Prepare("GrowthChooseItemView"); }},
    {"GrowthIntroMovieView", [] { WithRun(&EnterRun); }},
    {"GrowthResultView", [] { WithRun(&EnterEndOfRun); }},
    {"GrowthSkillView",
     [] { WithRun([] { CV::ViewController::GetInstance()->PushView("GrowthSkillView"); }); }},
};

}  // namespace
