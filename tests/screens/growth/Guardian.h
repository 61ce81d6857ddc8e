#pragma once

#include "app/state/GameStateController.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "screens/inventory/Browser.h"

// A player before a run and after it: he chooses a story, prepares the run, and sends its hero into the
// world.
class Guardian : public Browser {
 public:
  using Browser::Browser;
  using State = IGameState::State;

  static Growth::GrowthController& Controller() { return *Growth::GrowthController::GetInstance(); }
  static Growth::UserGrowthProgress& Run() { return *Controller().GetProgress(); }
  static Growth::LittleHero& Child() { return *Run().littleHero; }
  static bool IsIn(const char* state) {
    return CV::GameStateController::GetInstance()->currentState()->name == state;
  }
  static bool CanPress(const std::string& pathEnd) {
    return Find(pathEnd)->GetComponent<engine::Button>()->Enabled();
  }
  static bool IsAsked(const std::string& key) {
    return TopDialog::Text().find(Common::Locale::Get(key)) != std::string::npos;
  }

  // As if the server had said so.
  static void SetEnd(int32_t storyId, int64_t time) {
    Growth::GrowthInfoController::GetInstance()->GetStory(storyId)->eventInterval = {
        CV::Timestamp(1000), CV::Timestamp(static_cast<int32_t>(time))};
  }
  static void Closes(std::initializer_list<int32_t> stories) {
    for (int32_t id : stories) SetEnd(id, 2000);
  }

  void Enters(State state, const StateOptions& options = {}) {
    CV::GameStateController::GetInstance()->RunState(state, options);
    Settles(2);
  }
  // It is stored, and not entered.
  void HasRun(int32_t storyId = 1, int32_t body = 4001) {
    Controller().StartGrowthHero(storyId, *LocalPlayer::Profile().currentTutorTeam(), "こむぎ", body, {},
                                 true, {});
    Settles(0.1);
  }
  void Swipes(float y, bool toLeft) {
    GetDrive().Drag({toLeft ? 440.f : 200.f, y}, {toLeft ? 200.f : 440.f, y}, 0.1);
    Settles();
  }
};
