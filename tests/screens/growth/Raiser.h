#pragma once

#include <string>
#include <vector>

#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"
#include "screens/growth/round/GrowthMainView.h"
#include "server/logic/LocalPlayer.h"
#include "story/Reader.h"
#include "support/Adventurer.h"

// A player who raises a hero.
//
//   Raiser player(server);
//   player.Begins(1);
//   player.Plays(0);  // the first event, and its stories
//   ASSERT_TRUE(player.Reaches("GrowthMainView"));
class Raiser : public Adventurer {
 public:
  static constexpr const char* Child = "こむぎ";
  static constexpr int32_t Girl = 4003;

  explicit Raiser(TestServer& server, const LoggedIn& who = {.phone = {.draws = false}})
      : Adventurer(server, who) {
    skipsStories = false;
  }

  static Growth::GrowthController& Controller() { return *Growth::GrowthController::GetInstance(); }
  static Growth::UserGrowthProgress& Run() { return *Controller().GetProgress(); }
  static Growth::LittleHero& Hero() { return *Run().littleHero; }

  // The screen on top, once it takes touches; else empty.
  static std::string Screen() {
    const engine::Ref<BaseView> top = CV::ViewController::GetInstance()->topView();
    return top && top->IsReady() && !TouchController::GetInstance()->IsLock() ? top->Object()->Name() : "";
  }
  static engine::Ref<BaseView> View(const std::string& name = "GrowthMainView") {
    return CV::ViewController::GetInstance()->GetView(name);
  }
  static engine::Ref<engine::SceneObject> Part(const std::string& path, const char* view = "GrowthMainView") {
    return View(view)->Object()->Find(path);
  }
  static std::string TextOf(const std::string& path, const char* view = "GrowthMainView") {
    return Part(path, view)->GetComponentBelow<engine::Label>()->Text();
  }
  void Touches(const std::string& path, const char* view = "GrowthMainView") {
    GetDrive().WaitFor([&] { return View(view) && engine::TouchReceiver::PointOn(*Part(path, view)); });
    GetDrive().Tap(Part(path, view)->Path());
  }

  // Without the screens before a run.
  static void Starts(int32_t storyId, bool withServer = false) {
    Controller().StartGrowthHero(
        storyId, *LocalPlayer::Profile().currentTutorTeam(), Child, Girl, {}, withServer,
        [] { CV::GameStateController::GetInstance()->RunState(IGameState::State::GrowthState); });
  }
  // And on to its first round.
  void Begins(int32_t storyId, bool withServer = false) {
    Starts(storyId, withServer);
    ASSERT_TRUE(Reaches("GrowthMainView"));
  }
  // The rounds before it pass without a trace.
  void JumpsTo(int32_t round) {
    while (Run().GetCurrentRound() < round) Run().ToNextRound();
    Controller().stateControl()->RunState(Game::Growth::State::GrowthBegin);
  }
  // In place of those that were drawn. Nobody joins them.
  static void IsOffered(const std::vector<std::shared_ptr<Growth::GrowthEventInfo>>& events) {
    for (size_t i = 0; i < GrowthMainView::FreeCommand; ++i)
      Controller().SetGrowthEvent(static_cast<int32_t>(i), i < events.size() ? events[i] : nullptr);
    View()->Reset({});
  }

  void Selects(int index) { Touches("B/btnPanel/button" + std::to_string(index)); }
  void Confirms() { Touches("B/btnPanel/confirmButton"); }
  void Plays(int index) {
    Selects(index);
    Confirms();
  }

  // Skips the opening, and reads stories fast with their first answers, until another screen waits for him or
  // a battle begins.
  bool ReadsOn() {
    return GetDrive().WaitFor([this] { return ReadsAStep(); }, 300);
  }
  // True once he has arrived.
  bool ReadsAStep() {
    if (CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::GameplayState)) return true;
    const std::string screen = Screen();
    if (screen == "GrowthIntroMovieView") Touches("BTN_SKIP", "GrowthIntroMovieView");
    if (screen != "DramaView") return IsOfRun(screen);
    if (const std::vector<std::string> answers = Reader::Answers(); !answers.empty())
      Taps(answers.front());
    else if (!Reader::Part("HEADER")->Active())
      TapsAnywhere();  // a picture waits for it
    else if (!DramaController::GetInstance()->fastMode)
      Touches("HEADER/BTNR_FAST", "DramaView");
    return false;
  }
  testing::AssertionResult Reaches(const std::string& screen) {
    if (ReadsOn() && Screen() == screen) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "he is at \"" << Screen() << "\", not at " << screen;
  }

 private:
  static bool IsOfRun(const std::string& screen) {
    return screen == "GrowthMainView" || screen == "GrowthEndChapterView" || screen == "GrowthResultView";
  }
};
